import { createReducer } from '@reduxjs/toolkit';
import { authActionCreators } from '@/state/auth/actions';
import { historyActionCreators as actions } from './actions';
import type { HistorySliceState } from './types';

const initialState: HistorySliceState = { error: null, cookAgainResult: {}, deletedIds: [] };

/** They are cooks of the person's own. */
function forgetCooks(state: HistorySliceState): void {
  state.cookAgainResult = {};
  state.deletedIds = [];
}

export const historyReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getCookAgainSuccess, (state, { payload: { modelNumber = '', data } }) => {
      state.cookAgainResult[modelNumber] = data ?? [];
    })
    .addCase(actions.deleteHistory, (state, { payload: id }) => {
      state.deletedIds.push(id);
    })
    .addCase(actions.deleteHistoryFailed, (state, { payload, meta }) => {
      state.error = payload;
      state.deletedIds = state.deletedIds.filter((id) => id !== meta.id);
    })
    .addCase(authActionCreators.signOutUserSuccess, forgetCooks)
    .addCase(authActionCreators.deleteUserSuccess, forgetCooks);
});
