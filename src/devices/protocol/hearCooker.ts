import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { Errors } from '@/base/errors';
import { isOutdated } from '@/devices/cooks/tracking/returns';
import { takePayload } from '@/state/access/outcome';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { DeviceGetCommand } from './actions';
import { getRequestPayload } from './cookerBodies';
import { getRequestId } from './requestId';

/** A link that has to be made first takes longer than an answer. */
const WORD_LIMIT_MS = 5000;

/**
 * Cookers end and pause whatever they cook, be it somebody else's by now: whoever was away hears first what that is. Throws when the
 * cooker doesn't say.
 */
export function* hearCooker(deviceId: string): SagaGenerator<void> {
  const { state } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (!isCooker || !state || !isOutdated(getReportTime(state))) return;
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
      yield* delay(WORD_LIMIT_MS);
    }),
  });
  if (!report) throw Errors.RequestTimedOut({ message: 'Request timed out, please try again' }).promiseError;
}
