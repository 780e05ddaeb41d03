/*
 * Runs the two configured senders against a stubbed `fetch` and checks how they compare clocks,
 * add tokens and repeat requests. `request` stands in for the network and records each attempt,
 * while the mocked `refreshToken` supplies new tokens. The clock is fake, so `getOutcome` can pass
 * through the waits between attempts at once. Each test starts with reset mocks at the time 1000.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import { startTestStore } from '@/testing/testStore';
import { defaultHttpInstance, shortIOInstance } from './instances';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
const refreshToken = vi.mocked(authService.refreshToken);
const request = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
  vi.stubGlobal('fetch', request.mockReset());
  refreshToken.mockReset();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/**
 * Has the shape of a JWT. `exp` is in seconds, so the token outlives the ten seconds that
 * `getOutcome` advances the clock. The number tells the tokens apart.
 */
const newToken = (number: number) => `${number}.${btoa('{"exp":9000}')}.`;
const readAuthorizations = () =>
  request.mock.calls.map(([, options]) => new Headers(options?.headers).get('Authorization'));

/** Returns the outcome of a request after all its retries. */
async function getOutcome(pending: Promise<unknown>) {
  // Handlers are attached before the clock moves. Otherwise a rejection during the advance would
  // be reported as unhandled.
  const outcome = pending.then(
    () => 'answered',
    (error) => error.response?.status ?? error.message,
  );
  await vi.advanceTimersByTimeAsync(10_000);
  return outcome;
}

test.each([
  [5000, 6000, 3000],
  [1000, 2000, 1000],
])(
  "the server's clock is compared with the phone's at the middle of the request (%i)",
  async (date, serverEnd, timeDiff) => {
    request.mockImplementation(async () => {
      // Moves the clock while the request is running, so it lasts from 1000 to 3000. Half of that
      // is added to the server's date: 5000 becomes 6000, which is 3000 away from the phone's
      // 3000.
      vi.setSystemTime(3000);
      return new Response('{}', { headers: { Date: new Date(date).toUTCString() } });
    });
    const { timeData } = await defaultHttpInstance({ url: 'https://example.com' });
    expect(timeData).toEqual({ clientStart: 1000, clientEnd: 3000, serverStart: date, serverEnd, timeDiff });
  },
);

test('a response from a cache doesn’t make the phone’s clock look wrong', async () => {
  vi.setSystemTime(3600_000);
  // The date is 1 s and the age 3599 s, which together give the phone's 3600 s.
  const headers = { Date: new Date(1000).toUTCString(), Age: '3599' };
  request.mockImplementation(async () => new Response('{}', { headers }));
  const { timeData } = await defaultHttpInstance({ url: 'https://example.com' });
  expect(timeData?.timeDiff).toBe(0);
});

test('a short-link request is repeated after a 401, each time with a new token', async () => {
  startTestStore({ state: { Auth: { user: { user_id: '7', token: 'old', expires_at: 1000 } } } });
  request.mockImplementation(async () => new Response('{}', { status: 401 }));
  for (const number of [1, 2, 3]) refreshToken.mockResolvedValueOnce({ token: newToken(number) });
  expect(await getOutcome(shortIOInstance({ method: 'POST', url: '/links', body: {} }))).toBe(401);
  // The stored token has expired, so the first attempt has none. Three repeats follow, and the
  // fourth 401 is thrown.
  expect(readAuthorizations()).toEqual([null, ...[1, 2, 3].map((number) => `Bearer ${newToken(number)}`)]);
});

test.each([
  ['GET', 500, 4],
  ['POST', 500, 1],
  ['GET', 404, 1],
  ['POST', 0, 4],
])('a short-link %s request with the response %i is sent %i times', async (method, status, times) => {
  startTestStore();
  request.mockImplementation(async () => {
    // Status 0 stands for a lost connection. That isn't an `HttpError`, so even a POST is
    // repeated, unlike after a 500.
    if (!status) throw new TypeError('no network');
    return new Response('{}', { status });
  });
  expect(await getOutcome(shortIOInstance({ method, url: '/links' }))).toBe(status || 'no network');
  expect(request).toHaveBeenCalledTimes(times);
});

test('a request that is cancelled before its retry is not sent again', async () => {
  startTestStore();
  const controller = new AbortController();
  const sent = vi.fn();
  request.mockImplementation(async (_url, options) => {
    options?.signal?.throwIfAborted();
    sent();
    // The timer fires after the failure was judged repeatable, so the abort falls into the wait
    // before the second attempt.
    setTimeout(() => controller.abort());
    throw new TypeError('no network');
  });
  const outcome = getOutcome(shortIOInstance({ url: '/links', signal: controller.signal }));
  expect(await outcome).toMatch(/abort/);
  expect(sent).toHaveBeenCalledTimes(1);
});
