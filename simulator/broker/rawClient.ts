/*
 * Signs an account in to the simulated cloud over HTTP and opens a plain MQTT connection to its
 * broker. An ID token is exchanged for an identity and a login token, these for temporary
 * credentials, and the credentials sign the WebSocket address that the client connects to.
 * Arriving messages then collect in an array that the caller can read while the connection stays
 * open.
 */
import { randomUUID } from 'node:crypto';
import { AwsClient } from 'aws4fetch';
import mqtt, { type MqttClient } from 'mqtt';
import type { Cloud } from '../cloud.ts';
import type { Account } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';

interface Credentials {
  AccessKeyId: string;
  SecretKey: string;
  SessionToken: string;
  Expiration: number;
}

/**
 * Reads the answer before checking the status, since a refusal carries its message in the JSON
 * body. Without a body, JSON.stringify gives undefined and fetch sends none.
 */
async function post<Answer>(url: string, headers: Record<string, string>, body?: unknown) {
  const response = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body) });
  const answer = await response.json();
  if (!response.ok) throw new Error(answer.message);
  return answer as Answer;
}

/** Requests an account's identity and temporary credentials, like the app. */
export async function fetchCredentials(cloud: Cloud, account: Account) {
  const token = issueIdToken(cloud, account, 'password', Math.floor(cloud.now() / 1000));
  const { data } = await post<{ data: { cognito_id: string; cognito_token: string } }>(
    `${cloud.url}/auth/token`,
    { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
  );
  const { Credentials: credentials } = await post<{ Credentials: Credentials }>(
    `${cloud.url}/cognito-identity.amazonaws.com`,
    {
      'Content-Type': 'application/x-amz-json-1.1',
      'X-Amz-Target': 'AWSCognitoIdentityService.GetCredentialsForIdentity',
    },
    {
      IdentityId: data.cognito_id,
      Logins: { 'cognito-identity.amazonaws.com': data.cognito_token },
    },
  );
  return { identityId: data.cognito_id, credentials };
}

export async function signBrokerAddress(cloud: Cloud, credentials: Credentials): Promise<string> {
  const signer = new AwsClient({
    accessKeyId: credentials.AccessKeyId,
    secretAccessKey: credentials.SecretKey,
    sessionToken: credentials.SessionToken,
    service: 'iotdevicegateway',
    region: 'us-east-1',
  });
  // Signs with the cloud's clock, because the broker checks the address against the same clock.
  // 2026-01-02T03:04:05.678Z becomes 20260102T030405Z.
  const datetime = new Date(cloud.now()).toISOString().replace(/[-:]|\.\d+/g, '');
  const { url } = await signer.sign(`${cloud.url}/mqtt`, { aws: { signQuery: true, datetime } });
  // Turns http into ws and https into wss. The scheme isn't part of what was signed, so the
  // signature still fits.
  return url.replace(/^http/, 'ws');
}

export interface RawClient {
  client: MqttClient;
  identityId: string;
  /** All messages received so far, the latest last. */
  received: { topic: string; body: unknown }[];
}

/**
 * Call this before the connection ends: an earlier close isn't reported again, and the promise
 * would stay pending.
 */
export const awaitClose = ({ client }: RawClient) =>
  new Promise<void>((resolve) => client.once('close', resolve));

/** Connects an account to the broker without the app, so that tests can check the raw messages. */
export async function connectRawClient(cloud: Cloud, account: Account): Promise<RawClient> {
  const { identityId, credentials } = await fetchCredentials(cloud, account);
  // A reconnectPeriod of 0 turns off reconnecting, so a closed connection stays closed.
  const client = await mqtt.connectAsync(await signBrokerAddress(cloud, credentials), {
    clientId: `${identityId}~${randomUUID()}`,
    reconnectPeriod: 0,
    protocolVersion: 4,
  });
  const received: RawClient['received'] = [];
  client.on('message', (topic, payload) => received.push({ topic, body: JSON.parse(payload.toString()) }));
  return { client, identityId, received };
}
