import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { CookProcess } from '@/state/process/types';

const { ATTENDED_BLOCK, DELAY_START, IDLE, PREHEAT, PREHEAT_DONE } = ApplianceSessionState;

/** The food isn't in the oven. */
const beforeFood: readonly unknown[] = [undefined, IDLE, ATTENDED_BLOCK, DELAY_START, PREHEAT, PREHEAT_DONE];

/** Where an oven's cook stands, by its last report. */
export function readCookPosition({ applianceSession, cookingSessions }: CookProcess = {}) {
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
  /** Ovens name the category, where hubs have a number. */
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
    /** The food is not in the oven yet, and the oven has not begun to heat. */
    isAhead: beforeFood.includes(state) && state !== PREHEAT && state !== PREHEAT_DONE,
    isBeforeFood: beforeFood.includes(state),
    isFirstOfTwo: hasTwo && index === 0,
    isSecond,
    isLast: index >= 0 && index === methods.length - 1,
    /** The food is out of the oven, and rests. */
    isResting: session?.state === SessionCookingState.REST,
    isWaitingForRemoval,
    isStartAwaited,
    /** The first method is over, and somebody has to start the second one. */
    isSecondAwaited: isStartAwaited && isSecond,
    /** The food's temperature that ends the cook; nothing when time does. */
    targetTemp: session?.temp_based && probe?.probe_address ? probe.target_temp : undefined,
    /** What the oven asks for now, and what it will ask for next, by the names that ovens have for alerts. */
    lastCategory: getLastCategory(),
    nextCategory: alert?.last_notification ? undefined : getAlertCategory(alert?.notification_id),
    isAlertAhead: alertLeftSec !== 0 && alertLeftSec < cookLeftSec,
    /** Seconds, as they were reported: until the oven's state ends, and until the last method does. */
    stateLeftSec: applianceSession?.state_remaining_time ?? 0,
    cookLeftSec,
  };
}

export type CookPosition = ReturnType<typeof readCookPosition>;
