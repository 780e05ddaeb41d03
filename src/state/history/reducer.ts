import { createReducer } from '@reduxjs/toolkit';
import { historyActionCreators as actions } from './actions';
import type { HistorySliceState } from './types';

const initialState: HistorySliceState = { error: null, cookAgainResult: {} };

export const historyReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getCookAgainSuccess, (state, { payload: { modelNumber = '', data } }) => {
      state.cookAgainResult[modelNumber] = data ?? [];
    })
    .addCase(actions.deleteHistoryFailed, (state, { payload }) => {
      state.error = payload;
    });
});
