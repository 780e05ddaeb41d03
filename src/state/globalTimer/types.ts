import type { PromiseState } from '@/state/access/promiseState';

/** The timer of one step of a guided recipe. Times are in ms. */
export interface GuidedTimer {
  timerId: string;
  guidedId?: string;
  /** Counts from 1. */
  stepNumber?: number;
  /** The timer's full length. */
  duration?: number;
  startTimestamp?: number;
  /** When the timer ends. `NOT_RUN_YET_TIMESTAMP` before its first start, `NO_END` if it has no end. */
  endTimestamp?: number;
  maxExtraTime?: number;
  timerFinished?: boolean;
  /** Whether the timer has never run. */
  initial?: boolean;
  reset?: boolean;
  tapped?: boolean;
  force?: boolean;
  pause?: boolean;
  /** Remaining time when the timer was paused. */
  frozenRemainingTime?: number;
  /** Whether an appliance controls the timer. */
  smart?: boolean;
  /** Whether the appliance notifies the user of the timer's end, so that the phone doesn't. */
  isSilent?: boolean;
  /** In a step with pressure cooking: the cooker's stage that the timer follows. */
  multiStep?: number;
  /** The cooker's cooking method, if a cooker cooks the step. */
  cookingMethod?: number;
  /** Index of the timer in the step's text. 0 is the main timer. */
  inTextTimerIndex?: number;
  /** Seconds that one tap adds or removes. */
  adjustableTime?: number;
  adjustable?: boolean;
  required?: boolean;
  group?: number;
  timerAdvance?: boolean;
}

/** `endTimestamp` of a timer that never ends. */
export const NO_END = 999_999_999_999_999;
/** `endTimestamp` of a timer that has never run. */
export const NOT_RUN_YET_TIMESTAMP = 10;

export interface GlobalTimerState {
  /** Keyed by `guidedId`, then by timer id. */
  timers: Record<string, Record<string, GuidedTimer>>;
  createTimerState?: PromiseState;
  updateTimerState?: PromiseState;
  deleteTimersByGuidedIdState?: PromiseState;
  deleteTimerByIdState?: PromiseState;
  deleteAllTimersState?: PromiseState;
}
