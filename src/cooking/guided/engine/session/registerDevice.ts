import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { oweRelease, tellCooker } from '@/cooking/documents/engine/cookerLink';
import { logEvent } from '@/platform/analytics';
import { concerning } from '@/state/access/concerning';
import { isOwnOutcome } from '@/state/access/outcome';
import type { ServedMeta } from '@/state/access/requestFamily';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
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
import { demand } from '../demand';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { tellingRefusal } from '../tellRefusal';
import { forgetRecipe, noteRecipe } from './deviceRecord';
import { findSession } from './findSession';
import { linkDevice } from './linkDevice';
import { postHistory } from './postHistory';

/** Nobody waits: the cooker hears of it when it can, unless it works for somebody else's recipe by now. */
const letGo = (deviceId: string) => spawnForPerson(tellCooker, deviceId, false);

function* link(target: { recipeId: string; guidedId: string; deviceId: string }) {
  let isWanted = false;
  // A release that is still owed to its last recipe would take the appliance out of this one.
  yield* oweRelease(target.deviceId, false);
  try {
    yield* demand(linkDevice, target, {
      message: 'Failed to register guided cooking device',
      translationKey: 'errors:guidedCooking.failedToRegisterGuidedCookingDevice',
    });
    isWanted = !!(yield* select(guidedSessionSelector, target));
    if (!isWanted) throw Errors.RequestCanceled();
  } finally {
    // Meanwhile the recipe may have ended or got another cooker, and nobody else knows of this one. One that it had before stays.
    const has = (yield* select(guidedSessionSelector, target))?.connectedDevices?.[target.deviceId];
    if (!isWanted && !has) yield* letGo(target.deviceId);
  }
}

interface Registration {
  recipeId: string;
  deviceId: string;
  subDeviceId?: string;
}

/** The appliance that the recipe had before is free again. */
function* replace(deviceId: string, guidedId: string) {
  const isFree = yield* forgetRecipe(deviceId, guidedId);
  if (isFree && (yield* select(gcLinkSelector, { deviceId }))) yield* letGo(deviceId);
}

/** An appliance cooks for one recipe at a time, and a probe too: another one has to choose anew. */
function* takeFromOthers(guidedId: string, { deviceId, subDeviceId }: Registration) {
  for (const other of Object.values(yield* select(guidedSessionsSelector))) {
    const [device] = Object.values(other.connectedDevices ?? {});
    const isSame = device?.deviceId === deviceId && device.subDeviceId === subDeviceId;
    if (!isSame || other.guidedId === guidedId) continue;
    yield* put(actions.updateGuidedSession({ guidedId: other.guidedId, data: { connectedDevices: {} } }));
  }
}

function* registerDevice({ recipeId, deviceId, subDeviceId }: Registration) {
  const target = { recipeId };
  const { guidedId = '', sessionId } = (yield* findSession(recipeId)) ?? {};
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
  if (previous && previous.deviceId !== deviceId) yield* replace(previous.deviceId, guidedId);
  yield* takeFromOthers(guidedId, { recipeId, deviceId, subDeviceId });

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
  // Cookers know their cooks by numbers.
  const cookId = isCooker ? Number(sessionId) : sessionId;
  yield* noteRecipe(deviceId, { guidedId, recipeId, group: 1, sessionId: cookId });
  const process = {
    type: COOKING_CATEGORY.GUIDED_COOKING,
    gcStatus: 'Active',
    stepNumber: (yield* select(progressIndexSelector, target)) + 1,
    deviceId,
  };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

/** Waits for the person to choose an appliance. One choice after the other may be replaced. */
function* awaitRegistration(recipeId: string): SagaGenerator<void> {
  yield* take((candidate: { type: string }) => {
    const action = candidate as UnknownAction;
    const isOutcome =
      actions.registerDeviceSuccess.match(action) || actions.registerDeviceFailed.match(action);
    const { isReplaced }: ServedMeta = (action.meta as ServedMeta | undefined) ?? {};
    return isOutcome && !isReplaced && isOwnOutcome(action, { recipeId });
  });
}

const handleLookAheadLink = served(requests.handleLookAheadLink, function* ({ recipeId, index }) {
  yield* awaitRegistration(recipeId);
  // Somebody has left the choice alone, and made it at another step.
  if ((yield* select(progressIndexSelector, { recipeId })) !== index) throw Errors.RequestCanceled();
  if (!(yield* select(isLinkedToGuidedCookingSelector, { recipeId }))) {
    throw new GuidedCookingError({
      message: 'handleLookAheadLink did not link device',
      errorCode: CODES.LOOK_AHEAD_LINK_FAIL,
    });
  }
  yield* demand(
    requests.handleStepActions,
    { recipeId, index },
    { message: 'handleLookAheadLink failed to handle step actions', errorCode: CODES.STEP_HANDLER_FAIL },
  );
});

type Update = ReturnType<typeof deviceActionCreators.updateDevice>['payload'];

/** The recipe of an appliance whose record is new here. */
const findForgotten = (state: RootState, { deviceId, force }: Update) =>
  force && deviceSelector(state, { deviceId })?.guidedId === undefined
    ? Object.values(guidedSessionsSelector(state)).find(
        ({ connectedDevices }) => connectedDevices?.[deviceId],
      )
    : undefined;

/**
 * A person who is given access to an appliance again goes on with its recipe. What it does for that now is still to be heard.
 */
function* recallRecipe({ payload }: { payload: Update }) {
  const { deviceId } = payload;
  const recipe = yield* select(findForgotten, payload);
  const connected = recipe?.connectedDevices?.[deviceId];
  if (!recipe || !connected) return;
  const { guidedId, recipeId } = recipe;
  const { sessionId = '', deviceType } = connected;
  const cookId = smartCookerTypes.includes(deviceType) ? Number(sessionId) : sessionId;
  yield* noteRecipe(deviceId, { guidedId, recipeId, group: 1, sessionId: cookId });
  if ((yield* select(magicStackGuidedIdSelector)) === guidedId) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'magicStackGuidedId', value: '' }));
  }
}

/** Gives a recipe the appliance that it cooks with. */
export function* registerDeviceSaga() {
  const isReturn = concerning(
    deviceActionCreators.updateDevice.match,
    (state, update) => !!findForgotten(state, update),
  );
  yield* takeEvery(isReturn, recallRecipe);
  yield* serveLatest(served(requests.registerDevice, tellingRefusal(registerDevice)));
  yield* serveLatest(handleLookAheadLink);
}
