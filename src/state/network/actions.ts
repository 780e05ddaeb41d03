import { createAction } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';

export const networkActionCreators = {
  setNetInfo: createAction<NetworkStatus>('SET_NET_INFO'),
};
