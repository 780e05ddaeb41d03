import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { thermometerRequests } from './actions';

export type SmartThermometerSliceState = {
  sendToDevice: Record<string, never>;
} & { [Name in keyof typeof thermometerRequests as `${Name}State`]?: PromiseState<true> };

const initialState: SmartThermometerSliceState = { sendToDevice: {} };

export const smartThermometerReducer = createReducer(initialState, (builder) => {
  for (const [name, { request, ...outcomes }] of Object.entries(thermometerRequests)) {
    addRequestCases(builder, `${name as keyof typeof thermometerRequests}State`, {
      loading: request,
      ...outcomes,
    });
  }
});
