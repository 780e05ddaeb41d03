import { nanoid } from '@reduxjs/toolkit';
import { fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { workerLog } from '@/base/log';
import { guarded } from '@/state/access/guarded';
import { deviceApplianceStateSelector } from '@/state/device/selectors';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { activeStepActionTimerSelector, timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  cookingTimerStepActionSelector,
  currentDeviceIdSelector,
  guidedIdSelector,
  guidedSessionTimerIdsSelector,
  isCookingTimerStepSelector,
  isNextTimerAutoStartSelector,
  isTimerStepSelector,
  progressIndexSelector,
  timerStepActionSelector,
} from '@/state/guidedCooking/selectors';
import { cookingStateNotificationsSelector } from '@/state/process/selectors';
import { alignWithOven, followOvenTimeSaga, TOGETHER_SEC } from './followOvenTime';

interface ForRecipe {
  recipeId: string;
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

function* createTimer({ recipeId }: ForRecipe, step: Step) {
  const { guidedId, isCookingTimerStep } = step;
  const deviceId = yield* select(currentDeviceIdSelector, { recipeId });
  const ovenState = yield* select(deviceApplianceStateSelector, { deviceId });
  if (isCookingTimerStep && ovenState !== ApplianceSessionState.COOKING) return;

  const target = { recipeId, index: isNextDue(step) ? step.index + 1 : step.index };
  const ofOven = yield* select(cookingTimerStepActionSelector, target);
  const action = (yield* select(timerStepActionSelector, target)) ?? ofOven;
  const { timer_id: timerId = nanoid(), duration = 0, ...properties } = action?.value.properties ?? {};
  const countdown = yield* select(cookingStateNotificationsSelector, { processId: guidedId });
  const left = (ofOven && countdown?.is_running && countdown.remaining_time) || 0;
  // Close to its end the oven still counts for the step before.
  const length = (left > TOGETHER_SEC ? left : duration) * 1000;

  yield* put(
    globalTimerActions.createTimer({
      timerId,
      guidedId,
      stepNumber: target.index + 1,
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
  const data = { timers: { ...timers, [target.index]: timerId } };
  yield* put(guidedCookingActions.updateGuidedSession({ guidedId, data }));
  const now = Date.now();
  const times = { startTimestamp: now, endTimestamp: now + length, maxExtraTime: length, initial: false };
  yield* change(guidedId, timerId, times);
  // The oven may wait for somebody before this time begins.
  yield* alignWithOven(guidedId, { timerId, smart: !!ofOven, duration: length, ...times });
}

const change = (guidedId: string, timerId: string, changes: Partial<GuidedTimer>) =>
  put(globalTimerActions.updateTimer({ ...changes, timerId, guidedId }));

export interface TimerCheck {
  /** As far as its timer is concerned the step is over. */
  shouldMarkComplete: boolean;
  error?: unknown;
}

/** One press on an oven's step starts its timer, the next ends it. A timer that has run out counts as ended. */
export function* checkTimer({ recipeId }: ForRecipe): SagaGenerator<TimerCheck> {
  try {
    const step = yield* readStep({ recipeId });
    const { guidedId, index, isNextAutoStart, own } = step;
    const isTimerStep = yield* select(isTimerStepSelector, { recipeId, index });
    const isCreated = isNextAutoStart || (isTimerStep && !own);
    if (isCreated) yield* createTimer({ recipeId }, step);
    const shouldMarkComplete = !isCreated || isNextDue(step);
    const active = yield* select(activeStepActionTimerSelector, { recipeId });
    if (active && shouldMarkComplete) {
      yield* put(globalTimerActions.finishTimer({ timerId: active.timerId, guidedId }));
    }
    return { shouldMarkComplete };
  } catch (error) {
    workerLog.error('error checking timer: ', error);
    return { shouldMarkComplete: false, error };
  }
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
