import { call, delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { exponentialBackoff } from '@/base/exponentialBackoff';
import { workerLog } from '@/base/log';
import { ANDROID_DISCONNECT_STATUS_CODE, shouldSkipReconnect } from '@/devices/protocol/linkRules';
import { takeOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { reconnectDeviceIdsSelector } from '@/state/bluetooth/selectors';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { hasProcessSelector } from '@/state/process/selectors';
import { forgetServices } from './operations';
import { getPeripheralId, getUpdatePayload } from './requestTarget';
import { resumeScanning, shouldSkipScan } from './scanGate';

const MAX_ATTEMPTS = 20;
/**
 * Pause between attempts to reconnect a hub with a cook, once the first attempts at short intervals have failed. These
 * attempts never end, because the hub may come back within reach and have an alert.
 */
const REST_MS = 5 * 60_000;
const CONNECT_LIMIT_MS = 10_000;
const SCAN_STOP_PAUSE_MS = 500;

interface Reconnection {
  deviceId: string;
  isManualReconnect?: boolean;
}

const isHub = ({ device }: DeviceRecord) => thermometerTypes.includes(device?.model_number ?? '');
const needsReconnection = (device: DeviceRecord) =>
  isHub(device) && Boolean(device.should_bt_reconnect) && !device.is_bt_connected;

function* listDisconnectedHubs({ isOnlyForCooks = false } = {}): SagaGenerator<string[]> {
  const devices = yield* select(uniqueDevicesSelector);
  const disconnectedIds = Object.keys(devices).filter((deviceId) =>
    needsReconnection(devices[deviceId] ?? {}),
  );
  return isOnlyForCooks
    ? yield* select((state) => disconnectedIds.filter((deviceId) => hasProcessSelector(state, { deviceId })))
    : disconnectedIds;
}

export function* hasReconnectDevice(): SagaGenerator<boolean> {
  return (yield* listDisconnectedHubs()).length > 0;
}

/** Searches for an appliance that has never been connected to this phone. */
function* search(deviceId: string): SagaGenerator<DiscoveredPeripheral | undefined> {
  yield* put(actions.scanForDevice({ deviceId }));
  const outcome = yield* takeOutcome(actions.scanForDeviceSuccess, actions.scanForDeviceFailed, { deviceId });
  return outcome.succeeded ? outcome.payload.peripheral : undefined;
}

/** Tries once to reconnect an appliance. */
export function* reconnect({ deviceId, isManualReconnect = false }: Reconnection): SagaGenerator<void> {
  yield* put(actions.startReconnectId(deviceId));
  const device = yield* select(deviceSelector, { deviceId });
  const shouldReconnect = isManualReconnect || device?.should_bt_reconnect;
  if (!device || device.is_bt_connected || !shouldReconnect) {
    // End the reconnection. Otherwise the app would ignore the appliance's next disconnection.
    yield* put(actions.stopReconnectId(deviceId));
    return;
  }
  const id = yield* getPeripheralId(deviceId);
  const peripheral = id ? { id, advertisingData: { device_id: deviceId } } : yield* search(deviceId);
  if (!peripheral) return;

  yield* put(actions.reconnectAndSetup({ peripheral, isManualReconnect }));
  const outcome = yield* takeOutcome(actions.reconnectAndSetupSuccess, actions.reconnectAndSetupFailed, {
    deviceId,
  });
  if (!outcome.succeeded) {
    workerLog.warn(`${deviceId} is not reconnected:`, outcome.payload);
    return;
  }
  yield* put(actions.stopReconnectId(deviceId));
  if (!(yield* hasReconnectDevice())) yield* put(actions.stopReconnect());
}

export function* manualReconnect({ payload: { deviceId } }: ReturnType<typeof actions.manualReconnect>) {
  yield* reconnect({ deviceId, isManualReconnect: true });
}

/** Connects an appliance again. Callers wait for the action with the outcome. */
export function* reconnectAndSetup({
  payload,
}: ReturnType<typeof actions.reconnectAndSetup>): SagaGenerator<void> {
  const deviceId = payload.peripheral.advertisingData?.device_id ?? '';
  const appliance = { deviceId };
  let failure: PromiseError | undefined;
  try {
    // Only stop a scan for probes, which starts again by itself. A search for a new appliance wouldn't.
    const mayStop = yield* select(({ Bluetooth }) => Bluetooth.isScanProbe && !Bluetooth.isScanDevice);
    if (mayStop) {
      yield* put(actions.stopScan());
      yield* delay(SCAN_STOP_PAUSE_MS);
    }
    yield* put(actions.connect({ ...payload, isReconnect: true }));
    const { outcome } = yield* race({
      outcome: takeOutcome(actions.connectSuccess, actions.connectFailed, appliance),
      timeout: delay(CONNECT_LIMIT_MS),
    });
    if (!outcome) failure = Errors.RequestTimedOut().promiseError;
    else if (!outcome.succeeded) failure = outcome.payload;
  } catch (error) {
    failure = getPromiseError(error);
  }
  if (!failure) {
    yield* put(withMeta(actions.reconnectAndSetupSuccess(true), appliance));
    return;
  }
  yield* put(withMeta(actions.reconnectAndSetupFailed(failure), appliance));
  yield* resumeScanning();
}

/**
 * Retries at growing intervals. After the last attempt, continues only while there are disconnected hubs with a cook.
 */
function* retryWithBackoff<Param>(callFunction: (param: Param) => SagaGenerator<void>, functionParam: Param) {
  yield* call(exponentialBackoff<Param>, { callFunction, functionParam, retryNumber: MAX_ATTEMPTS });
  while ((yield* listDisconnectedHubs({ isOnlyForCooks: true })).length > 0) {
    yield* delay(REST_MS);
    yield* call(exponentialBackoff<Param>, { callFunction, functionParam, retryNumber: 1 });
  }
}

/**
 * Waits until the appliance's reconnection has ended, and one tick longer: the reconnection may still dispatch
 * `stopReconnect`.
 */
function* waitUntilDone(deviceId: string) {
  yield* takePayload(actions.stopReconnectId, (id) => id === deviceId);
  yield* delay(0);
  return true;
}

/** Updates the state after a disconnection, and reconnects the appliance if necessary. */
export function* handleDisconnectPeripheral({
  payload: event,
}: ReturnType<typeof actions.handleDisconnectPeripheral>): SagaGenerator<void> {
  const { status } = event;
  forgetServices(event.peripheral);
  const { deviceId = '' } = yield* getUpdatePayload(event);
  const device: DeviceRecord = {
    is_bt_connected: 0,
    ...(status === ANDROID_DISCONNECT_STATUS_CODE.ISSUE_WITH_BOND && {
      should_bt_reconnect: false,
      should_bt_reconnect_from_disconnect: false,
    }),
  };
  yield* put(actions.updateDevice({ deviceId, device }));
  yield* put(deviceActionCreators.updateDevice({ deviceId, device }));

  if (shouldSkipReconnect(status) || checkEmptyUser(yield* select(userSelector))) return;
  const record = yield* select(deviceSelector, { deviceId });
  if (!record || !isHub(record) || !record.should_bt_reconnect_from_disconnect) return;
  if (yield* shouldSkipScan({ isForCook: yield* select(hasProcessSelector, { deviceId }) })) return;
  if ((yield* select(reconnectDeviceIdsSelector)).includes(deviceId)) return;
  const { done, stop } = yield* race({
    tries: call(retryWithBackoff<Reconnection>, reconnect, { deviceId }),
    done: call(waitUntilDone, deviceId),
    stop: take(actions.stopReconnect),
  });
  if (!done && !stop) yield* put(actions.stopReconnectId(deviceId));
}

export function* reconnectAllDevices(options: { isOnlyForCooks: boolean }): SagaGenerator<void> {
  const deviceIds = yield* listDisconnectedHubs(options);
  if (deviceIds.length === 0) yield* put(actions.stopReconnect());
  for (const deviceId of deviceIds) yield* reconnect({ deviceId });
}

export function* reconnectBtForAll({
  payload,
}: ReturnType<typeof actions.reconnectBtForAll>): SagaGenerator<void> {
  yield* put(actions.stopReconnect());
  const isOnlyForCooks = payload?.isOnlyForCooks || (yield* shouldSkipScan());
  if (isOnlyForCooks && (yield* shouldSkipScan({ isForCook: true }))) return;
  // Resume the scan for probes if the visible screen needs it. Bluetooth may have been switched on or permitted only
  // now.
  if (!isOnlyForCooks) yield* resumeScanning();
  yield* race({
    tries: call(retryWithBackoff, reconnectAllDevices, { isOnlyForCooks }),
    stop: take(actions.stopReconnect),
  });
}
