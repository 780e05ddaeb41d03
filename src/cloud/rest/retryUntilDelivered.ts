import { type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { isTemporaryFailure } from '@/cloud/rest/fetchApi';
import { isStillSignedIn, whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { AppConstants } from '@/platform/appConstants';
import { userIdSelector } from '@/state/auth/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';

/** Codes of errors that the request itself didn't cause: the service didn't respond, or there was no new token. */
const temporaryErrorCodes: unknown[] = [AppConstants.Error.Server.code, 'Unauthorized'];
const isRejection = (error: unknown) =>
  !isTemporaryFailure(error) && !temporaryErrorCodes.includes(getPromiseError(error).code);

interface RetryOptions {
  /** Whether the request is still needed. Checked before each retry. Retries also end when another user signs in. */
  isStillNeeded?: () => boolean;
  /** Only called for the first failure. */
  onFailure?: (error: unknown) => void;
}

/**
 * Repeats a request until the service accepts or rejects it. Throws if the service rejects it, or if it is no longer
 * needed.
 */
export function* retryUntilDelivered<Answer>(
  sendRequest: () => SagaGenerator<Answer>,
  { isStillNeeded = () => true, onFailure }: RetryOptions = {},
): SagaGenerator<Answer> {
  const userId = yield* select(userIdSelector);
  const outcome = yield* retryUntilSuccess(
    function* () {
      try {
        return { answer: yield* whileSignedIn(sendRequest()) };
      } catch (error) {
        if (isRejection(error)) return { rejection: error };
        throw error;
      }
    },
    {
      *isStillNeeded() {
        return isStillNeeded() && (yield* isStillSignedIn(userId));
      },
      onFailure,
    },
  );
  if (!outcome) throw Errors.RequestCanceled();
  if ('rejection' in outcome) throw outcome.rejection;
  return outcome.answer;
}
