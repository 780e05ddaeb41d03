import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { sendCookerLink } from '@/cooking/documents/engine/cookerLink';
import { keepUnconfirmedCook } from '@/cooking/documents/engine/unconfirmedCook';
import { showAsEnding } from '@/devices/cooks/commands/showAsEnding';
import { isAwaitingFirstReport } from '@/devices/cooks/tracking/cookStage';
import { hasStoppedHeating } from '@/devices/cooks/tracking/expectedEnd';
import { closeScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { deviceActionCreators } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceNameSelector, modelNumberSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingTimersSelector } from '@/state/globalTimer/selectors';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES } from '@/state/guidedCooking/model';
import {
  failedDeleteAttemptsSelector,
  foregroundRecipeIdSelector,
  guidedCookingDeviceSelector,
  guidedCookingProgressSelector,
  guidedIdSelector,
  handleStepActionsLoadingSelector,
  magicStackGuidedIdSelector,
  recipeNameSelector,
  sessionIdSelector,
} from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getCurrentCookIds } from '@/state/process/cookOwner';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { showManualStopWarning } from '@/ui/design/toast/showCommandFailure';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveEvery, serveLatest } from '../serve';
import { cancelDevice } from '../steps/applianceCommands';
import { deleteTimersByGuidedId } from '../timers/globalTimerSaga';
import { traceWork } from '../trace';
import { clearRecipeAssignment } from './deviceRecord';
import { unlinkDevice } from './linkDevice';
import { clearInterruptedCook } from './lostCook';
import { removeNoResponseAlert, showNoResponseAlert } from './noResponse';

interface Cook {
  recipeId: string;
  guidedId: string;
  /** The recipe's appliance. Empty if another recipe uses it by now. */
  deviceId: string;
  /**
   * Ids of the recipe's cooks on this phone. There may be an old cook, or a new one whose id the session doesn't have
   * yet.
   */
  sessionIds: string[];
}

function findCook(state: RootState, recipeId: string): Cook {
  const guidedId = guidedIdSelector(state, { recipeId });
  const { device_id: deviceId = '', guidedId: owner = guidedId } =
    guidedCookingDeviceSelector(state, { recipeId }) ?? {};
  // Whether the appliance still belongs to the recipe. A hub cooks for several recipes at the same time, but its record
  // only names the latest one.
  const isOwn = owner === guidedId || thermometerTypes.includes(modelNumberSelector(state, { deviceId }));
  const own = Object.entries(uniqueProcessesSelector(state)).filter(
    ([, process]) =>
      process.type === COOKING_CATEGORY.GUIDED_COOKING &&
      process.recipeId === recipeId &&
      process.guidedId &&
      !process.engine,
  );
  const sessionId = sessionIdSelector(state, { recipeId });
  const sessionIds = new Set([...(sessionId ? [sessionId] : []), ...own.map(([key]) => key)]);
  return { recipeId, guidedId, deviceId: isOwn ? deviceId : '', sessionIds: [...sessionIds] };
}

/**
 * Whether the appliance has accepted the recipe's cook but not reported since, for example because the phone went
 * offline. False for hubs, which don't heat.
 */
const mayCook = (state: RootState, { deviceId, sessionIds }: Cook): boolean =>
  !thermometerTypes.includes(modelNumberSelector(state, { deviceId })) &&
  sessionIds.some((sessionId) => isAwaitingFirstReport(state, { deviceId, sessionId }));

/**
 * Whether the appliance cooks for the recipe, by its last report. Manual cooks don't count, nor does a disconnected
 * appliance that must have stopped heating by now.
 */
const isCooking = (state: RootState, cook: Cook): boolean =>
  (getCurrentCookIds(state, cook).some((id) => !id || cook.sessionIds.includes(id)) ||
    mayCook(state, cook)) &&
  !cook.sessionIds.some((id) =>
    hasStoppedHeating(state, uniqueProcessSelector(state, { processId: id }) ?? {}, Date.now()),
  );

