import { nanoid } from '@reduxjs/toolkit';
import { fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { workerLog } from '@/base/log';
import { guarded } from '@/state/access/guarded';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { activeStepActionTimerSelector, timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  cookingTimerStepActionSelector,
  guidedIdSelector,
  guidedSessionTimerIdsSelector,
  isCookingTimerStepSelector,
  isNextTimerAutoStartSelector,
  isTimerStepSelector,
  progressIndexSelector,
  timerStepActionSelector,
} from '@/state/guidedCooking/selectors';
import { cookingStateNotificationsSelector } from '@/state/process/selectors';
import { getRest } from '../oven/ovenCookSettings';
import { ovenTimeSelector } from '../oven/ovenFunction';
import { recipeOvenCookSelector } from '../oven/recipeOven';
import { alignWithOven, followOvenTimeSaga, isStepCounted, TOGETHER_SEC } from './followOvenTime';

interface ForRecipe {
  recipeId: string;
}
interface ForStep extends ForRecipe {
  index: number;
}

function* readStep({ recipeId }: ForRecipe) {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const index = yield* select(progressIndexSelector, { recipeId });
  const step = { recipeId, index };
  return {
    guidedId,
    index,
    isCookingTimerStep: yield* select(isCookingTimerStepSelector, step),
    /** The next step's timer begins with the end of this step. */
    isNextAutoStart: yield* select(isNextTimerAutoStartSelector, step),
    own: yield* select(timerFromGuidedSessionSelector, step),
  };
}
type Step = ReturnType<typeof readStep> extends Generator<unknown, infer Result> ? Result : never;

/** Whether the next step's timer begins now, and not this step's. */
const isNextDue = ({ isNextAutoStart, isCookingTimerStep, own }: Step) =>
  isNextAutoStart && (!isCookingTimerStep || !!own);

function* isOvenCooking({ recipeId }: ForRecipe): SagaGenerator<boolean> {
  return (yield* select(recipeOvenCookSelector, { recipeId })) === ApplianceSessionState.COOKING;
}

/** What is left of the step's time by the oven, as far as it counts that already and not the time of the step before. */
function* readOvenTime({ recipeId, index }: ForStep): SagaGenerator<number> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const countdown = yield* select(cookingStateNotificationsSelector, { processId: guidedId });
  const left = (countdown?.is_running && countdown.remaining_time) || 0;
  return ((yield* isStepCounted({ guidedId, index })) ?? left > TOGETHER_SEC) ? left : 0;
}

/** Begins a step's time. `isReady`: its oven hasn't begun yet. */
function* createTimer({ recipeId, index }: ForStep, isReady = false): SagaGenerator<void> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const ofOven = yield* select(cookingTimerStepActionSelector, { recipeId, index });
  const action = (yield* select(timerStepActionSelector, { recipeId, index })) ?? ofOven;
  const { timer_id: timerId = nanoid(), duration = 0, ...properties } = action?.value.properties ?? {};
  const left = ofOven && !isReady ? yield* readOvenTime({ recipeId, index }) : 0;
  const spentSec = isReady ? (yield* select(ovenTimeSelector, { recipeId, index })).spentSec : 0;
  const length = (left || getRest(duration, spentSec)) * 1000;

  yield* put(
    globalTimerActions.createTimer({
      timerId,
      guidedId,
      stepNumber: index + 1,
      duration: length,
      smart: !!ofOven,
      isSilent: !!ofOven,
      inTextTimerIndex: 0,
      group: 1,
      adjustableTime: properties.adjustable_time,
      adjustable: properties.timer_properties?.adjustable,
    }),
  );
  const timers = yield* select(guidedSessionTimerIdsSelector, { guidedId });
  const data = { timers: { ...timers, [index]: timerId } };
  yield* put(guidedCookingActions.updateGuidedSession({ guidedId, data }));
  const now = Date.now();
  const times = { startTimestamp: now, endTimestamp: now + length, maxExtraTime: length, initial: false };
  const standing = isReady ? { pause: true, frozenRemainingTime: length } : {};
  yield* change(guidedId, timerId, { ...times, ...standing });
  // The oven may wait for somebody before this time begins, or have begun it while the app was closed.
  const timer = { timerId, smart: !!ofOven, stepNumber: index + 1, duration: length, ...times };
  if (!isReady) yield* alignWithOven(guidedId, timer, { wasAway: true });
}

