import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { WORK_LIMIT_MS, waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import { deviceActionCreators } from '@/state/device/actions';
import { askForCooks } from './askForCooks';

type Cancel = Parameters<typeof deviceActionCreators.cancelCook>[0];

/** Tells an appliance to end a cook, and gives what went wrong; nothing when the cook is over. */
export function* cancelCookAndWait(
  cancel: Cancel,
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
      yield* delay(WORK_LIMIT_MS);
    }),
  });
  return outcome ? outcome.error : Errors.RequestTimedOut;
}

/**
 * Ends a cook in whose place another one begins, as that of a recipe's next step. Gives what went wrong; nothing when the appliance hasn't
 * the cook any more: only its answer may have got lost, or somebody was faster.
 */
export function* endStepCook(cook: { deviceId: string; sessionId: string }): SagaGenerator<unknown> {
  const error = yield* cancelCookAndWait(cook);
  if (!error) return undefined;
  const cooks = yield* askForCooks(cook.deviceId);
  return cooks && !cooks.includes(cook.sessionId) ? undefined : error;
}
