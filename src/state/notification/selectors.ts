/*
 * Reads the notification slice and combines the loaded sections with the recorded deletions, so
 * that a notification disappears as soon as its deletion is asked for, and reappears if the
 * deletion fails while it is still in the list.
 */
import { createSelector } from '@/state/access/createSelector';
import type { RootState } from '@/state/slices';

export const notificationHasNewSelector = (state: RootState) => state.Notification.hasNew;
export const notificationFCMTokenSelector = (state: RootState) => state.Notification.fcmToken;

/** The notifications that the user hasn't deleted, without empty sections. */
export const shownNotificationsSelector = createSelector(
  [
    (state: RootState) => state.Notification.notifications,
    (state: RootState) => state.Notification.deletions,
  ],
  (sections, deletions) =>
    sections
      .map(({ title, data }) => ({ title, data: data.filter((item) => !deletions[item.notification_id]) }))
      .filter(({ data }) => data.length > 0),
);
