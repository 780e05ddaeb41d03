import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { wifiActionCreators as actions } from './actions';
import { initialExclusionState } from './exclusion';
import { ClientStatus, type WifiSliceState } from './types';

const initialState: WifiSliceState = {
  // Start as connected, so that the app doesn't report a lost connection before two attempts to connect have failed.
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
  builder.addMatcher(isAnyOf(...signedOutActions), (state) => {
    state.isPresenceAwaited = true;
  });
});
