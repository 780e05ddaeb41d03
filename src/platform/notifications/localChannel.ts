import { nanoid } from '@reduxjs/toolkit';
import { notifications } from './index';

/** Android's settings show the name. The cloud's messages come in on this channel too (`app.json`). */
const CHANNEL = { id: 'fcm_fallback_notification_channel', name: 'Torvel notifications' };
const DEFAULT_DELAY_S = 5;

let channel: Promise<string> | undefined;

/**
 * The one channel of the app's own notifications. One that could not be created is tried again by the next caller that needs
 * it.
 */
function openChannel(): Promise<string> {
  channel ??= notifications.createChannel(CHANNEL).catch((error) => {
    channel = undefined;
    throw error;
  });
  return channel;
}

export async function setLocalNotificationChannel(): Promise<void> {
  await openChannel();
}

interface Options {
  /** A later notification with the same id takes its place. */
  notificationId?: string;
  data?: Record<string, string>;
  critical?: boolean;
  /** Shows it `delaySecond` from now. */
  scheduleNotification?: boolean;
  delaySecond?: number;
}

export const Notification = {
  async show({
    title = '',
    body = '',
    options: {
      notificationId: id = `localId:${nanoid()}`,
      data = {},
      critical: isCritical = false,
      scheduleNotification = false,
      delaySecond = DEFAULT_DELAY_S,
    } = {},
  }: {
    title?: string;
    body?: string;
    options?: Options;
  }): Promise<void> {
    const time = Date.now() + Math.trunc(delaySecond) * 1000;
    const notification = { id, title, body, data, isCritical, channelId: await openChannel() };
    if (scheduleNotification) await notifications.schedule(notification, time);
    else await notifications.display(notification);
  },
};
