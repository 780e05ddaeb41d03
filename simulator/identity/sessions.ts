/*
 * Issues an ID token together with a refresh token, and exchanges a refresh token for a new ID
 * token. The signed refresh token itself carries the account id, the sign-in method and the
 * sign-in time. The exchange copies these into the new ID token, so refreshing doesn't make an old
 * sign-in look recent. The account is looked up on each exchange, so a removed or disabled account
 * can't refresh.
 */
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpRequest, type HttpResponse, json } from '../frame/http.ts';
import { type Account, accountsOf } from './accounts.ts';
import {
  type Claims,
  exactNowSec,
  issueIdToken,
  nowSec,
  readToken,
  signToken,
  TOKEN_LIFE_SEC,
} from './tokens.ts';

const REFRESH_ISSUER = 'refresh';
const REFRESH_LIFE_SEC = 10 * 365 * 24 * 3600;

/** Claims of a refresh token. `aud` is the way in which the user has signed in. */
interface RefreshClaims extends Claims {
  signedInAt: number;
}

export interface Session {
  idToken: string;
  refreshToken: string;
  expiresIn: string;
}

export function issueSession(cloud: Cloud, account: Account, method: string, signedInAt: number): Session {
  const refresh: RefreshClaims = {
    iss: REFRESH_ISSUER,
    aud: method,
    sub: account.id,
    iat: exactNowSec(cloud),
    exp: nowSec(cloud) + REFRESH_LIFE_SEC,
    signedInAt,
  };
  return {
    idToken: issueIdToken(cloud, account, method, signedInAt),
    refreshToken: signToken(cloud, refresh),
    expiresIn: String(TOKEN_LIFE_SEC),
  };
}

function readRefreshToken(cloud: Cloud, token: string) {
  try {
    return readToken<RefreshClaims>(cloud, token, REFRESH_ISSUER);
  } catch {
    // Expiry and a bad signature end in the same code. `TOKEN_EXPIRED` below therefore always
    // means that the sessions were ended.
    throw new HttpError(400, 'INVALID_REFRESH_TOKEN');
  }
}

/** Handles requests to `/securetoken.googleapis.com`, which exchange a refresh token for a new ID token. */
export async function answerSecureToken(
  request: HttpRequest,
  path: string,
  cloud: Cloud,
): Promise<HttpResponse> {
  if (path !== '/v1/token' || request.method !== 'POST') throw new HttpError(404, 'NOT_FOUND');
  const fields = new URLSearchParams(request.body.toString());
  if (fields.get('grant_type') !== 'refresh_token') throw new HttpError(400, 'INVALID_GRANT_TYPE');
  const token = fields.get('refresh_token');
  if (!token) throw new HttpError(400, 'MISSING_REFRESH_TOKEN');

  const { sub, aud, iat, signedInAt } = readRefreshToken(cloud, token);
  const account = accountsOf(cloud).get(sub);
  if (!account) throw new HttpError(400, 'USER_NOT_FOUND');
  if (account.disabled) throw new HttpError(400, 'USER_DISABLED');
  // Both values may have fractions. With `validSince` 5000.6, a token from 5000.2 is refused,
  // while one from exactly 5000.6 still works.
  if (iat < account.validSince) throw new HttpError(400, 'TOKEN_EXPIRED');
  const idToken = issueIdToken(cloud, account, aud, signedInAt);
  return json({
    access_token: idToken,
    id_token: idToken,
    refresh_token: token,
    expires_in: String(TOKEN_LIFE_SEC),
    token_type: 'Bearer',
    user_id: sub,
    project_id: 'torvel',
  });
}
