import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { sendCookerLink, setReleasePending } from '@/cooking/documents/engine/cookerLink';
import { logEvent } from '@/platform/analytics';
import { matchReports } from '@/state/access/matchReports';
import { isOwnOutcome } from '@/state/access/outcome';
import type { WorkerOutcomeMeta } from '@/state/access/requestActionFamily';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector, gcLinkSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES } from '@/state/guidedCooking/model';
import {
  connectedDeviceSelector,
  guidedSessionSelector,
  guidedSessionsSelector,
  isLinkedToGuidedCookingSelector,
  magicStackGuidedIdSelector,
  progressIndexSelector,
  recipeSelector,
} from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import type { RootState } from '@/state/slices';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { withFailureToast } from '../showRecipeCommandFailure';
import { awaitSession } from './awaitSession';
import { clearRecipeAssignment, storeRecipeAssignment } from './deviceRecord';
import { linkDevice } from './linkDevice';
import { postHistory } from './postHistory';

/**
 * Unlinks a cooker in the background, as soon as it can be reached. A cooker that another recipe uses by now stays
 * linked.
 */
const releaseCooker = (deviceId: string) => spawnUntilSignOut(sendCookerLink, deviceId, false);

function* link(target: { recipeId: string; guidedId: string; deviceId: string }) {
  let isSessionOpen = false;
  // Cancel an unlink that is still pending from the appliance's last recipe. It would also unlink the appliance from
  // this recipe.
  yield* setReleasePending(target.deviceId, false);
  try {
    yield* requestOrThrow(linkDevice, target, {
      message: 'Failed to register guided cooking device',
      translationKey: 'errors:guidedCooking.failedToRegisterGuidedCookingDevice',
    });
    isSessionOpen = !!(yield* select(guidedSessionSelector, target));
    if (!isSessionOpen) throw Errors.RequestCanceled();
  } finally {
    // Unlink the cooker again if the recipe has ended or got another cooker in the meantime. If the recipe already had
    // this cooker before, it stays linked.
    const connectedDevice = (yield* select(guidedSessionSelector, target))?.connectedDevices?.[
      target.deviceId
    ];
    if (!isSessionOpen && !connectedDevice) yield* releaseCooker(target.deviceId);
  }
}

interface Registration {
  recipeId: string;
  deviceId: string;
  subDeviceId?: string;
}

/** Frees the appliance that the recipe had before. */
function* releasePrevious(deviceId: string, guidedId: string) {
  const isReleased = yield* clearRecipeAssignment(deviceId, guidedId);
  if (isReleased && (yield* select(gcLinkSelector, { deviceId }))) yield* releaseCooker(deviceId);
}

/**
 * Removes the appliance from other recipes, because it can only cook for one recipe at a time. On a hub, only the
 * recipe with the same probe is affected.
 */
function* unassignOtherRecipes(guidedId: string, { deviceId, subDeviceId }: Registration) {
  for (const other of Object.values(yield* select(guidedSessionsSelector))) {
    const [device] = Object.values(other.connectedDevices ?? {});
    const isSame = device?.deviceId === deviceId && device.subDeviceId === subDeviceId;
    if (!isSame || other.guidedId === guidedId) continue;
    yield* put(actions.updateGuidedSession({ guidedId: other.guidedId, data: { connectedDevices: {} } }));
  }
}

