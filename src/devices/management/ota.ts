import type { Task } from 'redux-saga';
import {
  call,
  cancel,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  takeEvery,
} from 'typed-redux-saga';
import { FIRMWARE_UPDATE_TIMEOUT, OTA_STATUS, OtaStatus } from '@/base/catalogue/statusCodes';
import { APP_ERROR_MESSAGES, Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { logEvent } from '@/platform/analytics';
import { concerning } from '@/state/access/concerning';
import { takeOutcome, takePayload } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { isUpdating } from '@/state/device/otaStatus';
import { deviceSelector, isWifiConnectedSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import type { FirmwareManifest, OtaSession } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { getOtaAnalyticsParams, otaUpdate, type Start } from './firmwareUpdate';
import { getOtaError } from './otaError';
import { isUnattended, readSession } from './otaSession';

type Request = ReturnType<typeof actions.ota>['payload'];

/** Failures before the appliance has begun say which step it was, and when, as there is no session that could. */
class FailedBefore extends Error {
  readonly failure: PromiseError & { ota: OtaSession };
  constructor(failure: PromiseError, ota_status: OtaStatus) {
    super(failure.message);
    this.failure = { ...failure, ota: { ota_status, started_at: new Date().toISOString() } };
  }
}

function* checkLinks(deviceId: string) {
  const fail = (message: string, key: string) => {
    const { promiseError } = Errors.RequestFailed({ message, translationKey: `errors:device.${key}` });
    return new FailedBefore(promiseError, OtaStatus.CLIENT_STATUS_FAILED);
  };
  if ((yield* select(clientStatusSelector)) !== ClientStatus.CONNECTED) {
    throw fail(APP_ERROR_MESSAGES.CLOUD_CONNECTION_FAILED, 'cloudConnectionFailed');
  }
  if (!(yield* select(isWifiConnectedSelector, { deviceId }))) {
    throw fail(APP_ERROR_MESSAGES.WIFI_CONNECTION_FAILED, 'wifiConnectionFailed');
  }
}

function* lookForUpdate(deviceId: string) {
  yield* put(actions.checkForUpdate({ deviceId }));
  return yield* takeOutcome(actions.checkForUpdateSuccess, actions.checkForUpdateFailed, { deviceId });
}

/** Nothing when the appliance has the newest firmware. */
function* findManifest(deviceId: string): SagaGenerator<FirmwareManifest | undefined> {
  const check = yield* lookForUpdate(deviceId);
  if (!check.succeeded) throw new FailedBefore(check.payload, OtaStatus.CHECK_FOR_UPDATE_FAILED);
  return check.payload.has_new_update ? check.payload.manifest : undefined;
}

/** Waits without end until an appliance says how its update has ended. That it restarts or drops out says nothing. */
export function* waitForOtaStatus(deviceId: string): SagaGenerator<number> {
  const { device } = yield* takePayload(
    wifiActionCreators.notify,
    (report) => report.deviceId === deviceId && typeof report.device?.ota_status === 'number',
  );
  return device?.ota_status as number;
}

const timeOf = (date: OtaSession['started_at']) => new Date(date ?? 0).getTime();

/** What the devices service has heard of the update that began then. */
function* hasSucceeded(deviceId: string, startedAt: OtaSession['started_at']): SagaGenerator<boolean> {
  try {
    const session = yield* readSession(deviceId);
    return session.ota_status === OtaStatus.SUCCESS && timeOf(session.started_at) >= timeOf(startedAt);
  } catch (error) {
    workerLog.error('The update of an appliance has no known end: ', error);
    return false;
  }
}

/** How an update has ended; nothing when that is known already, or nobody's matter any more. */
type End = { error?: PromiseError } | undefined;

function* install(deviceId: string, manifestToUse: FirmwareManifest): SagaGenerator<End> {
  let start: Start = {};
  const begunAt = new Date().toISOString();
  const { status } = yield* race({
    // From the start, as an appliance may end before the sending is over.
    status: waitForOtaStatus(deviceId),
    timeout: call(function* () {
      start = yield* otaUpdate({ deviceId, manifestToUse });
      yield* delay(FIRMWARE_UPDATE_TIMEOUT);
    }),
  });
  if (status !== undefined) {
    yield* put(actions.updateDevice({ deviceId, device: { ota_session: { ota_status: status } } }));
    return { error: status === OTA_STATUS.OK ? undefined : getOtaError(status) };
  }
  if (start.isRefused || !(yield* select(deviceSelector, { deviceId }))) return undefined;
  if (yield* hasSucceeded(deviceId, start.startedAt ?? begunAt)) return {};
  const ota = { ota_status: OtaStatus.TIMEOUT_FAILED };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session: ota } }));
  yield* put(actions.updateOtaStatus({ deviceId, ota }));
  return { error: Errors.RequestTimedOut({ message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT }).promiseError };
}

