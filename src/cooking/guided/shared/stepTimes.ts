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

/** Returns the elapsed part of a timer: 0.5 for half of it, more than 1 after its end. */
export function getActiveTimerPercentage({ timer, timestamp }: TimerAt): number {
  const { duration, frozenRemainingTime, endTimestamp = 0 } = timer ?? {};
  if (!duration) return 0;
  return Math.max(0, 1 - (frozenRemainingTime || endTimestamp - timestamp) / duration);
}

/** Returns a timer's total and remaining time in seconds. After its end the remaining time is negative. */
export function getOptionalTimerObj({ timer, timestamp }: TimerAt) {
  if (!timer) return { totalTime: 0, remainingTime: 0 };
  const { duration = 0, pause, frozenRemainingTime, endTimestamp = 0 } = timer;
  const left = (pause && frozenRemainingTime) || endTimestamp - timestamp;
  return { totalTime: duration / 1000, remainingTime: Math.floor(left / 1000) };
}

type Running = Parameters<typeof deviceIsRunning>[0];

interface KeepWarm extends Running {
  /** Current time, in ms. */
  currentTimestamp?: number;
  /**
   * Total time of the cook, in seconds. `timestamp` is the time of the cooker's last report, and `stateElapsedTime` is
   * how long it had kept the food warm by then, both in seconds.
   */
  cookingTime: number;
  timestamp: number;
  stateElapsedTime: number;
}

/** Returns the total and the remaining time in seconds. */
export function getKeepWarmTime({ currentTimestamp = Date.now(), ...keepWarm }: KeepWarm) {
  const { cookingTime: totalTime, timestamp, stateElapsedTime } = keepWarm;
  const elapsed = currentTimestamp / 1000 - timestamp + stateElapsedTime;
  return { totalTime, remainingTime: deviceIsRunning(keepWarm) ? Math.ceil(totalTime - elapsed) : 0 };
}

/** Whether the cooker is keeping food warm, either after another cook or as a cook of its own. */
export const shouldShowKeepWarm = ({
  cookingMethod,
  ...state
}: Running & { cookingMethod: number | undefined }): boolean =>
  deviceIsRunning(state) &&
  (cookingMethod === COOKING_METHOD.KEEP_WARM || state.operatingState === OPERATING_STATE.KEEP_WARM);

/** Returns a step's cooking time as text. Empty if the step has none. */
export function getCookTimeText({ step }: { step: RecipeStep | undefined }): string {
  const { command = '', properties } = step?.actions?.[0] ?? {};
  if (!COOK_TIME_COMMAND_METHOD.includes(command)) return '';
  return secondsToTimeLongText(Number(properties?.cooking_time) || 0);
}
