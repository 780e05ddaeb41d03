import { all, fork, join, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { hasFields } from '@/base/fieldChanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { workerLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import { guarded } from '@/state/access/guarded';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceNameSelector, deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { RecipeDocument } from '@/state/guidedCookingV2/document';
import { readRecipe } from '@/state/guidedCookingV2/readRecipe';
import { DOCUMENT_ENGINE, type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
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
import { leaveOthers, oweRelease, tellCooker } from './cookerLink';
import { hold } from './followCook';
import { awaitWords, leaveUnheard } from './leftCook';

const log = (text: string) => `GuidedCookingV2: ${text}`;

const isOfRecipe = (process: CookProcess | undefined, recipeKey: string): process is DocumentRecord =>
  isDocumentRecord(process) && process.recipeKey === recipeKey;

/** What somebody left undone, as when the phone closed the app. */
const findRecord = (processes: Record<string, CookProcess>, recipeKey: string) =>
  Object.entries(processes).find(
    (entry): entry is [string, DocumentRecord] => isOfRecipe(entry[1], recipeKey) && !!entry[1].guidedId,
  );

/** The appliance with which the recipe goes on; none that has left the account. */
function* restoreDevice({ linkedDevice, deviceId, applianceSession }: DocumentRecord): SagaGenerator<void> {
  if (!linkedDevice || !(yield* select(deviceSelector, linkedDevice))) return;
  const isCooking = deviceId === linkedDevice.deviceId;
  // An oven is only told to begin when its last cook has been put away, and that one is still there.
  const isUntold =
    linkedDevice.cookingStatus === 'idle' && applianceSession?.state === ApplianceSessionState.DONE;
  const device: GuidedCookingV2Device = {
    ...linkedDevice,
    hasSentCookCommand: linkedDevice.hasSentCookCommand && !isUntold,
    cookingStatus: isCooking ? 'cooking' : 'idle',
    isProbeCooking: isCooking && !!linkedDevice.isProbeCooking,
  };
  yield* put(actions.restoreDevice(device));
}

function* startSession({ payload }: ReturnType<typeof actions.startSession>): SagaGenerator<void> {
  const recipe = readRecipe(payload.recipe);
  const recipeKey = getRecipeKey(recipe);
  const known = findRecord(yield* select(uniqueProcessesSelector), recipeKey);
  if (known) {
    const [sessionId, record] = known;
    const { stepNumber = 1 } = record;
    yield* put(actions.goToStep({ stepNumber }));
    // Another recipe of that name may be shorter.
    const reached = yield* select(selectCurrentStepNumber);
    for (let done = 1; done < reached; done += 1) yield* put(actions.completeStep({ stepNumber: done }));
    if (payload.deviceId) yield* put(actions.updateDeviceConnectionStatus({ status: 'connected' }));
    else yield* restoreDevice(record);
    // From now on the record follows the session.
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
  const record: DocumentRecord = {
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

/** Without its recipe it is a cook like any other: one that goes on stays in sight. */
const leaveToItself = (sessionId: string, deviceId: string) =>
  put(processActionCreators.updateUniqueProcess({ sessionId, process: { guidedId: undefined, deviceId } }));

function* endCook(sessionId: string, deviceId: string): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && !(yield* select(isConnectedSelector, { deviceId }))) {
    // It measures on, and its probe has to be had back when it is here again.
    yield* leaveUnheard(sessionId, deviceId);
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
    return;
  }
  yield* leaveToItself(sessionId, deviceId);
  const requestId = yield* drawRequestId(deviceId);
  const answer = yield* fork(awaitOutcome, { deviceId, requestId });
  yield* put(processActionCreators.endCook({ deviceId, sessionId, requestId }));
  yield* join(answer);
}

interface Left {
  id: string;
  recipeKey: string;
  connectedDevice?: GuidedCookingV2Device;
}

/** Ends what the recipe cooks, and nothing else that its appliances may have. */
function* letGo({ id, recipeKey, connectedDevice }: Left): SagaGenerator<void> {
  const isCooking = connectedDevice?.cookingStatus === 'cooking';
  const ends: SagaGenerator<void>[] = [];
  const linkedId = connectedDevice?.connectionStatus === 'connected' && connectedDevice.deviceId;
  if (linkedId) yield* oweRelease(linkedId, true);
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (!isOfRecipe(process, recipeKey)) continue;
    const linked = sessionId === id && isCooking ? connectedDevice.deviceId : undefined;
    const { deviceId = linked } = process;
    if (deviceId) ends.push(endCook(sessionId, deviceId));
    else if (process.toldDeviceId) yield* leaveUnheard(sessionId, process.toldDeviceId);
    else yield* put(processActionCreators.removeProcess({ sessionId, userIntended: true }));
  }
  yield* all(ends);
  if (linkedId) yield* tellCooker(linkedId, false);
}

/** The player closes at once, whatever the appliance says. */
function* endSession(): SagaGenerator<void> {
  const session = yield* select(selectSession);
  yield* put(actions.endSessionComplete());
  if (!session) return;
  const left = { ...session, recipeKey: getRecipeKey(readRecipe(session.recipe)) };
  yield* spawnForPerson(guarded(log('Error ending session'), letGo), left);
}

/** Also of a recipe that no page shows. */
function* endRecipe({ payload: { sessionId } }: ReturnType<typeof actions.endRecipe>): SagaGenerator<void> {
  if ((yield* select(selectSession))?.id === sessionId) {
    yield* put(actions.endSession());
    return;
  }
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentRecord(process) || !process.recipeKey) return;
  yield* letGo({ id: sessionId, recipeKey: process.recipeKey, connectedDevice: process.linkedDevice });
}

/** Two appliances that cook under one id would pass for each other, so each cooks for the recipe under its own. */
function* changeRecord({ id, recipe, currentStepNumber }: GuidedCookingV2Session, deviceId: string) {
  const read = readRecipe(recipe);
  const processes = yield* select(uniqueProcessesSelector);
  const earlier = Object.keys(processes).find((key) => {
    const process = processes[key];
    return isOfRecipe(process, getRecipeKey(read)) && process.deviceId === deviceId;
  });
  const cooking = processes[id]?.deviceId;
  if (earlier === id || (!earlier && !cooking)) return;
  if (cooking) yield* leaveToItself(id, cooking);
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
  const previous = isDocumentRecord(process) ? process.linkedDevice : undefined;
  yield* changeRecord(session, payload.deviceId);
  const { id: processId = '' } = (yield* select(selectSession)) ?? {};
  // It may cook for the recipe already, as when it couldn't be told to stop the last time.
  yield* hold(processId, (yield* select(uniqueProcessSelector, { processId })) ?? {});
  yield* keepRecord();
  const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, payload));
  if (isCooker) yield* leaveOthers(payload.deviceId, processId);
  if (previous?.connectionStatus === 'connected' && previous.deviceId !== payload.deviceId) {
    yield* fork(tellCooker, previous.deviceId, false);
  }
  yield* tellCooker(payload.deviceId, true);
}

