import type { PayloadAction } from '@reduxjs/toolkit';
import type { RootState } from '@/state/slices';
import { getStore } from './store';

/**
 * What a worker takes of the reports of appliances: those that concern it, by the state after them. Starting it for each
 * would take longer than everything else that most reports need.
 */
export const concerning =
  <Report extends PayloadAction<unknown>>(
    isReport: (action: unknown) => action is Report,
    concerns: (state: RootState, payload: Report['payload']) => boolean,
  ) =>
  (action: unknown): action is Report =>
    isReport(action) && concerns(getStore().getState(), action.payload);
