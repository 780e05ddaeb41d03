import type { RootState } from '@/state/slices';

export const notificationHasNewSelector = (state: RootState) => state.Notification.hasNew;
export const notificationFCMTokenSelector = (state: RootState) => state.Notification.fcmToken;
