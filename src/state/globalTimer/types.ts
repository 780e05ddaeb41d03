/** The timer of one step of a guided recipe. Times are in ms. */
export interface GuidedTimer {
  timerId: string;
  guidedId?: string;
  /** Counts from 1. */
  stepNumber?: number;
  startTimestamp?: number;
  endTimestamp?: number;
  maxExtraTime?: number;
  timerFinished?: boolean;
  /** It has never run. */
  initial?: boolean;
  reset?: boolean;
  pause?: boolean;
  /** What was left when it was paused. */
  frozenRemainingTime?: number;
  /** The appliance drives it. */
  smart?: boolean;
  /** The cooker's stage that it follows, in a step that cooks with pressure. */
  multiStep?: number;
  /** The cooker's, in a step that it cooks. */
  cookingMethod?: number;
}

/** Of a timer without an end. */
export const NO_END = 999_999_999_999_999;

export interface GlobalTimerState {
  /** By guided id, and there by timer id. */
  timers: Record<string, Record<string, GuidedTimer>>;
}
