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
import { departures } from '@/state/auth/departures';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector, deviceSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { type Candidate, type ConnectRequest, identify } from './candidate';
import { getPairingError, hasForeignId, hasPairingError, shouldRetryConnect } from './linkErrors';
import { askCentral, forgetServices } from './operations';
import { bond, provePairing } from './pairing';
import { postConnect } from './postConnect';
import type { AnalyticsError } from './readAndWrite';
import { getRecord, updateBoth } from './requestTarget';
import { resumeScanning } from './scanGate';

const UNBONDED_PAUSE_MS = 1000;
const RETRY_PAUSE_MS = 1000;
const DISCONNECT_LIMIT_MS = 5000;
/** Phones differ: some give up after half a minute, iPhones never do. */
const CONNECT_LIMIT_MS = 30_000;
const LONGEST_PACKET = 512;

/** Whether to ask the appliance for longer packets; nothing when that can't be said. */
export function* shouldUpdateMTU(deviceId: string): SagaGenerator<boolean | undefined> {
  try {
    const { manifest_version: manifestVersion = '', model_number: modelNumber = '' } =
      (yield* getRecord(deviceId))?.device ?? {};
    return checkMTU({ manifestVersion, modelNumber });
  } catch (error) {
    workerLog.error('shouldUpdateMTU error:', error);
    return undefined;
  }
}

/** What forbids Bluetooth at the moment. */
function* findObstacle() {
  if ((yield* select(deviceBtStateSelector)) !== 'on') return Errors.Permissions.BluetoothRequired();
  return (yield* yieldAndroidBluetoothRequirements()) ? undefined : Errors.Permissions.LocationRequired();
}

function* readIdentity({ deviceId }: Candidate) {
  const record = yield* getRecord(deviceId);
  const isOven = smartToafTypes.includes(record?.device?.model_number ?? '');
  const updates = ['manifest_version', 'model_number', 'device_name'];
  if (!record?.is_wifi_required || isOven) updates.push('signature');
  const requestId = getRequestId();
  yield* put(actions.read({ deviceId, updates, requestId }));
  // A read always ends by itself.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if (error) throw error;
}

/** Waits until the phone has let go, for a while. */
function* disconnectFirst(payload: Parameters<typeof actions.disconnect>[0] & { deviceId: string }) {
  yield* put(actions.disconnect({ ...payload, shouldBtReconnectFromDisconnect: false }));
  yield* race({
    outcome: takeOutcome(actions.disconnectSuccess, actions.disconnectFailed, { deviceId: payload.deviceId }),
    timeout: delay(DISCONNECT_LIMIT_MS),
  });
}

/** Bonds, connects and records the appliance, until its values can be used. */
function* openLink(candidate: Candidate) {
  const { request, deviceId, peripheralId, modelNumber } = candidate;
  const bonded = yield* bond(peripheralId);
  yield* askCentral(() => bluetooth.connect(peripheralId), CONNECT_LIMIT_MS);
  forgetServices(peripheralId);
  if (bonded !== 'known' && bonded !== 'made') yield* delay(UNBONDED_PAUSE_MS);
  yield* put(actions.mapPeripheralToDevice({ peripheralId, deviceId }));
  const device = generateDevice({
    peripheral: request.peripheral,
    deviceCategories: yield* select(deviceProfileCategoriesSelector),
    categories: yield* select(deviceCategoriesSelector),
    modelNumber,
  });
  yield* updateBoth(deviceId, device, true);
  yield* provePairing(candidate, bonded);
  if (request.isOnboarding) yield* readIdentity(candidate);
  if (yield* shouldUpdateMTU(deviceId)) {
    yield* askCentral(() => bluetooth.requestMTU(peripheralId, LONGEST_PACKET));
  }
  yield* updateBoth(deviceId, {
    is_bt_connected: 1,
    should_bt_reconnect: true,
    should_bt_reconnect_from_disconnect: true,
  });
}

/** Connects the appliance. Answers the request that is to follow, if one is. */
function* tryToConnect(candidate: Candidate): SagaGenerator<ConnectRequest | undefined> {
  const { request, deviceId, peripheralId, modelNumber, isFirstTime } = candidate;
  const { peripheral, isOnboarding, isReconnect, isRetry, isManualReconnect } = request;
  yield* put(deviceActionCreators.updateConnectState({ deviceId }));
  if (yield* askCentral(() => bluetooth.isConnected(peripheralId))) {
    // A connection of which the app knows nothing, as after it was ended by the phone.
    yield* disconnectFirst({ deviceId, peripheralId, removeBond: isManualReconnect });
    if (isRetry) throw Errors.ConnectionFailed();
    return { peripheral, isOnboarding, isRetry: true };
  }
  yield* openLink(candidate);
  const record = yield* getRecord(deviceId);
  if (!record) throw Errors.RequestFailed({ message: 'foundDevice is not defined' });
  logEvent('device.bluetooth.connect_success', {
    device_id: deviceId,
    model_number: modelNumber,
    is_first_time: isFirstTime,
    screen_name: yield* select(screenLocationSelector),
  });
  // However it came back: else its next drop would count as being mended already.
  yield* put(actions.stopReconnectId(deviceId));
  yield* put(withMeta(actions.connectSuccess(record), { deviceId }));

  const { setUp } = yield* race({
    setUp: postConnect(record, { isReconnect, isOnboarding }),
    isEnded: takePayload(actions.disconnect, (ended) => ended.deviceId === deviceId),
  });
  // The caller that has ended the link says whether it comes back. Nobody answers any more what was asked over it.
  if (!setUp) return undefined;
  const { success, error } = setUp;
  if (success) return undefined;
  workerLog.warn('An appliance could not be set up after connecting:', error);
  yield* disconnectFirst({ deviceId, peripheralId });
  if (isRetry) throw error;
  yield* delay(RETRY_PAUSE_MS);
  return { ...request, isRetry: true };
}

