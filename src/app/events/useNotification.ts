import { systemLog } from '@/base/log';
import { notifications } from '@/platform/notifications';
import { getStore } from '@/state/access/store';
import { isAuthenticated } from '@/state/auth/user';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Takes away the notifications that belong to cooks which are over. */
export async function cleanInvalidNotifications(): Promise<void> {
  try {
    // The app was closed in the middle of a sign-out: the food of the person who has left would still ring.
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

/** @public For views; workers call the function itself. */
export const useNotification = () => ({ cleanInvalidNotifications });
