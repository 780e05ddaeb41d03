import { createReducer } from '@reduxjs/toolkit';
import type { NetworkStatus } from '@/platform/network/types';
import { networkActionCreators as actions } from './actions';

export interface NetworkSliceState {
  /** The phone's last report; empty before the first. */
  netInfo: Partial<NetworkStatus>;
}

const initialState: NetworkSliceState = { netInfo: {} };

export const networkReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setNetInfo, (_state, { payload }) => ({ netInfo: payload }));
});
