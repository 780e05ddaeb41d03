import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getLiveSeconds } from '@/base/catalogue/cookerStatus';
import { FeatureCompatibilityNameEnum, isFeatureSupported } from '@/base/catalogue/features';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { makeCookerEntry, noteCookerEntry } from '@/devices/cooks/cookerEntry';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { userIdSelector } from '@/state/auth/selectors';
import type { deviceActionCreators } from '@/state/device/actions';
import {
  deviceNameSelector,
  deviceSelector,
  deviceStateSelector,
  featureCompatibilitiesSelector,
  modelNumberSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { demandCall } from './demandCall';
import { runCommand } from './sessionCommands';
import { awaitCooker, beginCook } from './startCook';

type Request = ReturnType<typeof deviceActionCreators.startCookOver>;

/** The settings of a cook that has begun. Its food is to be ready as planned: a delay goes on, and isn't repeated once it is over. */
function* readAgain(deviceId: string, { state: settings }: DeviceRecord) {
  const { device = {} } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const now = (yield* select(deviceStateSelector, { deviceId })) ?? {};
  const isDelayed = now.operating_state === OPERATING_STATE.DELAY_START;
  const delay_time = isDelayed ? (getLiveSeconds(now, Date.now()) ?? 0) : 0;
  const isSessionUUIDSupported = isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.SessionUuid,
    deviceDevice: device,
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select(({ App }) => App.deviceInfo.APP_VERSION),
  });
  const userId = (yield* select(userIdSelector)) ?? '';
  return {
    ...getSmartCookerCookPayload({
      device: { state: { ...settings, delay_time } },
      isSessionUUIDSupported,
    }),
    notification: getNotificationData({ userId, title: device.device_name }),
  };
}

/** A cooker takes the settings of a new cook once the old one has been stopped and set going again. */
function* replace(deviceId: string, sessionId: Request['payload']['sessionId'], settings: DeviceRecord) {
  yield* awaitCooker(deviceId);
  // The food would be left with no cook at all.
  yield* demandCall(deviceId, yield* readAgain(deviceId, settings));
  const isStopped = (yield* select(operatingStateSelector, { deviceId })) === OPERATING_STATE.STOP;
  if (!isStopped) yield* runCommand({ deviceId }, CookingSessionCommand.pauseCook, { sessionId });
  yield* runCommand({ deviceId }, CookingSessionCommand.resumeCook, { sessionId });

  const cook = yield* readAgain(deviceId, settings);
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  const entry = makeCookerEntry(deviceId, { type: cook.category, modelNumber, data: { state: cook } });
  yield* call(noteCookerEntry, entry);
  const start = { deviceId, requestId: cook.command, data: cook };
  yield* beginCook(start, CookingSessionCommand.replaceCook);
  yield* put(historyActionCreators.postHistory(entry));
}

export function* startCookOver({ payload: { deviceId, sessionId } }: Request): SagaGenerator<void> {
  const { data } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  if (!data) return;
  try {
    yield* replace(deviceId, sessionId, data);
  } catch (error) {
    workerLog.error('startCookOver saga error: ', error);
    if (getPromiseError(error).code === APP_ERROR.REQUEST_CANCELED) return;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
  }
}
