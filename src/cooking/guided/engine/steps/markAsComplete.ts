import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APP_ERROR } from '@/base/errors';
import { noteCancel } from '@/devices/cooks/noteCancel';
import { WORK_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { logEvent } from '@/platform/analytics';
import { sendRequest } from '@/state/access/requestFamily';
import { modelNumberSelector } from '@/state/device/selectors';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  type Kept,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  guidedCookingProgressSelector,
  guidedSessionSelector,
  inSectionSearSauteIndexSelector,
  markAsCompleteLoadingSelector,
  recipeStepsSelector,
  sessionIdSelector,
} from '@/state/guidedCooking/selectors';
import { StepCook } from '@/state/guidedCooking/stepCook';
import { getProgressIndex } from '@/state/guidedCooking/steps';
import type { GuidedSession } from '@/state/guidedCooking/types';
import { processActionCreators } from '@/state/process/actions';
import { isCalled } from '@/state/process/cookEnd';
import { getLastTemperature } from '@/state/process/foodPeak';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { demand } from '../demand';
import { GuidedCookingError, type GuidedFailure, served, serveEvery } from '../serve';
import { findSession } from '../session/findSession';
import { takeBackLostCook } from '../session/lostCook';
import { tellRefusal } from '../tellRefusal';
import { processTimerDeletionsForJumpStep, terminateAllInTextTimers } from '../timers/stepTimers';
import { traced } from '../trace';
import { cancelDevice } from './applianceCommands';
import { isAtStepSelector } from './endedCooks';
import { endsCook, markProgress } from './progress';
import { currentCookSelector } from './stepCook';

type Mark = GuidedRequest<'markAsComplete'>;

const translationKey = 'errors:guidedCooking.failedToMarkComplete';

function* requireSession({ recipeId }: Mark) {
  const session = yield* findSession(recipeId);
  if (session?.sessionId) return { ...session, sessionId: session.sessionId };
  throw new GuidedCookingError({ message: 'Failed to mark as complete', translationKey });
}

/** What the last cook has left would pass for news of the next one. */
const noAlerts = { cooking_state_notifications: undefined, state_notification: undefined };

function* endCook(recipeId: string, guidedId: string, deviceId: string): SagaGenerator<void> {
  const model = yield* select(modelNumberSelector, { deviceId });
  // A hub heats nothing, and people switch it off when their food is done.
  const isDone =
    thermometerTypes.includes(model) && (yield* select(currentCookSelector, { recipeId })) === StepCook.Done;
  const failure = { message: 'Failed to mark complete: could not cancel the device', translationKey };
  try {
    yield* demand(cancelDevice, { deviceId, guidedId }, failure);
  } catch (error) {
    if (!isDone) throw error;
  }
}

/** Somebody knows that the appliance may cook on. One that hears the phone all the same stops. */
export function* leaveAppliance(guidedId: string, deviceId: string): SagaGenerator<void> {
  yield* noteCancel((yield* select(sessionIdSelector, { guidedId })) ?? guidedId);
  yield* put(actions.cancelDevice({ deviceId, guidedId }));
}

function* stopAppliance(guidedId: string, { recipeId, voidNewerSteps, isApplianceLeft }: Mark) {
  const deviceId = yield* select(currentDeviceIdSelector, { guidedId });
  // It may have left the account, and the recipe goes on without it.
  if (deviceId && isApplianceLeft) yield* leaveAppliance(guidedId, deviceId);
  else if (deviceId) yield* endCook(recipeId, guidedId, deviceId);
  const isOpenAgain = voidNewerSteps && { finishedSuccessfully: false };
  const cook = (yield* select(uniqueProcessSelector, { processId: guidedId })) ?? {};
  // Its probe may still be in there when the recipe begins anew.
  const done = isCalled(cook) && { peak: getLastTemperature(cook) };
  const process = { inSession: false, jumpStarted: true, ...noAlerts, ...isOpenAgain, ...done };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
}

function* endTimers(mark: Mark, guidedId: string, isLast: boolean) {
  const { recipeId, index } = mark;
  if (mark.voidNewerSteps) {
    const searSauteIndex = yield* select(inSectionSearSauteIndexSelector, { guidedId, index });
    yield* processTimerDeletionsForJumpStep({ guidedId, searSauteIndex });
  }
  if (mark.skipTimerProcessing || (isLast && !mark.completeOlderSteps)) return;
  const ended = mark.isMagicStackButtonPress ? index - 1 : index;
  yield* terminateAllInTextTimers({ recipeId, guidedId, index: ended });
}

