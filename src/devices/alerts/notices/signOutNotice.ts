import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';

const ID = 'signedOut';

/** Tells somebody whose phone was signed out while food cooks that it won't call them. It goes when they open the app. */
export async function tellOfSilence(): Promise<void> {
  const t = i18n.bind('common', 'signedOut');
  const options = { notificationId: ID, data: { groupId: ID } };
  await Notification.show({ title: t('title'), body: t('description'), options });
}

/** Takes away what the phone shows of the last person's cooks and friends. */
export async function clearNotices(): Promise<void> {
  const ids = (await notifications.getDisplayed()).map(({ id }) => id);
  const others = ids.filter((id) => id !== ID);
  await notifications.cancelDisplayed(others);
  await notifications.setBadgeCount(ids.length - others.length);
}
