import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';

export const clientStatusSelector = (state: RootState) => state.Wifi.clientStatus;
/** Whether the cloud may still report that appliances of unknown status are online. */
export const isPresenceAwaitedSelector = (state: RootState) =>
  !!state.Wifi.isPresenceAwaited && isInternetReachableSelector(state) !== false;
export const pubSubAutoReconnectCountSelector = (state: RootState) => state.Wifi.pubSubAutoReconnectCount;
export const exclusionStateSelector = (state: RootState) => state.Wifi.exclusionState;
