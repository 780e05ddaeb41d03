import { put, select } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { clearAllProcessesByDeviceId } from '@/devices/cooks/tracking/lifecycle';
import { reconnectPubSubClient } from '@/devices/iot/connection';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceRegisteredListSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';

interface Removal {
  deviceId: string;
  /** Makes the link to the cloud anew, without the appliance. */
  shouldReconnectIot?: boolean;
}

/** Forgets an appliance on this phone: its cloud topics, record and cooks, and its Bluetooth link with the pairing. */
export function* processDeviceRemoval({ deviceId, shouldReconnectIot = false }: Removal) {
  try {
    yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
    const probes = yield* select(deviceRegisteredListSelector, { deviceId });
    yield* put(deviceActionCreators.deleteDevice(deviceId));
    // Nothing would tell any more that they have ended.
    yield* clearAllProcessesByDeviceId(deviceId, probes);
    yield* put(bluetoothActionCreators.disconnect({ deviceId, removeBond: true }));
    if (shouldReconnectIot) yield* reconnectPubSubClient();
  } catch (error) {
    workerLog.error('processDeviceRemoval saga error: ', error);
    throw error;
  }
}
