import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { COMMAND_SEQUENCE_LIMIT_MS, waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { createRequestId } from '@/devices/protocol/createProtocol';
import { deviceActionCreators } from '@/state/device/actions';
import { requestCookIds } from './requestCookIds';

type Cancel = Parameters<typeof deviceActionCreators.cancelCook>[0];

/** Sends the command to end a cook. Returns the error, or undefined if the cook has ended. */
export function* cancelCookAndWait(
  cancel: Cancel,
  /** Worker to run after the command was sent, while its answer is pending. */
  meanwhile?: () => SagaGenerator<unknown>,
): SagaGenerator<unknown> {
  const { deviceId, requestId = yield* createRequestId(deviceId) } = cancel;
  const { outcome } = yield* race({
    // Start waiting before the command is sent. If the appliance is offline, the error comes at once, and would
    // otherwise be missed.
    outcome: waitForCommandResponse(requestId, deviceId),
    timeout: call(function* () {
      yield* put(deviceActionCreators.cancelCook({ ...cancel, requestId }));
      if (meanwhile) yield* meanwhile();
      yield* delay(COMMAND_SEQUENCE_LIMIT_MS);
    }),
  });
  return outcome ? outcome.error : Errors.RequestTimedOut;
}

/**
 * Ends a cook that another one replaces, for example the cook of a recipe's next step. Returns the error if the
 * appliance still has the cook. If it doesn't, an error only means that the response was lost, or that someone else has
 * ended the cook.
 */
export function* endReplacedCook(cook: { deviceId: string; sessionId: string }): SagaGenerator<unknown> {
  const error = yield* cancelCookAndWait(cook);
  if (!error) return undefined;
  const cooks = yield* requestCookIds(cook.deviceId);
  return cooks && !cooks.includes(cook.sessionId) ? undefined : error;
}
