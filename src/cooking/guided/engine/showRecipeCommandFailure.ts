import { type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { deviceNameSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import type { RequestTarget } from '@/state/guidedCooking/types';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

/**
 * Tells the user that the appliance hasn't executed their command, unless they already know or the command was
 * cancelled.
 */
export function* showRecipeCommandFailure(
  { deviceId, ...recipe }: RequestTarget,
  error: unknown,
): SagaGenerator<void> {
  const { code, isKnown } = getPromiseError(error);
  if (isKnown || code === APP_ERROR.REQUEST_CANCELED) return;
  const targetDeviceId = deviceId || (yield* select(currentDeviceIdSelector, recipe));
  showCommandFailure(yield* select(deviceNameSelector, { deviceId: targetDeviceId }));
}

/** Wraps a worker that handles users' commands. A toast shows its failures. */
export const withFailureToast = <Payload extends RequestTarget, Result>(
  worker: (payload: Payload) => SagaGenerator<Result>,
) =>
  function* (payload: Payload): SagaGenerator<Result> {
    try {
      return yield* worker(payload);
    } catch (error) {
      yield* showRecipeCommandFailure(payload, error);
      throw error;
    }
  };
