import { randomUuid } from '@/base/randomIds';
import { getAppState } from '@/platform/appState';
import { storage } from '@/platform/keyValue';
import { getSimulatorValue, onPhoneEvent } from '@/platform/phoneWorld';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import type { PushMessage, PushMessaging } from './types';

const TOKEN = 'push/token';

function toPushMessage(message: PhoneEvents['push']): PushMessage {
  const { title, body, data = {}, threadId, channelId, sentTime } = message;
  const isShown = title !== undefined || body !== undefined;
  return { data, notification: isShown ? { title, body, threadId, channelId } : undefined, sentTime };
}

const isInForeground = () => getAppState() === 'active';

async function getToken(): Promise<string> {
  const token = storage.getString(TOKEN) ?? `browser:${randomUuid()}`;
  storage.set(TOKEN, token);
  return (await getSimulatorValue('pushToken'))?.token ?? token;
}

type Handler = (message: PushMessage) => void;

/**
 * Handles messages to this installation only, because the simulator sends the messages for all phones to every page.
 */
const onPush = (shouldHandle: (message: PhoneEvents['push']) => boolean, handle: Handler) =>
  onPhoneEvent('push', async (message) => {
    if (!shouldHandle(message)) return;
    if (message.to === undefined || message.to === (await getToken())) handle(toPushMessage(message));
  });

export const push: PushMessaging = {
  getToken,
  deleteToken: async () => storage.remove(TOKEN),
  onTokenRefresh: (listener) => onPhoneEvent('pushToken', ({ token }) => listener(token)),
  async getLaunchMessage() {
    const launch = await getSimulatorValue('launch');
    return launch?.kind === 'push' ? toPushMessage(launch) : undefined;
  },
  onMessageOpened: (listener) => onPush(({ isOpened }) => !!isOpened, listener),
  onMessage: (listener) => onPush(({ isOpened }) => !isOpened && isInForeground(), listener),
  setBackgroundHandler: (handler) => void onPush(({ isOpened }) => !isOpened && !isInForeground(), handler),
};
