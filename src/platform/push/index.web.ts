import { getAppState } from '@/platform/appState';
import { onPhoneEvent, readPhoneWorld } from '@/platform/phoneWorld';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import type { PushMessage, PushMessaging } from './types';

const TOKEN = 'browser';

function toPushMessage({ title, body, data = {}, threadId, channelId }: PhoneEvents['push']): PushMessage {
  const isShown = title !== undefined || body !== undefined;
  return { data, notification: isShown ? { title, body, threadId, channelId } : undefined };
}

const isInForeground = () => getAppState() === 'active';

export const push: PushMessaging = {
  getToken: async () => (await readPhoneWorld('pushToken'))?.token ?? TOKEN,
  // The simulator's messages go by no address.
  forgetToken: async () => {},
  onTokenRefresh: (listener) => onPhoneEvent('pushToken', ({ token }) => listener(token)),
  async getLaunchMessage() {
    const launch = await readPhoneWorld('launch');
    return launch?.kind === 'push' ? toPushMessage(launch) : undefined;
  },
  onMessageOpened: (listener) =>
    onPhoneEvent('push', (message) => message.isOpened && listener(toPushMessage(message))),
  onMessage: (listener) =>
    onPhoneEvent('push', (message) => {
      if (!message.isOpened && isInForeground()) listener(toPushMessage(message));
    }),
  setBackgroundHandler: (handler) =>
    void onPhoneEvent('push', (message) => {
      if (!message.isOpened && !isInForeground()) handler(toPushMessage(message));
    }),
};
