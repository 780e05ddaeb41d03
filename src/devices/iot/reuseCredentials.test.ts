import { beforeEach, expect, test, vi } from 'vitest';
import { monotonicClock } from '@/platform/monotonicClock';
import { reuseCredentials } from './reuseCredentials';

const credentials = { accessKeyId: 'id', secretKey: 'secret', sessionToken: 'token' };
const request = vi.fn(async () => credentials);
let identity = {};
let now = 0;

beforeEach(() => {
  identity = {};
  now = 0;
  request.mockClear();
  vi.spyOn(monotonicClock, 'now').mockImplementation(() => now);
});

/** Asks for credentials at these times, in seconds. Returns the times at which new ones were requested. */
async function listRequestTimes(attempts: number[]) {
  const times: number[] = [];
  for (const seconds of attempts) {
    now = seconds * 1000;
    const before = request.mock.calls.length;
    reuseCredentials(identity, request);
    await Promise.resolve();
    if (request.mock.calls.length > before) times.push(seconds);
  }
  return times;
}

test('credentials that the broker may be refusing are soon replaced, but not again and again', async () => {
  expect(await listRequestTimes([0, 1800, 1803, 1809, 1821, 1845, 1869, 1893, 2110])).toEqual([
    0, 1809, 2110,
  ]);
});

test.each([
  ['refuses to replace them', () => Promise.reject(new Error('Too many requests'))],
  ['hangs', () => new Promise<never>(() => {})],
])('valid credentials stay in use if the identity pool %s', async (_, respond) => {
  await reuseCredentials(identity, request);
  const renewal = vi.fn(respond);
  for (const seconds of [1800, 1803, 1809, 1821, 1845, 2100, 2120]) {
    now = seconds * 1000;
    expect(await reuseCredentials(identity, renewal)).toBe(credentials);
  }
  expect(renewal).toHaveBeenCalledTimes(2);
});

test('if a request hangs, the next attempt to connect sends another one, and later attempts are patient', async () => {
  request.mockImplementation(() => new Promise(() => {}));
  expect(await listRequestTimes([0, 0.5, 2.4, 4.8, 9])).toEqual([0, 2.4, 9]);
});
