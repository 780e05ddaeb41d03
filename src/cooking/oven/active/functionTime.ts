import { SessionCookingState } from '@/base/catalogue/ovenStates';
import type { CookingSession } from '@/state/device/cookReports';
import { isTimeLeft } from './activeCook';
import { cookingTimerPausedReasons } from './progress';

/** The time of the function that cooks doesn't go on. */
export const isFunctionStanding = ({ state, state_reason }: CookingSession = {}): boolean =>
  state !== SessionCookingState.COOKING || cookingTimerPausedReasons.includes(state_reason);

/**
 * Seconds that are left of the function that cooks, also while it stands; nothing before it has begun and once it is over. An oven
 * that stands counts down how long it waits, and says what is left of the whole cook.
 */
export function getFunctionTimeLeft(cook: CookingSession = {}): number | undefined {
  const { state, state_remaining_time, remaining_cooking_time: whole, method_id, settings = {} } = cook;
  if (!isFunctionStanding(cook)) return state_remaining_time;
  const hasBegun = state === SessionCookingState.COOKING || state === SessionCookingState.PAUSE;
  if (!hasBegun || !isTimeLeft(whole)) return undefined;
  const { cooking_methods: methods = [] } = settings;
  const index = methods.findIndex((method) => method.method_id === method_id);
  const later = methods.slice(index + 1).reduce((sum, { cooking_time = 0 }) => sum + cooking_time, 0);
  const left = Math.max(0, whole - later);
  // The oven may stand while it heats, or before its second function.
  return left === methods[index]?.cooking_time ? undefined : left;
}
