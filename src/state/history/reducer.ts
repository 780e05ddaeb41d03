import { createReducer, type UnknownAction } from '@reduxjs/toolkit';
import type { OutcomeMeta } from '@/state/access/outcome';
import { historyActionCreators as actions } from './actions';
import type { HistorySliceState } from './types';

const initialState: HistorySliceState = { error: null, cookAgainResult: {}, deletedIds: [], unsent: {} };

/** Removes an entry that the service has accepted or rejected. */
function removeUnsentEntry({ unsent }: HistorySliceState, { meta }: UnknownAction): void {
  delete unsent[(meta as OutcomeMeta | undefined)?.sessionId ?? ''];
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
    .addCase(actions.postHistory, ({ unsent }, { payload }) => {
      const sessionId = payload.data?.session_id;
      if (sessionId !== undefined) unsent[String(sessionId)] = payload;
    })
    .addCase(actions.postHistorySuccess, removeUnsentEntry)
    .addCase(actions.postHistoryFailed, removeUnsentEntry);
});
