import { SessionCookingState } from '@/base/catalogue/ovenStates';
import type { OvenSession } from '@/state/device/cookReports';
import { isTimeLeft } from './activeCook';
import { cookingTimerPausedReasons } from './progress';

/** Whether the time of the current cooking function is paused. */
export const isCookingFunctionPaused = ({ state, state_reason }: OvenSession = {}): boolean =>
  state !== SessionCookingState.COOKING || cookingTimerPausedReasons.includes(state_reason);

/**
 * Returns the remaining seconds of the current cooking function, also while it is paused. Undefined before the cooking
 * function begins and after it ends. A paused oven doesn't report this time, so it is calculated from the remaining
 * time of the whole cook.
 */
export function getCookingFunctionTimeLeft(cook: OvenSession = {}): number | undefined {
  const { state, state_remaining_time, remaining_cooking_time: whole, method_id, settings = {} } = cook;
  if (!isCookingFunctionPaused(cook)) return state_remaining_time;
  const hasBegun = state === SessionCookingState.COOKING || state === SessionCookingState.PAUSE;
  if (!hasBegun || !isTimeLeft(whole)) return undefined;
  const { cooking_methods: methods = [] } = settings;
  const index = methods.findIndex((method) => method.method_id === method_id);
  const laterMethodsTime = methods
    .slice(index + 1)
    .reduce((sum, { cooking_time = 0 }) => sum + cooking_time, 0);
  const left = Math.max(0, whole - laterMethodsTime);
  // If the full time is left, the cooking function hasn't begun: the oven is preheating, or waits before the second
  // cooking function.
  return left === methods[index]?.cooking_time ? undefined : left;
}
