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

/** The stored token while it lasts. */
export function getCurrentToken(): string | undefined {
  return getValidToken(readUser());
}

async function takeToken(mustBeNew: boolean): Promise<string> {
  const userId = getUserId();
  const { token } = await authService.refreshToken(mustBeNew);
  const expires_at = getTokenExpiration(token);
  // Somebody who signed out or changed the account meanwhile must not get the old account's token back.
  if (readUser().user_id !== userId) return '';
  // An empty record stays empty: a token alone would count as somebody signed in.
  if (userId) getStore().dispatch(authActionCreators.setUser({ token, expires_at }));
  return token ?? '';
}

/** Fetches a new token and stores it with its expiry; the empty text when the provider has no account. */
export const getNewToken = () => takeToken(true);

let refresh: { userId?: string; token: Promise<string> } | undefined;

/**
 * At a start everybody asks at once, and one token is enough for all. The app stores none, but the provider's kit does,
 * and a running cook need not wait for a newer one.
 */
function shareToken(): Promise<string> {
  const { user_id: userId, token } = readUser();
  if (refresh && refresh.userId === userId) return refresh.token;
  const current = { userId, token: takeToken(Boolean(token)) };
  refresh = current;
  const forget = () => {
    if (refresh === current) refresh = undefined;
  };
  current.token.then(forget, forget);
  return current.token;
}

export async function getAuthToken(): Promise<string> {
  return getCurrentToken() || shareToken();
}

/** For workers: the token to send, refreshed when it has expired or when forced. Nothing when there is none. */
export function* checkAndRefreshToken(force = false) {
  try {
    const user = yield* select(userSelector);
    const token = getValidToken(user);
    if (token && !force) return token;
    if (!user.expires_at && !checkUserExist(user)) return undefined;
    // After a change of the account, one that is on its way may still tell of the old state.
    return (yield* call(force ? getNewToken : shareToken)) || undefined;
  } catch (error) {
    sagaLog.error('checkAndRefreshToken failed:', error);
    return undefined;
  }
}
