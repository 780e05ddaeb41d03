import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { smartDeviceActionCreators as actions } from './actions';

export interface SmartDeviceSliceState {
  sendToDevice: Record<string, never>;
  sendToDeviceState?: PromiseState<true>;
}

const initialState: SmartDeviceSliceState = { sendToDevice: {} };

export const smartDeviceReducer = createReducer(initialState, (builder) => {
  addRequestCases(builder, 'sendToDeviceState', {
    loading: actions.sendToDevice,
    success: actions.sendToDeviceSuccess,
    failed: actions.sendToDeviceFailed,
  });
});