/** What the failure carries, laid over the general one. */
function getConnectError(failure: unknown): PromiseError {
  const pairing = getPairingError(failure);
  if (pairing) return pairing;
  if (typeof failure !== 'object' || failure === null) return Errors.ConnectionFailed().promiseError;
  const carried = omitUnset(getPromiseError(failure));
  // An error that isn't the app's own has no code, and must not be taken for an unknown one.
  return Errors.ConnectionFailed(isErrorWithCode(failure) ? carried : { message: carried.message })
    .promiseError;
}

function* fail({ request, deviceId, peripheralId, modelNumber }: Candidate, failure: unknown) {
  workerLog.error('Bluetooth connect error:', failure);
  if (hasPairingError(failure)) yield* put(actions.disconnectAndTurnOffReconnect({ deviceId }));
  else {
    yield* put(actions.disconnect({ deviceId, peripheralId, shouldBtReconnectFromDisconnect: false }));
  }
  // The next attempt looks for an appliance without an id.
  if (hasForeignId(failure)) yield* put(actions.updateDevice({ deviceId, device: { peripheral: {} } }));
  const { analyticsFailureMessage, message } = (failure ?? {}) as Partial<AnalyticsError>;
  logEvent('device.bluetooth.connect_failed', {
    device_id: deviceId,
    model_number: request.peripheral.advertisingData?.model_number || modelNumber,
    is_first_time: Number((yield* getRecord(deviceId))?.onboarding) === 1,
    screen_name: yield* select(screenLocationSelector),
    error: analyticsFailureMessage || message || String(failure),
  });
  yield* put(withMeta(actions.connectFailed(getConnectError(failure)), { deviceId }));
  yield* resumeScanning();
}

function* connect(request: ConnectRequest): SagaGenerator<ConnectRequest | undefined> {
  const candidate = yield* identify(request);
  const obstacle = yield* findObstacle();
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

/** Ends when the person has signed out, or has gone back, or home, while a new appliance is being paired. */
function* waitUntilGivenUp({ isOnboarding, peripheral }: ConnectRequest): SagaGenerator<true> {
  const deviceId = peripheral.advertisingData?.device_id ?? '';
  const hasLeft = isAnyOf(...departures);
  while (true) {
    const action = yield* take([actions.disconnect, actions.onboardingFailed, ...departures]);
    if (hasLeft(action)) return true;
    if (!isOnboarding) continue;
    if (actions.disconnect.match(action)) {
      if (action.payload.removeBond && action.payload.deviceId === deviceId) return true;
    } else if (!(yield* getRecord(deviceId))?.is_bt_connected) return true;
  }
}

/** What is paired but not set up is of no use to anybody: the next attempt begins anew. */
function* dropUnfinished({ isOnboarding = false, peripheral }: ConnectRequest, isGivenUp = false) {
  const deviceId = peripheral.advertisingData?.device_id ?? '';
  const isNew = isOnboarding && !(yield* select(deviceSelector, { deviceId }));
  if ((yield* getRecord(deviceId))?.is_bt_connected || !(isNew || isGivenUp)) return;
  yield* put(actions.disconnect({ deviceId, peripheralId: peripheral.id, removeBond: isNew }));
}

/**
 * Each peripheral is connected once at a time. A caller that asks for it meanwhile gets the outcome of the attempt that is
 * under way, as outcomes say whose they are. Callers that ask while the connected appliance is set up have missed it.
 */
export function* connectSaga() {
  const underWay = new Set<string>();
  yield* takeEvery(actions.connect, function* ({ payload }) {
    const { id, advertisingData } = payload.peripheral;
    const deviceId = advertisingData?.device_id ?? '';
    if (underWay.has(id)) {
      const record = yield* getRecord(deviceId);
      if (record?.is_bt_connected) yield* put(withMeta(actions.connectSuccess(record), { deviceId }));
      return;
    }
    underWay.add(id);
    let next: ConnectRequest | undefined;
    try {
      const attempt = yield* race({ next: connect(payload), isGivenUp: waitUntilGivenUp(payload) });
      next = attempt.next;
      if (attempt.isGivenUp) {
        yield* put(withMeta(actions.connectFailed(Errors.RequestCanceled().promiseError), { deviceId }));
      }
      if (!next) yield* dropUnfinished(payload, attempt.isGivenUp);
    } finally {
      underWay.delete(id);
    }
    if (next) yield* put(actions.connect(next));
  });
}
