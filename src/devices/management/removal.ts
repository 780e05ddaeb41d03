import { put, select } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { DAY_MS } from '@/base/time/days';
import { clearAllProcessesByDeviceId } from '@/devices/cooks/tracking/lifecycle';
import { isCookingForThisPhone } from '@/devices/cooks/tracking/resolveCookOutcome';
import { showCookOutcome } from '@/devices/cooks/tracking/showCookOutcome';
import { reconnectPubSubClient } from '@/devices/iot/connection';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceRegisteredListSelector, deviceRoleSelector } from '@/state/device/selectors';
import { CookOutcome } from '@/state/process/cookOutcome';
import { wifiActionCreators } from '@/state/wifi/actions';

interface Removal {
  deviceId: string;
  /** Whether to renew the connection to the cloud, so that it no longer includes the appliance. */
  shouldReconnectIot?: boolean;
}

/**
 * Removes an appliance from this phone: its cloud subscriptions, record and cooks, and its Bluetooth connection with
 * the pairing.
 */
export function* processDeviceRemoval({ deviceId, shouldReconnectIot = false }: Removal) {
  try {
    yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
    const probes = yield* select(deviceRegisteredListSelector, { deviceId });
    const isShared = sharedDeviceRoles.includes(yield* select(deviceRoleSelector, { deviceId }));
    const isStillCooking = isShared && (yield* select(isCookingForThisPhone, deviceId));
    yield* put(deviceActionCreators.deleteDevice(deviceId));
    // Remove the appliance's cooks, because nothing will report their end.
    yield* clearAllProcessesByDeviceId(deviceId, probes);
    const newsUntil = Date.now() + DAY_MS;
    if (isStillCooking)
      yield* showCookOutcome({ outcome: CookOutcome.AccessOver, startedFrom: 'manual', deviceId, newsUntil });
    yield* put(bluetoothActionCreators.disconnect({ deviceId, removeBond: true }));
    if (shouldReconnectIot) yield* reconnectPubSubClient();
  } catch (error) {
    workerLog.error('processDeviceRemoval saga error: ', error);
    throw error;
  }
}
