import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { secondsToTime } from '@/base/time/durations';
import { readTime } from '@/cooking/oven/cards/smoothClock';
import type { OvenSession } from '@/state/device/cookReports';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { getOptionalTimerObj } from '../shared/stepTimes';

const USUAL_CHANGE_SEC = 30;

interface TimerData {
  /** The step's timer. Undefined unless it is running or paused. */
  timer: GuidedTimer | undefined;
  deviceState: string | undefined;
  /** State of the oven's cook. */
  state: string | undefined;
}

/**
 * Returns what the toolbar's timer shows, and what the user can do with it. The step's own timer takes precedence over
 * the oven's time.
 */
export function getToolbarTimer({ timer, deviceState, state }: TimerData) {
  const isOvenDone = state === ApplianceSessionState.DONE;
  const hasCook = deviceState === DeviceState.COOKING_SESSION_RUNNING;
  const isOvenCounting = hasCook && (isOvenDone || state === ApplianceSessionState.COOKING);
  const isIdle = !timer && !isOvenCounting;
  // Whether the user can pause and resume the timer here. Not if the oven counts the same time: a timer that is resumed
  // without the oven's cook would end with unbaked food.
  const canPause = !!timer && !timer.smart && !isOvenCounting;
  const canAdd = !isIdle && (hasCook || !timer?.smart) && timer?.adjustable !== false;
  return {
    isOvenDone,
    isIdle,
    isPaused: !!timer?.pause,
    canPause,
    canAdd,
    // A cook that is done can only get more time.
    canShorten: canAdd && !isOvenDone,
    /**
     * Whether a change of the time is sent to the oven. It is if the step's timer shows the oven's time (`smart`), or
     * if there is no timer and the oven is counting.
     */
    changesOven: timer ? !!timer.smart : isOvenCounting,
    /** How many seconds one press adds or removes. */
    stepSec: timer?.adjustableTime || USUAL_CHANGE_SEC,
  };
}

/** Returns the seconds until the oven's next alert or the end of its cook, as of its last report. */
export function getOvenTimeLeft({
  state_notification: next,
  state_remaining_time,
}: OvenSession = {}): number {
  const seconds = (next?.is_running ? next.remaining_time : state_remaining_time) ?? 0;
  return seconds < VALID_COOK_TIME_LIMIT_SEC ? seconds : 0;
}

/** Returns a timer's remaining seconds at `timestamp` (in ms). */
export const readTimer = (timer: GuidedTimer, timestamp: number): number =>
  Math.max(0, getOptionalTimerObj({ timer, timestamp }).remainingTime);

interface Clock {
  timer: GuidedTimer | undefined;
  /** Remaining time of the oven's cook, or of the step's timer if that counts the oven's time. */
  reading: Parameters<typeof readTime>[0];
  progressPercent: number;
  now: number;
}

/** Returns the remaining seconds, and `share`: the fraction of the whole time that remains, or 1 for a paused timer. */
export function getStepClock({ timer, reading, progressPercent, now }: Clock) {
  const left = timer && !timer.smart ? readTimer(timer, now) : readTime(reading, now);
  if (!timer) return { left, share: 1 - progressPercent / 100 };
  const { totalTime } = getOptionalTimerObj({ timer, timestamp: now });
  return { left, share: timer.pause ? 1 : Math.min(1, left / totalTime) };
}

export const getClockText = (seconds: number): string => secondsToTime(seconds, { showAllTime: false });
