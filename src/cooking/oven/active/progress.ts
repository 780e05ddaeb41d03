import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus, StateReason } from '@/base/catalogue/ovenStates';
import { getCookingFunctionSettings } from '@/cooking/oven/settings/cookingFunctionSettings';
import type { CookingMethodSettings } from '@/state/device/cookReports';

/** List of codes. With this type, `includes` accepts any reported code, even an unknown or missing one. */
type Codes = readonly (number | undefined)[];

/** Warnings for which a waiting cook counts as paused: somebody must fix something at the oven. */
export const validOperatingWarnings: Codes = [
  OPERATING_WARNING.DOOR_OPEN,
  OPERATING_WARNING.DOOR_CLOSE,
  OPERATING_WARNING.IDLE_WARNING,
  OPERATING_WARNING.PROBE_WARNING,
];

/** Reasons for which the cooking time is paused. */
export const cookingTimerPausedReasons: Codes = [
  StateReason.WAITING_NOTIF_ACK,
  StateReason.EXTEND_WAITING_NOTIF_ACK,
  StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN,
];

/** Problems of a probe that the cook's screen shows in a separate card. */
export const validProbeStatusWarnings: Codes = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.IMPROPER_INSERTION,
  SessionProbeStatus.ERROR,
];

/** Returns the options of the picker for more time: the range of the cooking method, starting at its minimum. */
export function getTimePickerProps(method: Pick<CookingMethodSettings, 'cooking_method'> | undefined) {
  const { min = 0, max = 0, granularity = 0 } = getCookingFunctionSettings(method)?.cooking_time ?? {};
  return { min, max, increment: granularity, selectedTime: min };
}
