import { put, select } from 'typed-redux-saga';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi, isTemporaryFailure } from '@/cloud/rest/fetchApi';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { AppConstants } from '@/platform/appConstants';
import { withMeta } from '@/state/access/outcome';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceSelector } from '@/state/device/selectors';

/**
 * Number of attempts to register an appliance. After its set-up, it may take a moment until the devices service knows
 * it.
 */
const ATTEMPTS = 10;

/** Returns the error to show. If there was no response at all, it says that the phone is offline. */
function getFailure(error: unknown): PromiseError {
  const failure = getPromiseError(error);
  const hasNoResponse = failure.code === AppConstants.Error.Server.code && !isTemporaryFailure(error);
  return hasNoResponse ? { ...failure, translationKey: 'common:error.offline' } : failure;
}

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

/** Activates the warranty when an appliance connects to the cloud for the first time. */
export function* activateWarranty({ payload: { deviceId } }: ReturnType<typeof actions.activateWarranty>) {
  try {
    const device = yield* select(deviceSelector, { deviceId });
    if (!device?.first_connected_at) {
      const signature = (yield* select(btUniqueDeviceSelector))[deviceId]?.signature;
      // Try until the service responds. An appliance is only set up once, so nothing would repeat this later.
      yield* retryUntilDelivered(() =>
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
