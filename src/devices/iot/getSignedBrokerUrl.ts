import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { BrokerCredentials } from './identityPool';

const ALGORITHM = 'AWS4-HMAC-SHA256';
const SERVICE = 'iotdevicegateway';

const hash = (text: string) => bytesToHex(sha256(utf8ToBytes(text)));
const sign = (key: Uint8Array, text: string) => hmac(sha256, key, utf8ToBytes(text));
const writeQuery = (fields: Record<string, string>) =>
  Object.entries(fields)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');

interface Address {
  /** Address of the broker's web socket. */
  endpoint: string;
  region: string;
  credentials: BrokerCredentials;
  /** Current time in ms. The broker accepts the signed address for some minutes after it. */
  now: number;
}

/**
 * Returns an address whose signature proves the user's identity to the broker. It is calculated here because phones
 * don't have the Web Crypto API.
 */
export function getSignedBrokerUrl({ endpoint, region, credentials, now }: Address): string {
  const { host, pathname } = new URL(endpoint);
  const time = new Date(now).toISOString().replace(/[-:]|\.\d+/g, '');
  const scope = [time.slice(0, 8), region, SERVICE, 'aws4_request'];
  // The parameters must be in alphabetical order, because the signature depends on it.
  const query = writeQuery({
    'X-Amz-Algorithm': ALGORITHM,
    'X-Amz-Credential': [credentials.accessKeyId, ...scope].join('/'),
    'X-Amz-Date': time,
    'X-Amz-SignedHeaders': 'host',
  });
  const request = ['GET', pathname, query, `host:${host}`, '', 'host', hash('')].join('\n');
  const key = scope.reduce(sign, utf8ToBytes(`AWS4${credentials.secretKey}`));
  const signature = bytesToHex(sign(key, [ALGORITHM, time, scope.join('/'), hash(request)].join('\n')));
  // Add the session token after signing, because this service doesn't include it in the signature.
  const proof = writeQuery({
    'X-Amz-Signature': signature,
    'X-Amz-Security-Token': credentials.sessionToken,
  });
  return `${endpoint}?${query}&${proof}`;
}
