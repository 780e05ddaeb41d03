import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus, StateReason } from '@/base/catalogue/ovenStates';
import { getFunctionSettings } from '@/cooking/oven/settings/functionSettings';
import type { CookingMethodSettings, CookingSession } from '@/state/device/cookReports';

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

interface Plan {
  cookingMethods: readonly CookingMethodSettings[] | undefined;
  restTime?: number;
}

/** The stretches of a planned cook in seconds: from alert to alert, from method to method, and the rest. */
export function getProgressSegments({ cookingMethods, restTime }: Plan): number[] | undefined {
  if (!cookingMethods?.[0]?.cooking_time) return undefined;
  const segments = cookingMethods.flatMap(({ cooking_time = 0, cooking_state_notifications = [] }) => {
    const timers = cooking_state_notifications.flatMap(({ timer }) => timer || []);
    const left = cooking_time - timers.reduce((sum, timer) => sum + timer, 0);
    return left > 0 ? [...timers, left] : timers;
  });
  return restTime ? [...segments, restTime] : segments;
}

/** Which of the planned stretches runs. */
export function getCurrentProgressIndex(session: CookingSession | undefined): number {
  const methods = session?.settings?.cooking_methods;
  if (!methods) return 0;
  const { method_id, state_notification: alert } = session;
  const place = methods.findIndex((method) => method.method_id === method_id);
  if (place < 0) return 0;
  const alertsOf = (index: number) => methods[index]?.cooking_state_notifications ?? [];
  let index = 0;
  if (alert) {
    const { notification_id, last_notification, is_running, remaining_time } = alert;
    const isRunning = !!is_running && remaining_time != null;
    const last = alertsOf(place).findLastIndex(
      ({ notification_id: id }) => id === last_notification || (isRunning && id === notification_id),
    );
    if (last >= 0) index = (remaining_time ?? 0) > 0 ? last : last + 1;
  }
  // All have sounded.
  if (alert === null) index = alertsOf(place).length;
  return place > 0 ? index + alertsOf(0).length + 1 : index;
}

/** What the picker for more time offers: as much as the function allows. */
export function getTimePickerProps(method: Pick<CookingMethodSettings, 'cooking_method'> | undefined) {
  const { min = 0, max = 0, granularity = 0 } = getFunctionSettings(method)?.cooking_time ?? {};
  return { min, max, increment: granularity, selectedTime: 1 };
}
