import { systemLog } from '@/base/log';
import { notifications } from '@/platform/notifications';
import { getStore } from '@/state/access/store';
import { isAuthenticated } from '@/state/auth/user';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Removes the notifications of cooks that have ended. */
export async function cleanInvalidNotifications(): Promise<void> {
  try {
    // Cancel all reminders if nobody is signed in. Some are left if the app was closed during a sign-out.
    if (!isAuthenticated()) {
      for (const id of await notifications.getScheduledIds()) await notifications.cancel(id);
    }
    const displayed = await notifications.getDisplayed();
    const cooks = uniqueProcessesSelector(getStore().getState());
    const ids = displayed
      .filter(({ data }) => typeof data?.groupId === 'string' && data.groupId && !(data.groupId in cooks))
      .flatMap(({ id }) => id || []);
    if (ids.length === 0) return;
    await notifications.cancelDisplayed(ids);
    await notifications.setBadgeCount((await notifications.getDisplayed()).length);
  } catch (error) {
    systemLog.error('Error cleaning notifications:', error);
  }
}

/** @public For views. Workers call `cleanInvalidNotifications` directly. */
export const useNotification = () => ({ cleanInvalidNotifications });
