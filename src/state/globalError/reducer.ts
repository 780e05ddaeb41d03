import { createReducer } from '@reduxjs/toolkit';
import { globalErrorActionCreators as actions } from './actions';
import type { GlobalErrorSliceState } from './types';

const initialState: GlobalErrorSliceState = {
  isShow: false,
  showKey: '',
  errors: {},
  errorNotifications: { systemAlerts: [], warnings: [] },
};

export const globalErrorReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.resetError, (state) => {
      state.errors = {};
      state.showKey = '';
    })
    .addCase(actions.setError, (state, { payload }) => {
      state.errors[payload.id] = payload.error;
    })
    .addCase(actions.setShowKey, (state, { payload }) => {
      state.showKey = payload;
    })
    .addCase(actions.deleteError, (state, { payload: id }) => {
      delete state.errors[id];
    })
    .addCase(actions.toggleShow, (state, { payload }) => {
      state.isShow = payload;
    })
    .addCase(actions.pushSystemAlert, ({ errorNotifications }, { payload }) => {
      errorNotifications.systemAlerts.push(payload);
    })
    .addCase(actions.pushWarning, ({ errorNotifications }, { payload }) => {
      errorNotifications.warnings.push(payload);
    })
    .addCase(actions.shiftSystemAlerts, ({ errorNotifications }) => {
      errorNotifications.systemAlerts.shift();
    })
    .addCase(actions.shiftWarnings, ({ errorNotifications }) => {
      errorNotifications.warnings.shift();
    });
});
