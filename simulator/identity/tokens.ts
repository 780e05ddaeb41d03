import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { type Account, accountsOf } from './accounts.ts';

const PROJECT = 'torvel';
export const TOKEN_LIFE_SEC = 3600;

export interface Claims {
  iss: string;
  aud: string;
  sub: string;
  iat: number;
  exp: number;
}

interface IdClaims extends Claims {
  user_id: string;
  auth_time: number;
  email?: string;
  email_verified?: boolean;
  name?: string;
  firebase: { identities: Record<string, string[]>; sign_in_provider: string };
}

/** The signed-in user who sends a request. */
export interface Caller {
  account: Account;
  claims: IdClaims;
}

type Reason = 'INVALID_ID_TOKEN' | 'TOKEN_EXPIRED' | 'USER_NOT_FOUND' | 'USER_DISABLED';

export class TokenError extends Error {
  readonly reason: Reason;
  constructor(reason: Reason) {
    super(reason);
    this.reason = reason;
  }
}

export const nowSec = (cloud: Cloud) => Math.floor(cloud.now() / 1000);

/**
 * Current time in seconds. The fractions show whether a token was issued before or after the user's sessions were
 * ended, even within the same second.
 */
export const exactNowSec = (cloud: Cloud) => cloud.now() / 1000;

function signature(cloud: Cloud, text: string) {
  const secrets = cloud.store.records<string>('secrets');
  const secret = secrets.get('tokens') ?? secrets.put('tokens', randomBytes(32).toString('hex'));
  return createHmac('sha256', secret).update(text).digest();
}

/** The secret key of a temporary access key. It is derived from the access key, and therefore isn't stored. */
export const secretFor = (cloud: Cloud, accessKey: string) =>
  signature(cloud, `secret of ${accessKey}`).toString('base64');

export function signToken(cloud: Cloud, claims: Claims): string {
  const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
  const text = `${part({ alg: 'HS256', typ: 'JWT' })}.${part(claims)}`;
  return `${text}.${signature(cloud, text).toString('base64url')}`;
}

/**
 * Returns the claims of a token that this simulator has signed for `issuer`. Throws if the token is invalid or has
 * expired.
 */
export function readToken<T extends Claims>(cloud: Cloud, token: string, issuer: string): T {
  const [header, payload, signed = '', ...rest] = token.split('.');
  const received = Buffer.from(signed, 'base64url');
  const expected = signature(cloud, `${header}.${payload}`);
  if (
    !payload ||
    rest.length > 0 ||
    received.length !== expected.length ||
    !timingSafeEqual(received, expected)
  ) {
    throw new TokenError('INVALID_ID_TOKEN');
  }
  const claims = JSON.parse(Buffer.from(payload, 'base64url').toString()) as T;
  if (claims.iss !== issuer) throw new TokenError('INVALID_ID_TOKEN');
  if (claims.exp <= nowSec(cloud)) throw new TokenError('TOKEN_EXPIRED');
  return claims;
}

const ID_ISSUER = `https://securetoken.google.com/${PROJECT}`;

export function issueIdToken(cloud: Cloud, account: Account, method: string, signedInAt: number): string {
  const identities: Record<string, string[]> = account.email ? { email: [account.email] } : {};
  for (const { providerId, rawId } of account.providers) {
    if (providerId !== 'password') identities[providerId] = [rawId];
  }
  const claims: IdClaims = {
    ...(account.displayName && { name: account.displayName }),
    ...(account.email && { email: account.email, email_verified: account.emailVerified }),
    auth_time: signedInAt,
    user_id: account.id,
    firebase: { identities, sign_in_provider: method },
    iat: exactNowSec(cloud),
    exp: nowSec(cloud) + TOKEN_LIFE_SEC,
    aud: PROJECT,
    iss: ID_ISSUER,
    sub: account.id,
  };
  return signToken(cloud, claims);
}

/**
 * Returns the user of an ID token. Throws if the token is forged, has expired, or was issued before all sessions of the
 * account were last ended.
 */
export function readIdToken(cloud: Cloud, token: string): Caller {
  const claims = readToken<IdClaims>(cloud, token, ID_ISSUER);
  const account = accountsOf(cloud).get(claims.sub);
  if (!account) throw new TokenError('USER_NOT_FOUND');
  if (account.disabled) throw new TokenError('USER_DISABLED');
  if (claims.iat < account.validSince) throw new TokenError('TOKEN_EXPIRED');
  return { account, claims };
}

const CLOUD_ISSUER = 'https://cognito-identity.amazonaws.com';

interface CloudClaims extends Claims {
  account_id: string;
}

/** Creates the token with which the app signs in to the identity pool. */
export function issueCloudToken(cloud: Cloud, identityId: string, accountId: string): string {
  const claims: CloudClaims = {
    sub: identityId,
    aud: `us-east-1:${PROJECT}`,
    account_id: accountId,
    iss: CLOUD_ISSUER,
    iat: nowSec(cloud),
    exp: nowSec(cloud) + TOKEN_LIFE_SEC,
  };
  return signToken(cloud, claims);
}

export function readCloudToken(cloud: Cloud, token: string) {
  const { sub, account_id } = readToken<CloudClaims>(cloud, token, CLOUD_ISSUER);
  return { identityId: sub, accountId: account_id };
}
