import { put, select } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { DAY_MS } from '@/base/time/days';
import { cooksForUs } from '@/devices/cooks/tracking/judgeEnd';
import { clearAllProcessesByDeviceId } from '@/devices/cooks/tracking/lifecycle';
import { tellFate } from '@/devices/cooks/tracking/tellFate';
import { reconnectPubSubClient } from '@/devices/iot/connection';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceRegisteredListSelector, deviceRoleSelector } from '@/state/device/selectors';
import { CookFate } from '@/state/process/fate';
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
    const isShared = sharedDeviceRoles.includes(yield* select(deviceRoleSelector, { deviceId }));
    const cooksOn = isShared && (yield* select(cooksForUs, deviceId));
    yield* put(deviceActionCreators.deleteDevice(deviceId));
    // Nothing would tell any more that they have ended.
    yield* clearAllProcessesByDeviceId(deviceId, probes);
    const newsUntil = Date.now() + DAY_MS;
    if (cooksOn) yield* tellFate({ fate: CookFate.AccessOver, way: 'byHand', deviceId, newsUntil });
    yield* put(bluetoothActionCreators.disconnect({ deviceId, removeBond: true }));
    if (shouldReconnectIot) yield* reconnectPubSubClient();
  } catch (error) {
    workerLog.error('processDeviceRemoval saga error: ', error);
    throw error;
  }
}
