import { beforeEach, expect, test, vi } from 'vitest';
import { watchLostAccount } from '@/account/lostAccount';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';
import { authService } from '@/platform/identity';
import { authActionCreators as actions } from '@/state/auth/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { startTestStore } from '@/testing/testStore';
import { authSaga } from './authSaga';
import { userClientSaga } from './userClient';

vi.mock('@/platform/identity', () => ({
  authService: {
    signOut: vi.fn(),
    onSignedOut: vi.fn(),
    isEmailVerified: vi.fn(),
    signInWithGoogle: vi.fn(async () => Promise.reject(new Error('offline'))),
  },
}));
const { signOut, onSignedOut, isEmailVerified } = vi.mocked(authService);

const user = { user_id: '7', email: 'ann@example.com', token: 'token', expires_at: Number.MAX_SAFE_INTEGER };
const fetched = vi.fn(async (_url: string) => Response.json({ success: true, data: {} }));

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', fetched);
  fetched.mockClear();
  signOut.mockReset().mockResolvedValue();
  return () => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  };
});

function openApp() {
  const devices = { pot: { device_id: 'pot' } };
  const app = startTestStore({
    families: [authSaga, userClientSaga],
    state: {
      App: { deviceInfo: { UNIQUE_ID: 'phone' } },
      Auth: { user },
      Device: { uniqueDevices: devices },
      Process: { uniqueProcesses: { 12: { sessionId: 12, deviceId: 'pot' } } },
      UserClient: { clientId: 'phone' },
    },
  });
  const has = (type: string) => app.actions.some((action) => action.type === type);
  return { ...app, has };
}

test('a sign-out waits for nobody for long, and a failing step stops no other', async () => {
  const app = openApp();
  signOut.mockRejectedValue(new Error('broken'));
  app.dispatch(actions.signOutUser(true));
  await vi.advanceTimersByTimeAsync(9_999);
  expect(app.has('BLUETOOTH_DISCONNECT_ALL')).toBe(false);
  await vi.advanceTimersByTimeAsync(2_001);
  const { Auth, Device, UserClient } = app.getState();
  expect([Auth.user, Device.uniqueDevices, UserClient.clientId]).toEqual([{}, {}, '']);
  expect(Auth.signOutState).toMatchObject({ loading: false, error: null });
});

test('a sign-in lets a running sign-out end, which does not wait for ever for the provider', async () => {
  const app = openApp();
  signOut.mockReturnValueOnce(new Promise(() => undefined));
  app.dispatch(actions.signOutUser(false));
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(6_999);
  expect([app.has('SIGN_OUT_USER_SUCCESS'), app.has('CLEAR_USER')]).toEqual([false, false]);
  await vi.advanceTimersByTimeAsync(1);
  const order = app.actions.map(({ type }) => type).filter((type) => /OUT_USER_S|CLEAR_USER|IN_F/.test(type));
  expect(order).toEqual(['SIGN_OUT_USER_SUCCESS', 'CLEAR_USER', 'SIGN_IN_FAILED']);
});

test('an account whose cooks can not be ended stays, and its appliances stay connected', async () => {
  const app = openApp();
  app.dispatch(actions.deleteUser());
  await vi.advanceTimersByTimeAsync(10_000);
  expect(app.actions.at(-1)).toMatchObject({
    type: 'DELETE_USER_FAILED',
    payload: { code: 'request-timed-out', translationKey: 'errors:session.failedToTerminate' },
  });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.has('BLUETOOTH_DISCONNECT_ALL')).toBe(false);
  expect(fetched).not.toHaveBeenCalled();
  expect(app.getState().Auth.user).toEqual(user);
});

test('an account that the provider has lost is signed out, but not one that is being made', async () => {
  const app = openApp();
  watchLostAccount();
  const [lose = () => undefined] = onSignedOut.mock.lastCall ?? [];
  signOut.mockImplementation(async () => lose());
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(0);
  lose();
  expect(app.has('SIGN_OUT_USER')).toBe(false);
  app.dispatch(actions.setUser(user));
  lose();
  expect(app.has('SIGN_OUT_USER')).toBe(true);
  await vi.advanceTimersByTimeAsync(2_000);
  expect(app.actions.filter(({ type }) => type === 'SIGN_OUT_USER')).toHaveLength(1);
});

test('verification mails go out at most once a minute, unless they must', async () => {
  const app = openApp();
  const windowMs = EMAIL_MAX_SEND_RATE_SECONDS * 1000;
  for (let press = 0; press < 3; press += 1) {
    app.dispatch(actions.sendEmailVerification());
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(fetched).toHaveBeenCalledTimes(1);
  app.dispatch(actions.forceSendEmailVerification());
  await vi.advanceTimersByTimeAsync(windowMs - 3001);
  expect(fetched).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(2 * windowMs);
  expect(fetched).toHaveBeenCalledTimes(3);
});

test('the address is checked every second until told to stop', async () => {
  const app = openApp();
  isEmailVerified.mockResolvedValue(false);
  app.dispatch(actions.startEmailVerifiedTimer());
  await vi.advanceTimersByTimeAsync(2_500);
  expect(isEmailVerified).toHaveBeenCalledTimes(2);
  isEmailVerified.mockResolvedValue(true);
  await vi.advanceTimersByTimeAsync(2_000);
  app.dispatch(actions.stopEmailVerifiedTimer());
  await vi.advanceTimersByTimeAsync(5_000);
  expect(isEmailVerified).toHaveBeenCalledTimes(4);
  expect(app.getState().Auth.user.email_verified).toBe(true);
  expect(app.actions.filter(({ type }) => type === 'UPDATE_USER')).toHaveLength(1);
});

test('a registration that ends after its user has signed out leaves no client id', async () => {
  const app = openApp();
  let answer = (_response: Response) => undefined as unknown;
  fetched.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  app.dispatch(userClientActionCreators.updateUserClient({ clientId: 'phone' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(fetched).toHaveBeenCalledTimes(1);
  app.dispatch(actions.signOutUser(false));
  await vi.advanceTimersByTimeAsync(2_000);
  answer(Response.json({ success: true, data: {} }));
  await vi.advanceTimersByTimeAsync(0);
  expect(app.getState().UserClient.clientId).toBe('');
});

test('an answer without a list removes no appliance', async () => {
  const app = openApp();
  app.dispatch(actions.syncUserDevices());
  await vi.advanceTimersByTimeAsync(1_000);
  expect(fetched).toHaveBeenCalledTimes(1);
  expect(app.getState().Device.uniqueDevices).toEqual({ pot: { device_id: 'pot' } });
  expect(app.has('DEVICE_SYNC_SHARED_DEVICES')).toBe(false);
});
