import type { PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from '@/state/slices';
import { getStore } from './store';

/**
 * Returns a `takeEvery` pattern for the reports that `concerns` accepts, given the state after the report. Starting a
 * worker for every report would take longer than handling most of them.
 */
export const matchReports =
  <Report extends PayloadAction<unknown>>(
    isReport: (action: unknown) => action is Report,
    concerns: (state: RootState, payload: Report['payload']) => boolean,
  ) =>
  (action: unknown): action is Report =>
    isReport(action) && concerns(getStore().getState(), action.payload);
