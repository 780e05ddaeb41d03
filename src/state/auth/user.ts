import { getStore } from '@/state/access/store';
import { userSelector } from './selectors';
import type { AuthUser } from './types';

/** Nobody is signed in: the record holds no token and nothing else either. */
export function checkEmptyUser({ token, expires_at, ...others }: AuthUser): boolean {
  return !token && !expires_at && Object.keys(others).length === 0;
}

/** Whether the record describes a user, as an answer of the auth service must. */
export function checkUserExist({ email, user_id }: AuthUser): boolean {
  return Boolean(email && user_id);
}

export function isAuthenticated(): boolean {
  return !checkEmptyUser(userSelector(getStore().getState()));
}
