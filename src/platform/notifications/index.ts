import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import { onAppStateChange } from '@/platform/appState';
import { createPresence } from './presence';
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

const toContent = ({
  title,
  body,
  data,
  isCritical,
}: Pick<LocalNotification, 'title' | 'body' | 'isCritical'> & { data?: Record<string, unknown> }) =>
  ({
    title,
    body,
    data,
    sound: isCritical ? 'defaultCritical' : 'default',
    interruptionLevel: isCritical ? 'critical' : 'active',
    priority: Notifications.AndroidNotificationPriority.HIGH,
  }) satisfies Notifications.NotificationContentInput;

/** Sets an alarm for what waits, as Android did without when it was scheduled. */
async function scheduleAnew(): Promise<void> {
  for (const {
    identifier: id,
    content,
    trigger,
  } of await Notifications.getAllScheduledNotificationsAsync()) {
    if (!trigger || !('value' in trigger) || typeof trigger.value !== 'number') continue;
    const channelId = ('channelId' in trigger && trigger.channelId) || undefined;
    const { title, body, data } = content;
    await Notifications.scheduleNotificationAsync({
      identifier: id,
      content: toContent({ title: title ?? '', body: body ?? '', data }),
      trigger: toAlarm(trigger.value, channelId),
    });
  }
}

const toAlarm = (date: number, channelId: string | undefined) =>
  ({
    type: Notifications.SchedulableTriggerInputTypes.DATE,
    date,
    channelId,
    delivery: 'alarmClock',
  }) satisfies Notifications.DateTriggerInput;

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
  async display(notification) {
    await Notifications.scheduleNotificationAsync({
      identifier: notification.id,
      content: toContent(notification),
      trigger: { channelId: notification.channelId },
    });
  },
  async schedule(notification, time) {
    // Android forgets a notification whose time is past, and iPhones, which drop the part of a second, refuse it.
    if (time < Date.now() + SECOND_MS) {
      // On Android, the one that it replaces would still come.
      await Notifications.cancelScheduledNotificationAsync(notification.id);
      return notifications.display(notification);
    }
    await Notifications.scheduleNotificationAsync({
      identifier: notification.id,
      content: toContent(notification),
      trigger: toAlarm(time, notification.channelId),
    });
  },
  async arePunctual() {
    return (await Notifications.getExactAlarmPermissionsAsync()).granted;
  },
  async askForPunctuality() {
    const { granted } = await Notifications.requestExactAlarmPermissionsAsync();
    if (granted) await scheduleAnew();
  },
  async getScheduledIds() {
    const scheduled = await Notifications.getAllScheduledNotificationsAsync();
    return scheduled.map(({ identifier }) => identifier);
  },
  async getDisplayed() {
    const displayed = await Notifications.getPresentedNotificationsAsync();
    return displayed.map(toShown);
  },
  async cancel(id) {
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
    if (Platform.OS === 'ios') await Notifications.setBadgeCountAsync(count);
  },
};
