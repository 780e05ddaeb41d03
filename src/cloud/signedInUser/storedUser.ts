import { put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { authActionCreators } from '@/state/auth/actions';
import { departures } from '@/state/auth/departures';
import { userIdSelector } from '@/state/auth/selectors';
import type { AuthUser } from '@/state/auth/types';

export function* isStillSignedIn(userId: string | undefined) {
  return Boolean(userId) && (yield* select(userIdSelector)) === userId;
}

/**
 * Each request goes out in the name of the person who is signed in by then. Work of several steps is therefore given up, and
 * throws, when its person leaves: the next one would get the rest of it.
 */
export function* whileSignedIn<Result>(work: SagaGenerator<Result>): SagaGenerator<Result> {
  const { hasLeft, result } = yield* race({ hasLeft: take(departures), result: work });
  if (hasLeft) throw Errors.RequestCanceled();
  return result as Result;
}

/**
 * Lays fields over the stored user if it is still the one they were fetched for. A late write to the empty record
 * would count as somebody signed in.
 */
export function* updateStoredUser(userId: string | undefined, fields: Partial<AuthUser>) {
  if (yield* isStillSignedIn(userId)) yield* put(authActionCreators.setUser(fields));
}
