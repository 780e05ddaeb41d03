import { createRequestActionFamily as family, listActionCreators } from '@/state/access/requestActionFamily';

/** The cook of a guided recipe, identified by the recipe's `guidedId`. */
interface GuidedCook {
  deviceId: string;
  guidedId: string;
}
/** A command that a step of a guided recipe sends to a probe. */
export interface ThermometerStepCommand extends GuidedCook {
  command: string;
  recipeId: string;
  /** Index of the step in the recipe, from 0. */
  index: number;
}

export const thermometerRequests = {
  /** Sent for every step. The worker then sends the request below that matches the step's command. */
  handleThermometerAction: family<ThermometerStepCommand>('SMART_THERMOMETER_HANDLE_THERMOMETER_ACTION'),
  recordProbeData: family<ThermometerStepCommand>('SMART_THERMOMETER_RECORD_PROBE_DATA'),
  setDoneness: family<ThermometerStepCommand>('SMART_THERMOMETER_SET_DONENESS'),
  startSession: family<ThermometerStepCommand>('SMART_THERMOMETER_START_SESSION'),
  cancelSession: family<GuidedCook>('SMART_THERMOMETER_CANCEL_SESSION'),
  setSessionNotificationAmbient: family<ThermometerStepCommand>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_AMBIENT',
  ),
  setCookingStateNotification: family<ThermometerStepCommand>(
    'SMART_THERMOMETER_SET_COOKING_STATE_NOTIFICATION',
  ),
  setSessionNotificationRestingTime: family<ThermometerStepCommand>(
    'SMART_THERMOMETER_SET_SESSION_NOTIFICATION_RESTING_TIME',
  ),
} as const;

export const smartThermometerActionCreators = listActionCreators(thermometerRequests);
