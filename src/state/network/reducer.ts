import { createReducer } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { networkActionCreators as actions } from './actions';

export interface NetworkSliceState {
  /** The phone's last network report. Empty before the first report. */
  netInfo: Partial<NetworkStatus>;
  /** Whether the phone was offline, and the app hasn't finished connecting to the cloud since. */
  isReturning?: boolean;
}

const initialState: NetworkSliceState = { netInfo: {} };

export const networkReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setNetInfo, ({ netInfo, isReturning }, { payload }) => ({
      netInfo: payload,
      isReturning: isReturning || netInfo.isInternetReachable === false,
    }))
    .addCase(wifiActionCreators.setWifiState, (state, { payload }) => {
      if (payload.clientStatus) state.isReturning = false;
    });
});
