import { requireNativeModule } from 'expo';
import type { LiveActivities, LiveActivity } from './types';

/**
 * Native module in `modules/live-activities`, which also renders the activities. Attributes and content are JSON, in
 * the same form as the cloud sends them.
 */
interface NativeLiveActivities {
  isEnabled(): boolean;
  isFrequentUpdatesEnabled(): boolean;
  getActivities(): LiveActivity[];
  getPushToStartToken(): string;
  start(attributes: string, content: string): Promise<string>;
  update(activityId: string, content: string): Promise<void>;
  end(activityId: string): Promise<void>;
  addListener(event: 'onPushToStartToken', listener: (update: { token: string }) => void): { remove(): void };
}

const phone = requireNativeModule<NativeLiveActivities>('LiveActivities');

export const liveActivities: LiveActivities = {
  isSupported: true,
  async start(attributes, content) {
    return { activityId: await phone.start(JSON.stringify(attributes), JSON.stringify(content)) };
  },
  update: (activityId, content) => phone.update(activityId, JSON.stringify(content)),
  end: (activityId) => phone.end(activityId),
  isLiveActivitiesEnabled: () => phone.isEnabled(),
  isFrequentUpdatesEnabled: () => phone.isFrequentUpdatesEnabled(),
  getLiveActivities: () => phone.getActivities(),
  getPushToStartToken: () => phone.getPushToStartToken(),
  onPushToStartTokenUpdate: (listener) => phone.addListener('onPushToStartToken', listener),
};
