/*
 * Creates, starts, pauses and ends the countdown timers that belong to the steps of a guided
 * recipe. An execute request looks up the step's timer in the guided session, creates one if there
 * is none, and then runs it; the optional variant first works out the session and the current
 * step. The session maps a step's zero-based index to a timer id, while the timers in the global
 * timer state carry a `stepNumber` that is one higher. Creation has to come before running, which
 * throws if the session has no timer for the step.
 */
import { nanoid } from '@reduxjs/toolkit';
import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_METHOD_RANGE } from '@/base/catalogue/cookingRanges';
import { notifications } from '@/platform/notifications';
import { globalTimerActions } from '@/state/globalTimer/actions';
import {
  displayActiveTimersSelector,
  timerFromGuidedSessionSelector,
  timersForAllStepsSelector,
} from '@/state/globalTimer/selectors';
import { NO_END } from '@/state/globalTimer/types';
import {
  type GuidedRequest,
  guidedCookingActions,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES, type GuidedStepAction } from '@/state/guidedCooking/model';
import {
  connectedDeviceSelector,
  guidedCookingDeviceSelector,
  guidedIdSelector,
  guidedSessionSelector,
  progressIndexSelector,
  recipeStepActionsSelector,
} from '@/state/guidedCooking/selectors';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveEvery, serveLatest } from '../serve';
import { traceWork } from '../trace';
import { createTimer as createGlobalTimer, updateTimer } from './globalTimerSaga';

const fail = (message: string, key: string) =>
  new GuidedCookingError({ message, translationKey: `errors:${key}` });

/** Returns an action's time in seconds. `timer` is the food's resting time. */
const getTime = ({ cooking_time, timer_nr, timer }: GuidedStepAction['properties'] = {}) =>
  cooking_time ?? timer_nr ?? timer;

/**
 * Returns the action whose time the step's timer counts down. Some recipes don't number their timers, or don't say how
 * long to sear or keep warm.
 */
function findTimedAction(actions: readonly GuidedStepAction[], inTextTimerIndex: number) {
  const isTimer = ({ properties }: GuidedStepAction) => properties?.timer_nr !== undefined;
  const timed = actions.filter(({ properties }) => getTime(properties) !== undefined);
  // Without a numbered timer there is nothing to match the requested index with, so the first
  // action that has a time wins. If none has one, an action with a cooking method will do, because
  // `createTimer` can fall back on that method's default time.
  if (!timed.some(isTimer))
    return timed[0] ?? actions.find(({ properties }) => properties?.cooking_method !== undefined);
  // A request for index 0 takes the action whose `inTextTimerIndex` is 0. If the recipe gave its
  // only timer index 1, or no index, the first numbered timer is used instead.
  return (
    timed.find(({ properties }) => properties?.inTextTimerIndex === inTextTimerIndex) ?? timed.find(isTimer)
  );
}

const createTimer = served(requests.createTimer, function* (payload) {
  const { guidedId, index, inTextTimerIndex, isDurationInfinite, smart, required, multiStep } = payload;
  const actions = yield* select(recipeStepActionsSelector, { guidedId, index });
  if (!actions) throw fail('Step actions data does not exist', 'guidedCooking.stepActionsDataDoesNotExist');
  const properties = findTimedAction(actions, inTextTimerIndex)?.properties;
  if (!properties) {
    throw fail('Cooking Time data does not exist', 'guidedCooking.cookingTimeDataDoesNotExist');
  }
  const session = yield* select(guidedSessionSelector, { guidedId });
  if (!session) {
    throw fail('Missing required data to create timer', 'guidedCooking.missingRequiredDataToCreateTimer');
  }

  const { timer_nr, cooking_method } = properties;
  const cookingMethod = cooking_method === undefined ? undefined : Number(cooking_method);
  const model = (yield* select(connectedDeviceSelector, { guidedId }))?.deviceType ?? '';
  // If the table has no entry for the model and method, there is no minimum to enforce, and a
  // missing time becomes 0.
  const { min: least = 0, default: usual = 0 } =
    COOKING_METHOD_RANGE[model]?.[cookingMethod ?? -1]?.cookingTime ?? {};
  const requestedSec = Number(getTime(properties) ?? usual) || 0;
  // A time numbered in the recipe's text is kept exactly, even below the cooker's minimum. With
  // `cooking_time` 60 and a minimum of 1800, the timer lasts 1800 s; with a `timer_nr` as well, it
  // lasts 60 s.
  const seconds = timer_nr === undefined ? Math.max(requestedSec, least) : requestedSec;

  const timerId = nanoid();
  yield* requestOrThrow(
    createGlobalTimer,
    {
      timerId,
      guidedId,
      smart: !!smart,
      required: !!required,
      stepNumber: index + 1,
      multiStep,
      timerAdvance: false,
      duration: isDurationInfinite ? NO_END : seconds * 1000,
      cookingMethod,
      inTextTimerIndex,
      group: 1,
    },
    { message: 'Request failed', translationKey: 'errors:requestFailed' },
  );
  // Read the timers again: another step's timer may have been added meanwhile.
  const timers = (yield* select(guidedSessionSelector, { guidedId }))?.timers;
  // The spread keeps the other steps' entries; an older entry for this step is replaced.
  yield* put(
    guidedCookingActions.updateGuidedSession({ guidedId, data: { timers: { ...timers, [index]: timerId } } }),
  );
});

