import { createReducer } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';
import { networkActionCreators as actions } from './actions';

export interface NetworkSliceState {
  /** The phone's last network report. Empty before the first report. */
  netInfo: Partial<NetworkStatus>;
}

const initialState: NetworkSliceState = { netInfo: {} };

export const networkReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setNetInfo, (_state, { payload }) => ({ netInfo: payload }));
});
