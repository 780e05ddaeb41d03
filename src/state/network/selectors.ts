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

/**
 * Whether appliances can't be reached through the cloud because the phone is offline. That includes the moment after the
 * network has returned, while the app is still connecting to the cloud.
 */
export const isPhoneOfflineSelector = (state: RootState): boolean =>
  !isInternetReachableSelector(state) ||
  (!!state.Network.isReturning && state.Wifi.clientStatus === ClientStatus.DISCONNECTED);
