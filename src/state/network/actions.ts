import { createAction } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';

export const networkActionCreators = {
  setNetInfo: createAction<NetworkStatus>('SET_NET_INFO'),
  /** The phone has been back online long enough to connect to the cloud. */
  endReturn: createAction('END_NETWORK_RETURN'),
};
