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
  /** Of the broker's web socket. */
  endpoint: string;
  region: string;
  credentials: BrokerCredentials;
  /** In ms; the broker lets the address in for some minutes. */
  now: number;
}

/** The address that proves to the broker which person connects. Phones have no web crypto, so it is reckoned here. */
export function signAddress({ endpoint, region, credentials, now }: Address): string {
  const { host, pathname } = new URL(endpoint);
  const time = new Date(now).toISOString().replace(/[-:]|\.\d+/g, '');
  const scope = [time.slice(0, 8), region, SERVICE, 'aws4_request'];
  // In the order of the alphabet, which the signature asks for.
  const query = writeQuery({
    'X-Amz-Algorithm': ALGORITHM,
    'X-Amz-Credential': [credentials.accessKeyId, ...scope].join('/'),
    'X-Amz-Date': time,
    'X-Amz-SignedHeaders': 'host',
  });
  const request = ['GET', pathname, query, `host:${host}`, '', 'host', hash('')].join('\n');
  const key = scope.reduce(sign, utf8ToBytes(`AWS4${credentials.secretKey}`));
  const signature = bytesToHex(sign(key, [ALGORITHM, time, scope.join('/'), hash(request)].join('\n')));
  // This service signs without the session token.
  const proof = writeQuery({
    'X-Amz-Signature': signature,
    'X-Amz-Security-Token': credentials.sessionToken,
  });
  return `${endpoint}?${query}&${proof}`;
}
