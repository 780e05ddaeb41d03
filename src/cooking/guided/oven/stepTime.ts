import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { secondsToTime } from '@/base/time/durations';
import { readTime } from '@/cooking/oven/cards/smoothClock';
import type { CookingSession } from '@/state/device/cookReports';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { getOptionalTimerObj } from '../shared/stepTimes';

const USUAL_STEP_SEC = 30;

interface Facts {
  /** The step's timer, while it runs or is paused. */
  timer: GuidedTimer | undefined;
  deviceState: string | undefined;
  /** Of the oven's cook. */
  state: string | undefined;
}

/** What the toolbar's timer shows, and what can be done with it. A timer of the step goes before the oven's time. */
export function getTimerUse({ timer, deviceState, state }: Facts) {
  const isOvenDone = state === ApplianceSessionState.DONE;
  const hasCook = deviceState === DeviceState.COOKING_SESSION_RUNNING;
  const isOvenCounting = hasCook && (isOvenDone || state === ApplianceSessionState.COOKING);
  const isIdle = !timer && !isOvenCounting;
  // What the oven counts goes on with the oven, and without one nothing would be baked by the end.
  const canPause = !!timer && !timer.smart && !isOvenCounting;
  const canAdd = !isIdle && (hasCook || !timer?.smart) && timer?.adjustable !== false;
  return {
    isOvenDone,
    isIdle,
    isPaused: !!timer?.pause,
    canPause,
    canAdd,
    // An oven that is done can only cook on.
    canTake: canAdd && !isOvenDone,
    /** A press changes the oven's time. A timer that the oven counts, too, follows that. */
    changesOven: timer ? !!timer.smart : isOvenCounting,
    /** By how many seconds a press changes the time. */
    stepSec: timer?.adjustableTime || USUAL_STEP_SEC,
  };
}

/** Seconds until the oven is done or says something, as of its report. */
export function getOvenTime({ state_notification: next, state_remaining_time }: CookingSession = {}): number {
  const seconds = (next?.is_running ? next.remaining_time : state_remaining_time) ?? 0;
  return seconds < VALID_COOK_TIME_LIMIT_SEC ? seconds : 0;
}

/** Seconds that a step's timer has at this time, in ms. */
export const readTimer = (timer: GuidedTimer, timestamp: number): number =>
  Math.max(0, getOptionalTimerObj({ timer, timestamp }).remainingTime);

interface Clock {
  timer: GuidedTimer | undefined;
  /** Of the oven's cook, or of the timer that goes with it. */
  reading: Parameters<typeof readTime>[0];
  progressPercent: number;
  now: number;
}

/** The seconds that are left, and their share of the whole. */
export function getStepClock({ timer, reading, progressPercent, now }: Clock) {
  const left = timer && !timer.smart ? readTimer(timer, now) : readTime(reading, now);
  if (!timer) return { left, share: 1 - progressPercent / 100 };
  const { totalTime } = getOptionalTimerObj({ timer, timestamp: now });
  return { left, share: timer.pause ? 1 : Math.min(1, left / totalTime) };
}

export const getClockText = (seconds: number): string => secondsToTime(seconds, { showAllTime: false });