/**
 * Starts the step's timer from its full duration, even if it has run before. It begins paused if
 * the caller asks for that or the device reports that it is stopped. The whole duration is then
 * frozen as the remaining time, from which a later resume counts.
 */
const runTimer = served(requests.runTimer, function* ({ guidedId, index, startPaused = false }) {
  const timer = yield* select(timerFromGuidedSessionSelector, { guidedId, index });
  if (!timer) throw fail('Could not find timer to run', 'guidedCooking.failedToFindTimerToRun');
  const device = yield* select(guidedCookingDeviceSelector, { guidedId });
  const pause = device?.state?.operating_state === OPERATING_STATE.STOP || startPaused;
  const { timerId, duration = 1000, frozenRemainingTime } = timer;
  const now = Date.now();
  // The end is capped at `NO_END`, because an endless timer already has that as its duration, and
  // adding the present time would exceed it.
  yield* requestOrThrow(
    updateTimer,
    {
      timerId,
      guidedId,
      startTimestamp: now,
      endTimestamp: Math.min(now + duration, NO_END),
      maxExtraTime: duration,
      timerFinished: false,
      initial: false,
      reset: false,
      tapped: frozenRemainingTime !== undefined,
      pause,
      frozenRemainingTime: pause ? duration : undefined,
    },
    { message: 'Failed to update timer data', translationKey: 'errors:guidedCooking.failedToUpdateTimer' },
  );
});

/**
 * Reuses the step's timer if the session has one, so a second request restarts it instead of
 * adding another. `startPaused` matters only for running, so it is kept out of the request to
 * create.
 */
function* prepareAndRun({ startPaused, ...payload }: GuidedRequest<'executeTimer'>): SagaGenerator<void> {
  const { guidedId, index, inTextTimerIndex } = payload;
  if (!(yield* select(timerFromGuidedSessionSelector, { guidedId, index }))) {
    yield* requestOrThrow(createTimer, payload, {
      message: 'Unable to create timer',
      translationKey: 'errors:globalTimer.failedToCreateTimer',
    });
  }
  yield* requestOrThrow(
    runTimer,
    { guidedId, index, inTextTimerIndex, startPaused },
    { message: 'Unable to run timer', translationKey: 'errors:guidedCooking.failedToRunTimer' },
  );
}

export const executeTimer = served(requests.executeTimer, (payload) =>
  traceWork('executeTimer', { index: payload.index, guidedId: payload.guidedId }, prepareAndRun(payload)),
);

function* requireGuidedId(target: { recipeId?: string; guidedId?: string }, translationKey: string) {
  const guidedId = yield* select(guidedIdSelector, target);
  if (guidedId) return guidedId;
  throw new GuidedCookingError({
    message: 'Must provide either recipeId or guidedId',
    errorCode: CODES.MISSING_GUIDED_OR_RECIPE_ID,
    translationKey,
  });
}

const OPTIONAL_FAILED = 'errors:guidedCooking.failedToExecuteOptionalTimer';

export const executeOptionalTimer = served(requests.executeOptionalTimer, function* (payload) {
  const guidedId = yield* requireGuidedId(payload, OPTIONAL_FAILED);
  const index = yield* select(progressIndexSelector, { guidedId });
  yield* requestOrThrow(
    executeTimer,
    { guidedId, index, inTextTimerIndex: 0, smart: false, required: false },
    {
      message: 'Unable to execute optional timer',
      errorCode: CODES.EXECUTE_TIMER_FAIL,
      translationKey: OPTIONAL_FAILED,
    },
  );
});

const TOGGLE_FAILED = 'errors:guidedCooking.failedToToggleOptionalTimer';
/** A resumed timer ends a second early, so that its last second isn't counted twice. */
const RESUME_LEAD_MS = 1000;

/**
 * Pauses a running timer or resumes a paused one. `forceResume` says what the caller expects: true
 * is accepted only for a paused timer, false only for a running one, and undefined switches
 * either. A request that doesn't fit throws before anything is changed.
 */
