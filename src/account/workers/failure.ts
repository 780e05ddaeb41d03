import { AppError, getPromiseError, isPromiseErrorLike, type PromiseError } from '@/base/errors';

/** A failure with the text it came with. `getPromiseError` would have screens show a general one instead. */
export function getOwnFailure(error: unknown): PromiseError {
  const failure = getPromiseError(error);
  const hasOwnText = !AppError.isAppError(error) && isPromiseErrorLike(error) && !error.translationKey;
  return hasOwnText ? { code: failure.code, message: failure.message } : failure;
}
