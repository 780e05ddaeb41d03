import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import { systemLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { createPresence } from './presence';
import { refusedReminders } from './refusedReminders';
import { createTaps } from './taps';
import type { LocalNotification, LocalNotifications, ShownNotification } from './types';

const isPush = ({ request }: Notifications.Notification) =>
  request.trigger !== null && 'type' in request.trigger && request.trigger.type === 'push';

// Messages from the cloud are answered by `platform/push`; in the open app, they are shown only if the app says so.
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

const presence = createPresence();
onAppStateChange((state) => presence.change(state, Date.now()));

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

const taps = createTaps<Notifications.NotificationResponse>({
  storageKey: 'notifications/launchId',
  // One that is shown again under its old id can be tapped again.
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

const onPress = (isWanted: (wasAway: boolean) => boolean, listener: (pressed: ShownNotification) => void) =>
  taps.onTap(({ notification }) => {
    if (isWanted(presence.wasAway(Date.now()))) listener(toShown(notification));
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
  // Android forgets a notification whose time is past, and iPhones, which drop the part of a second, refuse it.
  if (time < Date.now() + SECOND_MS) {
    // On Android, the one that it replaces would still come.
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

/** What was scheduled or cancelled since the diary was read last. */
const changed = new Set<string>();

/** As late as Android itself may be with a reminder. What is older is no news any more. */
const LATE_MS = 3_600_000;

/** Sets alarms for all that waits. What should have come by now comes at once. */
async function scheduleAnew(): Promise<void> {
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
    if (value < Date.now() - LATE_MS) await Notifications.cancelScheduledNotificationAsync(id);
    else await schedule({ id, title: title ?? '', body: body ?? '', data, channelId }, value);
  }
}

/** Whether Android let the app set alarms when those of all that waits were set. */
let hadAlarms: boolean | undefined;

/**
 * Android keeps an alarm as it was set, also when the person lets the app set better ones. When they no longer do, or stop the
 * app by force, it ends the app and forgets its alarms: nobody hears of that before the next start.
 */
async function followAlarmPermission(): Promise<void> {
  const { granted } = await Notifications.getExactAlarmPermissionsAsync();
  if (granted === hadAlarms) return;
  hadAlarms = granted;
  try {
    await scheduleAnew();
  } catch (error) {
    hadAlarms = undefined;
    throw error;
  }
}

const isIPhone = Platform.OS === 'ios';

const mayShow = async () => (await Notifications.getPermissionsAsync()).granted;

/** An iPhone ignores or refuses what it is to show later while the person lets the app show nothing. */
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
const follow = () => followPermission().catch((error) => systemLog.error('Reminders not set anew:', error));
follow();
onAppStateChange((state) => {
  if (state === 'active') follow();
});

export const notifications: LocalNotifications = {
  async createChannel({ id, name }) {
    await Notifications.setNotificationChannelAsync(id, {
      name,
      importance: Notifications.AndroidImportance.HIGH,
      // iPhones do so by themselves; here an alert would only ring.
      enableVibrate: true,
    });
    return id;
  },
  display,
  async schedule(notification, time) {
    changed.add(notification.id);
    await (isIPhone ? scheduleOnIPhone : schedule)(notification, time);
  },
  async arePunctual() {
    return (await Notifications.getExactAlarmPermissionsAsync()).granted;
  },
  async askForPunctuality() {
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
  onForegroundPress: (listener) => onPress((wasAway) => !wasAway, listener),
  onBackgroundPress: (listener) => onPress((wasAway) => wasAway, listener),
  async setBadgeCount(count) {
    // Android's launchers count by themselves, and there the library removes every notification at 0.
    if (isIPhone) await Notifications.setBadgeCountAsync(count);
  },
};
