import { all, fork, join, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { hasSameValues } from '@/base/fieldChanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { workerLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { createRequestId } from '@/devices/protocol/createProtocol';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceNameSelector, deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { RecipeDocument } from '@/state/guidedCookingV2/document';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { DOCUMENT_ENGINE, type DocumentCook, isDocumentCook } from '@/state/guidedCookingV2/record';
import {
  selectConnectedDevice,
  selectCurrentStepNumber,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { GuidedCookingV2Device, GuidedCookingV2Session } from '@/state/guidedCookingV2/types';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { sendCookerLink, setReleasePending, unlinkOtherRecipes } from './cookerLink';
import { markApplianceCooking } from './followCook';
import { awaitPendingReports, keepUnconfirmedCook } from './unconfirmedCook';

const log = (text: string) => `GuidedCookingV2: ${text}`;

const isOfRecipe = (process: CookProcess | undefined, recipeKey: string): process is DocumentCook =>
  isDocumentCook(process) && process.recipeKey === recipeKey;

/** Returns the stored session of an unfinished recipe, for example after the phone has closed the app. */
const findRecord = (processes: Record<string, CookProcess>, recipeKey: string) =>
  Object.entries(processes).find(
    (entry): entry is [string, DocumentCook] => isOfRecipe(entry[1], recipeKey) && !!entry[1].guidedId,
  );

/** Links the recipe's last appliance again, unless it was removed from the account. */
function* restoreDevice({ linkedDevice, deviceId, applianceSession }: DocumentCook): SagaGenerator<void> {
  if (!linkedDevice || !(yield* select(deviceSelector, linkedDevice))) return;
  const isCooking = deviceId === linkedDevice.deviceId;
  // Whether the step's cook was never sent. The oven still reports a finished cook, which the app dismisses before it
  // sends the next one.
  const isUnsent =
    linkedDevice.cookingStatus === 'idle' && applianceSession?.state === ApplianceSessionState.DONE;
  const device: GuidedCookingV2Device = {
    ...linkedDevice,
    hasSentCookCommand: linkedDevice.hasSentCookCommand && !isUnsent,
    cookingStatus: isCooking ? 'cooking' : 'idle',
    isProbeCooking: isCooking && !!linkedDevice.isProbeCooking,
  };
  yield* put(actions.restoreDevice(device));
}

function* startSession({ payload }: ReturnType<typeof actions.startSession>): SagaGenerator<void> {
  const recipe = normalizeRecipe(payload.recipe);
  const recipeKey = getRecipeKey(recipe);
  const known = findRecord(yield* select(uniqueProcessesSelector), recipeKey);
  if (known) {
    const [sessionId, record] = known;
    const { stepNumber = 1 } = record;
    yield* put(actions.goToStep({ stepNumber }));
    // Read the step number again: another recipe with the same name may have fewer steps than the stored number.
    const reached = yield* select(selectCurrentStepNumber);
    for (let done = 1; done < reached; done += 1) yield* put(actions.completeStep({ stepNumber: done }));
    if (payload.deviceId) yield* put(actions.updateDeviceConnectionStatus({ status: 'connected' }));
    else yield* restoreDevice(record);
    // Give the session the id of the record. Later changes to the session are then stored in the record.
    yield* put(actions.updateSessionId(sessionId));
    if (record.timers) yield* put(actions.restoreTimers(record.timers));
    workerLog.info(log('Session resumed successfully'), { sessionId, stepNumber });
    return;
  }
  const sessionId = (yield* select(selectSession))?.id;
  if (!sessionId) return;
  yield* startRecord(sessionId, recipe);
  if (payload.deviceId) yield* put(actions.updateDeviceConnectionStatus({ status: 'connected' }));
}

const startRecord = (sessionId: string, recipe: RecipeDocument, stepNumber = 1) => {
  const record: DocumentCook = {
    type: COOKING_CATEGORY.GUIDED_COOKING,
    engine: DOCUMENT_ENGINE,
    recipeKey: getRecipeKey(recipe),
    recipeName: recipe.name,
    coverPhoto: recipe.image[0],
    gcStatus: 'Active',
    guidedId: sessionId,
    sessionId,
    stepNumber,
  };
  return put(processActionCreators.startProcess(record));
};

/** Detaches a cook from its recipe. If the cook continues, the app shows it like a cook without a recipe. */
const detachCook = (sessionId: string, deviceId: string) =>
  put(processActionCreators.updateUniqueProcess({ sessionId, process: { guidedId: undefined, deviceId } }));

function* endCook(sessionId: string, deviceId: string): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && !(yield* select(isConnectedSelector, { deviceId }))) {
    // Keep a record. The hub continues to measure, and the user must be able to release its probe when the hub is
    // online again.
    yield* keepUnconfirmedCook(sessionId, deviceId);
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
    return;
  }
  yield* detachCook(sessionId, deviceId);
  const requestId = yield* createRequestId(deviceId);
  const answer = yield* fork(awaitOutcome, { deviceId, requestId });
  yield* put(processActionCreators.endCook({ deviceId, sessionId, requestId }));
  yield* join(answer);
}

interface EndedRecipe {
  id: string;
  recipeKey: string;
  connectedDevice?: GuidedCookingV2Device;
}

