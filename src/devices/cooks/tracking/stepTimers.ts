import { COOKING_METHOD, LID_STATUS, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import type { CookState } from '@/state/device/types';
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

/** The cooker's time begins after that. */
const beforehand: readonly (number | undefined)[] = [PENDING_COOKING, PREHEATING, PREHEAT_DONE];
const afterwards: readonly (number | undefined)[] = [KEEP_WARM, DONE];

type Change = Partial<GuidedTimer>;

/** A cooker's state before and after a report. */
export interface Transition {
  next: CookState;
  previous: CookState;
}

/**
 * The timer that goes with the cooker: that of the step which it was sent last. A pan's stays in the list until its section is
 * over, as it has no end of its own. An oven's, which rings itself, is none of the cooker's.
 */
export const findLedTimer = (timers: readonly GuidedTimer[] = []): GuidedTimer | undefined =>
  timers.findLast(({ smart, isSilent }) => smart && !isSilent);

/** When the cooker will be done with what it does, in ms. */
const getFinishTime = (state: CookState): number =>
  (getReportTime(state) ?? 0) + (state.state_remaining_time ?? 0) * 1000;

/** A timer that counts down with the cooker. */
const run = (state: CookState, now: number): Change => ({
  startTimestamp: now,
  endTimestamp: getFinishTime(state),
  maxExtraTime: ((state.state_remaining_time ?? 0) + (state.state_elapsed_time ?? 0)) * 1000,
  timerFinished: false,
  initial: false,
  reset: false,
  pause: false,
});

const stand: Change = {
  endTimestamp: NO_END,
  timerFinished: false,
  initial: false,
  reset: false,
  pause: true,
};

/** Food sears until it looks right. */
const isEndless = ({ duration = 0 }: GuidedTimer) => duration >= NO_END;

const pressureStages: readonly (number | undefined)[] = [BUILD_PRESSURE, COOKING, RELEASE_PRESSURE];

/** The timer of a pressure cook goes with the cooker through its stages. */
export function followStage(
  { multiStep: stage }: GuidedTimer,
  { next, previous }: Transition,
  now: number,
): Change | undefined {
  const state = next.operating_state;
  if (state === BUILD_PRESSURE && previous.operating_state !== BUILD_PRESSURE) {
    return { multiStep: BUILD_PRESSURE, pause: true };
  }
  if (stage === BUILD_PRESSURE && state === COOKING) return { multiStep: COOKING, ...run(next, now) };
  if ((stage === BUILD_PRESSURE || stage === COOKING) && state === RELEASE_PRESSURE) {
    return { multiStep: RELEASE_PRESSURE, ...stand };
  }
  if (!pressureStages.includes(stage) || pressureStages.includes(state) || state === STOP) return undefined;
  return { ...stand, multiStep: undefined, pause: false, timerFinished: true };
}

/** Reports take a moment to come, and count whole seconds. */
const TOGETHER_MS = 3000;

/** The cooker was done with the food while the phone was away. A timer that has come to its end with it rings by itself. */
function isBehind(timer: GuidedTimer, { next, previous }: Transition, now: number): boolean {
  const { operating_state: state, cooking_method: method } = next;
  const isDone = afterwards.includes(state) && method !== COOKING_METHOD.KEEP_WARM;
  const isLate = !!timer.pause || (timer.endTimestamp ?? 0) - now > TOGETHER_MS;
  return isDone && isLate && state !== previous.operating_state && !isEndless(timer);
}

/** The timer of any step stands while the cooker does or gets hot, and ends with it. */
export function followPause(
  timer: GuidedTimer,
  { next, previous }: Transition,
  now: number,
): Change | undefined {
  const { endTimestamp = 0, duration, pause } = timer;
  const [from, to] = [previous.operating_state, next.operating_state];
  // Searing has no time of its own, and the stages of a pressure cook have theirs.
  const hasTime = endTimestamp < NO_END && next.cooking_method !== COOKING_METHOD.PRESSURE;
  if (hasTime && beforehand.includes(to)) {
    return pause ? undefined : { pause: true, frozenRemainingTime: duration };
  }
  if (hasTime && beforehand.includes(from) && to === COOKING) return run(next, now);
  if (from === COOKING && to === STOP) return stand;
  if (from === STOP && to === COOKING) return isEndless(timer) ? { ...stand, pause: false } : run(next, now);
  if (isBehind(timer, { next, previous }, now)) return { timerFinished: true, initial: false, pause: false };
  if (from === STANDBY || to !== STANDBY) return undefined;
  const timerFinished = now > endTimestamp;
  return { timerFinished, initial: !timerFinished, pause: false };
}

/** Somebody has changed the time at the cooker, or the phone has lost count. */
export function followFinishTime(
  timer: GuidedTimer,
  { next, previous }: Transition,
  now: number,
): Change | undefined {
  const isCooking = next.operating_state === COOKING && previous.operating_state === COOKING;
  const endTimestamp = getFinishTime(next);
  const isTogether = Math.abs(endTimestamp - (timer.endTimestamp ?? 0)) < TOGETHER_MS;
  if (!isCooking || isTogether || isEndless(timer)) return undefined;
  return { startTimestamp: now, endTimestamp, timerFinished: false, initial: false };
}

/** No pot keeps its pressure for longer once it isn't heated any more. */
const LONGEST_RELEASE_SEC = 3600;

/**
 * Whether a pot has released its pressure while nobody heard it. One that came to the end of its cook by itself did so first,
 * and says 100 %.
 */
function hasReleasedUnheard({ next, previous }: Transition): boolean {
  const { operating_state, state_remaining_time = 0, cooking_time = 0 } = previous;
  const heatedSec = state_remaining_time + (operating_state === COOKING ? 0 : cooking_time);
  const silentSec = (next.time_stamp ?? 0) - (previous.time_stamp ?? next.time_stamp ?? 0);
  const unheatedSec = silentSec - heatedSec;
  return unheatedSec > (next.state_progress_percent === 100 ? 0 : LONGEST_RELEASE_SEC);
}

/** Whether a pressure cook has ended with pressure in the pot. The lid can't be unlocked before that has gone. */
export function isPressureLeft(transition: Transition, lidStatus?: number): boolean {
  const { next, previous } = transition;
  const { state_progress_percent: percent = 0 } = next;
  const from = previous.operating_state;
  if (previous.cooking_method !== COOKING_METHOD.PRESSURE || next.operating_state !== STANDBY) return false;
  const isUnlocked = lidStatus === LID_STATUS.OFF || lidStatus === LID_STATUS.ON;
  if (isUnlocked || hasReleasedUnheard(transition)) return false;
  if (from === COOKING) return true;
  if (from === BUILD_PRESSURE || from === STOP) return percent >= 50;
  return from === RELEASE_PRESSURE && percent <= 50;
}