/** The appliance tells its new version only when it has restarted, and would be offered the same firmware until then. */
function* refresh(deviceId: string, { version }: FirmwareManifest) {
  if (version) {
    yield* put(actions.updateDevice({ deviceId, device: { device: { manifest_version: version } } }));
  }
  yield* lookForUpdate(deviceId);
}

function* update({ deviceId, manifest: given }: Request) {
  const parameters = {
    ...(yield* getOtaAnalyticsParams({ deviceId })),
    targeted_version: given?.version ?? '',
  };
  function* fail(error: PromiseError) {
    yield* put(actions.otaFailed({ deviceId, error }));
    logEvent('device.ota.update_failed', { ...parameters, error: error.message });
  }
  try {
    yield* checkLinks(deviceId);
    const manifest = given ?? (yield* findManifest(deviceId));
    if (manifest) {
      parameters.targeted_version = manifest.version ?? '';
      logEvent('device.ota.update_started', parameters);
      const end = yield* install(deviceId, manifest);
      if (!end) return;
      if (end.error) return yield* fail(end.error);
      yield* refresh(deviceId, manifest);
      logEvent('device.ota.update_success', parameters);
    }
    yield* put(actions.otaSuccess({ deviceId, data: true }));
  } catch (error) {
    workerLog.error('ota saga error: ', error);
    yield* fail(error instanceof FailedBefore ? error.failure : getPromiseError(error));
  }
}

function* endUnattended({ payload: { deviceId, device } }: ReturnType<typeof wifiActionCreators.notify>) {
  const ota_session = { ota_status: device?.ota_status as number };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session } }));
}

/** What an appliance said while the link to the cloud was down, it says only to the devices service. */
function* askForMissedEnds({ payload }: ReturnType<typeof wifiActionCreators.setWifiState>) {
  if (payload.clientStatus !== ClientStatus.CONNECTED) return;
  for (const [deviceId, { ota_session }] of Object.entries(yield* select(uniqueDevicesSelector))) {
    if (ota_session?.ota_status === OtaStatus.LOADING) yield* put(actions.getOtaStatus(deviceId));
  }
}

/** The phone that begins an update tells the devices service of it a moment later. */
const ASK_AGAIN_MS = 10_000;

/** Of an update that another phone has begun, an appliance tells only how far it is. */
function* askForOthersUpdates() {
  const askedAt = new Map<string, number>();
  const isOthers = concerning(wifiActionCreators.notify.match, (state, { deviceId, device }) => {
    const record = deviceSelector(state, { deviceId }) ?? {};
    const isUnderWay = device?.ota_session?.progress_percent !== undefined && device.ota_status === undefined;
    return isUnderWay && !record.otaState?.loading && !isUpdating(record);
  });
  yield* takeEvery(isOthers, function* ({ payload: { deviceId } }) {
    const now = Date.now();
    if (isRecent(askedAt.get(deviceId), ASK_AGAIN_MS, now)) return;
    askedAt.set(deviceId, now);
    yield* put(actions.getOtaStatus(deviceId));
  });
}

/** Updates the firmware of appliances. A new attempt takes the place of the appliance's last one. */
export function* otaSaga() {
  const updates = new Map<string, Task>();

  yield* takeEvery(actions.ota, function* ({ payload }) {
    const earlier = updates.get(payload.deviceId);
    if (earlier) yield* cancel(earlier);
    updates.set(payload.deviceId, yield* fork(update, payload));
  });
  yield* takeEvery(
    concerning(
      wifiActionCreators.notify.match,
      (state, { deviceId, device }) =>
        typeof device?.ota_status === 'number' && isUnattended(deviceSelector(state, { deviceId })),
    ),
    endUnattended,
  );
  yield* takeEvery(wifiActionCreators.setWifiState, askForMissedEnds);
  yield* askForOthersUpdates();
}
