import { all, call, put, type SagaGenerator } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { sentryCaptureMessage } from '@/platform/crashReporting';
import { authService } from '@/platform/identity';
import { authActionCreators } from '@/state/auth/actions';
import type { AuthUser } from '@/state/auth/types';
import { serverErrors } from '@/state/network/serverErrors';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { AuthApi } from './auth';
import { DeviceApi } from './devices';
import { fetchApi } from './fetchApi';
import { UserApi } from './users';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureMessage: vi.fn() }));

const refreshToken = vi.mocked(authService.refreshToken);
const SERVER_ERROR = { message: 'Trouble connecting to our server. Try again.', code: 'ServerError' };
const FLAG_HEADER = 'x-tvl-feature-flags';

beforeEach(() => {
  vi.clearAllMocks();
  serverErrors.reset();
});

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];

/** Runs a worker to its end. Returns its result or error. */
async function run<Result>(worker: () => SagaGenerator<Result>, state: State) {
  const ended = Promise.withResolvers<{ data?: Result; error?: unknown }>();
  function* family() {
    try {
      ended.resolve({ data: yield* worker() });
    } catch (error) {
      ended.resolve({ error });
    }
  }
  const app = startTestStore({ state, families: [family] });
  return { app, ...(await ended.promise) };
}

/** Signs in as Ann, whose stored token is valid. */
async function signIn(changes: Partial<AuthUser> = {}) {
  const { cloud, user, issueToken } = await startSignedInCloud();
  const token = issueToken();
  refreshToken.mockImplementation(async () => ({ token }));
  const Auth = { user: { ...user, token, expires_at: getTokenExpiration(token), ...changes } };
  return { cloud, token, state: { Auth } };
}

const getDevices = () =>
  fetchApi({
    service: DeviceApi,
    functionName: 'getUserDevices',
    functionParams: [false],
    prismaService: 'devices',
  });

test.each([
  ['has just expired', { token: 'old', expires_at: Date.UTC(2030, 0, 1) }],
  ['is missing after a restart', { token: undefined, expires_at: undefined }],
])('a token that %s is replaced before the request', async (_case, stored) => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2030, 0, 1) });
  const { cloud, token, state } = await signIn(stored);
  const { app, data } = await run(getDevices, state);
  vi.useRealTimers();

  expect(data).toEqual([]);
  expect(refreshToken).toHaveBeenCalledTimes(1);
  expect(cloud.getRequests()).toEqual([
    expect.objectContaining({
      method: 'GET',
      path: '/devices/devices',
      query: '?hidden=false',
      headers: expect.objectContaining({ authorization: `Bearer ${token}`, 'accept-language': 'en' }),
    }),
  ]);
  expect(app.getState().Auth.user).toMatchObject({ token, expires_at: Date.UTC(2030, 0, 1, 1) });
});

test.each([
  ['500, four times', [500, 500, 500, 500], 4, { message: 'no. 4', code: 'Code500' }],
  ['500, twice', [500, 500], 3, undefined],
  ['401, then 403', [401, 403], 3, undefined],
  ['404', [404], 1, { message: 'no. 1', code: 'Code404' }],
])(
  'a request is repeated as often as useful after the status %s',
  async (_case, statuses, requests, error) => {
    const { cloud, state } = await signIn();
    for (const [index, status] of statuses.entries()) {
      cloud.switches.add({ path: '/', status, code: `Code${status}`, message: `no. ${index + 1}`, times: 1 });
    }
    const outcome = await run(getDevices, state);
    expect(cloud.getRequests()).toHaveLength(requests);
    expect(outcome.error).toEqual(error);
    expect(outcome.data).toEqual(error ? undefined : []);
  },
);

test('a failed request is not repeated after another user has signed in', async () => {
  const { cloud, state } = await signIn();
  const answer = cloud.switches.hold({ path: '/devices', status: 500 });
  function* changeUser() {
    yield* call(() => vi.waitFor(() => expect(cloud.getRequests()).toHaveLength(1)));
    yield* put(authActionCreators.signOutUserSuccess());
    yield* put(authActionCreators.setUser({ user_id: 'ben', email: 'ben@example.com', token: 'of Ben' }));
    answer();
  }
  const { app, error } = await run(() => all([getDevices(), changeUser()]), state);
  expect(error).toMatchObject({ code: 'InternalServerError' });
  expect(cloud.getRequests()).toHaveLength(1);
  expect(app.getState().Auth.user.user_id).toBe('ben');
});

