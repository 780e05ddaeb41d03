import { createSelector } from '@/state/access/createSelector';
import type { RootState } from '@/state/slices';

export const notificationHasNewSelector = (state: RootState) => state.Notification.hasNew;
export const notificationFCMTokenSelector = (state: RootState) => state.Notification.fcmToken;

/** The notices without those that were deleted, and without sections that have none left. */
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
