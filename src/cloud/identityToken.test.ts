/*
 * Tests how tokens are chosen, refreshed and stored, both for workers and for code outside them.
 * The provider is a mock that returns a token valid for one hour, and the clock stands still at a
 * fixed time, so expiry can be checked to the millisecond. Each test starts a store with its own
 * user before it asks for a token, because the tested functions read the user from there.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import { authActionCreators } from '@/state/auth/actions';
import type { AuthUser } from '@/state/auth/types';
import { startTestStore } from '@/testing/testStore';
import { checkAndRefreshToken, getAuthToken, getCurrentToken, getNewToken } from './identityToken';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
const refreshToken = vi.mocked(authService.refreshToken);

const NOW = Date.UTC(2030, 0, 1);
/**
 * Only the middle part carries data. Its expiry is in seconds, so one hour appears as 3600 here
 * and as 3,600,000 milliseconds in the stored `expires_at`.
 */
const FRESH = `head.${btoa(JSON.stringify({ exp: NOW / 1000 + 3600 }))}.sign`;
const ann: AuthUser = { user_id: '7', email: 'ann@example.com' };

beforeEach(() => {
  // Only the date is faked. Timers such as setImmediate stay real, because `refresh` waits for
  // one.
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  refreshToken.mockReset().mockImplementation(async () => ({ token: FRESH }));
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

async function refresh(user: AuthUser, force?: boolean) {
  let token: string | undefined;
  const family = function* () {
    token = yield* checkAndRefreshToken(force);
  };
  const app = startTestStore({ state: { Auth: { user } }, families: [family] });
  // Lets the worker finish: its mocked requests settle in microtasks, which run before this
  // callback.
  await new Promise(setImmediate);
  return { token, user: app.getState().Auth.user };
}

/** The last value lists the requests to the provider: true if the token must be new. */
test.each<[string, AuthUser, boolean, string | undefined, boolean[]]>([
  ['a valid token is kept', { ...ann, token: 'old', expires_at: NOW + 1 }, false, 'old', []],
  [
    'a valid token is replaced if a new one is required',
    { ...ann, token: 'old', expires_at: NOW + 1 },
    true,
    FRESH,
    [true],
  ],
  ['an expiring token is replaced', { ...ann, token: 'old', expires_at: NOW }, false, FRESH, [true]],
  ['after a start, the phone’s stored token is used', ann, false, FRESH, [false]],
  ['without a user, there is no token', {}, true, undefined, []],
])('token that workers receive: %s', async (_case, before, force, token, expectedRefreshes) => {
  const after = await refresh(before, force);
  expect(after.token).toBe(token);
  expect(refreshToken.mock.calls).toEqual(expectedRefreshes.map((mustBeNew) => [mustBeNew]));
  const expires_at = NOW + 3_600_000;
  // A refresh changes only the token and its expiry. Without one, the user must be exactly as
  // before.
  expect(after.user).toEqual(expectedRefreshes.length > 0 ? { ...before, token: FRESH, expires_at } : before);
});

test('after a start, simultaneous requests share one new token', async () => {
  const app = startTestStore({ state: { Auth: { user: ann } } });
  expect(await Promise.all([getAuthToken(), getAuthToken()])).toEqual([FRESH, FRESH]);
  expect(refreshToken).toHaveBeenCalledTimes(1);
  // A time equal to the expiry already counts as expired. The first request was forgotten when it
  // settled, so this call needs a second one.
  app.dispatch(authActionCreators.setUser({ expires_at: NOW }));
  await getAuthToken();
  expect(refreshToken).toHaveBeenCalledTimes(2);
});

test('a failed refresh keeps the stored data', async () => {
  refreshToken.mockRejectedValue(new Error('offline'));
  const before = { ...ann, token: 'old', expires_at: NOW };
  // The worker variant catches the error and returns undefined, whereas `getNewToken` passes it on
  // to its caller.
  expect(await refresh(before)).toEqual({ token: undefined, user: before });
  await expect(getNewToken()).rejects.toThrow('offline');
});

test('the stored token is removed if the provider has no account', async () => {
  refreshToken.mockResolvedValue({});
  const { user } = await refresh({ ...ann, token: 'old', expires_at: NOW });
  // The user stays signed in by id and email; only the token and its expiry are cleared.
  expect(user).toEqual({ ...ann, token: undefined, expires_at: null });
});

test.each<[string, AuthUser]>([
  ['signed out', {}],
  ['switched to another account', { user_id: '8' }],
])('a new token is dropped if the user has %s in the meantime', async (_case, later) => {
  const app = startTestStore({ state: { Auth: { user: ann } } });
  // Not awaited yet: the user id is read before the request is sent, so the changes below happen
  // while the token is pending.
  const pending = getNewToken();
  app.dispatch(authActionCreators.signOutUserSuccess());
  app.dispatch(authActionCreators.setUser(later));
  expect(await pending).toBe('');
  expect(app.getState().Auth.user).toEqual(later);
});

test('code outside workers uses the stored token until it expires', async () => {
  const app = startTestStore({ state: { Auth: { user: { ...ann, token: 'old', expires_at: NOW + 1 } } } });
  expect([getCurrentToken(), await getAuthToken()]).toEqual(['old', 'old']);
  // Moves the clock from one millisecond before the expiry to the expiry itself.
  vi.setSystemTime(NOW + 1);
  expect([getCurrentToken(), await getAuthToken()]).toEqual([undefined, FRESH]);
  expect(app.getState().Auth.user.token).toBe(FRESH);
});
