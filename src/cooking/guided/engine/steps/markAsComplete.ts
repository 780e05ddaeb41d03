import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APP_ERROR } from '@/base/errors';
import { storeCancellation } from '@/devices/cooks/storeCancellation';
import { COMMAND_SEQUENCE_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { logEvent } from '@/platform/analytics';
import { sendRequest } from '@/state/access/requestActionFamily';
import { modelNumberSelector } from '@/state/device/selectors';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  type KeptFromStep,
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
import { StepCookState } from '@/state/guidedCooking/stepCookState';
import { getProgressIndex } from '@/state/guidedCooking/steps';
import type { GuidedSession } from '@/state/guidedCooking/types';
import { processActionCreators } from '@/state/process/actions';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { getHighestAlertTemperature } from '@/state/process/foodPeak';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, type GuidedFailure, served, serveEvery } from '../serve';
import { awaitSession } from '../session/awaitSession';
import { clearInterruptedCook } from '../session/lostCook';
import { showRecipeCommandFailure } from '../showRecipeCommandFailure';
import { processTimerDeletionsForJumpStep, terminateAllInTextTimers } from '../timers/stepTimers';
import { traceWork } from '../trace';
import { cancelDevice } from './applianceCommands';
import { endsCook, markProgress } from './progress';
import { currentCookStateSelector } from './stepCook';
import { isAtStepSelector } from './stepEffects';

type Mark = GuidedRequest<'markAsComplete'>;

const translationKey = 'errors:guidedCooking.failedToMarkComplete';

function* requireSession({ recipeId }: Mark) {
  const session = yield* awaitSession(recipeId);
  if (session?.sessionId) return { ...session, sessionId: session.sessionId };
  throw new GuidedCookingError({ message: 'Failed to mark as complete', translationKey });
}

/** Clears the alerts of the last cook from its record. Otherwise they would be taken for alerts of the next cook. */
const noAlerts = { cooking_state_notifications: undefined, state_notification: undefined };

function* endCook(recipeId: string, guidedId: string, deviceId: string): SagaGenerator<void> {
  const model = yield* select(modelNumberSelector, { deviceId });
  // Whether the food on a hub's probe is done. A failure of the command doesn't matter then: hubs don't heat, and users
  // switch them off when their food is done.
  const isDone =
    thermometerTypes.includes(model) &&
    (yield* select(currentCookStateSelector, { recipeId })) === StepCookState.Done;
  const failure = { message: 'Failed to mark complete: could not cancel the device', translationKey };
  try {
    yield* requestOrThrow(cancelDevice, { deviceId, guidedId }, failure);
  } catch (error) {
    if (!isDone) throw error;
  }
}

/**
 * Lets a recipe continue although its appliance can't be reached. The user knows that the appliance may still be
 * cooking. The command to stop is sent anyway: if it arrives, the appliance stops.
 */
export function* abandonAppliance(guidedId: string, deviceId: string): SagaGenerator<void> {
  yield* storeCancellation((yield* select(sessionIdSelector, { guidedId })) ?? guidedId);
  yield* put(actions.cancelDevice({ deviceId, guidedId }));
}

function* stopAppliance(guidedId: string, { recipeId, voidNewerSteps, isApplianceLeft }: Mark) {
  const deviceId = yield* select(currentDeviceIdSelector, { guidedId });
  // Stop nothing if the recipe has no appliance any more, for example because it was removed from the account.
  if (deviceId && isApplianceLeft) yield* abandonAppliance(guidedId, deviceId);
  else if (deviceId) yield* endCook(recipeId, guidedId, deviceId);
  const reopened = voidNewerSteps && { finishedSuccessfully: false };
  const cook = (yield* select(uniqueProcessSelector, { processId: guidedId })) ?? {};
  // Store the food's temperature: the probe may still be in this food when the recipe starts again.
  const done = hasRemovalAlertFired(cook) && { peak: getHighestAlertTemperature(cook) };
  const process = { inSession: false, jumpStarted: true, ...noAlerts, ...reopened, ...done };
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

interface RecipeAdvance {
  guidedId: string;
  /** For each step, whether it is now done. */
  progress: boolean[];
  keeps: KeptFromStep | undefined;
  data?: Partial<GuidedSession>;
}

/** Advances a recipe, whichever appliance cooks for it. */
export function* advanceRecipe({ guidedId, progress, keeps, data }: RecipeAdvance): SagaGenerator<void> {
  // When the user leaves the step, a lost cook no longer matters, so its alert is removed.
  if (!keeps) yield* clearInterruptedCook(guidedId, yield* select(currentDeviceIdSelector, { guidedId }));
  const changes = { progress, lastMarkedComplete: Date.now(), awaitedStep: undefined, ...data };
  yield* put(actions.updateGuidedSession({ guidedId, data: changes }));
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

  // Read the session again: other steps may have been completed while the appliance stopped, or the recipe may have
  // ended.
  const session = yield* requireSession(request);
  const isLast = index === session.progress.length - 1;
  yield* endTimers(request, guidedId, isLast);
  const isShown = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  if (isShown && request.snapToNextStepOnSuccess && !request.isMagicStackButtonPress && !isLast) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: index + 1 }));
  }
  const progress = markProgress(session.progress, request);
  const data = request.voidNewerSteps ? { sentStep: undefined, endedCook: undefined } : {};
  yield* advanceRecipe({ guidedId, progress, keeps: request.keeps, data });
  logEvent('gc.mark_complete.set', {
    recipe_id: recipeId,
    session_id: guidedId,
    step_number: index + 1,
    total_steps: progress.length,
  });
}

const markAsComplete = served(requests.markAsComplete, (request) =>
  traceWork('markAsComplete', { index: request.index, recipeId: request.recipeId }, mark(request)),
);

/** Requests that a step is marked as complete, and waits for the outcome. */
export const requestStepCompletion = (request: Mark, failure: GuidedFailure) =>
  requestOrThrow(markAsComplete, request, failure, {
    timeoutMs: COMMAND_SEQUENCE_LIMIT_MS,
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
  // Ignore a jump to the current step. But if another jump is in progress, the user has changed their mind and wants to
  // stay.
  const isLeaving = yield* select(markAsCompleteLoadingSelector, { recipeId });
  if (!isLeaving && (yield* select(isAtStepSelector, { recipeId, index }))) return;
  const mark = { recipeId, index, completeOlderSteps: true, voidNewerSteps: true };
  const outcome = yield* sendRequest(markAsComplete, mark);
  if (outcome && !outcome.succeeded) yield* showRecipeCommandFailure({ recipeId }, outcome.payload);
}

/** Advances recipes to the next step, to a chosen one, and to the end. */
export function* progressSaga() {
  yield* serveEvery(markAsComplete);
  yield* serveEvery(finishLastStep);
  yield* takeEvery(actions.setInitialIndex, jump);
}
