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
import { waitForFront } from '@/platform/appState/waitForFront';
import { createTaps } from '@/platform/notifications/taps';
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

const taps = createTaps<RemoteMessage>({
  storageKey: 'push/launchMessageId',
  getId: ({ messageId = '' }) => messageId,
  async recall() {
    // Only an Android app that has come to the front can tell what was tapped to open it.
    if (Platform.OS === 'android') await waitForFront();
    // On Android, a message that was tapped in the background comes before the one that opened the app since.
    const first = await getInitialNotification(getMessaging());
    return [await getInitialNotification(getMessaging()), first];
  },
  listen: (listener) => onNotificationOpenedApp(getMessaging(), listener),
});

export const push: PushMessaging = {
  getToken: () => getToken(getMessaging()),
  forgetToken: () => deleteToken(getMessaging()),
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
