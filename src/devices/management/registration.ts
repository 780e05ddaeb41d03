import { put, select } from 'typed-redux-saga';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi, isPassing } from '@/cloud/rest/fetchApi';
import { untilHeard } from '@/cloud/rest/untilHeard';
import { AppConstants } from '@/platform/appConstants';
import { withMeta } from '@/state/access/outcome';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceSelector } from '@/state/device/selectors';

/** The devices service may learn of a new appliance only a moment after the person has set it up. */
const ATTEMPTS = 10;

/** A service that gave no answer at all says nothing that people could read. It is the phone that has no internet. */
function getFailure(error: unknown): PromiseError {
  const failure = getPromiseError(error);
  const isUnheard = failure.code === AppConstants.Error.Server.code && !isPassing(error);
  return isUnheard ? { ...failure, translationKey: 'common:error.offline' } : failure;
}

/** Makes an appliance the signed-in user's. */
export function* register({ payload }: ReturnType<typeof actions.register>) {
  const { deviceId, signature = '', registered } = payload;
  try {
    yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'registerDevice',
      functionParams: [{ device_id: deviceId, signature, factory_reset: registered === 0 }],
      retryNumber: ATTEMPTS,
    });
    yield* put(withMeta(actions.registerSuccess(true), { deviceId }));
  } catch (error) {
    workerLog.error('register saga error: ', error);
    yield* put(withMeta(actions.registerFailed(getFailure(error)), { deviceId }));
  }
}

/** The warranty runs from the day on which an appliance first came to the cloud. */
export function* activateWarranty({ payload: { deviceId } }: ReturnType<typeof actions.activateWarranty>) {
  try {
    const device = yield* select(deviceSelector, { deviceId });
    if (!device?.first_connected_at) {
      const signature = (yield* select(btUniqueDeviceSelector))[deviceId]?.signature;
      // An appliance is set up once: nobody would tell of it later.
      yield* untilHeard(() =>
        fetchApi({
          ...DEVICES_SERVICE,
          functionName: 'activateWarranty',
          functionParams: [{ device_id: deviceId, signature }],
        }),
      );
    }
    yield* put(withMeta(actions.activateWarrantySuccess(true), { deviceId }));
  } catch (error) {
    workerLog.error('activateWarranty saga error: ', error);
    yield* put(withMeta(actions.activateWarrantyFailed(getPromiseError(error)), { deviceId }));
  }
}
