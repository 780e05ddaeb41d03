import { createReducer } from '@reduxjs/toolkit';
import { authActionCreators } from '@/state/auth/actions';
import { historyActionCreators as actions } from './actions';
import type { HistorySliceState } from './types';

const initialState: HistorySliceState = { error: null, cookAgainResult: {} };

/** They are cooks of the person's own. */
function forgetCooks(state: HistorySliceState): void {
  state.cookAgainResult = {};
}

export const historyReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getCookAgainSuccess, (state, { payload: { modelNumber = '', data } }) => {
      state.cookAgainResult[modelNumber] = data ?? [];
    })
    .addCase(actions.deleteHistoryFailed, (state, { payload }) => {
      state.error = payload;
    })
    .addCase(authActionCreators.signOutUserSuccess, forgetCooks)
    .addCase(authActionCreators.deleteUserSuccess, forgetCooks);
});
