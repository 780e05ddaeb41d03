import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus, StateReason } from '@/base/catalogue/ovenStates';
import { getFunctionSettings } from '@/cooking/oven/settings/functionSettings';
import type { CookingMethodSettings } from '@/state/device/cookReports';

/** Members of a code table; reports may hold any number or none. */
type Codes = readonly (number | undefined)[];

/** What makes a cook that stands still a paused one: something that somebody near the oven has to put right. */
export const validOperatingWarnings: Codes = [
  OPERATING_WARNING.DOOR_OPEN,
  OPERATING_WARNING.DOOR_CLOSE,
  OPERATING_WARNING.IDLE_WARNING,
  OPERATING_WARNING.PROBE_WARNING,
];

/** For these the oven's time stands still. */
export const cookingTimerPausedReasons: Codes = [
  StateReason.WAITING_NOTIF_ACK,
  StateReason.EXTEND_WAITING_NOTIF_ACK,
  StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN,
];

/** Troubles of the probe that the cook's screen tells of in a card of their own. */
export const validProbeStatusWarnings: Codes = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.IMPROPER_INSERTION,
  SessionProbeStatus.ERROR,
];

/** What the picker for more time offers: as much as the function allows. It begins at the least: its wheel has nothing below that. */
export function getTimePickerProps(method: Pick<CookingMethodSettings, 'cooking_method'> | undefined) {
  const { min = 0, max = 0, granularity = 0 } = getFunctionSettings(method)?.cooking_time ?? {};
  return { min, max, increment: granularity, selectedTime: min };
}
