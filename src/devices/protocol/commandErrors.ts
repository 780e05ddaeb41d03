import {
  APP_ERROR,
  Errors,
  getPromiseError,
  type PromiseError,
  MQTTCommandResponseStatus as Status,
} from '@/base/errors';

const { Command } = Errors;

const refusals = new Map<number | undefined, (typeof Command)[keyof typeof Command]>([
  [Status.ERR_INCOMPATIBLE, Command.Incompatible],
  [Status.ERR_WRONG_ENV, Command.WrongEnv],
  [Status.ERR_NOT_SUPPORTED, Command.NotSupported],
  [Status.ERR_INVALID_FORMAT, Command.InvalidFormat],
  [Status.ERR_FAILED_EXECUTION, Command.FailedExecution],
  [Status.ERR_PARTIALLY_EXECUTED, Command.PartiallyExecuted],
]);

const LOST_COMMAND_ERRORS: unknown[] = [APP_ERROR.REQUEST_FAILED, APP_ERROR.REQUEST_TIMED_OUT];

/**
 * Whether a command failed because the command or its response was lost. False if the appliance refused the command.
 */
export const isUnansweredError = (error: unknown): boolean =>
  LOST_COMMAND_ERRORS.includes(getPromiseError(error).code);

/**
 * Whether an appliance may not have received a command, so that it can be sent again: the command or its response was
 * lost, or there was no connection.
 */
export const isUndeliveredError = (error: unknown): boolean =>
  isUnansweredError(error) || getPromiseError(error).code === APP_ERROR.FAILED_TO_CONNECT;

/** Returns why a command through the cloud failed, by the code of the response. */
export function getCommandResponseError({
  responseCode,
  timeout,
}: {
  responseCode?: number;
  timeout?: boolean;
}): PromiseError {
  if (timeout) return Errors.RequestTimedOut().promiseError;
  const createError = refusals.get(responseCode);
  return createError ? createError({ code: responseCode }).promiseError : Errors.RequestFailed().promiseError;
}

/** Returns the error of a command to a cooker or a hub. If no response came in time, that is a timeout. */
export function getErrorMessage<Failure>({ timeout, error }: { timeout?: boolean; error?: Failure }) {
  if (!timeout) return error;
  return Errors.RequestTimedOut({ message: 'Request timed out, please try again' }).promiseError;
}
