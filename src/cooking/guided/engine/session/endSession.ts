import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { tellCooker } from '@/cooking/documents/engine/cookerLink';
import { leaveUnheard } from '@/cooking/documents/engine/leftCook';
import { isUnheard } from '@/devices/cooks/tracking/cookStage';
import { isColdByNow } from '@/devices/cooks/tracking/plannedEnd';
import { closeScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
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
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { getCurrentCooks } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { showStopByHand } from '@/ui/design/toast/showCommandFailure';
import { demand } from '../demand';
import { GuidedCookingError, served, serveEvery, serveLatest } from '../serve';
import { cancelDevice } from '../steps/applianceCommands';
import { deleteTimersByGuidedId } from '../timers/globalTimerSaga';
import { traced } from '../trace';
import { forgetRecipe } from './deviceRecord';
import { unlinkDevice } from './linkDevice';
import { takeBackLostCook } from './lostCook';
import { sayNoResponse, takeBackNoResponse } from './noResponse';

interface Cook {
  recipeId: string;
  guidedId: string;
  /** The appliance, unless another recipe has it by now. */
  deviceId: string;
  /** Its cooks here. One may have been left over, or not yet be known to the session. */
  sessionIds: string[];
}

function findCook(state: RootState, recipeId: string): Cook {
  const guidedId = guidedIdSelector(state, { recipeId });
  const { device_id: deviceId = '', guidedId: owner = guidedId } =
    guidedCookingDeviceSelector(state, { recipeId }) ?? {};
  // A hub cooks for several recipes at once, and was noted with the last.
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

/** Whether the appliance has agreed to cook for the recipe and told nothing since, as when the phone lost its network. A hub doesn't heat. */
const mayCook = (state: RootState, { deviceId, sessionIds }: Cook): boolean =>
  !thermometerTypes.includes(modelNumberSelector(state, { deviceId })) &&
  sessionIds.some((sessionId) => isUnheard(state, { deviceId, sessionId }));

/**
 * Whether the appliance cooks for the recipe, as far as it has said. What somebody began there by hand is theirs, and an oven that was
 * unplugged after dinner has nothing to stop.
 */
const isCooking = (state: RootState, cook: Cook): boolean =>
  (getCurrentCooks(state, cook).some((id) => !id || cook.sessionIds.includes(id)) || mayCook(state, cook)) &&
  !cook.sessionIds.some((id) =>
    isColdByNow(state, uniqueProcessSelector(state, { processId: id }) ?? {}, Date.now()),
  );

/** What the end of a recipe still owes its appliance. */
interface Debt {
  /** The appliance cooks on and has to be stopped. */
  stop: boolean;
  /** The appliance still works for the recipe, and takes no other. */
  release: boolean;
}

function* findDebt(cook: Cook): SagaGenerator<Debt> {
  const model = yield* select(modelNumberSelector, cook);
  return { stop: yield* select(isCooking, cook), release: smartCookerTypes.includes(model) };
}

/** Stops the appliance and takes it out of the recipe. What has gone out is owed no more. */
function* settle({ recipeId, guidedId, deviceId }: Cook, debt: Debt): SagaGenerator<void> {
  const model = yield* select(modelNumberSelector, { deviceId });
  // A hub may have begun without having said so yet.
  if (debt.stop || thermometerTypes.includes(model)) {
    const failure = { message: 'Failed to terminate cooking process', errorCode: CODES.CANCEL_DEVICE };
    yield* demand(cancelDevice, { deviceId, guidedId }, failure);
    debt.stop = false;
  }
  if (debt.release) {
    const failure = { message: 'Failed to unlink unit', errorCode: CODES.GC_UNLINK_ERROR };
    yield* demand(unlinkDevice, { deviceId, guidedId, recipeId }, failure);
    debt.release = false;
  }
}

/** After a failure the recipe can be ended without its appliance, which is asked once more. Gives what it is still owed. */
function* stopAppliance(cook: Cook): SagaGenerator<Debt> {
  const { recipeId, guidedId, deviceId } = cook;
  if (!deviceId) return { stop: false, release: false };
  const debt = yield* findDebt(cook);
  const failedDeleteAttempts = yield* select(failedDeleteAttemptsSelector, { recipeId });
  const isLastTry = failedDeleteAttempts > 0;
  try {
    // Nobody waits a second time for one that is known to be away, nor for a cooker without a cook: that hears of it later.
    const isWorthIt = !isLastTry && (debt.stop || !debt.release);
    if (isWorthIt || (yield* select(isConnectedSelector, { deviceId }))) yield* settle(cook, debt);
  } catch (error) {
    // Another request took its place, and the appliance was never asked.
    const wasAsked = getPromiseError(error).code !== APP_ERROR.REQUEST_CANCELED;
    if (wasAsked) {
      const data = { failedDeleteAttempts: failedDeleteAttempts + 1 };
      yield* put(actions.updateGuidedSession({ guidedId, data }));
    }
    if (!wasAsked || !isLastTry) throw error;
  }
  if (debt.stop) showStopByHand(yield* select(deviceNameSelector, { deviceId }));
  return debt;
}

function* forget({ recipeId, guidedId, deviceId, sessionIds }: Cook, isStopped: boolean) {
  for (const sessionId of sessionIds) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const toldDeviceId = process?.toldDeviceId ?? (isStopped ? undefined : deviceId);
    if (process && toldDeviceId) {
      yield* leaveUnheard(sessionId, toldDeviceId);
      continue;
    }
    // The app goes on hearing of what still cooks.
    const end = { sessionId, userIntended: isStopped };
    const failure = { message: 'Failed to remove existing process', errorCode: CODES.END_PROCESS };
    yield* demand(deleteProcess, end, failure);
  }
  if (yield* select(guidedCookingTimersSelector, { guidedId })) {
    const failure = { message: 'Failed to delete timers for guided session', errorCode: CODES.DELETE_TIMERS };
    yield* demand(deleteTimersByGuidedId, { guidedId }, failure);
  }
  yield* forgetRecipe(deviceId, guidedId);
  yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: guidedId }));
  yield* put(actions.removeActiveRecipe({ recipeId }));
  // When another recipe's page is open, these values are its own.
  if ([recipeId, ''].includes(yield* select(foregroundRecipeIdSelector))) {
    yield* put(actions.resetGuidedCookingPageGlobals());
  }
  if (guidedId && (yield* select(magicStackGuidedIdSelector)) === guidedId) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'magicStackGuidedId', value: '' }));
  }
  yield* put(actions.deleteGuidedSessionSet({ guidedId }));
}

/** All but the last step are done. A first step alone doesn't count. */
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
  // The session takes them along.
  const progress = yield* select(guidedCookingProgressSelector, { recipeId });
  const recipe_name = yield* select(recipeNameSelector, { recipeId });
  const isShown = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  if (isShown && !skipScreenPop) yield* call(closeScreen, SCREENS.GUIDED_COOKING);

  const debt = yield* stopAppliance(cook);
  yield* takeBackLostCook(guidedId, deviceId);
  yield* forget(cook, !debt.stop);
  if (debt.release) yield* spawnForPerson(tellCooker, deviceId, false);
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
    yield* traced('end recipe', { guidedId, recipeId, deviceId }, end(request, cook));
    yield* takeBackNoResponse({ recipeId, deviceId });
  } catch (error) {
    yield* sayNoResponse(cook, { isEnding: true });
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

/** Ends guided recipes with all that belongs to them. */
export function* endSessionSaga() {
  yield* serveLatest(deleteGuidedSession);
  yield* serveEvery(deleteProcess);
}
