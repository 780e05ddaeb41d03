import { put, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { takeOutcome } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { deviceActionCreators } from '@/state/device/actions';

/** Waits until a probe's reading is of this moment; asks its hub where it isn't. Throws when the hub can't say. */
export function* awaitFreshReadings(deviceId: string, address: string): SagaGenerator<void> {
  yield* put(deviceActionCreators.getLatestProbeData({ deviceId, address }));
  const { succeeded } = yield* takeOutcome(
    deviceActionCreators.getLatestProbeDataSuccess,
    deviceActionCreators.getLatestProbeDataFailed,
    { deviceId },
  );
  if (!succeeded) throw Errors.RequestFailed({ message: 'Failed to get the latest probe data' });
}

/** The same for views. */
export const refreshReadingPromise = (
  action: ReturnType<typeof deviceActionCreators.refreshReadingPromise>,
) =>
  implementPromiseAction(action, () => awaitFreshReadings(action.payload.deviceId, action.payload.address));
