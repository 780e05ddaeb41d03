import type { RootState } from '@/state/slices';

export const clientStatusSelector = (state: RootState) => state.Wifi.clientStatus;
export const pubSubAutoReconnectCountSelector = (state: RootState) => state.Wifi.pubSubAutoReconnectCount;
export const exclusionStateSelector = (state: RootState) => state.Wifi.exclusionState;
