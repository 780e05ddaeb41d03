import { storage } from '@/platform/keyValue';

export const SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY = 'hubProximityNotification.shouldShow';

/** True until the user doesn't want to be told any more. */
export const shouldShowHubProximityNotification = (): boolean =>
  storage.getBoolean(SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY) ?? true;

export const setDoNotShowHubProximityNotification = () =>
  storage.set(SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY, false);
