import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { guidedCookingActions as actions } from './actions';

export interface GuidedCookingState {
  cancelDeviceState?: PromiseState;
  deleteGuidedSessionState?: PromiseState;
}

const initialState: GuidedCookingState = {};

export const guidedCookingReducer = createReducer(initialState, (builder) => {
  addRequestCases(builder, 'cancelDeviceState', {
    loading: actions.cancelDevice,
    success: actions.cancelDeviceSuccess,
    failed: actions.cancelDeviceFailed,
  });
  addRequestCases(builder, 'deleteGuidedSessionState', {
    loading: actions.deleteGuidedSession,
    success: actions.deleteGuidedSessionSuccess,
    failed: actions.deleteGuidedSessionFailed,
  });
});
