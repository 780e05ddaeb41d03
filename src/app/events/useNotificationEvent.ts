import { useEffect } from 'react';
import { systemLog } from '@/base/log';
import { isAlreadyShown } from '@/devices/alerts/notices/isAlreadyShown';
import { isOnScreen, openAppLink, parseNavigation } from '@/links/useAppLink';
import { waitForNavigationToBeReady } from '@/navigation/navigationService';
import { logEvent } from '@/platform/analytics';
import { notifications } from '@/platform/notifications';
import { Notification, setLocalNotificationChannel } from '@/platform/notifications/localChannel';
import { push } from '@/platform/push';
import type { AppLinkData, PushMessage } from '@/platform/push/types';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { isAuthenticated } from '@/state/auth/user';
import { notificationActionCreators } from '@/state/notification/actions';
import { watchPushToken } from './pushToken';

const LAUNCH_DELAY_S = 2;
const RETURN_DELAY_S = 0.5;

type Origin = 'initial' | 'background' | 'foreground';

interface Opened {
  title?: string;
  body?: string;
  data?: AppLinkData;
}

function logOpened(kind: 'remote' | 'local', type: Origin, { title = '', body = '' }: Opened): void {
  logEvent(`notification.${kind}.opened`, { type, title, body });
}

/** Opens the screen of a tapped notification. Notifications with a `url` are handled as links by the navigation. */
async function open({ data = {} }: Opened, delayInSecond?: number, isInitial?: boolean): Promise<void> {
  if (!isAuthenticated() || data.url) return;
  await waitForNavigationToBeReady();
  const userId = getUserId();
  openAppLink({ data, delayInSecond, isInitial, userId });
}

/** Logs an error instead of throwing it, so that later notifications are still handled. */
const report = (error: unknown) => systemLog.error('Notification not handled:', error);

interface MessageDestination {
  data: AppLinkData;
  /** Whether the open screen already shows what the message is about, for example the same thread of comments. */
  isDestinationOpen?: boolean;
}

/**
 * Returns the data of a message and whether its destination is open. An unreadable destination is removed, so that the
 * message can still be displayed.
 */
function readDestination(data: AppLinkData = {}): MessageDestination {
  if (data.type !== 'navigation') return { data };
  try {
    return { data, isDestinationOpen: isOnScreen(parseNavigation(data.navigation)) };
  } catch (error) {
    report(error);
    const { type: _, navigation: __, ...rest } = data;
    return { data: rest };
  }
}

async function handlePushMessage(message: PushMessage): Promise<void> {
  const { notification } = message;
  if (!notification) return;
  logOpened('remote', 'foreground', notification);
  const { data, isDestinationOpen } = readDestination(message.data);
  if (isDestinationOpen || isAlreadyShown(getStore().getState(), message)) return;
  const { title, body, threadId, channelId } = notification;
  const groupId = threadId || channelId || '';
  getStore().dispatch(notificationActionCreators.setNotificationHasNew(true));
  await Notification.show({ title, body, options: { data: { ...data, groupId } } });
}

async function openLaunchMessage(): Promise<void> {
  const message = await push.getLaunchMessage();
  if (!message?.notification) return;
  logOpened('remote', 'initial', message.notification);
  await open(message, LAUNCH_DELAY_S, true);
}

async function openLaunchNotification(): Promise<void> {
  const notification = await notifications.getLaunchNotification();
  if (!notification) return;
  logOpened('local', 'initial', notification);
  await open(notification, LAUNCH_DELAY_S, true);
}

export function watchNotifications(): () => void {
  setLocalNotificationChannel().catch(report);
  openLaunchMessage().catch(report);
  const stopOpened = push.onMessageOpened((message) => {
    if (!message.notification) return;
    logOpened('remote', 'background', message.notification);
    open(message, RETURN_DELAY_S).catch(report);
  });
  const stopMessages = push.onMessage((message) => handlePushMessage(message).catch(report));
  openLaunchNotification().catch(report);
  const stopReturns = notifications.onBackgroundPress((pressed) => {
    logOpened('local', 'background', pressed);
    open(pressed, RETURN_DELAY_S).catch(report);
  });
  const stopPresses = notifications.onForegroundPress((pressed) => {
    logOpened('local', 'foreground', pressed);
    open(pressed).catch(report);
  });
  const stopToken = watchPushToken();
  // Stops listening. Taps on notifications are then kept until new screens start listening.
  return () => {
    stopOpened();
    stopMessages();
    stopReturns();
    stopPresses();
    stopToken();
  };
}

export function useNotificationEvent(): void {
  useEffect(watchNotifications, []);
}