/** What still has to happen on the appliance after its recipe has ended. */
interface PendingCommands {
  /** Whether the appliance is still cooking and has to be stopped. */
  stop: boolean;
  /** Whether the appliance is still linked to the recipe, and can't be used for another one. */
  release: boolean;
}

function* getPendingCommands(cook: Cook): SagaGenerator<PendingCommands> {
  const model = yield* select(modelNumberSelector, cook);
  return { stop: yield* select(isCooking, cook), release: smartCookerTypes.includes(model) };
}

/** Stops the appliance and unlinks it from the recipe. Updates `pendingCommands` after each success. */
function* stopAndUnlink(
  { recipeId, guidedId, deviceId }: Cook,
  pendingCommands: PendingCommands,
): SagaGenerator<void> {
  const model = yield* select(modelNumberSelector, { deviceId });
  // Always stop hubs: a hub may have started a cook without having reported it yet.
  if (pendingCommands.stop || thermometerTypes.includes(model)) {
    const failure = { message: 'Failed to terminate cooking process', errorCode: CODES.CANCEL_DEVICE };
    yield* requestOrThrow(cancelDevice, { deviceId, guidedId }, failure);
    pendingCommands.stop = false;
  }
  if (pendingCommands.release) {
    const failure = { message: 'Failed to unlink unit', errorCode: CODES.GC_UNLINK_ERROR };
    yield* requestOrThrow(unlinkDevice, { deviceId, guidedId, recipeId }, failure);
    pendingCommands.release = false;
  }
}

/**
 * Stops and unlinks the appliance, and returns what is still pending. Throws if that fails for the first time. The next
 * attempt lets the recipe end without its appliance.
 */
function* stopAppliance(cook: Cook): SagaGenerator<PendingCommands> {
  const { recipeId, guidedId, deviceId } = cook;
  if (!deviceId) return { stop: false, release: false };
  const pendingCommands = yield* getPendingCommands(cook);
  const failedDeleteAttempts = yield* select(failedDeleteAttemptsSelector, { recipeId });
  const isLastAttempt = failedDeleteAttempts > 0;
  try {
    // Don't wait for an appliance that is offline if this is the second attempt, or if it is a cooker without a cook:
    // it is unlinked later.
    const shouldWait = !isLastAttempt && (pendingCommands.stop || !pendingCommands.release);
    if (shouldWait || (yield* select(isConnectedSelector, { deviceId })))
      yield* stopAndUnlink(cook, pendingCommands);
  } catch (error) {
    // Whether the appliance was asked to stop. It wasn't if another request has replaced the command.
    const wasStopSent = getPromiseError(error).code !== APP_ERROR.REQUEST_CANCELED;
    if (wasStopSent) {
      const data = { failedDeleteAttempts: failedDeleteAttempts + 1 };
      yield* put(actions.updateGuidedSession({ guidedId, data }));
    }
    if (!wasStopSent || !isLastAttempt) throw error;
  }
  if (pendingCommands.stop) showManualStopWarning(yield* select(deviceNameSelector, { deviceId }));
  return pendingCommands;
}

function* forget({ recipeId, guidedId, deviceId, sessionIds }: Cook, isStopped: boolean) {
  for (const sessionId of sessionIds) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const targetDeviceId = process?.toldDeviceId ?? (isStopped ? undefined : deviceId);
    if (process && targetDeviceId) {
      yield* keepUnconfirmedCook(sessionId, targetDeviceId);
      continue;
    }
    // If the appliance couldn't be stopped, keep accepting reports of its cook.
    const end = { sessionId, userIntended: isStopped };
    const failure = { message: 'Failed to remove existing process', errorCode: CODES.END_PROCESS };
    yield* requestOrThrow(deleteProcess, end, failure);
  }
  if (yield* select(guidedCookingTimersSelector, { guidedId })) {
    const failure = { message: 'Failed to delete timers for guided session', errorCode: CODES.DELETE_TIMERS };
    yield* requestOrThrow(deleteTimersByGuidedId, { guidedId }, failure);
  }
  yield* clearRecipeAssignment(deviceId, guidedId);
  yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: guidedId }));
  yield* put(actions.removeActiveRecipe({ recipeId }));
  // Reset the values of the recipe's page, unless another recipe's page is open and uses them.
  if ([recipeId, ''].includes(yield* select(foregroundRecipeIdSelector))) {
    yield* put(actions.resetGuidedCookingPageGlobals());
  }
  if (guidedId && (yield* select(magicStackGuidedIdSelector)) === guidedId) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'magicStackGuidedId', value: '' }));
  }
  yield* put(actions.deleteGuidedSessionSet({ guidedId }));
}

