import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsRunning } from '@/base/catalogue/cookerStatus';
import { secondsToTimeLongText } from '@/base/time/durations';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { MAGIC_STACK_COOKING_COMMANDS as COOK_TIME_COMMAND_METHOD } from '@/state/guidedCooking/model';
import type { RecipeStep } from '@/state/recipe/types';

interface TimerAt {
  timer: GuidedTimer | undefined;
  /** In ms. */
  timestamp: number;
}

/** How much of a timer is over: 0.5 for half of it. Past its end it is more than 1. */
export function getActiveTimerPercentage({ timer, timestamp }: TimerAt): number {
  const { duration, frozenRemainingTime, endTimestamp = 0 } = timer ?? {};
  if (!duration) return 0;
  return Math.max(0, 1 - (frozenRemainingTime || endTimestamp - timestamp) / duration);
}

/** In seconds. Past its end the remaining time is less than 0. */
export function getOptionalTimerObj({ timer, timestamp }: TimerAt) {
  if (!timer) return { totalTime: 0, remainingTime: 0 };
  const { duration = 0, pause, frozenRemainingTime, endTimestamp = 0 } = timer;
  const left = (pause && frozenRemainingTime) || endTimestamp - timestamp;
  return { totalTime: duration / 1000, remainingTime: Math.floor(left / 1000) };
}

type Running = Parameters<typeof deviceIsRunning>[0];

interface KeepWarm extends Running {
  /** Now, in ms. */
  currentTimestamp?: number;
  /** What follows is in seconds: the whole time, when the cooker last reported, and how long it had kept warm by then. */
  cookingTime: number;
  timestamp: number;
  stateElapsedTime: number;
}

/** In seconds. */
export function getKeepWarmTime({ currentTimestamp = Date.now(), ...keepWarm }: KeepWarm) {
  const { cookingTime: totalTime, timestamp, stateElapsedTime } = keepWarm;
  const elapsed = currentTimestamp / 1000 - timestamp + stateElapsedTime;
  return { totalTime, remainingTime: deviceIsRunning(keepWarm) ? Math.ceil(totalTime - elapsed) : 0 };
}

/** Also food that was cooked before may be kept warm. */
export const shouldShowKeepWarm = ({
  cookingMethod,
  ...state
}: Running & { cookingMethod: number | undefined }): boolean =>
  deviceIsRunning(state) &&
  (cookingMethod === COOKING_METHOD.KEEP_WARM || state.operatingState === OPERATING_STATE.KEEP_WARM);

/** How long a step cooks, in words; the empty text for one that doesn't say. */
export function getCookTimeText({ step }: { step: RecipeStep | undefined }): string {
  const { command = '', properties } = step?.actions?.[0] ?? {};
  if (!COOK_TIME_COMMAND_METHOD.includes(command)) return '';
  return secondsToTimeLongText(Number(properties?.cooking_time) || 0);
}
