import { randomBytes } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { type Answer, type Call, Refusal } from '../frame/http.ts';
import { type Claims, nowSec, readCloudToken, readToken, secretFor, signToken } from '../identity/tokens.ts';

const PROVIDER = 'cognito-identity.amazonaws.com';
const OPERATION = 'AWSCognitoIdentityService.GetCredentialsForIdentity';
const ISSUER = 'sts';
const LIFE_SEC = 3600;

export interface BrokerIdentity {
  identityId: string;
  accountId: string;
}

/** `aud` is the access key that the session belongs to. */
interface SessionClaims extends Claims {
  accountId: string;
}

const answer = (body: object, status = 200): Answer => ({
  status,
  headers: { 'Content-Type': 'application/x-amz-json-1.1' },
  body: JSON.stringify(body),
});

export const identityPoolFailure = ({ status, code, message }: Refusal) =>
  answer({ __type: code, message }, status);

const refuse = (code: string, message: string) => {
  throw new Refusal(400, code, message);
};

function readBody(call: Call): { IdentityId?: string; Logins?: Record<string, string> } {
  try {
    return JSON.parse(call.body.toString());
  } catch {
    return refuse('SerializationException', 'The body is not JSON');
  }
}

/** The identity pool: temporary credentials for the identity that a cloud token names. */
export function answerIdentityPool(call: Call, _path: string, cloud: Cloud): Answer {
  if (call.method !== 'POST' || call.headers['x-amz-target'] !== OPERATION) {
    return refuse('UnknownOperationException', `Only ${OPERATION} is known here`);
  }
  const { IdentityId, Logins } = readBody(call);
  if (!IdentityId) return refuse('ValidationException', 'IdentityId is missing');
  const { identityId, accountId } = readLogin(cloud, Logins?.[PROVIDER] ?? '');
  if (identityId !== IdentityId) return refuse('NotAuthorizedException', 'The token is for another identity');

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
    return refuse('NotAuthorizedException', 'Invalid login token. Token expired or not signed by this cloud');
  }
}

/** What the identity pool once gave out under this access key, while it lasts. */
export function readCredentials(cloud: Cloud, accessKey: string, sessionToken: string) {
  try {
    const { aud, sub, accountId } = readToken<SessionClaims>(cloud, sessionToken, ISSUER);
    if (aud !== accessKey) return undefined;
    return { identityId: sub, accountId, secretKey: secretFor(cloud, accessKey) };
  } catch {
    return undefined;
  }
}