/**
 * The time in the oven of the step at which the recipe is, unless it has begun with the end of the step before. `isReady`: the
 * oven has just got its cook, and the time runs when it cooks.
 */
export function* beginOvenTime({ recipeId }: ForRecipe, isReady: boolean): SagaGenerator<void> {
  const { index, isCookingTimerStep, own } = yield* readStep({ recipeId });
  // An interrupted cook goes on with what was left.
  const isDue = !own || (isReady && !own.timerFinished);
  if (isCookingTimerStep && isDue) yield* createTimer({ recipeId, index }, isReady);
}

const change = (guidedId: string, timerId: string, changes: Partial<GuidedTimer>) =>
  put(globalTimerActions.updateTimer({ ...changes, timerId, guidedId }));

interface TimerCheck {
  /** As far as its timer is concerned the step is over. */
  shouldMarkComplete: boolean;
  error?: unknown;
}

/** One press on an oven's step starts its timer, and with the next the step is over. It is so, too, when the timer has run out. */
export function* checkTimer({ recipeId }: ForRecipe): SagaGenerator<TimerCheck> {
  try {
    const step = yield* readStep({ recipeId });
    const { index, isNextAutoStart, own } = step;
    const isTimerStep = yield* select(isTimerStepSelector, { recipeId, index });
    const isCreated = isNextAutoStart || (isTimerStep && !own);
    const isCooking = !step.isCookingTimerStep || (yield* isOvenCooking({ recipeId }));
    if (isCreated && isCooking) {
      yield* createTimer({ recipeId, index: isNextDue(step) ? index + 1 : index });
    }
    return { shouldMarkComplete: !isCreated || isNextDue(step) };
  } catch (error) {
    workerLog.error('error checking timer: ', error);
    return { shouldMarkComplete: false, error };
  }
}

/** Ends the timer of the step at which the recipe is: that is done. */
export function* endStepTime({ recipeId }: ForRecipe): SagaGenerator<void> {
  const { timerId, guidedId } = (yield* select(activeStepActionTimerSelector, { recipeId })) ?? {};
  if (timerId && guidedId) yield* put(globalTimerActions.finishTimer({ timerId, guidedId }));
}

const toggleTimer = guarded(
  'error toggling timer: ',
  function* ({ payload }: ReturnType<typeof guidedCookingActions.toggleTimer>) {
    const guidedId = yield* select(guidedIdSelector, payload);
    const timer = yield* select(activeStepActionTimerSelector, payload);
    if (!timer) return;
    const { timerId, pause = false, frozenRemainingTime = 0, endTimestamp = 0 } = timer;
    const now = Date.now();
    yield* change(guidedId, timerId, {
      startTimestamp: now,
      endTimestamp: now + frozenRemainingTime,
      timerFinished: false,
      pause: !pause,
      frozenRemainingTime: pause ? 0 : endTimestamp - now,
    });
  },
);

const updateTimer = guarded(
  'error updating timer: ',
  function* ({ payload }: ReturnType<typeof guidedCookingActions.updateTimer>) {
    const guidedId = yield* select(guidedIdSelector, payload);
    const timer = yield* select(activeStepActionTimerSelector, payload);
    if (!timer) return;
    const { timerId, pause, duration = 0, frozenRemainingTime = 0, endTimestamp = 0 } = timer;
    const adjustment = payload.updateSeconds * 1000;
    yield* change(guidedId, timerId, {
      duration: duration + adjustment,
      ...(pause
        ? { frozenRemainingTime: frozenRemainingTime + adjustment }
        : { endTimestamp: endTimestamp + adjustment }),
    });
  },
);

/** The timers of an oven's steps. */
export function* ovenTimerSaga() {
  yield* fork(followOvenTimeSaga);
  yield* takeEvery(guidedCookingActions.toggleTimer, toggleTimer);
  yield* takeEvery(guidedCookingActions.updateTimer, updateTimer);
}
