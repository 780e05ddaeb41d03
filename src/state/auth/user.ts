import { getStore } from '@/state/access/store';
import { userSelector } from './selectors';
import type { AuthUser } from './types';

/** Whether nobody is signed in: the record has no token and no other field. */
export function checkEmptyUser({ token, expires_at, ...others }: AuthUser): boolean {
  return !token && !expires_at && Object.keys(others).length === 0;
}

/** Whether the record has an email address and an id, as valid responses of the auth service do. */
export function checkUserExist({ email, user_id }: AuthUser): boolean {
  return Boolean(email && user_id);
}

export function isAuthenticated(): boolean {
  return !checkEmptyUser(userSelector(getStore().getState()));
}
