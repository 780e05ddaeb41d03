import { call, select } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { authService } from '@/platform/identity';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { getUserId } from '@/state/auth/getUserId';
import { userSelector } from '@/state/auth/selectors';
import type { AuthUser } from '@/state/auth/types';
import { checkUserExist } from '@/state/auth/user';

const readUser = () => userSelector(getStore().getState());

function getValidToken({ token, expires_at }: AuthUser): string | undefined {
  return expires_at && Date.now() < expires_at ? token : undefined;
}

/** Returns the stored token. Undefined if it has expired. */
export function getCurrentToken(): string | undefined {
  return getValidToken(readUser());
}

async function requestToken(mustBeNew: boolean): Promise<string> {
  const userId = getUserId();
  const { token } = await authService.refreshToken(mustBeNew);
  const expires_at = getTokenExpiration(token);
  // Don't store the token if the user has signed out or switched accounts in the meantime.
  if (readUser().user_id !== userId) return '';
  // Without a user, don't store the token. A stored token alone would look like a signed-in user.
  if (userId) getStore().dispatch(authActionCreators.setUser({ token, expires_at }));
  return token ?? '';
}

/** Requests a new token and stores it with its expiry. Returns an empty text if the provider has no account. */
export const getNewToken = () => requestToken(true);

let refresh: { userId?: string; token: Promise<string> } | undefined;

/**
 * Returns one token for all simultaneous requests, which are common after a start. If the app has no token yet, uses
 * the one that the provider's library has stored, because requesting a new one takes longer.
 */
function getSharedToken(): Promise<string> {
  const { user_id: userId, token } = readUser();
  if (refresh && refresh.userId === userId) return refresh.token;
  const current = { userId, token: requestToken(Boolean(token)) };
  refresh = current;
  const forget = () => {
    if (refresh === current) refresh = undefined;
  };
  current.token.then(forget, forget);
  return current.token;
}

export async function getAuthToken(): Promise<string> {
  return getCurrentToken() || getSharedToken();
}

/**
 * For workers: returns the token to send. Refreshes it if it has expired or if `force` is set. Undefined if there is
 * none.
 */
export function* checkAndRefreshToken(force = false) {
  try {
    const user = yield* select(userSelector);
    const token = getValidToken(user);
    if (token && !force) return token;
    if (!user.expires_at && !checkUserExist(user)) return undefined;
    // If `force` is set, don't share a pending request. After a change of the account, its token may still contain old
    // data.
    return (yield* call(force ? getNewToken : getSharedToken)) || undefined;
  } catch (error) {
    sagaLog.error('checkAndRefreshToken failed:', error);
    return undefined;
  }
}
