import {
  deleteToken,
  getInitialNotification,
  getMessaging,
  getToken,
  onMessage,
  onNotificationOpenedApp,
  onTokenRefresh,
  type RemoteMessage,
  setBackgroundMessageHandler,
} from '@react-native-firebase/messaging';
import { Platform } from 'react-native';
import { waitForForeground } from '@/platform/appState/waitForForeground';
import { createTapEvents } from '@/platform/notifications/taps';
import type { PushMessage, PushMessaging } from './types';

function toPushMessage({ data = {}, notification, threadId, sentTime }: RemoteMessage): PushMessage {
  const texts = Object.entries(data).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  return {
    data: Object.fromEntries(texts),
    notification: notification && {
      title: notification.title,
      body: notification.body,
      threadId,
      channelId: notification.android?.channelId,
    },
    sentTime,
  };
}

const taps = createTapEvents<RemoteMessage>({
  storageKey: 'push/launchMessageId',
  getId: ({ messageId = '' }) => messageId,
  async recall() {
    // Wait for the foreground on Android, which only then reports the message that opened the app.
    if (Platform.OS === 'android') await waitForForeground();
    // Call this twice. On Android, the first call may return an older message, tapped while the app was in the
    // background. The second call then returns the message that has opened the app since.
    const first = await getInitialNotification(getMessaging());
    return [await getInitialNotification(getMessaging()), first];
  },
  listen: (listener) => onNotificationOpenedApp(getMessaging(), listener),
});

export const push: PushMessaging = {
  getToken: () => getToken(getMessaging()),
  deleteToken: () => deleteToken(getMessaging()),
  onTokenRefresh: (listener) => onTokenRefresh(getMessaging(), listener),
  async getLaunchMessage() {
    const message = await taps.getLaunch();
    return message && toPushMessage(message);
  },
  onMessageOpened: (listener) => taps.onTap((message) => listener(toPushMessage(message))),
  onMessage: (listener) => onMessage(getMessaging(), (message) => listener(toPushMessage(message))),
  setBackgroundHandler: (handler) =>
    setBackgroundMessageHandler(getMessaging(), (message) => handler(toPushMessage(message))),
};