/** Ends all cooks of a recipe. Other cooks on the same appliances continue. */
function* endRecipeCooks({ id, recipeKey, connectedDevice }: EndedRecipe): SagaGenerator<void> {
  const isCooking = connectedDevice?.cookingStatus === 'cooking';
  const ends: SagaGenerator<void>[] = [];
  const linkedId = connectedDevice?.connectionStatus === 'connected' && connectedDevice.deviceId;
  if (linkedId) yield* setReleasePending(linkedId, true);
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (!isOfRecipe(process, recipeKey)) continue;
    const linked = sessionId === id && isCooking ? connectedDevice.deviceId : undefined;
    const { deviceId = linked } = process;
    if (deviceId) ends.push(endCook(sessionId, deviceId));
    else if (process.toldDeviceId) yield* keepUnconfirmedCook(sessionId, process.toldDeviceId);
    else yield* put(processActionCreators.removeProcess({ sessionId, userIntended: true }));
  }
  yield* all(ends);
  if (linkedId) yield* sendCookerLink(linkedId, false);
}

/** Closes the recipe at once, and ends its cooks in the background. */
function* endSession(): SagaGenerator<void> {
  const session = yield* select(selectSession);
  yield* put(actions.endSessionComplete());
  if (!session) return;
  const endedRecipe = { ...session, recipeKey: getRecipeKey(normalizeRecipe(session.recipe)) };
  yield* spawnUntilSignOut(withErrorLogging(log('Error ending session'), endRecipeCooks), endedRecipe);
}

/** Ends a recipe, even if it isn't open. */
function* endRecipe({ payload: { sessionId } }: ReturnType<typeof actions.endRecipe>): SagaGenerator<void> {
  if ((yield* select(selectSession))?.id === sessionId) {
    yield* put(actions.endSession());
    return;
  }
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentCook(process) || !process.recipeKey) return;
  yield* endRecipeCooks({
    id: sessionId,
    recipeKey: process.recipeKey,
    connectedDevice: process.linkedDevice,
  });
}

/**
 * Gives the recipe a separate session for each appliance that cooks for it. Otherwise the cooks would have the same id.
 */
function* changeRecord({ id, recipe, currentStepNumber }: GuidedCookingV2Session, deviceId: string) {
  const read = normalizeRecipe(recipe);
  const processes = yield* select(uniqueProcessesSelector);
  const earlier = Object.keys(processes).find((key) => {
    const process = processes[key];
    return isOfRecipe(process, getRecipeKey(read)) && process.deviceId === deviceId;
  });
  const cooking = processes[id]?.deviceId;
  if (earlier === id || (!earlier && !cooking)) return;
  if (cooking) yield* detachCook(id, cooking);
  else yield* put(processActionCreators.removeProcess({ sessionId: id, userIntended: true }));
  const sessionId = earlier ?? randomUuid();
  if (earlier) {
    const process = { guidedId: sessionId };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  } else yield* startRecord(sessionId, read, currentStepNumber);
  yield* put(actions.updateSessionId(sessionId));
}

function* connectDevice({ payload }: ReturnType<typeof actions.connectDevice>): SagaGenerator<void> {
  const session = yield* select(selectSession);
  if (!session) return;
  const process = yield* select(uniqueProcessSelector, { processId: session.id });
  const previous = isDocumentCook(process) ? process.linkedDevice : undefined;
  yield* changeRecord(session, payload.deviceId);
  const { id: processId = '' } = (yield* select(selectSession)) ?? {};
  // Mark the appliance as cooking if it already cooks for the recipe, for example because it couldn't be stopped last
  // time.
  yield* markApplianceCooking(processId, (yield* select(uniqueProcessSelector, { processId })) ?? {});
  yield* storeProgress();
  const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, payload));
  if (isCooker) yield* unlinkOtherRecipes(payload.deviceId, processId);
  if (previous?.connectionStatus === 'connected' && previous.deviceId !== payload.deviceId) {
    yield* fork(sendCookerLink, previous.deviceId, false);
  }
  yield* sendCookerLink(payload.deviceId, true);
}

/**
 * Returns the timers that were started. Running timers are stored without their remaining time, since the clock
 * determines it.
 */
const getKnownTimers = (timers: GuidedCookingV2Session['timers'] = {}) =>
  Object.values(timers)
    .filter(({ status }) => status !== 'idle')
    .map((timer) => (timer.status === 'running' ? { ...timer, remainingSeconds: 0 } : timer));

/** Stores what is needed to resume the recipe after the app was closed. */
function* storeProgress(): SagaGenerator<void> {
  const session = yield* select(selectSession);
  const { id: sessionId = '', currentStepNumber: stepNumber } = session ?? {};
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentCook(process)) return;
  const linkedDevice = yield* select(selectConnectedDevice);
  const known = { stepNumber, linkedDevice, timers: getKnownTimers(session?.timers) };
  if (hasSameValues(process, known, isDeepEqual)) return;
  // Store the appliance's model, too: it determines which of the appliance's errors are shown.
  const deviceUsed = yield* select(modelNumberSelector, { deviceId: linkedDevice?.deviceId });
  const changes: DocumentCook = { ...known, deviceUsed };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: changes }));
}

export const isDocumentAction = ({ type }: { type: string }) => type.startsWith('guidedCookingV2/');

/** Starts, resumes and ends recipe documents. */
export function* sessionSaga() {
  yield* takeEvery(actions.startSession, withErrorLogging(log('Error starting session'), startSession));
  yield* takeEvery(actions.endSession, withErrorLogging(log('Error ending session'), endSession));
  yield* takeEvery(actions.endRecipe, withErrorLogging(log('Error ending a recipe'), endRecipe));
  yield* takeEvery(actions.connectDevice, withErrorLogging(log('Error connecting device'), connectDevice));
  yield* takeEvery(isDocumentAction, withErrorLogging(log('Error keeping the session'), storeProgress));
  yield* takeEvery(
    guidedCookingActions.initGuidedCooking,
    withErrorLogging(log('Error awaiting appliances'), awaitPendingReports),
  );
}
