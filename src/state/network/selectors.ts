import type { RootState } from '@/state/slices';

/** As the phone reports it. */
export const netInfoSelector = (state: RootState) => state.Network.netInfo;
export const netInfoTypeSelector = (state: RootState) => netInfoSelector(state).type;

/** Phones judge a network by one address, which may not answer. A phone that speaks with the cloud is online all the same. */
export function isInternetReachableSelector(state: RootState) {
  const { type, isInternetReachable } = netInfoSelector(state);
  return type !== 'none' && state.Wifi.isLinked ? true : isInternetReachable;
}
