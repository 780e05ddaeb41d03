import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import { deviceActionCreators as actions } from '@/state/device/actions';
import {
  deviceManifestVersionSelector,
  modelNumberSelector,
  onboardingFlagSelector,
} from '@/state/device/selectors';
import type { FirmwareManifest, OtaSession } from '@/state/device/types';
import { screenLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { keepSession } from './otaSession';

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
 * Lets the devices service know, whose record the screens follow. The update itself doesn't depend on it. Gives when
 * the service says that it began.
 */
export function* startOtaUpdate(deviceId: string): SagaGenerator<OtaSession['started_at']> {
  try {
    const session = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'putOtaStatus',
      functionParams: [deviceId, { ota_status: OtaStatus.LOADING }],
    });
    yield* keepSession(deviceId, session);
    return session.started_at;
  } catch (error) {
    workerLog.error('startOtaUpdate saga error: ', error);
    return undefined;
  }
}

export interface Start {
  startedAt?: OtaSession['started_at'];
  /** The appliance doesn't do it, and that has been told. */
  isRefused?: boolean;
}

interface Update {
  deviceId: string;
  manifestToUse: FirmwareManifest;
}

/** Tells an appliance to install a firmware. What comes of it is reported later. */
export function* otaUpdate({ deviceId, manifestToUse: manifest }: Update): SagaGenerator<Start> {
  try {
    const parameters = {
      ...(yield* getOtaAnalyticsParams({ deviceId })),
      targeted_version: manifest.version ?? '',
    };
    const { model_number: modelNumber } = parameters;
    if (smartCookerTypes.includes(modelNumber)) {
      yield* put(actions.deviceSetBulk({ deviceId, setters: ['ota_update'], values: [manifest] }));
      return { startedAt: yield* startOtaUpdate(deviceId) };
    }
    if (![...thermometerTypes, ...smartToafTypes].includes(modelNumber)) return {};

    const [command, version] = thermometerTypes.includes(modelNumber)
      ? (['ota-update', 'v2'] as const)
      : (['ota-session/start', 'v3'] as const);
    const requestId = getRequestId(version);
    const payload = { command, data: manifest, requestId };
    yield* put(wifiActionCreators.publish({ deviceId, payload, version }));
    const outcome = yield* awaitOutcome({ deviceId, requestId });
    if (outcome && !outcome.error) return { startedAt: yield* startOtaUpdate(deviceId) };
    const error = getPromiseError(outcome?.error ?? Errors.RequestTimedOut);
    const ota = { ota_status: OtaStatus.FAILED_SEND_COMMAND, started_at: new Date().toISOString() };
    yield* put(actions.otaFailed({ deviceId, error: { ...error, ota } }));
    logEvent('device.ota.update_failed', { ...parameters, error: error.message });
    return { isRefused: true };
  } catch (error) {
    workerLog.error('otaUpdate saga error: ', error);
    return {};
  }
}
