import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { smartThermometerActionCreators as actions } from './actions';

/** Each keeps its phases in the member of its name followed by "State". */
const requestNames = [
  'handleThermometerAction',
  'recordProbeData',
  'setDoneness',
  'startSession',
  'cancelSession',
  'setSessionNotificationAmbient',
  'setCookingStateNotification',
  'setSessionNotificationRestingTime',
] as const;

export type SmartThermometerSliceState = {
  sendToDevice: Record<string, never>;
} & { [Name in (typeof requestNames)[number] as `${Name}State`]?: PromiseState<true> };

const initialState: SmartThermometerSliceState = { sendToDevice: {} };

export const smartThermometerReducer = createReducer(initialState, (builder) => {
  for (const name of requestNames) {
    addRequestCases(builder, `${name}State` as const, {
      loading: actions[name],
      success: actions[`${name}Success` as const],
      failed: actions[`${name}Failed` as const],
    });
  }
});
