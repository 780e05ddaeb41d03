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
import { isUpdateUntracked } from './otaSession';

/** Delay before the check, in ms. The appliances have to connect first. */
const CONNECT_DELAY_MS = 5000;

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
    // If the check has failed, keep offering a known update, unless the appliance has installed it meanwhile.
    const { device, manifest } = (yield* select(deviceSelector, { deviceId })) ?? {};
    if (compareVersions(manifest?.version, device?.manifest_version) <= 0) yield* store(false, {});
    yield* put(withMeta(actions.checkForUpdateFailed(getPromiseError(error)), { deviceId }));
  }
}

/** Whether to check for updates after the start. Not for ovens, because their page checks when it opens. */
const isChecked = (device: DeviceRecord): boolean =>
  [...smartCookerTypes, ...thermometerTypes].includes(device.device?.model_number ?? '') &&
  isConnected(device);

export function* checkForUpdateForAll() {
  yield* delay(CONNECT_DELAY_MS);
  for (const [deviceId, device] of Object.entries(yield* select(uniqueDevicesSelector))) {
    if (isChecked(device)) yield* put(actions.checkForUpdate({ deviceId }));
    // Ask for the status of an update that may have ended while the app was closed.
    if (isUpdateUntracked(device)) yield* put(actions.getOtaStatus(deviceId));
  }
}
