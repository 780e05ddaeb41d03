import { put, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { takeOutcome } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { deviceActionCreators } from '@/state/device/actions';

/**
 * Waits for a current reading of a probe, and requests it from the hub if necessary. Throws if the hub can't provide
 * it.
 */
export function* awaitFreshReadings(deviceId: string, address: string): SagaGenerator<void> {
  yield* put(deviceActionCreators.getLatestProbeData({ deviceId, address }));
  const { succeeded } = yield* takeOutcome(
    deviceActionCreators.getLatestProbeDataSuccess,
    deviceActionCreators.getLatestProbeDataFailed,
    { deviceId },
  );
  if (!succeeded) throw Errors.RequestFailed({ message: 'Failed to get the latest probe data' });
}

/** Runs `awaitFreshReadings` for views, which get the result as a promise. */
export const refreshReadingPromise = (
  action: ReturnType<typeof deviceActionCreators.refreshReadingPromise>,
) =>
  implementPromiseAction(action, () => awaitFreshReadings(action.payload.deviceId, action.payload.address));
