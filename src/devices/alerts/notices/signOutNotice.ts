import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';

const ID = 'signedOut';

/**
 * If a user was signed out during a cook, notifies them that this phone won't show the cook's alerts. The notification
 * is removed when they open the app.
 */
export async function showSignedOutNotice(): Promise<void> {
  const t = i18n.bind('common', 'signedOut');
  const options = { notificationId: ID, data: { groupId: ID } };
  await Notification.show({ title: t('title'), body: t('description'), options });
}

/** Removes the notifications of the previous user, except the one about being signed out. */
export async function clearNotices(): Promise<void> {
  const ids = (await notifications.getDisplayed()).map(({ id }) => id);
  const others = ids.filter((id) => id !== ID);
  await notifications.cancelDisplayed(others);
  await notifications.setBadgeCount(ids.length - others.length);
}
