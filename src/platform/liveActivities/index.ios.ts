import { requireNativeModule } from 'expo';
import { addPushToStartTokenListener, createLiveActivity } from 'expo-widgets';
import { CookActivity } from './CookActivity';
import type { LiveActivities, LiveActivityContentState } from './types';

/** In `modules/live-activity-settings`. */
const settings = requireNativeModule<{ isEnabled(): boolean; isFrequentUpdatesEnabled(): boolean }>(
  'LiveActivitySettings',
);

// Leaves the view with the system at every start, as the cloud may start an activity while the app is closed.
const cooks = createLiveActivity('Cook', CookActivity);

/** After eight hours the system ends an activity, which stays on the lock screen. The library finds it no more by then. */
const started = new Map<string, ReturnType<typeof cooks.start>>();

const find = (activityId: string) =>
  started.get(activityId) ?? cooks.getInstances().find((activity) => activity.getId() === activityId);

/** While the app sleeps nobody tells the activity how the food does. */
const TRUSTED_MS = 2 * 60_000;
const getStaleDate = ({ updatedAt }: LiveActivityContentState) => new Date(updatedAt * 1000 + TRUSTED_MS);

let pushToStartToken = '';

export const liveActivities: LiveActivities = {
  isSupported: true,
  // The system keeps no attributes of ours; the view does without them.
  async start(_attributes, content) {
    const activity = cooks.start(content, undefined, getStaleDate(content));
    const activityId = activity.getId();
    started.set(activityId, activity);
    return { activityId };
  },
  update: async (activityId, content) => find(activityId)?.update(content, getStaleDate(content)),
  async end(activityId) {
    await find(activityId)?.end('immediate');
    started.delete(activityId);
  },
  isLiveActivitiesEnabled: () => settings.isEnabled(),
  isFrequentUpdatesEnabled: () => settings.isFrequentUpdatesEnabled(),
  getLiveActivities: () =>
    cooks.getInstances().map((activity) => ({ id: activity.getId(), state: 'active' })),
  getPushToStartToken: () => pushToStartToken,
  onPushToStartTokenUpdate: (listener) =>
    addPushToStartTokenListener(({ activityPushToStartToken: token }) => {
      pushToStartToken = token;
      listener({ token });
    }),
};
