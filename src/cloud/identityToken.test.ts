import { beforeEach, expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import { authActionCreators } from '@/state/auth/actions';
import type { AuthUser } from '@/state/auth/types';
import { startTestStore } from '@/testing/testStore';
import { checkAndRefreshToken, getAuthToken, getCurrentToken, getNewToken } from './identityToken';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
const refreshToken = vi.mocked(authService.refreshToken);

const NOW = Date.UTC(2030, 0, 1);
const FRESH = `head.${btoa(JSON.stringify({ exp: NOW / 1000 + 3600 }))}.sign`;
const ann: AuthUser = { user_id: '7', email: 'ann@example.com' };

beforeEach(() => {
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  refreshToken.mockReset().mockImplementation(async () => ({ token: FRESH }));
  return () => vi.useRealTimers();
});

async function refresh(user: AuthUser, force?: boolean) {
  let token: string | undefined;
  const family = function* () {
    token = yield* checkAndRefreshToken(force);
  };
  const app = startTestStore({ state: { Auth: { user } }, families: [family] });
  await new Promise(setImmediate);
  return { token, user: app.getState().Auth.user };
}

/** What the provider is asked: whether the token must be a new one. */
test.each<[string, AuthUser, boolean, string | undefined, boolean[]]>([
  ['one that lasts is kept', { ...ann, token: 'old', expires_at: NOW + 1 }, false, 'old', []],
  [
    'one that lasts is replaced when forced',
    { ...ann, token: 'old', expires_at: NOW + 1 },
    true,
    FRESH,
    [true],
  ],
  ['one that ends now is replaced', { ...ann, token: 'old', expires_at: NOW }, false, FRESH, [true]],
  ['after a start the one that the phone remembers does', ann, false, FRESH, [false]],
  ['nobody gets none', {}, true, undefined, []],
])('a token for workers: %s', async (_case, before, force, token, asked) => {
  const after = await refresh(before, force);
  expect(after.token).toBe(token);
  expect(refreshToken.mock.calls).toEqual(asked.map((mustBeNew) => [mustBeNew]));
  const expires_at = NOW + 3_600_000;
  expect(after.user).toEqual(asked.length > 0 ? { ...before, token: FRESH, expires_at } : before);
});

test('at a start one new token is enough for all', async () => {
  const app = startTestStore({ state: { Auth: { user: ann } } });
  expect(await Promise.all([getAuthToken(), getAuthToken()])).toEqual([FRESH, FRESH]);
  expect(refreshToken).toHaveBeenCalledTimes(1);
  app.dispatch(authActionCreators.setUser({ expires_at: NOW }));
  await getAuthToken();
  expect(refreshToken).toHaveBeenCalledTimes(2);
});

test('a refresh that fails leaves what is stored', async () => {
  refreshToken.mockRejectedValue(new Error('offline'));
  const before = { ...ann, token: 'old', expires_at: NOW };
  expect(await refresh(before)).toEqual({ token: undefined, user: before });
  await expect(getNewToken()).rejects.toThrow('offline');
});

test('without an account at the provider the stored token is cleared', async () => {
  refreshToken.mockResolvedValue({});
  const { user } = await refresh({ ...ann, token: 'old', expires_at: NOW });
  expect(user).toEqual({ ...ann, token: undefined, expires_at: null });
});

test.each<[string, AuthUser]>([
  ['signed out', {}],
  ['changed the account', { user_id: '8' }],
])('a token that arrives after the person has %s is dropped', async (_case, later) => {
  const app = startTestStore({ state: { Auth: { user: ann } } });
  const pending = getNewToken();
  app.dispatch(authActionCreators.signOutUserSuccess());
  app.dispatch(authActionCreators.setUser(later));
  expect(await pending).toBe('');
  expect(app.getState().Auth.user).toEqual(later);
});

test('code outside workers takes the stored token while it lasts', async () => {
  const app = startTestStore({ state: { Auth: { user: { ...ann, token: 'old', expires_at: NOW + 1 } } } });
  expect([getCurrentToken(), await getAuthToken()]).toEqual(['old', 'old']);
  vi.setSystemTime(NOW + 1);
  expect([getCurrentToken(), await getAuthToken()]).toEqual([undefined, FRESH]);
  expect(app.getState().Auth.user.token).toBe(FRESH);
});