interface Passage {
  guidedId: string;
  /** What is done of the recipe from now on. */
  progress: boolean[];
  keeps: Kept | undefined;
  /** What else changes in the session. */
  data?: Partial<GuidedSession>;
}

/** Moves a recipe on, whichever appliance cooks for it. */
export function* moveOn({ guidedId, progress, keeps, data }: Passage): SagaGenerator<void> {
  // Who leaves the step doesn't need its cook. Nobody else takes the news away that it was lost.
  if (!keeps) yield* takeBackLostCook(guidedId, yield* select(currentDeviceIdSelector, { guidedId }));
  const passage = { progress, lastMarkedComplete: Date.now(), awaitedStep: undefined, ...data };
  yield* put(actions.updateGuidedSession({ guidedId, data: passage }));
  const sessionId = yield* select(sessionIdSelector, { guidedId });
  if (!sessionId) return;
  const stepNumber = getProgressIndex({ recipeProgress: progress }) + 1;
  const process = { type: COOKING_CATEGORY.GUIDED_COOKING, stepNumber };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

function* mark(request: Mark): SagaGenerator<void> {
  const { recipeId, index } = request;
  const { guidedId } = yield* requireSession(request);
  const recipeSteps = yield* select(recipeStepsSelector, { guidedId });
  if (endsCook({ recipeSteps }, request)) yield* stopAppliance(guidedId, request);

  // Other steps may have been done while the appliance stopped, or the recipe ended.
  const session = yield* requireSession(request);
  const isLast = index === session.progress.length - 1;
  yield* endTimers(request, guidedId, isLast);
  const isShown = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  if (isShown && request.snapToNextStepOnSuccess && !request.isMagicStackButtonPress && !isLast) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: index + 1 }));
  }
  const progress = markProgress(session.progress, request);
  const data = request.voidNewerSteps ? { sentStep: undefined, endedCook: undefined } : {};
  yield* moveOn({ guidedId, progress, keeps: request.keeps, data });
  logEvent('gc.mark_complete.set', {
    recipe_id: recipeId,
    session_id: guidedId,
    step_number: index + 1,
    total_steps: progress.length,
  });
}

const markAsComplete = served(requests.markAsComplete, (request) =>
  traced('markAsComplete', { index: request.index, recipeId: request.recipeId }, mark(request)),
);

/** Marks a step and waits until that is done. */
export const markStep = (request: Mark, failure: GuidedFailure) =>
  demand(markAsComplete, request, failure, {
    timeoutMs: WORK_LIMIT_MS,
    silence: {
      code: APP_ERROR.REQUEST_TIMED_OUT,
      errorCode: CODES.MARK_COMPLETE_TIME_OUT,
      message: 'Mark Complete request timed out',
    },
  });

const finishLastStep = served(requests.finishLastStep, function* ({ recipeId }) {
  const guidedId = (yield* select(guidedSessionSelector, { recipeId }))?.guidedId;
  const progress = yield* select(guidedCookingProgressSelector, { recipeId });
  if (!guidedId || !progress?.length) {
    throw new GuidedCookingError({
      message: 'No progress data found',
      errorCode: CODES.RECIPE_PROGRESS_NOT_FOUND,
      translationKey: 'errors:guidedCooking.failedToFinishLastStep',
    });
  }
  yield* put(
    actions.updateGuidedSession({
      guidedId,
      data: { progress: progress.map((isDone, index) => isDone || index === progress.length - 1) },
    }),
  );
});

function* jump({ payload: { recipeId, index } }: ReturnType<typeof actions.setInitialIndex>) {
  // A person who thinks better of another jump wants to stay where the recipe still is.
  const isLeaving = yield* select(markAsCompleteLoadingSelector, { recipeId });
  if (!isLeaving && (yield* select(isAtStepSelector, { recipeId, index }))) return;
  const mark = { recipeId, index, completeOlderSteps: true, voidNewerSteps: true };
  const outcome = yield* sendRequest(markAsComplete, mark);
  if (outcome && !outcome.succeeded) yield* tellRefusal({ recipeId }, outcome.payload);
}

/** Moves recipes on: from step to step, to a chosen one and to the end. */
export function* progressSaga() {
  yield* serveEvery(markAsComplete);
  yield* serveEvery(finishLastStep);
  yield* takeEvery(actions.setInitialIndex, jump);
}
