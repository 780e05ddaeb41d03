import { all, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { getReportedSessionId } from '@/base/catalogue/cookerStatus';
import { workerLog } from '@/base/log';
import { sendToCooker } from '@/devices/management/bulkCommand';
import { awaitFreshState } from '@/devices/protocol/awaitCookerReport';
import { hasJustReconnected } from '@/devices/reconnections';
import { matchReports } from '@/state/access/matchReports';
import { takePayload } from '@/state/access/outcome';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import {
  deviceSelector,
  gcLinkSelector,
  isDeviceRunningSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { type DocumentCook, isDocumentCook } from '@/state/guidedCookingV2/record';
import { isInRecipeOfOtherPhone } from '@/state/guidedCookingV2/reservedCooker';
import { selectConnectedDevice, selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

const { handleNewDevicesData } = smartDeviceActionCreators;
type Report = ReturnType<typeof handleNewDevicesData>['payload'];

/** Whether the cooker still has to be linked to the open recipe, or released from its recipe (`isLinked` is false). */
function* isLinkPending(deviceId: string, isLinked: boolean): SagaGenerator<boolean> {
  const { guidedId, device, isReleaseOwed } = (yield* select(deviceSelector, { deviceId })) ?? {};
  // Nothing to send if the appliance isn't a cooker, or if another recipe uses it by now.
  if (guidedId || !smartCookerTypes.includes(device?.model_number ?? '')) return false;
  if (!isLinked && (!isReleaseOwed || (yield* select(isInRecipeOfOtherPhone, { deviceId })))) return false;
  return isLinked === ((yield* select(selectConnectedDevice))?.deviceId === deviceId);
}

/**
 * Stores whether the cooker still has to be released from its recipe. If the app is closed before the cooker has
 * received the release, the app sends the release after its next start.
 */
export const setReleasePending = (deviceId: string, isReleaseOwed: boolean) =>
  put(deviceActionCreators.updateDevice({ deviceId, device: { isReleaseOwed } }));

/**
 * Waits until the cooker reports that it is idle, or that another phone uses it for a recipe. No command is sent before
 * that, since the cooker's current cook may belong to another user.
 */
function* awaitIdleCooker(deviceId: string): SagaGenerator<void> {
  do yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  while (
    (yield* select(isDeviceRunningSelector, { deviceId })) &&
    !(yield* select(isInRecipeOfOtherPhone, { deviceId }))
  );
}

/**
 * Sends one command that links the cooker to the recipe, or releases it. Returns false if the command has to be
 * repeated. If another recipe uses the cooker by now, returns true without sending a release.
 */
function* sendLink(deviceId: string, isLinked: boolean): SagaGenerator<boolean> {
  if (!isLinked) {
    if (!(yield* awaitFreshState(deviceId))) return false;
    if (!(yield* isLinkPending(deviceId, isLinked))) return true;
  }
  return yield* sendToCooker({ deviceId, setters: ['set_setting'], value: { gc_link: Number(isLinked) } });
}

/**
 * Latest attempt to link or release each cooker. A newer attempt replaces an older one that still waits for the cooker.
 */
const latestAttempts = new Map<string, symbol>();

/**
 * Links a cooker to a recipe, or releases it. A linked cooker shows this on its display and counts as in use. If the
 * cooker can't be reached, the command is repeated later.
 */
export function* sendCookerLink(deviceId: string, isLinked: boolean): SagaGenerator<void> {
  const key = `${deviceId} ${isLinked}`;
  const own = Symbol(key);
  latestAttempts.set(key, own);
  yield* setReleasePending(deviceId, !isLinked);
  while (yield* isLinkPending(deviceId, isLinked)) {
    // Send nothing to an offline cooker. Waiting for its answer would delay the next attempt when it is online again.
    const isConnected = yield* select(isConnectedSelector, { deviceId });
    if (isConnected && (yield* sendLink(deviceId, isLinked))) break;
    workerLog.warn('GuidedCookingV2: Failed to send gc_link to device', { deviceId });
    yield* awaitIdleCooker(deviceId);
    // Stop if the user has restarted the recipe in the meantime: the newer attempt continues.
    if (latestAttempts.get(key) !== own) return;
  }
  if (!isLinked) yield* setReleasePending(deviceId, false);
}

function* releaseWhenIdle(deviceId: string): SagaGenerator<void> {
  yield* awaitIdleCooker(deviceId);
  yield* sendCookerLink(deviceId, false);
}

/** After the start of the app, releases the cookers that missed the end of their recipes. */
function* releaseCookers(): SagaGenerator<void> {
  const devices = Object.entries(yield* select(uniqueDevicesSelector));
  yield* all(devices.filter(([, { isReleaseOwed }]) => isReleaseOwed).map(([id]) => releaseWhenIdle(id)));
}

/**
 * Unlinks a cooker from all recipes except the one with the session id `ownId`, since a cooker can only belong to one
 * recipe.
 */
export function* unlinkOtherRecipes(deviceId: string, ownId?: string): SagaGenerator<void> {
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const { linkedDevice } = isDocumentCook(process) ? process : {};
    if (sessionId === ownId || linkedDevice?.deviceId !== deviceId) continue;
    const changes: DocumentCook = { linkedDevice: { ...linkedDevice, connectionStatus: 'disconnected' } };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: changes }));
  }
}

