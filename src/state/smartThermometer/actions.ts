import { creatorsOf, createRequestFamily as family } from '@/state/access/requestFamily';

/** The cook of a guided recipe, which goes by the guided id. */
interface GuidedCook {
  deviceId: string;
  guidedId: string;
}
/** What a step of a guided recipe asks of a probe. */
export interface ThermometerStep extends GuidedCook {
  command: string;
  recipeId: string;
  /** The step's place in the recipe, from 0. */
  index: number;
}

/** What is asked of a guided probe, each with its outcomes. */
export const thermometerRequests = {
  /** The entry for every step: its worker passes the step on to the request of its command. */
  handleThermometerAction: family<ThermometerStep>('SMART_THERMOMETER_HANDLE_THERMOMETER_ACTION'),
  recordProbeData: family<ThermometerStep>('SMART_THERMOMETER_RECORD_PROBE_DATA'),
  setDoneness: family<ThermometerStep>('SMART_THERMOMETER_SET_DONENESS'),
  startSession: family<ThermometerStep>('SMART_THERMOMETER_START_SESSION'),
  cancelSession: family<GuidedCook>('SMART_THERMOMETER_CANCEL_SESSION'),
  setSessionNotificationAmbient: family<ThermometerStep>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_AMBIENT',
  ),
  setCookingStateNotification: family<ThermometerStep>('SMART_THERMOMETER_SET_COOKING_STATE_NOTIFICATION'),
  setSessionNotificationRestingTime: family<ThermometerStep>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_RESTING_TIME',
  ),
} as const;

export const smartThermometerActionCreators = creatorsOf(thermometerRequests);
