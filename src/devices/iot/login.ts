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

/**
 * Requests a valid login, or a new one if the payload is true. The client of the broker dispatches this action, because
 * it can't call workers.
 */
export const refreshBrokerLogin = createPromiseAction<boolean, IdentityLogin>('WIFI_REFRESH_LOGIN');

/** Whether the stored identity token expires within `refreshThreshold` seconds. */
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

/** Returns the user's login for the identity pool. The stored one is used while it is valid, unless `force` is set. */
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
    // Stop if the user has signed out meanwhile. They must not be connected again.
    if (!(yield* isStillSignedIn(user_id))) throw Errors.Unauthenticated();
    const cognito_expires_at = yield* call(getTokenExpiration, login.cognito_token);
    yield* updateStoredUser(user_id, { ...login, cognito_expires_at: cognito_expires_at ?? undefined });
    return { cognito_token: login.cognito_token, identity_id: login.cognito_id };
  } catch (error) {
    workerLog.error('asyncRefreshHandler error:', error);
    throw error;
  }
}
