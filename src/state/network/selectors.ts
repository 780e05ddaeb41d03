import type { RootState } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';

export const netInfoSelector = (state: RootState) => state.Network.netInfo;
export const netInfoTypeSelector = (state: RootState) => netInfoSelector(state).type;

/**
 * Whether the phone is online. If the phone is connected to the cloud, it counts as online even if it reports
 * otherwise: phones check their connection with a single address, which may not respond.
 */
export function isInternetReachableSelector(state: RootState) {
  const { type, isInternetReachable } = netInfoSelector(state);
  return type !== 'none' && state.Wifi.isLinked ? true : isInternetReachable;
}

/** Whether the phone has just come back online, and the app is still connecting to the cloud. */
export const isReconnectingSelector = (state: RootState): boolean =>
  !!state.Network.isReturning && state.Wifi.clientStatus === ClientStatus.DISCONNECTED;
