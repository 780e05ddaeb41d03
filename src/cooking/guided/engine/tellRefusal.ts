import { type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { deviceNameSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import type { RequestTarget } from '@/state/guidedCooking/types';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

/** Says that the recipe's appliance hasn't done what somebody has pressed, unless they know or want something else by now. */
export function* tellRefusal({ deviceId, ...recipe }: RequestTarget, error: unknown): SagaGenerator<void> {
  const { code, isKnown } = getPromiseError(error);
  if (isKnown || code === APP_ERROR.REQUEST_CANCELED) return;
  const asked = deviceId || (yield* select(currentDeviceIdSelector, recipe));
  showCommandFailure(yield* select(deviceNameSelector, { deviceId: asked }));
}

/** A worker for what people press: they hear of its failure. */
export const tellingRefusal = <Payload extends RequestTarget, Result>(
  worker: (payload: Payload) => SagaGenerator<Result>,
) =>
  function* (payload: Payload): SagaGenerator<Result> {
    try {
      return yield* worker(payload);
    } catch (error) {
      yield* tellRefusal(payload, error);
      throw error;
    }
  };
