import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import { systemLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { createBackgroundTracker } from './backgroundTracker';
import { refusedReminders } from './refusedReminders';
import { createTapEvents } from './taps';
import type { LocalNotification, LocalNotifications, ShownNotification } from './types';

const isPush = ({ request }: Notifications.Notification) =>
  request.trigger !== null && 'type' in request.trigger && request.trigger.type === 'push';

// While the app is open, the system only shows the notifications that the app itself creates. `platform/push` handles
// messages from the cloud.
Notifications.setNotificationHandler({
  async handleNotification(notification) {
    const isShown = !isPush(notification);
    return {
      shouldShowBanner: isShown,
      shouldShowList: isShown,
      shouldPlaySound: isShown,
      shouldSetBadge: false,
    };
  },
});

const SECOND_MS = 1000;

const backgroundTracker = createBackgroundTracker();
onAppStateChange((state) => backgroundTracker.change(state, Date.now()));

function toShown({ request: { identifier, content } }: Notifications.Notification): ShownNotification {
  return {
    id: identifier,
    title: content.title ?? undefined,
    body: content.body ?? undefined,
    data: content.data,
  };
}

const isTap = ({ actionIdentifier, notification }: Notifications.NotificationResponse) =>
  actionIdentifier === Notifications.DEFAULT_ACTION_IDENTIFIER && !isPush(notification);

const taps = createTapEvents<Notifications.NotificationResponse>({
  storageKey: 'notifications/launchId',
  // Include the date in the id. A notification that is shown again under the same id can be tapped again.
  getId: ({ notification: { request, date } }) => `${request.identifier} ${date}`,
  async recall() {
    const response = Notifications.getLastNotificationResponse();
    return [response && isTap(response) ? response : null];
  },
  listen(listener) {
    const subscription = Notifications.addNotificationResponseReceivedListener((response) => {
      if (isTap(response)) listener(response);
    });
    return () => subscription.remove();
  },
});

const onPress = (
  shouldReport: (wasInBackground: boolean) => boolean,
  listener: (pressed: ShownNotification) => void,
) =>
  taps.onTap(({ notification }) => {
    if (shouldReport(backgroundTracker.wasInBackground(Date.now()))) listener(toShown(notification));
  });

type Reminder = Omit<LocalNotification, 'data'> & { data?: Record<string, unknown> };

const toContent = ({ title, body, data, isCritical }: Reminder) =>
  ({
    title,
    body,
    data,
    sound: isCritical ? 'defaultCritical' : 'default',
    interruptionLevel: isCritical ? 'critical' : 'active',
    priority: Notifications.AndroidNotificationPriority.HIGH,
  }) satisfies Notifications.NotificationContentInput;

async function display(notification: Reminder): Promise<void> {
  refusedReminders.remove(notification.id, Date.now());
  await Notifications.scheduleNotificationAsync({
    identifier: notification.id,
    content: toContent(notification),
    trigger: { channelId: notification.channelId },
  });
}

async function schedule(notification: Reminder, time: number): Promise<void> {
  // If the notification is due now, show it instead of scheduling it. Android would drop it, and iPhones refuse it.
  // Allow one more second, because iPhones ignore fractions of a second.
  if (time < Date.now() + SECOND_MS) {
    // Cancel the scheduled notification with the same id, because Android would still show it.
    await Notifications.cancelScheduledNotificationAsync(notification.id);
    return display(notification);
  }
  await Notifications.scheduleNotificationAsync({
    identifier: notification.id,
    content: toContent(notification),
    trigger: {
      type: Notifications.SchedulableTriggerInputTypes.DATE,
      date: time,
      channelId: notification.channelId,
      delivery: 'alarmClock',
    },
  });
}

/** Ids of notifications that were scheduled or cancelled since the list of scheduled ones was last read. */
const changed = new Set<string>();

/** Time in ms by which Android itself may delay a reminder. Reminders that are later than this are outdated. */
const OUTDATED_AFTER_MS = 3_600_000;

/** Schedules all pending notifications again. Overdue ones appear immediately, unless they are outdated. */
async function rescheduleAll(): Promise<void> {
  changed.clear();
  for (const {
    identifier: id,
    content,
    trigger,
  } of await Notifications.getAllScheduledNotificationsAsync()) {
    if (changed.has(id) || !trigger || !('value' in trigger) || typeof trigger.value !== 'number') continue;
    if (!('channelId' in trigger) || !trigger.channelId) continue;
    const { title, body, data } = content;
    const { channelId, value } = trigger;
    if (value < Date.now() - OUTDATED_AFTER_MS) await Notifications.cancelScheduledNotificationAsync(id);
    else await schedule({ id, title: title ?? '', body: body ?? '', data, channelId }, value);
  }
}

/** Whether the app was allowed to set alarms when the pending notifications were last scheduled. */
let hadAlarms: boolean | undefined;

/**
 * Schedules the pending notifications again if the permission to set alarms has changed. When the user grants the
 * permission, Android doesn't update existing alarms. When the user revokes it, or force-stops the app, Android ends
 * the app and deletes its alarms. The app only detects this at its next start.
 */
async function followAlarmPermission(): Promise<void> {
  const { granted } = await Notifications.getExactAlarmPermissionsAsync();
  if (granted === hadAlarms) return;
  hadAlarms = granted;
  try {
    await rescheduleAll();
  } catch (error) {
    hadAlarms = undefined;
    throw error;
  }
}

const isIPhone = Platform.OS === 'ios';

const mayShow = async () => (await Notifications.getPermissionsAsync()).granted;

/**
 * Schedules a notification on an iPhone. If the user doesn't allow notifications, the iPhone ignores or refuses it. It
 * is then remembered, and scheduled when the user allows notifications.
 */
async function scheduleOnIPhone(notification: LocalNotification, time: number): Promise<void> {
  refusedReminders.add({ ...notification, time }, Date.now());
  const scheduling = schedule(notification, time);
  await scheduling.catch(() => {});
  if (!(await mayShow())) return;
  refusedReminders.remove(notification.id, Date.now());
  await scheduling;
}

async function scheduleRefused(): Promise<void> {
  const getNext = () => refusedReminders.list(Date.now() + SECOND_MS)[0];
  if (!getNext() || !(await mayShow())) return;
  for (let next = getNext(); next; next = getNext()) {
    await schedule(next, next.time);
    refusedReminders.remove(next.id, Date.now());
  }
}

const followPermission = isIPhone ? scheduleRefused : followAlarmPermission;
const follow = () =>
  followPermission().catch((error) => systemLog.error('Failed to reschedule reminders:', error));
follow();
onAppStateChange((state) => {
  if (state === 'active') follow();
});

export const notifications: LocalNotifications = {
  async createChannel({ id, name }) {
    await Notifications.setNotificationChannelAsync(id, {
      name,
      importance: Notifications.AndroidImportance.HIGH,
      // Without this setting, Android only plays a sound. iPhones vibrate by themselves.
      enableVibrate: true,
    });
    return id;
  },
  display,
  async schedule(notification, time) {
    changed.add(notification.id);
    await (isIPhone ? scheduleOnIPhone : schedule)(notification, time);
  },
  async canUseExactAlarms() {
    return (await Notifications.getExactAlarmPermissionsAsync()).granted;
  },
  async requestExactAlarms() {
    await Notifications.requestExactAlarmPermissionsAsync();
    await followAlarmPermission();
  },
  async getScheduledIds() {
    const scheduled = await Notifications.getAllScheduledNotificationsAsync();
    const refused = refusedReminders.list(Date.now());
    return [...scheduled.map(({ identifier }) => identifier), ...refused.map(({ id }) => id)];
  },
  async getDisplayed() {
    const displayed = await Notifications.getPresentedNotificationsAsync();
    return displayed.map(toShown);
  },
  async cancel(id) {
    changed.add(id);
    refusedReminders.remove(id, Date.now());
    await Notifications.cancelScheduledNotificationAsync(id);
    await Notifications.dismissNotificationAsync(id);
  },
  async cancelDisplayed(ids) {
    await Promise.all(ids.map((id) => Notifications.dismissNotificationAsync(id)));
  },
  async getLaunchNotification() {
    const response = await taps.getLaunch();
    return response && toShown(response.notification);
  },
  onForegroundPress: (listener) => onPress((wasInBackground) => !wasInBackground, listener),
  onBackgroundPress: (listener) => onPress((wasInBackground) => wasInBackground, listener),
  async setBadgeCount(count) {
    // Set the number only on iPhones. Android's launchers count notifications themselves, and the library would remove
    // all notifications there if the number is 0.
    if (isIPhone) await Notifications.setBadgeCountAsync(count);
  },
};
