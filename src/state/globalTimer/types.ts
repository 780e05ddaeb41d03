import type { PromiseState } from '@/state/access/promiseState';

/** The timer of one step of a guided recipe. Times are in ms. */
export interface GuidedTimer {
  timerId: string;
  guidedId?: string;
  /** Counts from 1. */
  stepNumber?: number;
  /** The full length. */
  duration?: number;
  startTimestamp?: number;
  /** Long past until it has run. */
  endTimestamp?: number;
  maxExtraTime?: number;
  timerFinished?: boolean;
  /** It has never run. */
  initial?: boolean;
  reset?: boolean;
  tapped?: boolean;
  force?: boolean;
  pause?: boolean;
  /** What was left when it was paused. */
  frozenRemainingTime?: number;
  /** The appliance drives it. */
  smart?: boolean;
  /** The appliance tells of its end, so that the phone needn't. */
  isSilent?: boolean;
  /** The cooker's stage that it follows, in a step that cooks with pressure. */
  multiStep?: number;
  /** The cooker's, in a step that it cooks. */
  cookingMethod?: number;
  /** Which of the timers in the step's text; 0 is the main one. */
  inTextTimerIndex?: number;
  /** By how many seconds one tap changes it. */
  adjustableTime?: number;
  adjustable?: boolean;
  required?: boolean;
  group?: number;
  timerAdvance?: boolean;
}

/** Of a timer without an end. */
export const NO_END = 999_999_999_999_999;
/** The end of a timer that has never run. */
export const NOT_RUN_YET = 10;

export interface GlobalTimerState {
  /** By guided id, and there by timer id. */
  timers: Record<string, Record<string, GuidedTimer>>;
  createTimerState?: PromiseState;
  updateTimerState?: PromiseState;
  deleteTimersByGuidedIdState?: PromiseState;
  deleteTimerByIdState?: PromiseState;
  deleteAllTimersState?: PromiseState;
}
