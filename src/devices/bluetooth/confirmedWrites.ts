/*
 * Sends one write or command to an appliance and waits until its outcome is known. Each call gets
 * its own request ID, puts it in the action that it dispatches, and then waits for the outcome
 * with the same device and request ID, so that parallel calls can be told apart.
 */
import { put, type SagaGenerator } from 'typed-redux-saga';
import type { CommandService } from '@/base/catalogue/hubCommands';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';

const STEP_LIMIT_MS = 5000;

/**
 * Sends one command or value to an appliance and waits for the confirmation. Returns the error if the appliance doesn't
 * confirm it.
 */
export type ConfirmedWrite = (
  deviceId: string,
  name: string,
  value?: unknown,
) => SagaGenerator<PromiseError | undefined>;

/**
 * The silence argument is the error for a request that has no outcome within STEP_LIMIT_MS. An
 * outcome without an error gives undefined, which means success.
 */
function* awaitConfirmation(own: { deviceId: string; requestId: RequestId }, silence: PromiseError) {
  const outcome = yield* awaitOutcome(own, STEP_LIMIT_MS);
  if (!outcome) return silence;
  return outcome.error ? getPromiseError(outcome.error) : undefined;
}

export const writeAndConfirm: ConfirmedWrite = function* (deviceId, name, value) {
  const own = { deviceId, requestId: getRequestId() };
  yield* put(actions.write({ ...own, updates: [name], values: [value] }));
  return yield* awaitConfirmation(own, {
    code: APP_ERROR.REQUEST_TIMED_OUT,
    message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT,
  });
};

export const createConfirmedCommand = (service: CommandService): ConfirmedWrite =>
  function* (deviceId, command, value) {
    const own = { deviceId, requestId: getRequestId() };
    // Any falsy value, such as undefined or 0, gives an empty list here, whereas writeAndConfirm
    // wraps whatever it gets.
    const values = value ? [value as Record<string, unknown>] : [];
    yield* put(actions.writeCommand({ ...own, service, command, values }));
    return yield* awaitConfirmation(own, Errors.RequestTimedOut().promiseError);
  };
