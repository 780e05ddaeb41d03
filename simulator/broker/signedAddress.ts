/*
 * Checks the AWS Signature Version 4 in the query of a broker address and finds the identity
 * behind it. The access key and the session token lead to the credentials. Time and scope are
 * checked next, and then the signature is computed again with the secret key and compared with the
 * received one. Each failed check gives the same undefined, so callers can't tell the causes
 * apart.
 */
import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { type BrokerIdentity, readCredentials } from './identityPool.ts';

const ALGORITHM = 'AWS4-HMAC-SHA256';
const SERVICE = 'iotdevicegateway';
const DEFAULT_LIFE_SEC = 300;
const MAX_CLOCK_DRIFT_MS = 300_000;

/** Parameters that are added after signing, and are not part of the signed address. */
const UNSIGNED = ['X-Amz-Signature', 'X-Amz-Security-Token'];

/**
 * encodeURIComponent leaves !'()* as they are, but the signature needs them escaped too: "("
 * becomes %28.
 */
const encode = (text: string) =>
  encodeURIComponent(text).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);

const hmac = (key: string | Buffer, text: string) => createHmac('sha256', key).update(text).digest();
const hash = (text: string) => createHash('sha256').update(text).digest('hex');

/** Converts a time like "20260102T030405Z" to ms. */
function readTime(text: string): number {
  const parts = /^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/.exec(text);
  // NaN makes both comparisons of the time check false, so an unreadable date is refused.
  if (!parts) return Number.NaN;
  const [year = 0, month = 0, ...rest] = parts.slice(1).map(Number);
  return Date.UTC(year, month - 1, ...(rest as [number, number, number, number]));
}

function sign(url: URL, secretKey: string, scope: string[]): Buffer {
  const query = [...url.searchParams]
    .filter(([name]) => !UNSIGNED.includes(name))
    .map(([name, value]) => `${encode(name)}=${encode(value)}`)
    .sort()
    .join('&');
  const request = ['GET', url.pathname, query, `host:${url.host}`, '', 'host', hash('')].join('\n');
  const time = url.searchParams.get('X-Amz-Date') ?? '';
  // Derives the signing key in a chain: each HMAC is the key for the next part, in the order date,
  // region, service, aws4_request.
  const key = scope.reduce<string | Buffer>((last, part) => hmac(last, part), `AWS4${secretKey}`);
  return hmac(key, [ALGORITHM, time, scope.join('/'), hash(request)].join('\n'));
}

/**
 * Returns the identity for which the address was signed. Undefined if the signature is wrong, the address is too old,
 * or its credentials have expired.
 */
export function readSignedAddress(cloud: Cloud, url: URL): BrokerIdentity | undefined {
  const parameter = (name: string) => url.searchParams.get(name) ?? '';
  const [accessKey = '', ...scope] = parameter('X-Amz-Credential').split('/');
  const credentials = readCredentials(cloud, accessKey, parameter('X-Amz-Security-Token'));
  if (!credentials || parameter('X-Amz-Algorithm') !== ALGORITHM) return undefined;

  const time = readTime(parameter('X-Amz-Date'));
  const lifeMs = 1000 * Number(parameter('X-Amz-Expires') || DEFAULT_LIFE_SEC);
  // An address signed at 12:00:00 without X-Amz-Expires works from 11:55:00 until just before
  // 12:05:00.
  const isInTime = time - MAX_CLOCK_DRIFT_MS <= cloud.now() && cloud.now() < time + lifeMs;
  const region = credentials.identityId.split(':')[0];
  const expectedScope = [parameter('X-Amz-Date').slice(0, 8), region, SERVICE, 'aws4_request'];
  if (!isInTime || scope.join('/') !== expectedScope.join('/')) return undefined;

  const expected = sign(url, credentials.secretKey, scope);
  const received = Buffer.from(parameter('X-Amz-Signature'), 'hex');
  // timingSafeEqual throws if the lengths differ, so they are compared first.
  return received.length === expected.length && timingSafeEqual(received, expected) ? credentials : undefined;
}
