import type { RootState } from '@/state/slices';

export const netInfoSelector = (state: RootState) => state.Network.netInfo;
export const isInternetReachableSelector = (state: RootState) => netInfoSelector(state).isInternetReachable;
export const netInfoTypeSelector = (state: RootState) => netInfoSelector(state).type;
