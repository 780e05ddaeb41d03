import type { SessionId } from '@/state/device/cookReports';

/** A notification by its id, or a reminder of one step of a cook. */
type Key =
  { notificationId: string } | { sessionId: SessionId; cookingStateNotificationId: string; variant: number };

const localNotifications = new Map<string, number>();

const generateKey = (key: Key): string =>
  'sessionId' in key
    ? [key.sessionId, key.cookingStateNotificationId, key.variant].join('-')
    : key.notificationId;

/** When each notification was or will be shown, in ms, so that alerts which appliances repeat are told once. */
export const localNotificationHub = {
  addNotification({ triggerTimeStamp, ...key }: Key & { triggerTimeStamp: number }): void {
    localNotifications.set(generateKey(key as Key), triggerTimeStamp);
  },
  /** Somebody has set the phone's clock, by so many ms. */
  moveAll(setBy: number): void {
    for (const [key, time] of localNotifications) localNotifications.set(key, time + setBy);
  },
  removeNotification: (key: Key) => localNotifications.delete(generateKey(key)),
  /** Forgets the reminders of a cook that are still to come. */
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