function* stopAndForget(cook: Cook): SagaGenerator<PendingCommands> {
  const pendingCommands = yield* stopAppliance(cook);
  yield* clearInterruptedCook(cook.guidedId, cook.deviceId);
  yield* forget(cook, !pendingCommands.stop);
  return pendingCommands;
}

/** Whether the recipe counts as finished: one of its last two steps is done. The first step alone doesn't count. */
const isFinished = (progress: readonly boolean[]) =>
  (progress.lastIndexOf(true) || -1) >= progress.length - 2;

interface End {
  recipeId: string;
  skipScreenPop?: boolean;
  callback?: () => void;
  triggerErrorCode?: string;
  newsUntil?: number;
}

function* end(request: End, cook: Cook): SagaGenerator<void> {
  const { recipeId, skipScreenPop, callback, triggerErrorCode: code, newsUntil } = request;
  const { guidedId, deviceId, sessionIds } = cook;
  // Read these now, because they are deleted with the session.
  const progress = yield* select(guidedCookingProgressSelector, { recipeId });
  const recipe_name = yield* select(recipeNameSelector, { recipeId });
  const isShown = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  if (isShown && !skipScreenPop) yield* call(closeScreen, SCREENS.GUIDED_COOKING);

  const pendingCommands = yield* showAsEnding(sessionIds, stopAndForget(cook));
  if (pendingCommands.release) yield* spawnUntilSignOut(sendCookerLink, deviceId, false);
  callback?.();

  const about = { recipe_id: recipeId, recipe_name, session_id: sessionIds[0] };
  if (progress && recipe_name && isFinished(progress)) logEvent('gc.finish_guided_cooking.set', about);
  if (code) {
    const params = { recipeId, guidedId, deviceId };
    const alert = { code, deviceId, recipeId, params, newsUntil };
    yield* put(globalErrorActionCreators.processErrorMessage(alert));
    logEvent('gc.error.set', { session_id: guidedId, recipe_id: recipeId, error_code: code });
  }
  logEvent('gc.ended', about);
  if (yield* select(handleStepActionsLoadingSelector, { recipeId })) {
    yield* put(withMeta(actions.handleStepActionsSuccess(true), { recipeId }));
  }
}

const deleteGuidedSession = served(requests.deleteGuidedSession, function* (request) {
  const cook = yield* select(findCook, request.recipeId);
  const { recipeId, guidedId, deviceId } = cook;
  try {
    yield* traceWork('end recipe', { guidedId, recipeId, deviceId }, end(request, cook));
    yield* removeNoResponseAlert({ recipeId, deviceId });
  } catch (error) {
    yield* showNoResponseAlert(cook, { isEnding: true });
    throw new GuidedCookingError({
      ...getPromiseError(error),
      translationKey: 'errors:guidedCooking.failedToDeleteGuidedSession',
      errorCode: error instanceof GuidedCookingError ? error.errorCode : undefined,
    });
  }
});

const deleteProcess = served(requests.deleteProcess, function* ({ sessionId, userIntended = true }) {
  yield* put(processActionCreators.removeProcess({ sessionId, userIntended }));
});

export function* endSessionSaga() {
  yield* serveLatest(deleteGuidedSession);
  yield* serveEvery(deleteProcess);
}
