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
import { matchReports } from '@/state/access/matchReports';
import { takeOutcome, takePayload } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { isUpdatingFirmware } from '@/state/device/otaStatus';
import { deviceSelector, isWifiConnectedSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import type { FirmwareManifest, OtaSession } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { type FirmwareUpdateStart, getOtaAnalyticsParams, otaUpdate } from './firmwareUpdate';
import { getOtaError } from './otaError';
import { fetchOtaSession, isUpdateUntracked } from './otaSession';

type Request = ReturnType<typeof actions.ota>['payload'];

/**
 * Error of an update that the appliance hasn't started yet. Contains the failed step and the time, because the devices
 * service has no record of this update.
 */
class FailedBeforeStart extends Error {
  readonly failure: PromiseError & { ota: OtaSession };
  constructor(failure: PromiseError, ota_status: OtaStatus) {
    super(failure.message);
    this.failure = { ...failure, ota: { ota_status, started_at: new Date().toISOString() } };
  }
}

function* checkLinks(deviceId: string) {
  const fail = (message: string, key: string) => {
    const { promiseError } = Errors.RequestFailed({ message, translationKey: `errors:device.${key}` });
    return new FailedBeforeStart(promiseError, OtaStatus.CLIENT_STATUS_FAILED);
  };
  if ((yield* select(clientStatusSelector)) !== ClientStatus.CONNECTED) {
    throw fail(APP_ERROR_MESSAGES.CLOUD_CONNECTION_FAILED, 'cloudConnectionFailed');
  }
  if (!(yield* select(isWifiConnectedSelector, { deviceId }))) {
    throw fail(APP_ERROR_MESSAGES.WIFI_CONNECTION_FAILED, 'wifiConnectionFailed');
  }
}

function* requestUpdateCheck(deviceId: string) {
  yield* put(actions.checkForUpdate({ deviceId }));
  return yield* takeOutcome(actions.checkForUpdateSuccess, actions.checkForUpdateFailed, { deviceId });
}

/** Returns the newest firmware. Undefined if the appliance already has it. */
function* findManifest(deviceId: string): SagaGenerator<FirmwareManifest | undefined> {
  const check = yield* requestUpdateCheck(deviceId);
  if (!check.succeeded) throw new FailedBeforeStart(check.payload, OtaStatus.CHECK_FOR_UPDATE_FAILED);
  return check.payload.has_new_update ? check.payload.manifest : undefined;
}

/**
 * Waits without a time limit until an appliance reports how its update has ended. Restarts and disconnections don't
 * count as an end.
 */
export function* waitForOtaStatus(deviceId: string): SagaGenerator<number> {
  const { device } = yield* takePayload(
    wifiActionCreators.notify,
    (report) => report.deviceId === deviceId && typeof report.device?.ota_status === 'number',
  );
  return device?.ota_status as number;
}

const timeOf = (date: OtaSession['started_at']) => new Date(date ?? 0).getTime();

/** Whether the devices service reports success for the update that started at `startedAt`. */
function* hasSucceeded(deviceId: string, startedAt: OtaSession['started_at']): SagaGenerator<boolean> {
  try {
    const session = yield* fetchOtaSession(deviceId);
    return session.ota_status === OtaStatus.SUCCESS && timeOf(session.started_at) >= timeOf(startedAt);
  } catch (error) {
    workerLog.error('The update of an appliance has no known end: ', error);
    return false;
  }
}

/** How an update has ended. Undefined if the user was already informed of that, or if the appliance was removed. */
type End = { error?: PromiseError } | undefined;

function* install(deviceId: string, manifestToUse: FirmwareManifest): SagaGenerator<End> {
  let start: FirmwareUpdateStart = {};
  const startedAt = new Date().toISOString();
  const { status } = yield* race({
    // Wait for the end before the command is sent, because the appliance may finish before it has confirmed the
    // command.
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
  if (yield* hasSucceeded(deviceId, start.startedAt ?? startedAt)) return {};
  const ota = { ota_status: OtaStatus.TIMEOUT_FAILED };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session: ota } }));
  yield* put(actions.updateOtaStatus({ deviceId, ota }));
  return { error: Errors.RequestTimedOut({ message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT }).promiseError };
}

/**
 * Stores the new version of an appliance's firmware. The appliance reports it only after its restart. Until then, the
 * same firmware would be offered again.
 */
function* refresh(deviceId: string, { version }: FirmwareManifest) {
  if (version) {
    yield* put(actions.updateDevice({ deviceId, device: { device: { manifest_version: version } } }));
  }
  yield* requestUpdateCheck(deviceId);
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
    yield* fail(error instanceof FailedBeforeStart ? error.failure : getPromiseError(error));
  }
}

function* endUnattended({ payload: { deviceId, device } }: ReturnType<typeof wifiActionCreators.notify>) {
  const ota_session = { ota_status: device?.ota_status as number };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session } }));
}

/** Asks the devices service about updates that may have ended while the phone was disconnected from the cloud. */
function* queryMissedUpdateEnds({ payload }: ReturnType<typeof wifiActionCreators.setWifiState>) {
  if (payload.clientStatus !== ClientStatus.CONNECTED) return;
  for (const [deviceId, { ota_session }] of Object.entries(yield* select(uniqueDevicesSelector))) {
    if (ota_session?.ota_status === OtaStatus.LOADING) yield* put(actions.getOtaStatus(deviceId));
  }
}

/**
 * Minimum time between two questions to the devices service about the same appliance, in ms. At the first question, the
 * phone that has started the update may not have recorded it there yet.
 */
const SECOND_QUERY_DELAY_MS = 10_000;

/**
 * Asks the devices service about updates that other phones have started, because the appliance itself reports only
 * their progress.
 */
function* queryOthersUpdates() {
  const queryTimes = new Map<string, number>();
  const isOthers = matchReports(wifiActionCreators.notify.match, (state, { deviceId, device }) => {
    const record = deviceSelector(state, { deviceId }) ?? {};
    const isInProgress =
      device?.ota_session?.progress_percent !== undefined && device.ota_status === undefined;
    return isInProgress && !record.otaState?.loading && !isUpdatingFirmware(record);
  });
  yield* takeEvery(isOthers, function* ({ payload: { deviceId } }) {
    const now = Date.now();
    if (isRecent(queryTimes.get(deviceId), SECOND_QUERY_DELAY_MS, now)) return;
    queryTimes.set(deviceId, now);
    yield* put(actions.getOtaStatus(deviceId));
  });
}

/** Handles firmware updates. A new attempt cancels the appliance's last one. */
export function* otaSaga() {
  const updates = new Map<string, Task>();

  yield* takeEvery(actions.ota, function* ({ payload }) {
    const earlier = updates.get(payload.deviceId);
    if (earlier) yield* cancel(earlier);
    updates.set(payload.deviceId, yield* fork(update, payload));
  });
  yield* takeEvery(
    matchReports(
      wifiActionCreators.notify.match,
      (state, { deviceId, device }) =>
        typeof device?.ota_status === 'number' && isUpdateUntracked(deviceSelector(state, { deviceId })),
    ),
    endUnattended,
  );
  yield* takeEvery(wifiActionCreators.setWifiState, queryMissedUpdateEnds);
  yield* queryOthersUpdates();
}