test.each([
  [
    'an error status whose body reports success',
    { status: 400, body: { success: true, data: [1] } },
    SERVER_ERROR,
  ],
  [
    'a success status whose body reports a failure',
    { body: { success: false, code: 'Own', message: 'own' } },
    SERVER_ERROR,
  ],
  ['a response that isn’t JSON', { status: 502, body: 'Bad gateway' }, SERVER_ERROR],
  ['a dropped connection', { silence: 'drop' as const }, SERVER_ERROR],
  ['a success without data', { body: { success: true } }, undefined],
])('whether a request fails after %s', async (_case, effects, error) => {
  const { cloud, state } = await signIn();
  cloud.switches.add({ path: '/', ...effects });
  const outcome = await run(getDevices, state);
  expect(cloud.getRequests()).toHaveLength(1);
  expect(outcome.error).toEqual(error);
  expect(outcome.data).toEqual(error ? undefined : {});
});

test('the clock warning depends on the difference to the server, and is reported once', async () => {
  const { cloud, state } = await signIn();
  const readFlag = (app: ReturnType<typeof startTestStore>) => app.getState().App.hasTimeDrift;
  cloud.switches.add({ path: '/', clockOffsetMs: 3_600_000, times: 2 });
  const { app } = await run(function* () {
    yield* getDevices();
    yield* getDevices();
  }, state);
  expect(readFlag(app)).toBe(true);
  expect(sentryCaptureMessage).toHaveBeenCalledExactlyOnceWith('Time drift detected');
  const later = await run(getDevices, { ...state, App: { hasTimeDrift: true } });
  expect(readFlag(later.app)).toBe(false);
});

test('a hotel’s login page says nothing about the phone’s clock', async () => {
  const { cloud, state } = await signIn();
  cloud.switches.add({ path: '/devices', clockOffsetMs: 3_600_000, body: '<html>Welcome</html>' });
  const { app, error } = await run(getDevices, state);
  expect(error).toEqual(SERVER_ERROR);
  expect(app.getState().App.hasTimeDrift ?? false).toBe(false);
});

test('headers of a call have priority, and feature flags never replace an argument', async () => {
  const { cloud, token, state } = await signIn();
  const flag = { name: 'beta', enabled: true, sendToBackend: { key: 'beta', enabled: true } };
  const FeatureFlags = { ids: ['beta'], entities: { beta: flag } };
  const sendFlagRequest = function* () {
    yield* fetchApi({
      service: UserApi,
      functionName: 'getNotification',
      prismaService: 'users',
      retryNumber: 1,
    });
    yield* fetchApi({
      service: DeviceApi,
      functionName: 'iotThingSearchIndex',
      functionParams: ['', { headers: { Authorization: `Bearer ${token}`, [FLAG_HEADER]: 'own=1,' } }],
      prismaService: 'devices',
    });
  };
  const getSentFlags = () => cloud.getRequests().map(({ query, headers }) => [query, headers[FLAG_HEADER]]);

  cloud.switches.add({ path: '/users', body: { success: true, data: {} } });
  expect((await run(sendFlagRequest, { ...state, FeatureFlags })).error).toBeUndefined();
  expect(getSentFlags()).toEqual([
    ['', 'beta=true,'],
    ['?device_ids=', 'own=1,beta=true,'],
  ]);

  config.ENV = 'PROD';
  await run(sendFlagRequest, { ...state, FeatureFlags });
  expect(getSentFlags().slice(2)).toEqual([
    ['', undefined],
    ['?device_ids=', 'own=1,'],
  ]);
});

test('an operation works without a service key, and without a token if it needs none', async () => {
  const { cloud, token, state } = await signIn();
  config.API_VERSION = 'users';
  const reset = () =>
    fetchApi({
      service: AuthApi,
      functionName: 'sendPasswordReset',
      functionParams: [{ email: 'ann@example.com' }],
      prismaService: 'auth',
    });
  await run(() => fetchApi({ service: UserApi, functionName: 'getUserSettings', retryNumber: 1 }), state);
  expect((await run(reset, state)).error).toBeUndefined();
  expect(cloud.getRequests().map(({ path, headers }) => [path, headers.authorization])).toEqual([
    ['/users/settings', `Bearer ${token}`],
    ['/auth/send-password-reset', undefined],
  ]);
});

test('logs of failures contain no token, query or response data', async () => {
  const { cloud, token, state } = await signIn();
  const written = vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'trace').mockImplementation(() => {});
  cloud.switches.add({ path: '/', status: 404, body: { success: false, code: 'NotFound', data: 'private' } });
  await run(getDevices, state);
  const text = JSON.stringify(written.mock.calls);
  expect(text).toContain('"operation":"getUserDevices"');
  expect(text).not.toMatch(new RegExp(`${token}|private|hidden`));
  vi.restoreAllMocks();
});