const toggleOptionalTimer = served(requests.toggleOptionalTimer, function* (payload) {
  const guidedId = yield* requireGuidedId(payload, TOGGLE_FAILED);
  const timer = yield* select(timerFromGuidedSessionSelector, { guidedId, index: payload.index });
  if (!timer) {
    throw new GuidedCookingError({
      message: 'No timer found',
      errorCode: CODES.NO_TIMER_FOUND,
      translationKey: TOGGLE_FAILED,
    });
  }
  // A missing `endTimestamp` becomes 0, so a timer that was never started counts as over unless it
  // is paused. A paused timer may pass its old end without being over, since only
  // `frozenRemainingTime` counts then.
  const { timerId, pause = false, frozenRemainingTime = 0, endTimestamp = 0, timerFinished } = timer;
  const now = Date.now();
  // Whether the timer has already ended, so that it can't be paused or resumed. The switch for the pan's heat requests
  // this even then.
  const isOver = timerFinished || (!pause && endTimestamp <= now);
  if (isOver || (payload.forceResume !== undefined && payload.forceResume !== pause)) {
    throw new GuidedCookingError({
      message: 'Failed to pass pause/resume verification check ',
      errorCode: CODES.PAUSE_RESUME_VERIFICATION_FAIL,
      translationKey: TOGGLE_FAILED,
    });
  }
  // Pausing stores the time left and resuming turns it into a new end, so the length of the pause
  // doesn't matter. Paused after 50 s of 60 s, a timer keeps 10 000 ms; resumed at time T, it ends
  // at T + 9000.
  const change = pause
    ? {
        startTimestamp: now,
        endTimestamp: now + frozenRemainingTime - RESUME_LEAD_MS,
        frozenRemainingTime: undefined,
      }
    : { frozenRemainingTime: endTimestamp - now };
  yield* requestOrThrow(
    updateTimer,
    { timerId, guidedId, timerFinished: false, pause: !pause, ...change },
    {
      message: 'Failed to update timer data',
      errorCode: CODES.UPDATE_TIMER_FAIL,
      translationKey: TOGGLE_FAILED,
    },
  );
});

/**
 * Ends a timer by moving both timestamps to now and allowing no extra time. A step without a timer
 * is no error; the request just returns. The notification is cancelled separately, since
 * `rescheduleReminder` keeps one whose time has already run out.
 */
const finishTimer = served(requests.finishTimer, function* (payload) {
  const { index, force } = payload;
  const guidedId = yield* select(guidedIdSelector, payload);
  const timer = yield* select(timerFromGuidedSessionSelector, { guidedId, index });
  if (!timer) return;
  const now = Date.now();
  yield* requestOrThrow(
    updateTimer,
    {
      timerId: timer.timerId,
      guidedId,
      startTimestamp: now,
      endTimestamp: now,
      maxExtraTime: 0,
      timerFinished: true,
      initial: false,
      reset: false,
      force,
    },
    { message: 'Failed to finish timer', translationKey: 'errors:guidedCooking.failedToFinishTimer' },
  );
  // Cancel the notification, even if the time had already ended: the user has continued and doesn't need it.
  yield* call(notifications.cancel, timer.timerId);
});

interface Step {
  guidedId: string;
  index: number;
}

/** Ends a step's timers, without waiting for the outcome. */
export function* terminateAllInTextTimers({ recipeId, guidedId, index }: Step & { recipeId: string }) {
  for (const { stepNumber, inTextTimerIndex } of (yield* select(timersForAllStepsSelector, { guidedId })) ??
    []) {
    if (stepNumber !== index + 1 || inTextTimerIndex === undefined) continue;
    yield* put(guidedCookingActions.finishTimer({ guidedId, recipeId, index, inTextTimerIndex }));
  }
}

/** Ends all timers that the recipe's page shows, whichever step they belong to. */
export function* endShownTimers({ recipeId, guidedId }: Omit<Step, 'index'> & { recipeId: string }) {
  for (const { stepNumber = 1 } of (yield* select(displayActiveTimersSelector, { guidedId })) ?? [])
    yield* put(
      guidedCookingActions.finishTimer({ guidedId, recipeId, index: stepNumber - 1, inTextTimerIndex: 0 }),
    );
}

/**
 * Index 2 keeps the timers with `stepNumber` 3. A timer without a `stepNumber` can't be assigned
 * to a step, so it is kept too.
 */
export function* deleteAllTimersExceptForIndex({ guidedId, index }: Step) {
  for (const { stepNumber, timerId } of (yield* select(timersForAllStepsSelector, { guidedId })) ?? []) {
    if (stepNumber && stepNumber !== index + 1) {
      yield* put(globalTimerActions.deleteTimerById({ guidedId, timerId }));
    }
  }
}

interface Jump {
  guidedId: string;
  /** Index of the section's searing step, whose timer continues. -1 if there is none. */
  searSauteIndex: number;
}

/** Deletes the recipe's timers after a jump, except for the timer of the section's searing. */
export function* processTimerDeletionsForJumpStep({ guidedId, searSauteIndex }: Jump) {
  // -1 isn't passed on as an index, because `deleteAllTimersExceptForIndex` would then still spare
  // timers without a `stepNumber`.
  if (searSauteIndex === -1) yield* put(globalTimerActions.deleteTimersByGuidedId({ guidedId }));
  else yield* deleteAllTimersExceptForIndex({ guidedId, index: searSauteIndex });
}

/** Manages the timers of steps for cookers and thermometers. */
export function* stepTimerSaga() {
  yield* serveLatest(executeOptionalTimer);
  yield* serveLatest(executeTimer);
  yield* serveLatest(createTimer);
  yield* serveLatest(runTimer);
  yield* serveLatest(toggleOptionalTimer);
  // The loops above can put several of these actions in a row, and each is for a different timer,
  // so a newer one mustn't displace an older one.
  yield* serveEvery(finishTimer);
}
