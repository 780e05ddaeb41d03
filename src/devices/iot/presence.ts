import { put, select } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DeviceApi } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { getConnectionState } from './connectionEvents';

/** Asks the cloud which appliances it can reach. */
export function* checkAllDevicesStatus() {
  try {
    const user = yield* select(userSelector);
    const ids = Object.keys(yield* select(uniqueDevicesSelector));
    if (checkEmptyUser(user) || ids.length === 0) {
      // Who pulled to refresh sees a spinner until then.
      yield* put(wifiActionCreators.checkAllDevicesStatusSuccess());
      return;
    }
    const presences = yield* fetchApi({
      service: DeviceApi,
      prismaService: 'devices',
      functionName: 'iotThingSearchIndex',
      functionParams: [ids.join(',')],
      serviceParams: { accessToken: user.token },
    });
    const pubsubDisconnected = getConnectionState() !== 'Connected';
    const { excludedDeviceIds } = yield* select(exclusionStateSelector);
    for (const { device_id: deviceId = '', connected } of presences) {
      if (excludedDeviceIds.includes(deviceId)) continue;
      const device = { is_wifi_connected: connected ? 1 : 0 };
      yield* put(deviceActionCreators.updateDevice({ deviceId, device }));
      yield* put(deviceActionCreators.checkWifiConnection({ deviceId, connected, pubsubDisconnected }));
    }
    yield* put(wifiActionCreators.checkAllDevicesStatusSuccess());
  } catch (error) {
    workerLog.error('checkAllDevicesStatus error:', error);
    yield* put(deviceActionCreators.retrieveAllDeviceState());
    yield* put(wifiActionCreators.checkAllDevicesStatusFailed(getPromiseError(error)));
  }
}
