/*
 * Ends Bluetooth links to appliances and reports the outcome. The single-appliance saga settles
 * which peripheral is meant, stores the reconnect choice, optionally removes the bond, stops the
 * request watcher, ends the link and starts the watcher again. The other two sagas don't talk to
 * the phone themselves: they change the records and put `actions.disconnect` for each appliance
 * concerned. Failed phone operations are only logged, so an appliance out of reach still ends in
 * success.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { bluetooth } from '@/platform/bluetooth';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { forgetServices, runBluetoothOperation } from './operations';
import { getPeripheralId, updateBothRecords } from './requestTarget';

/**
 * Passed to each phone operation separately, so removing a bond and then disconnecting don't share
 * one limit.
 */
const CENTRAL_LIMIT_MS = 5000;

/**
 * Runs an operation, and only logs an error if it fails: an appliance that is out of reach counts as disconnected, too.
 */
function* attempt(operationName: string, operation: () => Promise<void>) {
  // Because the error stops here, a failed bond removal doesn't keep the link open, and a failed
  // disconnection still leads to `disconnectSuccess`.
  try {
    yield* runBluetoothOperation(operation, CENTRAL_LIMIT_MS);
  } catch (error) {
    workerLog.warn(`${operationName} failed:`, error);
  }
}

/** Disconnects an appliance. The record changes to "not connected" when the phone reports the disconnection. */
export function* disconnect({ payload }: ReturnType<typeof actions.disconnect>): SagaGenerator<void> {
  const { deviceId = '', shouldBtReconnectFromDisconnect, removeBond } = payload;
  const appliance = { deviceId };
  let peripheralId = payload.peripheralId ?? '';
  // A function, because `peripheralId` may still change below. Without a peripheral the device ID
  // serves as the key: '' and 'A1' give 'A1'.
  const getQueue = () => ({ peripheralId: peripheralId || deviceId });
  try {
    if (deviceId) {
      // Use the caller's ID for the peripheral if the app doesn't know one. This is the case before the first
      // connection.
      peripheralId = (yield* getPeripheralId(deviceId)) || peripheralId;
      // Stored before the link ends, so the choice is already there when the phone reports the
      // disconnection. Without `removeBond`, `should_bt_reconnect` is left out of the update.
      const device: DeviceRecord = {
        should_bt_reconnect_from_disconnect: shouldBtReconnectFromDisconnect,
        ...(removeBond && { should_bt_reconnect: false }),
      };
      yield* put(deviceActionCreators.updateDevice({ deviceId, device }));
    }
    const hasPeripheral = peripheralId !== '';
    if (hasPeripheral && removeBond) {
      yield* attempt('Removing a bond', () => bluetooth.removeBond(peripheralId));
    }
    // Must come after the peripheral's ID is settled, so that the start in `finally` uses the same
    // key as this stop.
    yield* put(actions.stopWatchBleRequests(getQueue()));
    if (hasPeripheral) yield* attempt('Disconnecting', () => bluetooth.disconnect(peripheralId));
    forgetServices(peripheralId);
    yield* put(withMeta(actions.disconnectSuccess(), appliance));
  } catch (error) {
    workerLog.error('Bluetooth disconnect error:', error);
    const { message } = getPromiseError(error);
    yield* put(
      withMeta(actions.disconnectFailed(Errors.DisconnectFailed({ message }).promiseError), appliance),
    );
  } finally {
    // Runs after success, failure and cancellation alike, so the watcher isn't left stopped.
    yield* put(actions.startWatchBleRequests(getQueue()));
  }
}

export function* disconnectAndTurnOffReconnect({
  payload: { deviceId },
}: ReturnType<typeof actions.disconnectAndTurnOffReconnect>): SagaGenerator<void> {
  // Set here because the request below has no `removeBond`, and `disconnect` then leaves this
  // field alone. The bond is kept.
  yield* updateBothRecords(deviceId, { should_bt_reconnect: false });
  yield* put(actions.disconnect({ deviceId, shouldBtReconnectFromDisconnect: false }));
}

export function* disconnectAll({
  payload: { shouldBtReconnectFromDisconnect },
}: ReturnType<typeof actions.disconnectAll>): SagaGenerator<void> {
  try {
    // Also disconnect appliances that are being set up, and aren't on the account yet.
    const appliances = {
      ...(yield* select(btUniqueDeviceSelector)),
      ...(yield* select(uniqueDevicesSelector)),
    };
    // The merged object has one key per device ID, so an appliance found in both selectors is
    // disconnected once.
    for (const deviceId of Object.keys(appliances)) {
      yield* put(actions.disconnect({ deviceId, shouldBtReconnectFromDisconnect }));
      // Marks the appliance as not connected at once, without waiting for the phone's report.
      yield* updateBothRecords(deviceId, { is_bt_connected: 0 });
    }
    // Means that the disconnections were requested. Their own outcomes aren't awaited, and follow
    // separately for each appliance.
    yield* put(actions.disconnectAllSuccess());
  } catch (error) {
    workerLog.error('Bluetooth disconnectAll error:', error);
    const { message } = getPromiseError(error);
    yield* put(actions.disconnectAllFailed(Errors.DisconnectFailed({ message }).promiseError));
  }
}
