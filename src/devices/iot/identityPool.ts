import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { sendHttp } from '@/cloud/rest/http';

const PROVIDER = 'cognito-identity.amazonaws.com';

/** Login for the identity pool, which the auth service returns for a signed-in user. */
export interface IdentityLogin {
  identity_id: string;
  cognito_token: string;
}

/** Temporary credentials for the message broker, valid for an hour. Never log them. */
export interface BrokerCredentials {
  accessKeyId: string;
  secretKey: string;
  sessionToken: string;
}

export async function fetchBrokerCredentials(login: IdentityLogin): Promise<BrokerCredentials> {
  const { data } = await sendHttp({
    method: 'POST',
    url: config.IDENTITY_POOL_ENDPOINT,
    headers: {
      'Content-Type': 'application/x-amz-json-1.1',
      'X-Amz-Target': 'AWSCognitoIdentityService.GetCredentialsForIdentity',
    },
    body: { IdentityId: login.identity_id, Logins: { [PROVIDER]: login.cognito_token } },
  });
  const { Credentials } = isRecord(data) ? data : {};
  const { AccessKeyId, SecretKey, SessionToken } = (Credentials ?? {}) as Record<string, string | undefined>;
  // A filter in the user's network may respond with a page of its own.
  if (!AccessKeyId || !SecretKey || !SessionToken) {
    throw Errors.RequestFailed({ message: 'The identity pool returned no credentials' });
  }
  return { accessKeyId: AccessKeyId, secretKey: SecretKey, sessionToken: SessionToken };
}
