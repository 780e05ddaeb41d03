import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { departures } from '@/state/auth/departures';
import { wifiActionCreators as actions } from './actions';
import { initialExclusionState } from './exclusion';
import { ClientStatus, type WifiSliceState } from './types';

const initialState: WifiSliceState = {
  // The app opens calmly: only a connection that failed twice shows as lost.
  clientStatus: ClientStatus.CONNECTED,
  pubSubAutoReconnectCount: 0,
  exclusionState: initialExclusionState,
};

export const wifiReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setWifiState, (state, { payload }) => {
      if (payload.clientStatus) {
        state.isLinked = payload.clientStatus === ClientStatus.CONNECTED;
        delete state.isInDoubt;
      }
      Object.assign(state, payload);
    })
    .addCase(actions.handlePubSubUpdate, (state) => {
      delete state.isInDoubt;
    })
    .addCase(actions.connectClient, (state, { payload }) => {
      if (payload?.isFirstLaunch) state.isPresenceAwaited = true;
    })
    .addCase(actions.setExclusionState, (state, { payload }) => {
      state.exclusionState = payload;
    })
    .addCase(actions.updateExclusionState, (state, { payload }) => {
      Object.assign(state.exclusionState, payload);
    })
    .addCase(actions.resetExclusionState, (state) => {
      state.exclusionState = initialExclusionState;
    });
  addRequestCases(builder, 'checkAllDevicesStatusState', {
    loading: actions.checkAllDevicesStatus,
    success: actions.checkAllDevicesStatusSuccess,
    failed: actions.checkAllDevicesStatusFailed,
  });
  builder.addMatcher(isAnyOf(...departures), (state) => {
    state.isPresenceAwaited = true;
  });
});
