import {
  getInitialNotification,
  getMessaging,
  getToken,
  onMessage,
  onNotificationOpenedApp,
  onTokenRefresh,
  type RemoteMessage,
  setBackgroundMessageHandler,
} from '@react-native-firebase/messaging';
import type { PushMessage, PushMessaging } from './types';

function toPushMessage({ data = {}, notification, threadId }: RemoteMessage): PushMessage {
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
  };
}

// The library gives it away only once.
let launch: Promise<RemoteMessage | null> | undefined;

function getLaunch() {
  launch ??= getInitialNotification(getMessaging());
  return launch;
}

export const push: PushMessaging = {
  getToken: () => getToken(getMessaging()),
  onTokenRefresh: (listener) => onTokenRefresh(getMessaging(), listener),
  async getLaunchMessage() {
    const message = await getLaunch();
    return message ? toPushMessage(message) : undefined;
  },
  onMessageOpened(listener) {
    const launched = getLaunch().catch(() => null);
    return onNotificationOpenedApp(getMessaging(), async (message) => {
      // An iPhone reports the tap that started the app here as well.
      if ((await launched)?.messageId !== message.messageId) listener(toPushMessage(message));
    });
  },
  onMessage: (listener) => onMessage(getMessaging(), (message) => listener(toPushMessage(message))),
  setBackgroundHandler: (handler) =>
    setBackgroundMessageHandler(getMessaging(), (message) => handler(toPushMessage(message))),
};