/** Those that were begun, without what the clock says. */
const getKnownTimers = (timers: GuidedCookingV2Session['timers'] = {}) =>
  Object.values(timers)
    .filter(({ status }) => status !== 'idle')
    .map((timer) => (timer.status === 'running' ? { ...timer, remainingSeconds: 0 } : timer));

/** The record has all that is needed to go on. */
function* keepRecord(): SagaGenerator<void> {
  const session = yield* select(selectSession);
  const { id: sessionId = '', currentStepNumber: stepNumber } = session ?? {};
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentRecord(process)) return;
  const linkedDevice = yield* select(selectConnectedDevice);
  const known = { stepNumber, linkedDevice, timers: getKnownTimers(session?.timers) };
  if (hasFields(process, known, isDeepEqual)) return;
  // By its model the app knows which trouble to tell of.
  const deviceUsed = yield* select(modelNumberSelector, { deviceId: linkedDevice?.deviceId });
  const changes: DocumentRecord = { ...known, deviceUsed };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: changes }));
}

export const isOfPlayer = ({ type }: { type: string }) => type.startsWith('guidedCookingV2/');

/** Brings recipes into the player and out of it. */
export function* sessionSaga() {
  yield* takeEvery(actions.startSession, guarded(log('Error starting session'), startSession));
  yield* takeEvery(actions.endSession, guarded(log('Error ending session'), endSession));
  yield* takeEvery(actions.endRecipe, guarded(log('Error ending a recipe'), endRecipe));
  yield* takeEvery(actions.connectDevice, guarded(log('Error connecting device'), connectDevice));
  yield* takeEvery(isOfPlayer, guarded(log('Error keeping the session'), keepRecord));
  yield* takeEvery(
    guidedCookingActions.initGuidedCooking,
    guarded(log('Error awaiting appliances'), awaitWords),
  );
}
