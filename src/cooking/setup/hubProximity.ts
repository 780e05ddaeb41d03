import { storage } from '@/platform/keyValue';

export const SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY = 'hubProximityNotification.shouldShow';

/** Whether to show the page about where to place the hub. False once the user has chosen not to see it again. */
export const shouldShowHubProximityNotification = (): boolean =>
  storage.getBoolean(SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY) ?? true;

export const setDoNotShowHubProximityNotification = () =>
  storage.set(SHOULD_SHOW_HUB_PROXIMITY_NOTIFICATION_KEY, false);
