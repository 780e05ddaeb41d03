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

const LOST: unknown[] = [APP_ERROR.REQUEST_FAILED, APP_ERROR.REQUEST_TIMED_OUT];

/** Whether a command failed on its way or on that of its answer, and not by the appliance's word. */
export const isLost = (error: unknown): boolean => LOST.includes(getPromiseError(error).code);

/** Why a command through the cloud failed, by the code of its response. */
export function getCommandResponseError({
  responseCode,
  timeout,
}: {
  responseCode?: number;
  timeout?: boolean;
}): PromiseError {
  if (timeout) return Errors.RequestTimedOut().promiseError;
  const refusal = refusals.get(responseCode);
  return refusal ? refusal({ code: responseCode }).promiseError : Errors.RequestFailed().promiseError;
}

/** What a cooker's or a hub's command ends with when nobody answered, else the error itself. */
export function getErrorMessage<Failure>({ timeout, error }: { timeout?: boolean; error?: Failure }) {
  if (!timeout) return error;
  return Errors.RequestTimedOut({ message: 'Request timed out, please try again' }).promiseError;
}
