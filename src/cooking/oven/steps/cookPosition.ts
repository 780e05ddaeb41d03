import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { OvenProcess } from '@/state/process/types';

const { ATTENDED_BLOCK, DELAY_START, IDLE, PREHEAT, PREHEAT_DONE } = ApplianceSessionState;

/** States in which the food isn't in the oven yet. */
const beforeFood: readonly unknown[] = [undefined, IDLE, ATTENDED_BLOCK, DELAY_START, PREHEAT, PREHEAT_DONE];

/** Returns how far an oven's cook was at its last report. */
export function readCookPosition({ applianceSession, cookingSessions }: OvenProcess = {}) {
  const session = cookingSessions?.[0];
  const { method_id, state_reason: reason, settings = {}, state_notification: alert } = session ?? {};
  const { cooking_methods: methods = [], probe, rest_time: restTime } = settings;
  const state = applianceSession?.state;
  const index = method_id === undefined ? -1 : methods.findIndex((method) => method.method_id === method_id);
  const hasTwo = methods.length === 2;
  const isSecond = hasTwo && index === 1;
  const cookLeftSec = session?.remaining_cooking_time ?? 0;
  const alertLeftSec = alert?.remaining_time ?? 0;

  const rules = methods.flatMap(({ cooking_state_notifications: own }) => own ?? []);
  /** Returns the category of an alert as text, because ovens report a name and hubs a number. */
  const getAlertCategory = (id: string | undefined) =>
    id && String(rules.find(({ notification_id }) => notification_id === id)?.notification_category ?? '');
  const isWaitingForRemoval =
    session?.state === SessionCookingState.COOKING_DONE && reason === StateReason.WAITING_FOOD_REMOVAL;
  const getLastCategory = () => {
    if (state === PREHEAT_DONE) return 'insert_food_time';
    return isWaitingForRemoval ? 'remove_food_time' : getAlertCategory(alert?.last_notification);
  };
  const isStartAwaited = reason === StateReason.WAITING_APPLIANCE_START;

  return {
    state,
    methods,
    hasTwo,
    restTime,
    /** Whether the oven hasn't begun to heat. */
    isAhead: beforeFood.includes(state) && state !== PREHEAT && state !== PREHEAT_DONE,
    isBeforeFood: beforeFood.includes(state),
    isFirstOfTwo: hasTwo && index === 0,
    isSecond,
    isLast: index >= 0 && index === methods.length - 1,
    /** Whether the food is out of the oven and resting. */
    isResting: session?.state === SessionCookingState.REST,
    isWaitingForRemoval,
    isStartAwaited,
    /** Whether the first method is over and the user must start the second one. */
    isSecondAwaited: isStartAwaited && isSecond,
    /** Food temperature that ends the cook. Undefined if the cook ends by time. */
    targetTemp: session?.temp_based && probe?.probe_address ? probe.target_temp : undefined,
    /** What the oven asks for now, and what it will ask for next, as names of alert categories. */
    lastCategory: getLastCategory(),
    nextCategory: alert?.last_notification ? undefined : getAlertCategory(alert?.notification_id),
    isAlertAhead: alertLeftSec !== 0 && alertLeftSec < cookLeftSec,
    /**
     * `stateLeftSec` is the time until the oven's current state ends, `cookLeftSec` the time until the last method
     * ends. Both are as of the last report.
     */
    stateLeftSec: applianceSession?.state_remaining_time ?? 0,
    cookLeftSec,
  };
}

export type CookPosition = ReturnType<typeof readCookPosition>;
