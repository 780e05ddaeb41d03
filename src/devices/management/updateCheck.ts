import { delay, put, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { compareVersions } from '@/base/versions';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { isConnected } from '@/state/device/reachability';
import { deviceDeviceSelector, deviceSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { isUnattended } from './otaSession';

/** The appliances have to be found first. */
const SETTLE_MS = 5000;

/** Asks the devices service whether there is a newer firmware for an appliance. */
export function* checkForUpdate({ payload: { deviceId } }: ReturnType<typeof actions.checkForUpdate>) {
  function* store(has_new_update: boolean, manifest: DeviceRecord['manifest']) {
    yield* put(actions.updateDevice({ deviceId, device: { system: { has_new_update }, manifest } }));
  }
  try {
    const device = (yield* select(deviceDeviceSelector, { deviceId })) ?? {};
    const { model_number, manifest_version, generation, hw_version, esp_rev, msp_rev } = device;
    const check = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'checkForUpdate',
      functionParams: [model_number, manifest_version, generation, hw_version, esp_rev, msp_rev],
    });
    const { level, version, description } = check.manifest ?? {};
    yield* store(Boolean(check.has_new_update), check.has_new_update ? { level, version, description } : {});
    yield* put(withMeta(actions.checkForUpdateSuccess(check), { deviceId }));
  } catch (error) {
    workerLog.error('checkForUpdate saga error: ', error);
    // An offer that is known still holds, unless the appliance has followed it meanwhile.
    const { device, manifest } = (yield* select(deviceSelector, { deviceId })) ?? {};
    if (compareVersions(manifest?.version, device?.manifest_version) <= 0) yield* store(false, {});
    yield* put(withMeta(actions.checkForUpdateFailed(getPromiseError(error)), { deviceId }));
  }
}

/** An oven's screen looks it up when it opens. */
const isChecked = (device: DeviceRecord): boolean =>
  [...smartCookerTypes, ...thermometerTypes].includes(device.device?.model_number ?? '') &&
  isConnected(device);

export function* checkForUpdateForAll() {
  yield* delay(SETTLE_MS);
  for (const [deviceId, device] of Object.entries(yield* select(uniqueDevicesSelector))) {
    if (isChecked(device)) yield* put(actions.checkForUpdate({ deviceId }));
    // An update may have ended while the app was away.
    if (isUnattended(device)) yield* put(actions.getOtaStatus(deviceId));
  }
}
