import { call, put, select } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { getConnectionState } from './connectionEvents';
import { getPingResult } from './ping';

/** Asks the cloud which appliances are online. */
export function* checkAllDevicesStatus() {
  try {
    const user = yield* select(userSelector);
    const ids = Object.keys(yield* select(uniqueDevicesSelector));
    if (checkEmptyUser(user) || ids.length === 0) {
      // Report success even if there is nothing to check, because that ends the spinner of pull-to-refresh.
      yield* put(wifiActionCreators.checkAllDevicesStatusSuccess());
      return;
    }
    const presences = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'iotThingSearchIndex',
      functionParams: [ids.join(',')],
    });
    const { excludedDeviceIds } = yield* select(exclusionStateSelector);
    const present = presences.filter(({ device_id = '' }) => !excludedDeviceIds.includes(device_id));
    for (const { device_id: deviceId = '', connected } of present) {
      const device = { is_wifi_connected: connected ? 1 : 0 };
      yield* put(deviceActionCreators.updateDevice({ deviceId, device }));
    }

    yield* put(wifiActionCreators.setWifiState({ isPresenceAwaited: false }));

    const isLinked = getConnectionState() === 'Connected' && (yield* call(getPingResult));
    for (const { device_id: deviceId = '', connected } of present) {
      const check = { deviceId, connected, pubsubDisconnected: !isLinked };
      yield* put(deviceActionCreators.checkWifiConnection(check));
    }
    yield* put(wifiActionCreators.checkAllDevicesStatusSuccess());
  } catch (error) {
    workerLog.error('checkAllDevicesStatus error:', error);
    yield* put(wifiActionCreators.setWifiState({ isPresenceAwaited: false }));
    yield* put(deviceActionCreators.retrieveAllDeviceState());
    yield* put(wifiActionCreators.checkAllDevicesStatusFailed(getPromiseError(error)));
  }
}
