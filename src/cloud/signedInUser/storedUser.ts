import { put, select } from 'typed-redux-saga';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import type { AuthUser } from '@/state/auth/types';

export function* isStillSignedIn(userId: string | undefined) {
  return Boolean(userId) && (yield* select(userIdSelector)) === userId;
}

/**
 * Lays fields over the stored user if it is still the one they were fetched for. A late write to the empty record
 * would count as somebody signed in.
 */
export function* updateStoredUser(userId: string | undefined, fields: Partial<AuthUser>) {
  if (yield* isStillSignedIn(userId)) yield* put(authActionCreators.setUser(fields));
}
