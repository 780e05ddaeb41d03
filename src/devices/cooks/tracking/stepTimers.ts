import { COOKING_METHOD, LID_STATUS, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import type { CookerState } from '@/state/device/types';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';

const {
  STANDBY,
  PENDING_COOKING,
  PREHEATING,
  PREHEAT_DONE,
  BUILD_PRESSURE,
  COOKING,
  RELEASE_PRESSURE,
  KEEP_WARM,
  STOP,
  DONE,
} = OPERATING_STATE;

/** Stages before the cooking time begins to run. */
const beforehand: readonly (number | undefined)[] = [PENDING_COOKING, PREHEATING, PREHEAT_DONE];
const afterwards: readonly (number | undefined)[] = [KEEP_WARM, DONE];

type Change = Partial<GuidedTimer>;

/** A cooker's state before and after a report. */
export interface CookerStateChange {
  next: CookerState;
  previous: CookerState;
}

/**
 * Returns the timer that follows the cooker: the latest one, which belongs to the last step that was sent to the
 * cooker. Earlier searing steps may also have a timer, because searing has no end. An oven's timer doesn't count,
 * because the oven rings by itself.
 */
export const findCookerTimer = (timers: readonly GuidedTimer[] = []): GuidedTimer | undefined =>
  timers.findLast(({ smart, isSilent }) => smart && !isSilent);

/** Returns when the cooker's current stage will end, in ms. */
const getFinishTime = (state: CookerState): number =>
  (getReportTime(state) ?? 0) + (state.state_remaining_time ?? 0) * 1000;

const getRunningTimer = (state: CookerState, now: number): Change => ({
  startTimestamp: now,
  endTimestamp: getFinishTime(state),
  maxExtraTime: ((state.state_remaining_time ?? 0) + (state.state_elapsed_time ?? 0)) * 1000,
  timerFinished: false,
  initial: false,
  reset: false,
  pause: false,
});

const pausedTimer: Change = {
  endTimestamp: NO_END,
  timerFinished: false,
  initial: false,
  reset: false,
  pause: true,
};

/** Whether a timer has no end. Food is seared until it looks right. */
const isEndless = ({ duration = 0 }: GuidedTimer) => duration >= NO_END;

const pressureStages: readonly (number | undefined)[] = [BUILD_PRESSURE, COOKING, RELEASE_PRESSURE];

/** Moves the timer of a pressure cook to the cooker's current stage. */
export function syncTimerWithStage(
  { multiStep: stage }: GuidedTimer,
  { next, previous }: CookerStateChange,
  now: number,
): Change | undefined {
  const state = next.operating_state;
  if (state === BUILD_PRESSURE && previous.operating_state !== BUILD_PRESSURE) {
    return { multiStep: BUILD_PRESSURE, pause: true };
  }
  if (stage === BUILD_PRESSURE && state === COOKING)
    return { multiStep: COOKING, ...getRunningTimer(next, now) };
  if ((stage === BUILD_PRESSURE || stage === COOKING) && state === RELEASE_PRESSURE) {
    return { multiStep: RELEASE_PRESSURE, ...pausedTimer };
  }
  if (!pressureStages.includes(stage) || pressureStages.includes(state) || state === STOP) return undefined;
  return { ...pausedTimer, multiStep: undefined, pause: false, timerFinished: true };
}

/**
 * Times that differ by less than this count as equal, in ms. Reports take a moment to arrive, and contain only whole
 * seconds.
 */
const TOGETHER_MS = 3000;

/**
 * Whether the cooker was done while the phone was away, so that the timer has to end now. If the timer ends at the same
 * time as the cooker, it rings by itself.
 */
function isBehind(timer: GuidedTimer, { next, previous }: CookerStateChange, now: number): boolean {
  const { operating_state: state, cooking_method: method } = next;
  const isDone = afterwards.includes(state) && method !== COOKING_METHOD.KEEP_WARM;
  const isLate = !!timer.pause || (timer.endTimestamp ?? 0) - now > TOGETHER_MS;
  return isDone && isLate && state !== previous.operating_state && !isEndless(timer);
}

/** Pauses the timer of a step while the cooker is stopped or heats up, and ends it with the cooker. */
export function syncTimerWithPause(
  timer: GuidedTimer,
  { next, previous }: CookerStateChange,
  now: number,
): Change | undefined {
  const { endTimestamp = 0, duration, pause } = timer;
  const [from, to] = [previous.operating_state, next.operating_state];
  // Whether the step has one cooking time. Searing has none, and a pressure cook has a time for each stage.
  const hasTime = endTimestamp < NO_END && next.cooking_method !== COOKING_METHOD.PRESSURE;
  if (hasTime && beforehand.includes(to)) {
    return pause ? undefined : { pause: true, frozenRemainingTime: duration };
  }
  if (hasTime && beforehand.includes(from) && to === COOKING) return getRunningTimer(next, now);
  if (from === COOKING && to === STOP) return pausedTimer;
  if (from === STOP && to === COOKING)
    return isEndless(timer) ? { ...pausedTimer, pause: false } : getRunningTimer(next, now);
  if (isBehind(timer, { next, previous }, now)) return { timerFinished: true, initial: false, pause: false };
  if (from === STANDBY || to !== STANDBY) return undefined;
  const timerFinished = now > endTimestamp;
  return { timerFinished, initial: !timerFinished, pause: false };
}

/** Corrects a timer if someone has changed the time on the cooker, or if the phone's countdown was wrong. */
export function syncTimerWithFinishTime(
  timer: GuidedTimer,
  { next, previous }: CookerStateChange,
  now: number,
): Change | undefined {
  const isCooking = next.operating_state === COOKING && previous.operating_state === COOKING;
  const endTimestamp = getFinishTime(next);
  const isTogether = Math.abs(endTimestamp - (timer.endTimestamp ?? 0)) < TOGETHER_MS;
  if (!isCooking || isTogether || isEndless(timer)) return undefined;
  return { startTimestamp: now, endTimestamp, timerFinished: false, initial: false };
}

/** A cooker has lost all its pressure after this time without heat, in seconds. */
const LONGEST_RELEASE_SEC = 3600;

/**
 * Whether a cooker has lost its pressure while it sent no reports. At a progress of 100 %, it had already released the
 * pressure before the cook ended.
 */
function hasReleasedWhileSilent({ next, previous }: CookerStateChange): boolean {
  const { operating_state, state_remaining_time = 0, cooking_time = 0 } = previous;
  const heatedSec = state_remaining_time + (operating_state === COOKING ? 0 : cooking_time);
  const silentSec = (next.time_stamp ?? 0) - (previous.time_stamp ?? next.time_stamp ?? 0);
  const unheatedSec = silentSec - heatedSec;
  return unheatedSec > (next.state_progress_percent === 100 ? 0 : LONGEST_RELEASE_SEC);
}

/**
 * Whether a pressure cook has ended with pressure left in the cooker. The lid can't be unlocked before it is released.
 */
export function hasPressureLeft(transition: CookerStateChange, lidStatus?: number): boolean {
  const { next, previous } = transition;
  const { state_progress_percent: percent = 0 } = next;
  const from = previous.operating_state;
  if (previous.cooking_method !== COOKING_METHOD.PRESSURE || next.operating_state !== STANDBY) return false;
  const isUnlocked = lidStatus === LID_STATUS.OFF || lidStatus === LID_STATUS.ON;
  if (isUnlocked || hasReleasedWhileSilent(transition)) return false;
  if (from === COOKING) return true;
  if (from === BUILD_PRESSURE || from === STOP) return percent >= 50;
  return from === RELEASE_PRESSURE && percent <= 50;
}
