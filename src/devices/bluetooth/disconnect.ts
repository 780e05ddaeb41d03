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
import { askCentral, forgetServices } from './operations';
import { getPeripheralId, updateBoth } from './requestTarget';

const CENTRAL_LIMIT_MS = 5000;

/** Does it if it can be done: an appliance out of reach is disconnected all the same. */
function* attempt(what: string, operation: () => Promise<void>) {
  try {
    yield* askCentral(operation, CENTRAL_LIMIT_MS);
  } catch (error) {
    workerLog.warn(`${what} failed:`, error);
  }
}

/** Whether the link is up follows from what the phone then reports. */
export function* disconnect({ payload }: ReturnType<typeof actions.disconnect>): SagaGenerator<void> {
  const { deviceId = '', shouldBtReconnectFromDisconnect, removeBond } = payload;
  const own = { deviceId };
  let peripheralId = payload.peripheralId ?? '';
  const getQueue = () => ({ peripheralId: peripheralId || deviceId });
  try {
    if (deviceId) {
      // Before its first connection only the caller knows it.
      peripheralId = (yield* getPeripheralId(deviceId)) || peripheralId;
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
    yield* put(actions.stopWatchBleRequests(getQueue()));
    if (hasPeripheral) yield* attempt('Disconnecting', () => bluetooth.disconnect(peripheralId));
    forgetServices(peripheralId);
    yield* put(withMeta(actions.disconnectSuccess(), own));
  } catch (error) {
    workerLog.error('Bluetooth disconnect error:', error);
    const { message } = getPromiseError(error);
    yield* put(withMeta(actions.disconnectFailed(Errors.DisconnectFailed({ message }).promiseError), own));
  } finally {
    yield* put(actions.startWatchBleRequests(getQueue()));
  }
}

export function* disconnectAndTurnOffReconnect({
  payload: { deviceId },
}: ReturnType<typeof actions.disconnectAndTurnOffReconnect>): SagaGenerator<void> {
  yield* updateBoth(deviceId, { should_bt_reconnect: false });
  yield* put(actions.disconnect({ deviceId, shouldBtReconnectFromDisconnect: false }));
}

export function* disconnectAll({
  payload: { shouldBtReconnectFromDisconnect },
}: ReturnType<typeof actions.disconnectAll>): SagaGenerator<void> {
  try {
    // One that is being set up isn't on the account yet.
    const appliances = {
      ...(yield* select(btUniqueDeviceSelector)),
      ...(yield* select(uniqueDevicesSelector)),
    };
    for (const deviceId of Object.keys(appliances)) {
      yield* put(actions.disconnect({ deviceId, shouldBtReconnectFromDisconnect }));
      yield* updateBoth(deviceId, { is_bt_connected: 0 });
    }
    yield* put(actions.disconnectAllSuccess());
  } catch (error) {
    workerLog.error('Bluetooth disconnectAll error:', error);
    const { message } = getPromiseError(error);
    yield* put(actions.disconnectAllFailed(Errors.DisconnectFailed({ message }).promiseError));
  }
}
