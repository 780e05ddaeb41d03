import { createReducer } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';
import { networkActionCreators as actions } from './actions';

export interface NetworkSliceState {
  /** The phone's last network report. Empty before the first report. */
  netInfo: Partial<NetworkStatus>;
  /** Whether the phone has come back online a moment ago. It may still be connecting to the cloud. */
  isReturning?: boolean;
}

const initialState: NetworkSliceState = { netInfo: {} };

export const networkReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setNetInfo, ({ netInfo, isReturning }, { payload }) => {
      const wasAway = isReturning || netInfo.isInternetReachable === false;
      return { netInfo: payload, isReturning: wasAway && payload.isInternetReachable !== false };
    })
    .addCase(actions.endReturn, (state) => {
      state.isReturning = false;
    });
});
