import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import { deviceActionCreators } from '@/state/device/actions';

type Cancel = Parameters<typeof deviceActionCreators.cancelCook>[0];

/** Tells an appliance to end a cook, and gives what went wrong; nothing when the cook is over. */
export function* cancelCookAndWait(
  cancel: Cancel,
  limitMs: number,
  /** What else happens at once. */
  meanwhile?: () => SagaGenerator<unknown>,
): SagaGenerator<unknown> {
  const { deviceId, requestId = yield* drawRequestId(deviceId) } = cancel;
  const { outcome } = yield* race({
    // From the start: an appliance that is out of reach is known at once.
    outcome: waitForCommandResponse(requestId, deviceId),
    timeout: call(function* () {
      yield* put(deviceActionCreators.cancelCook({ ...cancel, requestId }));
      if (meanwhile) yield* meanwhile();
      yield* delay(limitMs);
    }),
  });
  return outcome ? outcome.error : Errors.RequestTimedOut;
}
