import { type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { FeatureCompatibilityNameEnum, isFeatureSupported } from '@/base/catalogue/features';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { sendToCooker } from '@/devices/management/bulkCommand';
import type { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector, deviceSelector, featureCompatibilitiesSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

type Request = ReturnType<typeof deviceActionCreators.startCookOver>;

/** A cooker takes the settings of a new cook once the old one has been stopped and set going again. */
export function* startCookOver({ payload: { deviceId, sessionId } }: Request): SagaGenerator<void> {
  const { data } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  const { device, state } = (yield* select(deviceSelector, { deviceId })) ?? {};
  if (!data) return;
  const isSessionUUIDSupported = isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.SessionUuid,
    deviceDevice: device ?? {},
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select(({ App }) => App.deviceInfo.APP_VERSION),
  });
  const isStopped = state?.operating_state === OPERATING_STATE.STOP;
  const orders = [
    ...(isStopped ? [] : [['set_operation', { action: OPERATING_COMMAND.STOP }] as const]),
    ['set_operation', { action: OPERATING_COMMAND.START }] as const,
    ['set_setting', getSmartCookerCookPayload({ device: data, isSessionUUIDSupported })] as const,
  ];
  for (const [setter, value] of orders) {
    if (yield* sendToCooker({ deviceId, setters: [setter], value })) continue;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
    return;
  }
}
