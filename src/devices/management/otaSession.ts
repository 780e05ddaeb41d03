import { put, select } from 'typed-redux-saga';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceRecord, OtaSession } from '@/state/device/types';

/** The devices service's record of an appliance's latest update. */
export const readSession = (deviceId: string) =>
  fetchApi({ ...DEVICES_SERVICE, functionName: 'getOtaStatus', functionParams: [deviceId] });

/** An update whose end no request of this app waits for: the app was closed meanwhile, or another phone began it. */
export const isUnattended = ({ ota_session, otaState }: DeviceRecord = {}): boolean =>
  ota_session?.ota_status === OtaStatus.LOADING && !otaState?.loading;

/** As an update looks that is about to begin. */
export function* resetOta({ payload: { deviceId } }: ReturnType<typeof actions.otaReset>) {
  const ota_session = { ota_status: OtaStatus.LOADING, progress_percent: 0 };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session, is_rebooting: false } }));
}

/** What the service lacks it has none of; left out, the earlier update's times would stay. */
export const keepSession = (
  deviceId: string,
  { started_at = null, ended_at = null, ota_status, is_new }: OtaSession,
) =>
  put(
    actions.updateDevice({ deviceId, device: { ota_session: { started_at, ended_at, ota_status, is_new } } }),
  );

export function* getOtaStatus({ payload: deviceId }: ReturnType<typeof actions.getOtaStatus>) {
  if (!deviceId) return;
  try {
    yield* keepSession(deviceId, yield* readSession(deviceId));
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
