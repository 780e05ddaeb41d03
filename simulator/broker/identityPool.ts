/*
 * Exchanges a cloud token for temporary broker credentials, and later checks such credentials when
 * they come back. Nothing is stored in between: the session token carries the identity, the
 * account and the access key, and `secretFor` supplies the secret key for that access key again.
 * Both directions must therefore use the same issuer and the same claims.
 */
import { randomBytes } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpRequest, type HttpResponse } from '../frame/http.ts';
import { type Claims, nowSec, readCloudToken, readToken, secretFor, signToken } from '../identity/tokens.ts';

const PROVIDER = 'cognito-identity.amazonaws.com';
const OPERATION = 'AWSCognitoIdentityService.GetCredentialsForIdentity';
const ISSUER = 'sts';
const LIFE_SEC = 3600;

export interface BrokerIdentity {
  identityId: string;
  accountId: string;
}

/** Claims of a session token. `aud` is the access key that the token belongs to. */
interface SessionClaims extends Claims {
  accountId: string;
}

const answer = (body: object, status = 200): HttpResponse => ({
  status,
  headers: { 'Content-Type': 'application/x-amz-json-1.1' },
  body: JSON.stringify(body),
});

export const formatIdentityPoolError = ({ status, code, message }: HttpError) =>
  answer({ __type: code, message }, status);

/**
 * Never returns. Callers still write `return refuse(…)`, which lets TypeScript see that the branch
 * ends there.
 */
const refuse = (code: string, message: string) => {
  throw new HttpError(400, code, message);
};

function readBody(request: HttpRequest): { IdentityId?: string; Logins?: Record<string, string> } {
  try {
    return JSON.parse(request.body.toString());
  } catch {
    return refuse('SerializationException', 'The body is not JSON');
  }
}

/** The identity pool. It issues temporary credentials for the identity in a cloud token. */
export function answerIdentityPool(request: HttpRequest, _path: string, cloud: Cloud): HttpResponse {
  // The operation is chosen by this header, not by the path.
  if (request.method !== 'POST' || request.headers['x-amz-target'] !== OPERATION) {
    return refuse('UnknownOperationException', `Only ${OPERATION} is supported`);
  }
  const { IdentityId, Logins } = readBody(request);
  if (!IdentityId) return refuse('ValidationException', 'IdentityId is missing');
  const { identityId, accountId } = readLogin(cloud, Logins?.[PROVIDER] ?? '');
  // A valid token isn't enough: it must belong to the identity that the request names.
  if (identityId !== IdentityId) return refuse('NotAuthorizedException', 'The token is for another identity');

  // Eight random bytes give 16 hex digits, so the key has 20 characters.
  const AccessKeyId = `ASIA${randomBytes(8).toString('hex').toUpperCase()}`;
  const Expiration = nowSec(cloud) + LIFE_SEC;
  const claims: SessionClaims = {
    iss: ISSUER,
    aud: AccessKeyId,
    sub: identityId,
    iat: nowSec(cloud),
    exp: Expiration,
    accountId,
  };
  return answer({
    IdentityId,
    Credentials: {
      AccessKeyId,
      SecretKey: secretFor(cloud, AccessKeyId),
      SessionToken: signToken(cloud, claims),
      Expiration,
    },
  });
}

function readLogin(cloud: Cloud, token: string) {
  try {
    return readCloudToken(cloud, token);
  } catch {
    // Whatever made reading the token fail, the client gets this one answer.
    return refuse('NotAuthorizedException', 'Invalid login token. Token expired or not signed by this cloud');
  }
}

/**
 * The identity and the secret key that belong to an access key. Undefined if the credentials are invalid or expired.
 */
export function readCredentials(cloud: Cloud, accessKey: string, sessionToken: string) {
  try {
    const { aud, sub, accountId } = readToken<SessionClaims>(cloud, sessionToken, ISSUER);
    // Ties the token to its access key, so parts of two different sets of credentials can't be
    // combined.
    if (aud !== accessKey) return undefined;
    return { identityId: sub, accountId, secretKey: secretFor(cloud, accessKey) };
  } catch {
    return undefined;
  }
}
