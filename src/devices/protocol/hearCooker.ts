import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { getAskedAt, silentDevices } from '@/devices/cooks/tracking/returns';
import { monotonicClock } from '@/platform/monotonicClock';
import { takePayload } from '@/state/access/outcome';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { DeviceGetCommand } from './actions';
import { getErrorMessage } from './commandErrors';
import { getRequestPayload } from './cookerBodies';
import { getRequestId } from './requestId';

const ANSWER_LIMIT_MS = 2000;
/** After the person comes back to the app, the phone has to be linked first. */
const RETURN_LIMIT_MS = 5000;

/** No word takes so long: the phone has slept meanwhile. */
const SLEEP_MS = 10_000;

/** After the phone was away a cooker may do something else by now. Gives whether that is known. */
export function* awaitNews(deviceId: string): SagaGenerator<boolean> {
  const { state } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  const askedAt = getAskedAt();
  if (!isCooker || !state || (getReportTime(state) ?? 0) >= askedAt) return true;
  const { report } = yield* race({
    report: takePayload(
      wifiActionCreators.notify,
      (update) => update.deviceId === deviceId && !!update.device?.state,
    ),
    silence: call(function* () {
      const question = getRequestPayload({
        action: DeviceGetCommand.getState,
        requestId: getRequestId('v1'),
      });
      yield* put(wifiActionCreators.publish({ deviceId, payload: { ...question }, version: 'v1' }));
      yield* delay(Math.max(ANSWER_LIMIT_MS, askedAt + RETURN_LIMIT_MS - Date.now()));
    }),
  });
  if (!report) silentDevices.add(deviceId);
  return !!report;
}

/**
 * Cookers end and pause whatever they cook, be it somebody else's by now: the phone that tells them to hears first what that
 * is. People must be able to stop a silent one all the same, as it may hear the phone and not be heard, and wait for it only
 * once. Throws when what they pressed is long ago.
 */
export function* hearCooker(deviceId: string): SagaGenerator<void> {
  if (silentDevices.has(deviceId)) return;
  const pressedAt = monotonicClock.now();
  yield* awaitNews(deviceId);
  if (monotonicClock.now() - pressedAt > SLEEP_MS) throw getErrorMessage({ timeout: true });
}
