import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { secondsToTime } from '@/base/time/durations';
import { readTime } from '@/cooking/oven/cards/smoothClock';
import type { CookingSession } from '@/state/device/cookReports';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { getOptionalTimerObj } from '../page/stepTimes';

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
  const isOvenCounting =
    deviceState === DeviceState.COOKING_SESSION_RUNNING &&
    (isOvenDone || state === ApplianceSessionState.COOKING);
  const isIdle = !timer && !isOvenCounting;
  const canPause = !!timer && !isOvenCounting;
  const canAdd = !isIdle && timer?.adjustable !== false;
  return {
    isOvenDone,
    isIdle,
    isPaused: !!timer?.pause,
    canPause,
    canAdd,
    // An oven that is done can only cook on.
    canTake: canAdd && !isOvenDone,
    /** A press changes the oven's time, also that of a timer which follows the oven. */
    changesOven: isOvenCounting && (!timer || !!timer.smart),
    /** By how many seconds a press changes the time. */
    stepSec: timer?.adjustableTime || USUAL_STEP_SEC,
  };
}

/** Seconds until the oven is done or says something, as of its report. */
export function getOvenTime({ state_notification: next, state_remaining_time }: CookingSession = {}): number {
  const seconds = (next?.is_running ? next.remaining_time : state_remaining_time) ?? 0;
  return seconds < VALID_COOK_TIME_LIMIT_SEC ? seconds : 0;
}

interface Clock {
  timer: GuidedTimer | undefined;
  /** Of the oven's cook. */
  reading: Parameters<typeof readTime>[0];
  progressPercent: number;
  now: number;
}

/** The seconds that are left, and their share of the whole. */
export function getStepClock({ timer, reading, progressPercent, now }: Clock) {
  if (!timer) return { left: readTime(reading, now), share: 1 - progressPercent / 100 };
  const { remainingTime, totalTime } = getOptionalTimerObj({ timer, timestamp: now });
  const left = Math.max(0, remainingTime);
  return { left, share: timer.pause ? 1 : left / totalTime };
}

export const getClockText = (seconds: number): string => secondsToTime(seconds, { showAllTime: false });
