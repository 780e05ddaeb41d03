import { put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { signedOutActions } from '@/state/auth/signedOutActions';
import type { AuthUser } from '@/state/auth/types';

export function* isStillSignedIn(userId: string | undefined) {
  return Boolean(userId) && (yield* select(userIdSelector)) === userId;
}

/**
 * Runs work with several requests, and cancels it with an error when the user signs out. Otherwise, its next requests
 * would use the token of the user who signs in next.
 */
export function* whileSignedIn<Result>(work: SagaGenerator<Result>): SagaGenerator<Result> {
  const { hasLeft, result } = yield* race({ hasLeft: take(signedOutActions), result: work });
  if (hasLeft) throw Errors.RequestCanceled();
  return result as Result;
}

/**
 * Updates the stored user if it is still the one for whom the fields were loaded. After a sign-out, the update would
 * look like a signed-in user.
 */
export function* updateStoredUser(userId: string | undefined, fields: Partial<AuthUser>) {
  if (yield* isStillSignedIn(userId)) yield* put(authActionCreators.setUser(fields));
}
