import { nanoid } from '@reduxjs/toolkit';
import { fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { workerLog } from '@/base/log';
import { withErrorLogging } from '@/state/access/withErrorLogging';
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
import { getUnspentTime } from '../oven/ovenCookSettings';
import { ovenTimeSelector } from '../oven/ovenFunction';
import { recipeOvenCookStateSelector } from '../oven/recipeOven';
import { isOvenTimingStep, ovenTimeSyncSaga, SYNC_TOLERANCE_SEC, syncTimerWithOven } from './ovenTimeSync';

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
    /** Whether the next step's timer starts when this step ends. */
    isNextAutoStart: yield* select(isNextTimerAutoStartSelector, step),
    own: yield* select(timerFromGuidedSessionSelector, step),
  };
}
type Step = ReturnType<typeof readStep> extends Generator<unknown, infer Result> ? Result : never;

/** Whether the next step's timer starts now, instead of this step's. */
const usesNextTimer = ({ isNextAutoStart, isCookingTimerStep, own }: Step) =>
  isNextAutoStart && (!isCookingTimerStep || !!own);

function* isOvenCooking({ recipeId }: ForRecipe): SagaGenerator<boolean> {
  return (yield* select(recipeOvenCookStateSelector, { recipeId })) === ApplianceSessionState.COOKING;
}

/**
 * Returns how many seconds of the step are left, according to the oven. 0 if the oven still counts the previous step's
 * time.
 */
function* readOvenTime({ recipeId, index }: ForStep): SagaGenerator<number> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const countdown = yield* select(cookingStateNotificationsSelector, { processId: guidedId });
  const left = (countdown?.is_running && countdown.remaining_time) || 0;
  return ((yield* isOvenTimingStep({ guidedId, index })) ?? left > SYNC_TOLERANCE_SEC) ? left : 0;
}

/**
 * Creates and starts a step's timer. With `isReady`, the oven has received the cook but hasn't begun it, so the timer
 * is paused at first.
 */
function* createTimer({ recipeId, index }: ForStep, isReady = false): SagaGenerator<void> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const ovenAction = yield* select(cookingTimerStepActionSelector, { recipeId, index });
  const action = (yield* select(timerStepActionSelector, { recipeId, index })) ?? ovenAction;
  const { timer_id: timerId = nanoid(), duration = 0, ...properties } = action?.value.properties ?? {};
  const left = ovenAction && !isReady ? yield* readOvenTime({ recipeId, index }) : 0;
  const spentSec = isReady ? (yield* select(ovenTimeSelector, { recipeId, index })).spentSec : 0;
  const length = (left || getUnspentTime(duration, spentSec)) * 1000;

  yield* put(
    globalTimerActions.createTimer({
      timerId,
      guidedId,
      stepNumber: index + 1,
      duration: length,
      smart: !!ovenAction,
      isSilent: !!ovenAction,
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
  const pausedFields = isReady ? { pause: true, frozenRemainingTime: length } : {};
  yield* change(guidedId, timerId, { ...times, ...pausedFields });
  // Sync the new timer with the oven at once. The oven may still wait for the user before this time begins, or may have
  // begun it while the app was closed.
  const timer = { timerId, smart: !!ovenAction, stepNumber: index + 1, duration: length, ...times };
  if (!isReady) yield* syncTimerWithOven(guidedId, timer, { wasOffline: true });
}

/**
 * Starts the timer of the current step if the oven counts its time, unless the timer started when the previous step
 * ended. With `isReady`, the oven has just received the cook, and the timer runs once the oven cooks.
 */
export function* startOvenStepTimer({ recipeId }: ForRecipe, isReady: boolean): SagaGenerator<void> {
  const { index, isCookingTimerStep, own } = yield* readStep({ recipeId });
  // Whether to create the timer. After an interruption, it is created again with the remaining time.
  const isTimerNeeded = !own || (isReady && !own.timerFinished);
  if (isCookingTimerStep && isTimerNeeded) yield* createTimer({ recipeId, index }, isReady);
}

const change = (guidedId: string, timerId: string, changes: Partial<GuidedTimer>) =>
  put(globalTimerActions.updateTimer({ ...changes, timerId, guidedId }));

interface TimerCheck {
  /** Whether the step can be completed, as far as its timer is concerned. */
  shouldMarkComplete: boolean;
  error?: unknown;
}

/**
 * Handles a press on an oven's step as far as its timer is concerned. The first press starts the timer, and the next
 * one completes the step. After the timer's end, one press completes the step.
 */
export function* checkTimer({ recipeId }: ForRecipe): SagaGenerator<TimerCheck> {
  try {
    const step = yield* readStep({ recipeId });
    const { index, isNextAutoStart, own } = step;
    const isTimerStep = yield* select(isTimerStepSelector, { recipeId, index });
    const isTimerNeeded = isNextAutoStart || (isTimerStep && !own);
    const isCooking = !step.isCookingTimerStep || (yield* isOvenCooking({ recipeId }));
    if (isTimerNeeded && isCooking) {
      yield* createTimer({ recipeId, index: usesNextTimer(step) ? index + 1 : index });
    }
    return { shouldMarkComplete: !isTimerNeeded || usesNextTimer(step) };
  } catch (error) {
    workerLog.error('error checking timer: ', error);
    return { shouldMarkComplete: false, error };
  }
}

export function* finishStepTimer({ recipeId }: ForRecipe): SagaGenerator<void> {
  const { timerId, guidedId } = (yield* select(activeStepActionTimerSelector, { recipeId })) ?? {};
  if (timerId && guidedId) yield* put(globalTimerActions.finishTimer({ timerId, guidedId }));
}

const toggleTimer = withErrorLogging(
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

const updateTimer = withErrorLogging(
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

export function* ovenTimerSaga() {
  yield* fork(ovenTimeSyncSaga);
  yield* takeEvery(guidedCookingActions.toggleTimer, toggleTimer);
  yield* takeEvery(guidedCookingActions.updateTimer, updateTimer);
}
