import { call, select } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { authService } from '@/platform/identity';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector, userSelector } from '@/state/auth/selectors';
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

/** Fetches a new token and stores it with its expiry; the empty text when the provider has no account. */
export async function getNewToken(): Promise<string> {
  const userId = userIdSelector(getStore().getState());
  const { token } = await authService.refreshToken();
  const expires_at = getTokenExpiration(token);
  // Somebody who signed out or changed the account meanwhile must not get the old account's token back.
  if (readUser().user_id !== userId) return '';
  // An empty record stays empty: a token alone would count as somebody signed in.
  if (userId) getStore().dispatch(authActionCreators.setUser({ token, expires_at }));
  return token ?? '';
}

let refresh: { userId?: string; token: Promise<string> } | undefined;

/** At a start everybody asks at once, and one new token is enough for all. */
function shareNewToken(): Promise<string> {
  const userId = readUser().user_id;
  if (refresh && refresh.userId === userId) return refresh.token;
  const current = { userId, token: getNewToken() };
  refresh = current;
  const forget = () => {
    if (refresh === current) refresh = undefined;
  };
  current.token.then(forget, forget);
  return current.token;
}

export async function getAuthToken(): Promise<string> {
  return getCurrentToken() || shareNewToken();
}

/** For workers: the token to send, refreshed when it has expired or when forced. Nothing when there is none. */
export function* checkAndRefreshToken(force = false) {
  try {
    const user = yield* select(userSelector);
    const token = getValidToken(user);
    if (token && !force) return token;
    if (!user.expires_at && !checkUserExist(user)) return undefined;
    // After a change of the account, one that is on its way may still tell of the old state.
    return (yield* call(force ? getNewToken : shareNewToken)) || undefined;
  } catch (error) {
    sagaLog.error('checkAndRefreshToken failed:', error);
    return undefined;
  }
}
