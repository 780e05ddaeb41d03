import type { RootState } from '@/state/slices';

export const errors = (state: RootState) => state.GlobalError.errors;
export const errorIsShow = (state: RootState) => state.GlobalError.isShow;
export const errorShowKey = (state: RootState) => state.GlobalError.showKey;
export const errorNotificationsSelector = (state: RootState) => state.GlobalError.errorNotifications;
