import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { leaveUnheard } from '@/cooking/documents/engine/leftCook';
import { closeScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector, isDeviceRunningSelector, modelNumberSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { globalTimerRequests } from '@/state/globalTimer/actions';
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
import type { RootState } from '@/state/slices';
import { showStopByHand } from '@/ui/design/toast/showCommandFailure';
import { demand } from '../demand';
import { GuidedCookingError, serveEvery, serveLatest } from '../serve';
import { traced } from '../trace';
import { forgetRecipe } from './deviceRecord';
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

/** Whether the appliance cooks for the recipe, as far as it has said. What somebody began there by hand is theirs. */
function isCooking(state: RootState, { deviceId, sessionIds }: Cook): boolean {
  const device = state.Device.uniqueDevices[deviceId];
  const model = modelNumberSelector(state, { deviceId });
  const isOwn = (id: unknown) => !id || sessionIds.includes(String(id));
  if (thermometerTypes.includes(model)) {
    return sessionIds.some((id) => uniqueProcessesSelector(state)[id]?.inSession);
  }
  if (smartToafTypes.includes(model)) {
    const [cook] = device?.cooking_sessions ?? [];
    return device?.device_state === DeviceState.COOKING_SESSION_RUNNING && isOwn(cook?.session_id);
  }
  const { operating_state, session_id } = device?.state ?? {};
  const isBusy =
    isDeviceRunningSelector(state, { deviceId }) || operating_state === OPERATING_STATE.PENDING_COOKING;
  return isBusy && isOwn(session_id);
}

/** Stops the appliance and takes it out of the recipe. */
function* release({ recipeId, guidedId, deviceId }: Cook, isBusy: boolean): SagaGenerator<void> {
  const target = { deviceId, guidedId, recipeId };
  const model = yield* select(modelNumberSelector, { deviceId });
  // A hub may have begun without having said so yet.
  if (isBusy || thermometerTypes.includes(model)) {
    const failure = { message: 'Failed to terminate cooking process', errorCode: CODES.CANCEL_DEVICE };
    yield* demand(requests.cancelDevice, { deviceId, guidedId }, failure);
  }
  if (smartCookerTypes.includes(model)) {
    const failure = { message: 'Failed to unlink unit', errorCode: CODES.GC_UNLINK_ERROR };
    yield* demand(requests.unlinkDevice, target, failure);
  }
}

/** Gives whether the appliance cooks on: after a failure the recipe can be ended without it. */
function* stopAppliance(cook: Cook): SagaGenerator<boolean> {
  const { recipeId, guidedId, deviceId } = cook;
  if (!deviceId) return false;
  const isBusy = yield* select(isCooking, cook);
  const failedDeleteAttempts = yield* select(failedDeleteAttemptsSelector, { recipeId });
  if (failedDeleteAttempts > 0) {
    if (isBusy) showStopByHand(yield* select(deviceNameSelector, { deviceId }));
    return isBusy;
  }
  try {
    yield* release(cook, isBusy);
    return false;
  } catch (error) {
    // Another request took its place, and the appliance was never asked.
    if (getPromiseError(error).code !== APP_ERROR.REQUEST_CANCELED) {
      const data = { failedDeleteAttempts: failedDeleteAttempts + 1 };
      yield* put(actions.updateGuidedSession({ guidedId, data }));
    }
    throw error;
  }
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
    yield* demand(requests.deleteProcess, end, failure);
  }
  if (yield* select(guidedCookingTimersSelector, { guidedId })) {
    const failure = { message: 'Failed to delete timers for guided session', errorCode: CODES.DELETE_TIMERS };
    yield* demand(globalTimerRequests.deleteTimersByGuidedId, { guidedId }, failure);
  }
  yield* forgetRecipe(deviceId, guidedId);
  yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: guidedId }));
  yield* put(actions.removeActiveRecipe({ recipeId }));
  // Else they are those of another recipe's page.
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
}

function* end({ recipeId, skipScreenPop, callback, triggerErrorCode }: End, cook: Cook): SagaGenerator<void> {
  const { guidedId, deviceId, sessionIds } = cook;
  // The session takes them along.
  const progress = yield* select(guidedCookingProgressSelector, { recipeId });
  const recipe_name = yield* select(recipeNameSelector, { recipeId });
  const isShown = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  if (isShown && !skipScreenPop) yield* call(closeScreen, SCREENS.GUIDED_COOKING);

  const cooksOn = yield* stopAppliance(cook);
  yield* forget(cook, !cooksOn);
  callback?.();

  const about = { recipe_id: recipeId, recipe_name, session_id: sessionIds[0] };
  if (progress && recipe_name && isFinished(progress)) logEvent('gc.finish_guided_cooking.set', about);
  if (triggerErrorCode) {
    const params = { recipeId, guidedId, deviceId };
    yield* put(
      globalErrorActionCreators.processErrorMessage({ code: triggerErrorCode, deviceId, recipeId, params }),
    );
    logEvent('gc.error.set', { session_id: guidedId, recipe_id: recipeId, error_code: triggerErrorCode });
  }
  logEvent('gc.ended', about);
  if (yield* select(handleStepActionsLoadingSelector, { recipeId })) {
    yield* put(withMeta(actions.handleStepActionsSuccess(true), { recipeId }));
  }
}

function* deleteGuidedSession(request: End) {
  const cook = yield* select(findCook, request.recipeId);
  const { recipeId, guidedId, deviceId } = cook;
  try {
    yield* traced('end recipe', { guidedId, recipeId, deviceId }, end(request, cook));
    yield* takeBackNoResponse(deviceId);
  } catch (error) {
    yield* sayNoResponse(cook, { isEnding: true });
    throw new GuidedCookingError({
      ...getPromiseError(error),
      translationKey: 'errors:guidedCooking.failedToDeleteGuidedSession',
      errorCode: error instanceof GuidedCookingError ? error.errorCode : undefined,
    });
  }
}

function* deleteProcess({ sessionId, userIntended = true }: { sessionId: string; userIntended?: boolean }) {
  yield* put(processActionCreators.removeProcess({ sessionId, userIntended }));
}

/** Ends guided recipes with all that belongs to them. */
export function* endSessionSaga() {
  yield* serveLatest(requests.deleteGuidedSession, deleteGuidedSession);
  yield* serveEvery(requests.deleteProcess, deleteProcess);
}
