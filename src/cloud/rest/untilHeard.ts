import { type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { isPassing } from '@/cloud/rest/fetchApi';
import { isStillSignedIn, whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { AppConstants } from '@/platform/appConstants';
import { userIdSelector } from '@/state/auth/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';

/** Without a word from the service, or without a new token for it, nothing is said about what was asked. */
const openCodes: unknown[] = [AppConstants.Error.Server.code, 'Unauthorized'];
const isRefusal = (error: unknown) => !isPassing(error) && !openCodes.includes(getPromiseError(error).code);

interface Wish {
  /** Asked before each further try. Nobody else's wishes are told when somebody new has signed in. */
  isWanted?: () => boolean;
  /** Hears of the first failure only. */
  onFailure?: (error: unknown) => void;
}

/** Tells a service something until it has said yes or no. Throws its no, and when it isn't wanted any more. */
export function* untilHeard<Answer>(
  tell: () => SagaGenerator<Answer>,
  { isWanted = () => true, onFailure }: Wish = {},
): SagaGenerator<Answer> {
  const userId = yield* select(userIdSelector);
  const outcome = yield* untilAnswered(
    function* () {
      try {
        return { answer: yield* whileSignedIn(tell()) };
      } catch (error) {
        if (isRefusal(error)) return { refusal: error };
        throw error;
      }
    },
    {
      *isWanted() {
        return isWanted() && (yield* isStillSignedIn(userId));
      },
      onFailure,
    },
  );
  if (!outcome) throw Errors.RequestCanceled();
  if ('refusal' in outcome) throw outcome.refusal;
  return outcome.answer;
}