/**
 * Unlinks a cooker that has left its recipe. Either a user has released it on its display, or it is used for a recipe
 * on another phone.
 */
function* unlinkCooker(deviceId: string): SagaGenerator<void> {
  yield* unlinkOtherRecipes(deviceId);
  if ((yield* select(selectConnectedDevice))?.deviceId === deviceId) {
    yield* put(actions.updateDeviceConnectionStatus({ status: 'disconnected' }));
  }
}

/**
 * Returns the cookers that, according to a report, have left this phone's recipe or belong to a recipe on another
 * phone.
 */
function findUnlinkedCookers(state: RootState, { devices, prevDevices }: Report) {
  return devices.flatMap(({ device_id: deviceId = '', state: cook }, index) => {
    const previous = prevDevices[index]?.state;
    if (!previous?.gc_link) return [];
    const current = getReportedSessionId(cook);
    const begun = current === getReportedSessionId(previous) ? '' : current;
    return !cook?.gc_link || isInRecipeOfOtherPhone(state, { deviceId })
      ? [{ deviceId, lastReportAt: previous.heardAt, begun }]
      : [];
  });
}

function* followLinks({ payload }: { payload: Report }): SagaGenerator<void> {
  for (const { deviceId, lastReportAt, begun } of yield* select(findUnlinkedCookers, payload)) {
    const { id, connectedDevice } = (yield* select(selectSession)) ?? {};
    const isOpen = connectedDevice?.deviceId === deviceId;
    const isFree = !(yield* select(gcLinkSelector, { deviceId }));
    // Whether the cooker has forgotten its recipe in a power cut, and must be linked again. A short power cut may go
    // unnoticed until the cooker reports the recipe's next cook.
    const needsRelink =
      begun === id || hasJustReconnected(deviceId, Date.now(), { wasSeenDisconnecting: true, lastReportAt });
    if (isOpen && isFree && needsRelink) yield* fork(sendCookerLink, deviceId, true);
    else yield* unlinkCooker(deviceId);
  }
}

/**
 * Unlinks an appliance that was removed from the account, for example because its owner no longer shares it. The recipe
 * then ignores the appliance's cook.
 */
function* unlinkRemovedAppliance({
  payload: deviceId,
}: ReturnType<typeof deviceActionCreators.deleteDevice>) {
  yield* unlinkCooker(deviceId);
  if ((yield* select(selectConnectedDevice))?.deviceId === deviceId) yield* put(actions.cookEnded());
}

export function* cookerLinkSaga() {
  yield* takeEvery(
    deviceActionCreators.deleteDevice,
    withErrorLogging('GuidedCookingV2: Error losing an appliance', unlinkRemovedAppliance),
  );
  yield* takeEvery(
    guidedCookingActions.initGuidedCooking,
    withErrorLogging('GuidedCookingV2: Error releasing cookers', releaseCookers),
  );
  yield* takeEvery(
    matchReports(
      handleNewDevicesData.match,
      (state, payload) => findUnlinkedCookers(state, payload).length > 0,
    ),
    withErrorLogging('GuidedCookingV2: Error following the links of cookers', followLinks),
  );
}
