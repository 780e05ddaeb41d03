import type { SessionId } from '@/state/device/cookReports';

/** Identifies a notification by its id, or a reminder by its cook, its step and its kind (`variant`). */
type Key =
  { notificationId: string } | { sessionId: SessionId; cookingStateNotificationId: string; variant: number };

const localNotifications = new Map<string, number>();

const generateKey = (key: Key): string =>
  'sessionId' in key
    ? [key.sessionId, key.cookingStateNotificationId, key.variant].join('-')
    : key.notificationId;

/**
 * Remembers when each notification was or will be shown, in ms. Alerts that appliances repeat are therefore shown once.
 */
export const localNotificationHub = {
  addNotification({ triggerTimeStamp, ...key }: Key & { triggerTimeStamp: number }): void {
    localNotifications.set(generateKey(key as Key), triggerTimeStamp);
  },
  /** Adapts the times after the phone's clock was set by `changeMs` ms. */
  moveAll(changeMs: number): void {
    for (const [key, time] of localNotifications) localNotifications.set(key, time + changeMs);
  },
  removeNotification: (key: Key) => localNotifications.delete(generateKey(key)),
  /** Forgets a cook's reminders that haven't fired yet. */
  removePlanned(sessionId: SessionId, now: number): void {
    for (const [key, time] of localNotifications) {
      if (time > now && key.startsWith(`${sessionId}-`)) localNotifications.delete(key);
    }
  },
  getNotificationTimeStamp: (key: Key) => localNotifications.get(generateKey(key)),
  hasNotificationBeenTriggered(key: Key, now: number): boolean {
    const time = localNotifications.get(generateKey(key));
    return time !== undefined && now > time;
  },
};
