import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** A thermometer step of a guided recipe. */
export interface ThermometerStep {
  command: string;
  deviceId: string;
  recipeId: string | number;
  guidedId: string;
  /** The step's place in the recipe, from 0. */
  index: number;
}

export const smartThermometerActionCreators = {
  /** The entry for every step: its worker passes the step on to the request of its command. */
  handleThermometerAction: createAction<ThermometerStep>('SMART_THERMOMETER_HANDLE_THERMOMETER_ACTION'),
  handleThermometerActionSuccess: createAction<true>('SMART_THERMOMETER_HANDLE_THERMOMETER_ACTION_SUCCESS'),
  handleThermometerActionFailed: createAction<PromiseError>(
    'SMART_THERMOMETER_HANDLE_THERMOMETER_ACTION_FAILED',
  ),
  recordProbeData: createAction<ThermometerStep>('SMART_THERMOMETER_RECORD_PROBE_DATA'),
  recordProbeDataSuccess: createAction<true>('SMART_THERMOMETER_RECORD_PROBE_DATA_SUCCESS'),
  recordProbeDataFailed: createAction<PromiseError>('SMART_THERMOMETER_RECORD_PROBE_DATA_FAILED'),
  setDoneness: createAction<ThermometerStep>('SMART_THERMOMETER_SET_DONENESS'),
  setDonenessSuccess: createAction<true>('SMART_THERMOMETER_SET_DONENESS_SUCCESS'),
  setDonenessFailed: createAction<PromiseError>('SMART_THERMOMETER_SET_DONENESS_FAILED'),
  startSession: createAction<ThermometerStep>('SMART_THERMOMETER_START_SESSION'),
  startSessionSuccess: createAction<true>('SMART_THERMOMETER_START_SESSION_SUCCESS'),
  startSessionFailed: createAction<PromiseError>('SMART_THERMOMETER_START_SESSION_FAILED'),
  cancelSession: createAction<ThermometerStep>('SMART_THERMOMETER_CANCEL_SESSION'),
  cancelSessionSuccess: createAction<true>('SMART_THERMOMETER_CANCEL_SESSION_SUCCESS'),
  cancelSessionFailed: createAction<PromiseError>('SMART_THERMOMETER_CANCEL_SESSION_FAILED'),
  setSessionNotificationAmbient: createAction<ThermometerStep>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_AMBIENT',
  ),
  setSessionNotificationAmbientSuccess: createAction<true>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_AMBIENT_SUCCESS',
  ),
  setSessionNotificationAmbientFailed: createAction<PromiseError>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_AMBIENT_FAILED',
  ),
  setCookingStateNotification: createAction<ThermometerStep>(
    'SMART_THERMOMETER_SET_COOKING_STATE_NOTIFICATION',
  ),
  setCookingStateNotificationSuccess: createAction<true>(
    'SMART_THERMOMETER_SET_COOKING_STATE_NOTIFICATION_SUCCESS',
  ),
  setCookingStateNotificationFailed: createAction<PromiseError>(
    'SMART_THERMOMETER_SET_COOKING_STATE_NOTIFICATION_FAILED',
  ),
  setSessionNotificationRestingTime: createAction<ThermometerStep>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_RESTING_TIME',
  ),
  setSessionNotificationRestingTimeSuccess: createAction<true>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_RESTING_TIME_SUCCESS',
  ),
  setSessionNotificationRestingTimeFailed: createAction<PromiseError>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_RESTING_TIME_FAILED',
  ),
};
