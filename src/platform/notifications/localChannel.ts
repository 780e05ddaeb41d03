import { nanoid } from '@reduxjs/toolkit';
import { notifications } from './index';

/**
 * Android's channel for notifications. The phone's settings show its name. Messages from the cloud use the same channel
 * (`app.json`).
 */
const CHANNEL = { id: 'fcm_fallback_notification_channel', name: 'Torvel notifications' };
const DEFAULT_DELAY_S = 5;

let channel: Promise<string> | undefined;

/**
 * Returns the id of the only channel for the app's own notifications. If the channel can't be created, the next caller
 * tries again.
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
  /** A later notification with the same id replaces this one. */
  notificationId?: string;
  data?: Record<string, string>;
  critical?: boolean;
  /** Whether to show the notification after `delaySecond` instead of immediately. */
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
