import type { RootState } from '@/state/slices';

export const screenLocationSelector = (state: RootState) => state.Screen.screenLocation;
export const lastLocationSelector = (state: RootState) => state.Screen.lastLocation;
