import { isAnyOf } from '@reduxjs/toolkit';
import { delay, put, race, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError, isErrorWithCode, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { generateDevice } from '@/devices/protocol/discoveredDevice';
import { shouldUpdateMTU as checkMTU } from '@/devices/protocol/linkRules';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import { bluetooth } from '@/platform/bluetooth';
import { takeOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { yieldAndroidBluetoothRequirements } from '@/state/app/bluetoothRequirements';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector, deviceSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { type Candidate, type ConnectRequest, identify } from './candidate';
import { getPairingError, hasForeignId, hasPairingError, shouldRetryConnect } from './linkErrors';
import { forgetServices, runBluetoothOperation } from './operations';
import { bond, verifyPairing } from './pairing';
import { postConnect } from './postConnect';
import type { AnalyticsError } from './readAndWrite';
import { getBluetoothRecord, updateBothRecords } from './requestTarget';
import { resumeScanning } from './scanGate';

const UNBONDED_PAUSE_MS = 1000;
const RETRY_PAUSE_MS = 1000;
const DISCONNECT_LIMIT_MS = 5000;
/** Time limit for connecting. Some phones give up by themselves after 30 seconds, iPhones never do. */
const CONNECT_LIMIT_MS = 30_000;
const LONGEST_PACKET = 512;

/** Whether to request longer packets from the appliance. Undefined if an error occurs. */
export function* shouldUpdateMTU(deviceId: string): SagaGenerator<boolean | undefined> {
  try {
    const { manifest_version: manifestVersion = '', model_number: modelNumber = '' } =
      (yield* getBluetoothRecord(deviceId))?.device ?? {};
    return checkMTU({ manifestVersion, modelNumber });
  } catch (error) {
    workerLog.error('shouldUpdateMTU error:', error);
    return undefined;
  }
}

/** Returns the error that currently prevents the use of Bluetooth, if any. */
function* getBluetoothError() {
  if ((yield* select(deviceBtStateSelector)) !== 'on') return Errors.Permissions.BluetoothRequired();
  return (yield* yieldAndroidBluetoothRequirements()) ? undefined : Errors.Permissions.LocationRequired();
}

function* readIdentity({ deviceId }: Candidate) {
  const record = yield* getBluetoothRecord(deviceId);
  const isOven = smartToafTypes.includes(record?.device?.model_number ?? '');
  const updates = ['manifest_version', 'model_number', 'device_name'];
  if (!record?.is_wifi_required || isOven) updates.push('signature');
  const requestId = getRequestId();
  yield* put(actions.read({ deviceId, updates, requestId }));
  // No time limit is needed, because the app reports an outcome for every read request.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if (error) throw error;
}

/** Disconnects, and waits a limited time for the result. */
function* disconnectFirst(payload: Parameters<typeof actions.disconnect>[0] & { deviceId: string }) {
  yield* put(actions.disconnect({ ...payload, shouldBtReconnectFromDisconnect: false }));
  yield* race({
    outcome: takeOutcome(actions.disconnectSuccess, actions.disconnectFailed, { deviceId: payload.deviceId }),
    timeout: delay(DISCONNECT_LIMIT_MS),
  });
}

function* openLink(candidate: Candidate) {
  const { request, deviceId, peripheralId, modelNumber } = candidate;
  const bonded = yield* bond(peripheralId);
  yield* runBluetoothOperation(() => bluetooth.connect(peripheralId), CONNECT_LIMIT_MS);
  forgetServices(peripheralId);
  if (bonded !== 'known' && bonded !== 'made') yield* delay(UNBONDED_PAUSE_MS);
  yield* put(actions.mapPeripheralToDevice({ peripheralId, deviceId }));
  const device = generateDevice({
    peripheral: request.peripheral,
    deviceCategories: yield* select(deviceProfileCategoriesSelector),
    categories: yield* select(deviceCategoriesSelector),
    modelNumber,
  });
  yield* updateBothRecords(deviceId, device, true);
  yield* verifyPairing(candidate, bonded);
  if (request.isOnboarding) yield* readIdentity(candidate);
  if (yield* shouldUpdateMTU(deviceId)) {
    yield* runBluetoothOperation(() => bluetooth.requestMTU(peripheralId, LONGEST_PACKET));
  }
  yield* updateBothRecords(deviceId, {
    is_bt_connected: 1,
    should_bt_reconnect: true,
    should_bt_reconnect_from_disconnect: true,
  });
}

/** Connects the appliance. Returns the request for another attempt if one is needed. */
function* tryToConnect(candidate: Candidate): SagaGenerator<ConnectRequest | undefined> {
  const { request, deviceId, peripheralId, modelNumber, isFirstTime } = candidate;
  const { peripheral, isOnboarding, isReconnect, isRetry, isManualReconnect } = request;
  yield* put(deviceActionCreators.updateConnectState({ deviceId }));
  if (yield* runBluetoothOperation(() => bluetooth.isConnected(peripheralId))) {
    // The phone is connected, but the app doesn't know of it, for example because the phone had closed the app.
    // Disconnect, then connect again.
    yield* disconnectFirst({ deviceId, peripheralId, removeBond: isManualReconnect });
    if (isRetry) throw Errors.ConnectionFailed();
    return { peripheral, isOnboarding, isRetry: true };
  }
  yield* openLink(candidate);
  const record = yield* getBluetoothRecord(deviceId);
  if (!record) throw Errors.RequestFailed({ message: 'foundDevice is not defined' });
  logEvent('device.bluetooth.connect_success', {
    device_id: deviceId,
    model_number: modelNumber,
    is_first_time: isFirstTime,
    screen_name: yield* select(screenLocationSelector),
  });
  // End the reconnection of this appliance, even if another request has connected it. Otherwise the app would ignore
  // the next disconnection.
  yield* put(actions.stopReconnectId(deviceId));
  yield* put(withMeta(actions.connectSuccess(record), { deviceId }));

  const { setUp } = yield* race({
    setUp: postConnect(record, { isReconnect, isOnboarding }),
    isEnded: takePayload(actions.disconnect, (ended) => ended.deviceId === deviceId),
  });
  // Stop if the appliance was disconnected during its set-up. Whoever disconnected it decides whether to reconnect, and
  // requests that are still open get no response.
  if (!setUp) return undefined;
  const { success, error } = setUp;
  if (success) return undefined;
  workerLog.warn('An appliance could not be set up after connecting:', error);
  yield* disconnectFirst({ deviceId, peripheralId });
  if (isRetry) throw error;
  yield* delay(RETRY_PAUSE_MS);
  return { ...request, isRetry: true };
}

/** Returns the general connection error, with the details of this failure. */
function getConnectError(failure: unknown): PromiseError {
  const pairing = getPairingError(failure);
  if (pairing) return pairing;
  if (typeof failure !== 'object' || failure === null) return Errors.ConnectionFailed().promiseError;
  const carried = omitUnset(getPromiseError(failure));
  // Errors of the phone or of a library have no code. Use only their message, or they would be reported as unknown
  // errors.
  return Errors.ConnectionFailed(isErrorWithCode(failure) ? carried : { message: carried.message })
    .promiseError;
}

function* fail({ request, deviceId, peripheralId, modelNumber }: Candidate, failure: unknown) {
  workerLog.error('Bluetooth connect error:', failure);
  if (hasPairingError(failure)) yield* put(actions.disconnectAndTurnOffReconnect({ deviceId }));
  else {
    yield* put(actions.disconnect({ deviceId, peripheralId, shouldBtReconnectFromDisconnect: false }));
  }
  // If the peripheral's ID was created by another phone, forget it. The next attempt then searches for the appliance.
  if (hasForeignId(failure)) yield* put(actions.updateDevice({ deviceId, device: { peripheral: {} } }));
  const { analyticsFailureMessage, message } = (failure ?? {}) as Partial<AnalyticsError>;
  logEvent('device.bluetooth.connect_failed', {
    device_id: deviceId,
    model_number: request.peripheral.advertisingData?.model_number || modelNumber,
    is_first_time: Number((yield* getBluetoothRecord(deviceId))?.onboarding) === 1,
    screen_name: yield* select(screenLocationSelector),
    error: analyticsFailureMessage || message || String(failure),
  });
  yield* put(withMeta(actions.connectFailed(getConnectError(failure)), { deviceId }));
  yield* resumeScanning();
}

function* connect(request: ConnectRequest): SagaGenerator<ConnectRequest | undefined> {
  const candidate = yield* identify(request);
  const obstacle = yield* getBluetoothError();
  if (obstacle) {
    const { deviceId } = candidate;
    yield* put(withMeta(actions.connectFailed(obstacle.promiseError), { deviceId }));
    return undefined;
  }
  try {
    return yield* tryToConnect(candidate);
  } catch (failure) {
    if (shouldRetryConnect(failure) && !request.isRetry) return { ...request, isRetry: true };
    yield* fail(candidate, failure);
    return undefined;
  }
}

/** Waits until the user signs out, or cancels the set-up of a new appliance. */
function* waitUntilCanceled({ isOnboarding, peripheral }: ConnectRequest): SagaGenerator<true> {
  const deviceId = peripheral.advertisingData?.device_id ?? '';
  const isSignOut = isAnyOf(...signedOutActions);
  while (true) {
    const action = yield* take([actions.disconnect, actions.onboardingFailed, ...signedOutActions]);
    if (isSignOut(action)) return true;
    if (!isOnboarding) continue;
    if (actions.disconnect.match(action)) {
      if (action.payload.removeBond && action.payload.deviceId === deviceId) return true;
    } else if (!(yield* getBluetoothRecord(deviceId))?.is_bt_connected) return true;
  }
}

/**
 * Disconnects an appliance whose connection wasn't completed. A new appliance is also unpaired, so that the next
 * attempt starts from the beginning.
 */
function* dropUnfinished({ isOnboarding = false, peripheral }: ConnectRequest, isCanceled = false) {
  const deviceId = peripheral.advertisingData?.device_id ?? '';
  const isNew = isOnboarding && !(yield* select(deviceSelector, { deviceId }));
  if ((yield* getBluetoothRecord(deviceId))?.is_bt_connected || !(isNew || isCanceled)) return;
  yield* put(actions.disconnect({ deviceId, peripheralId: peripheral.id, removeBond: isNew }));
}

/**
 * Connects appliances, with one attempt at a time for each peripheral. Requests during an attempt share its outcome.
 * Requests while the connected appliance is being set up succeed at once.
 */
export function* connectSaga() {
  const connectingIds = new Set<string>();
  yield* takeEvery(actions.connect, function* ({ payload }) {
    const { id, advertisingData } = payload.peripheral;
    const deviceId = advertisingData?.device_id ?? '';
    if (connectingIds.has(id)) {
      const record = yield* getBluetoothRecord(deviceId);
      if (record?.is_bt_connected) yield* put(withMeta(actions.connectSuccess(record), { deviceId }));
      return;
    }
    connectingIds.add(id);
    let next: ConnectRequest | undefined;
    try {
      const attempt = yield* race({ next: connect(payload), isCanceled: waitUntilCanceled(payload) });
      next = attempt.next;
      if (attempt.isCanceled) {
        yield* put(withMeta(actions.connectFailed(Errors.RequestCanceled().promiseError), { deviceId }));
      }
      if (!next) yield* dropUnfinished(payload, attempt.isCanceled);
    } finally {
      connectingIds.delete(id);
    }
    if (next) yield* put(actions.connect(next));
  });
}
