import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { getLastRefreshAt, unresponsiveDevices } from '@/devices/iot/lastRefresh';
import { monotonicClock } from '@/platform/monotonicClock';
import { takePayload } from '@/state/access/outcome';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { DeviceGetCommand } from './actions';
import { getErrorMessage } from './commandErrors';
import { getRequestPayload } from './cookerBodies';
import { getRequestId } from './requestId';

const ANSWER_LIMIT_MS = 2000;
/** Time limit for the cooker's report. After the user returns to the app, the phone first has to connect again. */
const RETURN_LIMIT_MS = 5000;

/** If waiting for a report took this long, the phone must have slept meanwhile. */
const SLEEP_MS = 10_000;

/**
 * If the phone was asleep or in the background, waits for a cooker's next report, because the cooker may be doing
 * something else by now. Returns whether the current state is known.
 */
export function* awaitFreshState(deviceId: string): SagaGenerator<boolean> {
  const { state } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  const refreshedAt = getLastRefreshAt();
  if (!isCooker || !state || (getReportTime(state) ?? 0) >= refreshedAt) return true;
  const { report } = yield* race({
    report: takePayload(
      wifiActionCreators.notify,
      (update) => update.deviceId === deviceId && !!update.device?.state,
    ),
    silence: call(function* () {
      const query = getRequestPayload({
        action: DeviceGetCommand.getState,
        requestId: getRequestId('v1'),
      });
      yield* put(wifiActionCreators.publish({ deviceId, payload: { ...query }, version: 'v1' }));
      yield* delay(Math.max(ANSWER_LIMIT_MS, refreshedAt + RETURN_LIMIT_MS - Date.now()));
    }),
  });
  if (!report) unresponsiveDevices.add(deviceId);
  return !!report;
}

/**
 * Call this before a command that ends or pauses a cook. A cooker applies such a command to whatever it is cooking,
 * which may be somebody else's cook by now, so this waits for a new report. If none arrives, the command can be sent
 * anyway, because the cooker may still receive it. Further commands then don't wait. Throws if the phone has slept
 * since the user pressed the button.
 */
export function* awaitCookerReport(deviceId: string): SagaGenerator<void> {
  if (unresponsiveDevices.has(deviceId)) return;
  const pressedAt = monotonicClock.now();
  yield* awaitFreshState(deviceId);
  if (monotonicClock.now() - pressedAt > SLEEP_MS) throw getErrorMessage({ timeout: true });
}