function* registerDevice({ recipeId, deviceId, subDeviceId }: Registration) {
  const target = { recipeId };
  const { guidedId = '', sessionId } = (yield* awaitSession(recipeId)) ?? {};
  const deviceType = yield* select(modelNumberSelector, { deviceId });
  if (!deviceId || !sessionId || !deviceType) {
    throw new GuidedCookingError({
      message: 'Invalid parameters found',
      translationKey: 'errors:guidedCooking.invalidParametersFound',
    });
  }
  const isCooker = smartCookerTypes.includes(deviceType);
  if (isCooker) yield* link({ recipeId, guidedId, deviceId });

  const previous = yield* select(connectedDeviceSelector, target);
  if (previous && previous.deviceId !== deviceId) yield* releasePrevious(previous.deviceId, guidedId);
  yield* unassignOtherRecipes(guidedId, { recipeId, deviceId, subDeviceId });

  const recipe = yield* select(recipeSelector, target);
  logEvent('gc.device_linked', {
    recipe_id: recipeId,
    session_id: guidedId,
    recipe_name: recipe?.name ?? '',
    model_number: deviceType,
  });
  const device = { deviceId, deviceType, group: 1, sessionId, subDeviceId, isLinkedToGuidedCooking: true };
  const connectedDevices = { [deviceId]: { ...device, group: 1 as const } };
  yield* put(actions.updateGuidedSession({ guidedId, data: { connectedDevices, recipe } }));
  if (isCooker && recipe) yield* postHistory({ recipe, deviceId, sessionId });
  // Cookers identify their cooks by numbers.
  const cookId = isCooker ? Number(sessionId) : sessionId;
  yield* storeRecipeAssignment(deviceId, { guidedId, recipeId, group: 1, sessionId: cookId });
  const process = {
    type: COOKING_CATEGORY.GUIDED_COOKING,
    gcStatus: 'Active',
    stepNumber: (yield* select(progressIndexSelector, target)) + 1,
    deviceId,
  };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

/** Waits until the user has chosen an appliance. Ignores choices that a newer one has replaced. */
function* awaitRegistration(recipeId: string): SagaGenerator<void> {
  yield* take((candidate: { type: string }) => {
    const action = candidate as UnknownAction;
    const isOutcome =
      actions.registerDeviceSuccess.match(action) || actions.registerDeviceFailed.match(action);
    const { isReplaced }: WorkerOutcomeMeta = (action.meta as WorkerOutcomeMeta | undefined) ?? {};
    return isOutcome && !isReplaced && isOwnOutcome(action, { recipeId });
  });
}

const handleLookAheadLink = served(requests.handleLookAheadLink, function* ({ recipeId, index }) {
  yield* awaitRegistration(recipeId);
  // Stop if the recipe is at another step by now: the user has closed the first question about the appliance, and
  // answered a later one.
  if ((yield* select(progressIndexSelector, { recipeId })) !== index) throw Errors.RequestCanceled();
  if (!(yield* select(isLinkedToGuidedCookingSelector, { recipeId }))) {
    throw new GuidedCookingError({
      message: 'handleLookAheadLink did not link device',
      errorCode: CODES.LOOK_AHEAD_LINK_FAIL,
    });
  }
  yield* requestOrThrow(
    requests.handleStepActions,
    { recipeId, index },
    { message: 'handleLookAheadLink failed to handle step actions', errorCode: CODES.STEP_HANDLER_FAIL },
  );
});

type Update = ReturnType<typeof deviceActionCreators.updateDevice>['payload'];

/** Returns the recipe of an appliance that has just been added to the account again. */
const findRecipeOfReaddedDevice = (state: RootState, { deviceId, force }: Update) =>
  force && deviceSelector(state, { deviceId })?.guidedId === undefined
    ? Object.values(guidedSessionsSelector(state)).find(
        ({ connectedDevices }) => connectedDevices?.[deviceId],
      )
    : undefined;

/**
 * Assigns the appliance to its recipe again when the user regains access to it. Hides the page of the cooker's stage,
 * since the current stage isn't known yet.
 */
function* reassignRecipe({ payload }: { payload: Update }) {
  const { deviceId } = payload;
  const recipe = yield* select(findRecipeOfReaddedDevice, payload);
  const connected = recipe?.connectedDevices?.[deviceId];
  if (!recipe || !connected) return;
  const { guidedId, recipeId } = recipe;
  const { sessionId = '', deviceType } = connected;
  const cookId = smartCookerTypes.includes(deviceType) ? Number(sessionId) : sessionId;
  yield* storeRecipeAssignment(deviceId, { guidedId, recipeId, group: 1, sessionId: cookId });
  if ((yield* select(magicStackGuidedIdSelector)) === guidedId) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'magicStackGuidedId', value: '' }));
  }
}

export function* registerDeviceSaga() {
  const isReturn = matchReports(
    deviceActionCreators.updateDevice.match,
    (state, update) => !!findRecipeOfReaddedDevice(state, update),
  );
  yield* takeEvery(isReturn, reassignRecipe);
  yield* serveLatest(served(requests.registerDevice, withFailureToast(registerDevice)));
  yield* serveLatest(handleLookAheadLink);
}
