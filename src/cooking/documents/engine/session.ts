import { fork, join, put, type SagaGenerator, select, spawn, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { isDeepEqual } from '@/base/isDeepEqual';
import { workerLog } from '@/base/log';
import { sendToCooker } from '@/devices/management/bulkCommand';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import { guarded } from '@/state/access/guarded';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { readRecipe } from '@/state/guidedCookingV2/readRecipe';
import { DOCUMENT_ENGINE, type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
import { selectConnectedDevice, selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { GuidedCookingV2Device, GuidedCookingV2Session } from '@/state/guidedCookingV2/types';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';

const log = (text: string) => `GuidedCookingV2: ${text}`;

/** A cooker shows on its display that it works for a recipe. */
function* tellCooker(deviceId: string, gc_link: 0 | 1): SagaGenerator<void> {
  const { guidedId, device } = (yield* select(deviceSelector, { deviceId })) ?? {};
  // The other kind of guided cook may have it by now.
  if (guidedId || !smartCookerTypes.includes(device?.model_number ?? '')) return;
  const isDone = yield* sendToCooker({ deviceId, setters: ['set_setting'], value: { gc_link } });
  if (!isDone) workerLog.warn(log('Failed to send gc_link to device'), { deviceId });
}

/** What somebody left undone, as when the phone closed the app. */
const findRecord = (processes: Record<string, CookProcess>, recipeKey: string) =>
  Object.entries(processes).find(
    (entry): entry is [string, DocumentRecord] =>
      isDocumentRecord(entry[1]) && entry[1].recipeKey === recipeKey && !!entry[1].guidedId,
  );

/** The appliance with which the recipe goes on; none that has left the account. */
function* restoreDevice({ linkedDevice, deviceId }: DocumentRecord): SagaGenerator<void> {
  if (!linkedDevice || !(yield* select(deviceSelector, linkedDevice))) return;
  const isCooking = deviceId === linkedDevice.deviceId;
  const device: GuidedCookingV2Device = {
    ...linkedDevice,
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
    for (let done = 1; done < stepNumber; done += 1) yield* put(actions.completeStep({ stepNumber: done }));
    yield* put(actions.goToStep({ stepNumber }));
    if (payload.deviceId) yield* put(actions.updateDeviceConnectionStatus({ status: 'connected' }));
    else yield* restoreDevice(record);
    // Last: from now on the record follows the session.
    yield* put(actions.updateSessionId(sessionId));
    workerLog.info(log('Session resumed successfully'), { sessionId, stepNumber });
    return;
  }
  const sessionId = (yield* select(selectSession))?.id;
  if (!sessionId) return;
  const record: DocumentRecord = {
    type: COOKING_CATEGORY.GUIDED_COOKING,
    engine: DOCUMENT_ENGINE,
    recipeKey,
    recipeName: recipe.name,
    coverPhoto: recipe.image[0],
    gcStatus: 'Active',
    guidedId: sessionId,
    sessionId,
    stepNumber: 1,
  };
  yield* put(processActionCreators.startProcess(record));
  if (payload.deviceId) yield* put(actions.updateDeviceConnectionStatus({ status: 'connected' }));
}

/** Ends the recipe's cook, and no other that its appliance may have. */
function* letGo({ id: sessionId, connectedDevice }: GuidedCookingV2Session): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const deviceId = process?.deviceId ?? connectedDevice?.deviceId;
  if (deviceId && (process?.deviceId || connectedDevice?.cookingStatus === 'cooking')) {
    // Without its recipe it is a cook like any other: an appliance that refuses to end it keeps it in sight.
    yield* put(
      processActionCreators.updateUniqueProcess({ sessionId, process: { guidedId: undefined, deviceId } }),
    );
    const requestId = yield* drawRequestId(deviceId);
    const answer = yield* fork(awaitOutcome, { deviceId, requestId });
    yield* put(processActionCreators.endCook({ deviceId, sessionId, requestId }));
    yield* join(answer);
  } else if (process) yield* put(processActionCreators.removeProcess({ sessionId, userIntended: true }));
  if (connectedDevice) yield* tellCooker(connectedDevice.deviceId, 0);
}

/** The player closes at once, whatever the appliance says. */
function* endSession(): SagaGenerator<void> {
  const session = yield* select(selectSession);
  yield* put(actions.endSessionComplete());
  if (session) yield* spawn(guarded(log('Error ending session'), letGo), session);
}

function* connectDevice({ payload }: ReturnType<typeof actions.connectDevice>): SagaGenerator<void> {
  const session = yield* select(selectSession);
  if (!session) return;
  const process = yield* select(uniqueProcessSelector, { processId: session.id });
  const previous = isDocumentRecord(process) ? process.linkedDevice?.deviceId : undefined;
  yield* keepRecord();
  if (previous && previous !== payload.deviceId) yield* tellCooker(previous, 0);
  yield* tellCooker(payload.deviceId, 1);
}

/** The record has all that is needed to go on. */
function* keepRecord(): SagaGenerator<void> {
  const { id: sessionId = '', currentStepNumber: stepNumber } = (yield* select(selectSession)) ?? {};
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentRecord(process)) return;
  const linkedDevice = yield* select(selectConnectedDevice);
  if (process.stepNumber === stepNumber && isDeepEqual(process.linkedDevice, linkedDevice)) return;
  // By its model the app knows which trouble to tell of.
  const deviceUsed = yield* select(modelNumberSelector, { deviceId: linkedDevice?.deviceId });
  const changes: DocumentRecord = { stepNumber, linkedDevice, deviceUsed };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: changes }));
}

const isOfPlayer = ({ type }: { type: string }) => type.startsWith('guidedCookingV2/');

/** Brings recipes into the player and out of it. */
export function* sessionSaga() {
  yield* takeEvery(actions.startSession, guarded(log('Error starting session'), startSession));
  yield* takeEvery(actions.endSession, guarded(log('Error ending session'), endSession));
  yield* takeEvery(actions.connectDevice, guarded(log('Error connecting device'), connectDevice));
  yield* takeEvery(isOfPlayer, guarded(log('Error keeping the session'), keepRecord));
}
