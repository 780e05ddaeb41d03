import { put, select } from 'typed-redux-saga';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord, OtaSession } from '@/state/device/types';

export const fetchOtaSession = (deviceId: string) =>
  fetchApi({ ...DEVICES_SERVICE, functionName: 'getOtaStatus', functionParams: [deviceId] });

/**
 * Whether an update is running that no request of this app waits for. Either the app was restarted, or another phone
 * has started the update.
 */
export const isUpdateUntracked = ({ ota_session, otaState }: DeviceRecord = {}): boolean =>
  ota_session?.ota_status === OtaStatus.LOADING && !otaState?.loading;

/** Marks an update as running just before it starts, with a progress of 0. */
export function* markFirmwareUpdateRunning({ payload: { deviceId } }: ReturnType<typeof actions.otaReset>) {
  const ota_session = { ota_status: OtaStatus.LOADING, progress_percent: 0 };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session, is_rebooting: false } }));
}

/** Stores the record of an update. Missing times become null, so that those of the previous update don't stay. */
export const storeOtaSession = (
  deviceId: string,
  { started_at = null, ended_at = null, ota_status, is_new }: OtaSession,
) =>
  put(
    actions.updateDevice({ deviceId, device: { ota_session: { started_at, ended_at, ota_status, is_new } } }),
  );

export function* getOtaStatus({ payload: deviceId }: ReturnType<typeof actions.getOtaStatus>) {
  if (!deviceId) return;
  try {
    yield* storeOtaSession(deviceId, yield* fetchOtaSession(deviceId));
  } catch (error) {
    workerLog.error('getOtaStatus saga error: ', error);
  }
}

export function* updateOtaStatus({ payload: { deviceId, ota } }: ReturnType<typeof actions.updateOtaStatus>) {
  try {
    yield* fetchApi({ ...DEVICES_SERVICE, functionName: 'patchOtaStatus', functionParams: [deviceId, ota] });
  } catch (error) {
    workerLog.error('updateOtaStatus saga error: ', error);
  }
}

export function* checkOtaStatusForAll() {
  for (const deviceId of Object.keys(yield* select(uniqueDevicesSelector))) {
    yield* put(actions.getOtaStatus(deviceId));
  }
}
