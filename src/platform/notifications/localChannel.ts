import { nanoid } from '@reduxjs/toolkit';
import { notifications } from './index';

const CHANNEL = { id: 'fcm_fallback_notification_channel', name: 'Torvel notifications' };
const DEFAULT_DELAY_S = 5;

let channelId: string | undefined;

/** Creates the one channel of the app's own notifications; until then none is shown. */
export async function setLocalNotificationChannel(): Promise<void> {
  channelId = await notifications.createChannel(CHANNEL);
}

export const getLocalNotificationChannel = () => channelId;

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
    if (!channelId) return;
    const notification = { id, title, body, data, isCritical, channelId };
    if (!scheduleNotification) return notifications.display(notification);
    await notifications.schedule(notification, Date.now() + Math.trunc(delaySecond) * 1000);
  },
};
