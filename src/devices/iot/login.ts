import { call, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { checkAndRefreshToken } from '@/cloud/identityToken';
import { AUTH_SERVICE } from '@/cloud/rest/auth';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { isStillSignedIn, updateStoredUser } from '@/cloud/signedInUser/storedUser';
import { createPromiseAction } from '@/state/access/promiseAction';
import { userSelector } from '@/state/auth/selectors';
import type { IdentityLogin } from './identityPool';

const MARGIN_SEC = 300;

/** How the client, which is no worker, gets a login that lasts. */
export const refreshLogin = createPromiseAction<void, IdentityLogin>('WIFI_REFRESH_LOGIN');

/** Whether the stored identity token runs out within the threshold, in seconds. */
export function* checkCognitoTokenExpired({ refreshThreshold = 0 } = {}) {
  try {
    const { cognito_expires_at, cognito_token } = yield* select(userSelector);
    const expiry = cognito_expires_at ?? getTokenExpiration(cognito_token);
    return !expiry || Date.now() >= expiry - refreshThreshold * 1000;
  } catch (error) {
    workerLog.error('checkCognitoTokenExpired error:', error);
    return undefined;
  }
}

/** The signed-in user's login at the identity pool: the stored one while it lasts, unless forced. */
export function* asyncRefreshHandler(force: boolean) {
  try {
    const isExpired = yield* checkCognitoTokenExpired({ refreshThreshold: MARGIN_SEC });
    yield* checkAndRefreshToken(force);
    const { user_id, cognito_id, cognito_token } = yield* select(userSelector);
    if (!isExpired && !force && cognito_id && cognito_token) {
      return { cognito_token, identity_id: cognito_id };
    }
    if (!user_id) throw Errors.Unauthenticated();
    const login = yield* fetchApi({
      ...AUTH_SERVICE,
      functionName: 'getCognitoCredentials',
    });
    // Somebody who signed out meanwhile must not be connected any more.
    if (!(yield* isStillSignedIn(user_id))) throw Errors.Unauthenticated();
    const cognito_expires_at = yield* call(getTokenExpiration, login.cognito_token);
    yield* updateStoredUser(user_id, { ...login, cognito_expires_at: cognito_expires_at ?? undefined });
    return { cognito_token: login.cognito_token, identity_id: login.cognito_id };
  } catch (error) {
    workerLog.error('asyncRefreshHandler error:', error);
    throw error;
  }
}
