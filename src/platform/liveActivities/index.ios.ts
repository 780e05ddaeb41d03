import { requireNativeModule } from 'expo';
import { addPushToStartTokenListener, createLiveActivity } from 'expo-widgets';
import { CookActivity } from './CookActivity';
import type { LiveActivities } from './types';

/** In `modules/live-activity-settings`. */
const settings = requireNativeModule<{ isEnabled(): boolean; isFrequentUpdatesEnabled(): boolean }>(
  'LiveActivitySettings',
);

// Leaves the view with the system at every start, as the cloud may start an activity while the app is closed.
const cooks = createLiveActivity('Cook', CookActivity);

const find = (activityId: string) => cooks.getInstances().find((activity) => activity.getId() === activityId);

let pushToStartToken = '';

export const liveActivities: LiveActivities = {
  isSupported: true,
  // The system keeps no attributes of ours; the view does without them.
  start: async (_attributes, content) => ({ activityId: cooks.start(content).getId() }),
  update: async (activityId, content) => find(activityId)?.update(content),
  end: async (activityId) => find(activityId)?.end('immediate'),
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
