import { all, put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import {
  APP_ERROR,
  Errors,
  getPromiseError,
  MQTTCommandResponseStatus,
  type PromiseError,
} from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { awaitOpenConnection } from '@/devices/iot/channels';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import { takeOutcome } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { isDocked } from '@/state/device/docks';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import {
  deviceManifestVersionSelector,
  deviceSelector,
  modelNumberSelector,
  onboardingFlagSelector,
} from '@/state/device/selectors';
import type { FirmwareManifest, OtaSession } from '@/state/device/types';
import { screenLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { storeOtaSession } from './otaSession';

export function* getOtaAnalyticsParams({ deviceId }: { deviceId: string }) {
  return {
    device_id: deviceId,
    model_number: yield* select(modelNumberSelector, { deviceId }),
    screen_name: yield* select(screenLocationSelector),
    is_first_time: Number(yield* select(onboardingFlagSelector, { deviceId })) === 1,
    current_version: yield* select(deviceManifestVersionSelector, { deviceId }),
  };
}

/**
 * Records the start of an update in the devices service, whose record the app's pages show. Returns the start time
 * according to the service. If this fails, the update continues without the record.
 */
export function* startOtaUpdate(deviceId: string): SagaGenerator<OtaSession['started_at']> {
  try {
    const session = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'putOtaStatus',
      functionParams: [deviceId, { ota_status: OtaStatus.LOADING }],
    });
    yield* storeOtaSession(deviceId, session);
    return session.started_at;
  } catch (error) {
    workerLog.error('startOtaUpdate saga error: ', error);
    return undefined;
  }
}

export interface FirmwareUpdateStart {
  startedAt?: OtaSession['started_at'];
  /** Whether the appliance has refused the update. The user has already been informed of that. */
  isRefused?: boolean;
}

interface Update {
  deviceId: string;
  manifestToUse: FirmwareManifest;
}

/** Sends an update to an appliance. Returns the start time, or an error if the appliance refuses. */
type SendUpdate = (
  deviceId: string,
  manifest: FirmwareManifest,
) => SagaGenerator<{ startedAt?: OtaSession['started_at']; error?: PromiseError }>;

/** A cooker may start the update before it responds, so only an explicit refusal counts as an error. */
const startCookerUpdate: SendUpdate = function* (deviceId, manifest) {
  const command = getRequestId('v1');
  const { outcome, startedAt } = yield* all({
    outcome: takeOutcome(actions.deviceSetBulkSuccess, actions.deviceSetBulkFailed, {
      deviceId,
      requestId: command,
    }),
    command: put(
      actions.deviceSetBulk({ deviceId, setters: ['ota_update'], values: [{ ...manifest, command }] }),
    ),
    startedAt: startOtaUpdate(deviceId),
  });
  if (outcome.succeeded || outcome.payload.code === APP_ERROR.REQUEST_TIMED_OUT) return { startedAt };
  const ota = { ota_status: OtaStatus.FAILED_SEND_COMMAND };
  yield* put(actions.updateDevice({ deviceId, device: { ota_session: ota } }));
  yield* put(actions.updateOtaStatus({ deviceId, ota }));
  return { error: outcome.payload };
};

const createCloudUpdate = (version: 'v2' | 'v3', command: string): SendUpdate =>
  function* (deviceId, data) {
    const requestId = getRequestId(version);
    const payload = { command, data, requestId };
    yield* put(wifiActionCreators.publish({ deviceId, payload, version }));
    const outcome = yield* awaitOutcome({ deviceId, requestId });
    if (outcome && !outcome.error) return { startedAt: yield* startOtaUpdate(deviceId) };
    return { error: getPromiseError(outcome?.error ?? Errors.RequestTimedOut) };
  };

/**
 * A hub refuses an update while one of its probes is in use, but only reports a general failure. This adds the reason.
 */
const startHubUpdate: SendUpdate = function* (deviceId, manifest) {
  const { error, ...start } = yield* createCloudUpdate('v2', 'ota-update')(deviceId, manifest);
  if (error?.code !== MQTTCommandResponseStatus.ERR_FAILED_EXECUTION) return { ...start, error };
  const hub = (yield* select(deviceSelector, { deviceId })) ?? {};
  const probes = yield* select(getRegisteredProbes, { deviceId });
  const areAllDocked = probes.every((probe) => isDocked(hub, probe.address ?? '', probe));
  return { error: areAllDocked ? error : { ...error, translationKey: 'errors:device.probesOutside' } };
};

const updateSenders: { models: readonly string[]; send: SendUpdate }[] = [
  { models: smartCookerTypes, send: startCookerUpdate },
  { models: thermometerTypes, send: startHubUpdate },
  { models: smartToafTypes, send: createCloudUpdate('v3', 'ota-session/start') },
];

/** Sends the command to install a firmware update. Doesn't wait until the update has ended. */
export function* otaUpdate({
  deviceId,
  manifestToUse: manifest,
}: Update): SagaGenerator<FirmwareUpdateStart> {
  try {
    const parameters = {
      ...(yield* getOtaAnalyticsParams({ deviceId })),
      targeted_version: manifest.version ?? '',
    };
    const { model_number: modelNumber } = parameters;
    const sender = updateSenders.find(({ models }) => models.includes(modelNumber));
    if (!sender) return {};
    // Wait until the connection to the cloud is open. The first update starts just after a new appliance was added,
    // while the connection is still being renewed.
    yield* awaitOpenConnection();
    const { startedAt, error } = yield* sender.send(deviceId, manifest);
    if (!error) return { startedAt };
    const ota = { ota_status: OtaStatus.FAILED_SEND_COMMAND, started_at: new Date().toISOString() };
    yield* put(actions.otaFailed({ deviceId, error: { ...error, ota } }));
    logEvent('device.ota.update_failed', { ...parameters, error: error.message });
    return { isRefused: true };
  } catch (error) {
    workerLog.error('otaUpdate saga error: ', error);
    return {};
  }
}
