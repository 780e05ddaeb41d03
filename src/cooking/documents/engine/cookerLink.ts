import { all, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { getReportedCook } from '@/base/catalogue/cookerStatus';
import { workerLog } from '@/base/log';
import { hasJustReturned } from '@/devices/cooks/tracking/returns';
import { sendToCooker } from '@/devices/management/bulkCommand';
import { awaitNews } from '@/devices/protocol/hearCooker';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { takePayload } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import {
  deviceSelector,
  gcLinkSelector,
  isDeviceRunningSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { isInOtherRecipe } from '@/state/guidedCookingV2/heldCooker';
import { type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
import { selectConnectedDevice, selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

const { handleNewDevicesData } = smartDeviceActionCreators;
type Report = ReturnType<typeof handleNewDevicesData>['payload'];

function* isLinkOwed(deviceId: string, isLinked: boolean): SagaGenerator<boolean> {
  const { guidedId, device, isReleaseOwed } = (yield* select(deviceSelector, { deviceId })) ?? {};
  // The other kind of guided cook may have it by now, and so may the next recipe.
  if (guidedId || !smartCookerTypes.includes(device?.model_number ?? '')) return false;
  if (!isLinked && (!isReleaseOwed || (yield* select(isInOtherRecipe, { deviceId })))) return false;
  return isLinked === ((yield* select(selectConnectedDevice))?.deviceId === deviceId);
}

/** Stays with the cooker's record until it knows that its recipe is over: the phone may close the app before that. */
export const oweRelease = (deviceId: string, isReleaseOwed: boolean) =>
  put(deviceActionCreators.updateDevice({ deviceId, device: { isReleaseOwed } }));

/** One that cooks may do so for somebody else by now. When that is by a recipe, there is nothing to wait for. */
function* awaitRest(deviceId: string): SagaGenerator<void> {
  do yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  while (
    (yield* select(isDeviceRunningSelector, { deviceId })) &&
    !(yield* select(isInOtherRecipe, { deviceId }))
  );
}

/** Gives whether it has heard of it. One that works for the next recipe by now, or for another phone's, stays with that. */
function* sendLink(deviceId: string, isLinked: boolean): SagaGenerator<boolean> {
  if (!isLinked) {
    if (!(yield* awaitNews(deviceId))) return false;
    if (!(yield* isLinkOwed(deviceId, isLinked))) return true;
  }
  return yield* sendToCooker({ deviceId, setters: ['set_setting'], value: { gc_link: Number(isLinked) } });
}

/** The last try to tell each cooker the one or the other. */
const tries = new Map<string, symbol>();

/** A cooker that works for a recipe shows so on its display, and counts as in use. One that can't be told hears of it later. */
export function* tellCooker(deviceId: string, isLinked: boolean): SagaGenerator<void> {
  const key = `${deviceId} ${isLinked}`;
  const own = Symbol(key);
  tries.set(key, own);
  yield* oweRelease(deviceId, !isLinked);
  while (yield* isLinkOwed(deviceId, isLinked)) {
    // One that is away hears nothing, and would keep the next try waiting once it is back.
    const isHere = yield* select(isConnectedSelector, { deviceId });
    if (isHere && (yield* sendLink(deviceId, isLinked))) break;
    workerLog.warn('GuidedCookingV2: Failed to send gc_link to device', { deviceId });
    yield* awaitRest(deviceId);
    // Somebody has begun the recipe anew meanwhile, and that tells it.
    if (tries.get(key) !== own) return;
  }
  if (!isLinked) yield* oweRelease(deviceId, false);
}

function* releaseLate(deviceId: string): SagaGenerator<void> {
  yield* awaitRest(deviceId);
  yield* tellCooker(deviceId, false);
}

/** The app starts again, and some cookers don't know yet that their recipes are over. */
function* releaseCookers(): SagaGenerator<void> {
  const devices = Object.entries(yield* select(uniqueDevicesSelector));
  yield* all(devices.filter(([, { isReleaseOwed }]) => isReleaseOwed).map(([id]) => releaseLate(id)));
}

/** A cooker is in one recipe at a time. */
export function* leaveOthers(deviceId: string, ownId?: string): SagaGenerator<void> {
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const { linkedDevice } = isDocumentRecord(process) ? process : {};
    if (sessionId === ownId || linkedDevice?.deviceId !== deviceId) continue;
    const changes: DocumentRecord = { linkedDevice: { ...linkedDevice, connectionStatus: 'disconnected' } };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: changes }));
  }
}

/** Somebody has taken the cooker out of its recipe, at its display or for another phone's: it is theirs now. */
function* loseLink(deviceId: string): SagaGenerator<void> {
  yield* leaveOthers(deviceId);
  if ((yield* select(selectConnectedDevice))?.deviceId === deviceId) {
    yield* put(actions.updateDeviceConnectionStatus({ status: 'disconnected' }));
  }
}

/** Those of its cookers that a report says are in nobody's recipe any more, or in one of another phone. */
function findLost(state: RootState, { devices, prevDevices }: Report) {
  return devices.flatMap(({ device_id: deviceId = '', state: cook }, index) => {
    const previous = prevDevices[index]?.state;
    if (!previous?.gc_link) return [];
    const current = getReportedCook(cook);
    const begun = current === getReportedCook(previous) ? '' : current;
    return !cook?.gc_link || isInOtherRecipe(state, { deviceId })
      ? [{ deviceId, knewAt: previous.heardAt, begun }]
      : [];
  });
}

function* followLinks({ payload }: { payload: Report }): SagaGenerator<void> {
  for (const { deviceId, knewAt, begun } of yield* select(findLost, payload)) {
    const { id, connectedDevice } = (yield* select(selectSession)) ?? {};
    const isOpen = connectedDevice?.deviceId === deviceId;
    const isFree = !(yield* select(gcLinkSelector, { deviceId }));
    // It was without power, and has forgotten the recipe. Nobody may have heard of that before it was sent the next step.
    const hasForgotten =
      begun === id || hasJustReturned(deviceId, Date.now(), { wasSeenGoing: true, knewAt });
    if (isOpen && isFree && hasForgotten) yield* fork(tellCooker, deviceId, true);
    else yield* loseLink(deviceId);
  }
}

/** Its owner may have taken the share back. What it cooks is nothing to this phone any more. */
function* loseAppliance({ payload: deviceId }: ReturnType<typeof deviceActionCreators.deleteDevice>) {
  yield* loseLink(deviceId);
  if ((yield* select(selectConnectedDevice))?.deviceId === deviceId) yield* put(actions.cookEnded());
}

export function* cookerLinkSaga() {
  yield* takeEvery(
    deviceActionCreators.deleteDevice,
    guarded('GuidedCookingV2: Error losing an appliance', loseAppliance),
  );
  yield* takeEvery(
    guidedCookingActions.initGuidedCooking,
    guarded('GuidedCookingV2: Error releasing cookers', releaseCookers),
  );
  yield* takeEvery(
    concerning(handleNewDevicesData.match, (state, payload) => findLost(state, payload).length > 0),
    guarded('GuidedCookingV2: Error following the links of cookers', followLinks),
  );
}
