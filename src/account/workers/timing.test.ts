/*
 * Runs the account workers in a test store, with a fake clock and a stubbed `fetch`, to check what
 * happens when sign-ins, sign-outs, syncs, verification mails and phone registrations overlap,
 * stall or fail. A test opens the store, dispatches actions, moves the clock by exact amounts, and
 * then looks at the recorded actions, the state or the requests sent. Advancing by 0 ms lets
 * pending promises settle without reaching a later timer. The mocks and the trackers of running
 * operations live at module level, so work that one test leaves behind can hold up the next. The
 * setup and its cleanup prevent that.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { watchInvalidAccount } from '@/account/invalidAccount';
import { resetQueries } from '@/account/resetQueries';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';
import { retrieveCredentials } from '@/cloud/signedInUser/credentials';
import { credentialStore } from '@/platform/credentials';
import { authService } from '@/platform/identity';
import type { ProviderAccount } from '@/platform/identity/types';
import { notifications } from '@/platform/notifications';
import { provideStateWriter } from '@/state/access/saveStateNow';
import { authActionCreators as actions } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationActionCreators } from '@/state/notification/actions';
import { processActionCreators } from '@/state/process/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { createRestResponse } from '@/testing/mockClockAndFetch';
import { startTestStore } from '@/testing/testStore';
import { authSaga } from './authSaga';
import { queryResetTracker } from './operationTrackers';
import { userClientSaga } from './userClient';

// Vitest moves this call above the imports, so the workers get these functions, too. Google
// sign-ins fail by default, and a test that needs a successful one sets its own result.
vi.mock('@/platform/identity', () => ({
  authService: {
    signOut: vi.fn(),
    onSignedOut: vi.fn(),
    isEmailVerified: vi.fn(),
    getUserToken: vi.fn(async () => ''),
    signInWithGoogle: vi.fn(async () => Promise.reject(new Error('offline'))),
  },
}));
const { signOut, onSignedOut, isEmailVerified } = vi.mocked(authService);

/**
 * The expiry lies far beyond the hour or so that a test lets pass, so the token doesn't run out
 * while the clock is advanced.
 */
const user = { user_id: '7', email: 'ann@example.com', token: 'token', expires_at: Number.MAX_SAFE_INTEGER };
/**
 * The answer is a success whose data is an object with neither a user nor a list. Tests that need
 * a real sign-in or a list of appliances replace it.
 */
const respondImmediately = async (_url: string, _init?: RequestInit) =>
  Response.json({ success: true, data: {} });
const fetched = vi.fn(respondImmediately);

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', fetched);
  // The reset drops recorded calls and also one-time answers that the last test didn't use up. The
  // default answer has to be set again after it.
  fetched.mockReset().mockImplementation(respondImmediately);
  signOut.mockReset().mockResolvedValue();
  return async () => {
    // Finish the sign-out. Otherwise it would delay the next test's sign-in.
    await vi.advanceTimersByTimeAsync(500);
    // The clock must be advanced before this wait. A query reset needs up to 500 ms of fake time,
    // and nothing moves the clock while this promise is pending. For the same reason the real
    // timers return only at the end.
    await queryResetTracker.ended();
    vi.unstubAllGlobals();
    vi.useRealTimers();
  };
});

/**
 * Opens the app with a signed-in user, one appliance connected by Bluetooth and one cook on it.
 * Only the account and phone registration workers run, so nothing answers the requests to end
 * cooks or to disconnect. These steps therefore use up their full limits of 10,000 and 2,000 ms,
 * on which the times in the tests are based.
 */
function openApp() {
  const devices = { pot: { device_id: 'pot', is_bt_connected: 1 } };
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
  // Searches all actions since the app was opened. Once true for a type, it stays true.
  const has = (type: string) => app.actions.some((action) => action.type === type);
  return { ...app, has };
}

/** Holds back the response to the next request. Returns a function that sends it. */
function holdResponse(): (data: unknown) => void {
  const { promise, resolve } = Promise.withResolvers<Response>();
  // Only the next request is held back. Later ones get the usual answer, so the request under test
  // must be the first one after this call.
  fetched.mockReturnValueOnce(promise);
  return (data) => resolve(Response.json({ success: true, data }));
}

test('a sign-out waits only a limited time, and continues after a failing step', async () => {
  const app = openApp();
  signOut.mockRejectedValue(new Error('broken'));
  app.dispatch(actions.signOutUser(true));
  // One millisecond before `endCooks` gives up, the appliances are still untouched. The next 2,001
  // ms complete both waits: 9,999 + 2,001 = 10,000 for the recipes + 2,000 for the disconnection.
  await vi.advanceTimersByTimeAsync(9_999);
  expect(app.has('BLUETOOTH_DISCONNECT_ALL')).toBe(false);
  await vi.advanceTimersByTimeAsync(2_001);
  const { Auth, Device, UserClient } = app.getState();
  expect([Auth.user, Device.uniqueDevices, UserClient.clientId]).toEqual([{}, {}, '']);
  // The success is put before the identity provider is asked, and `attempt` only logs the
  // provider's rejection. So the failure doesn't reach this state.
  expect(Auth.signOutState).toMatchObject({ loading: false, error: null });
});

test('if the app closes during a sign-out, the next start completes it', async () => {
  const app = openApp();
  const stored = vi.fn();
  provideStateWriter(() => stored(app.getState().Auth.user.leaving));
  app.dispatch(actions.signOutUser(true));
  // Nothing is awaited since the dispatch, so the request to sign out must be saved before the
  // worker's first wait. If the app closed during that wait, the next start wouldn't know of the
  // sign-out.
  expect(stored.mock.lastCall).toEqual([{ mustEndRecipes: true }]);
  await vi.advanceTimersByTimeAsync(20_000);
  // The state is saved again once the user is removed, so the next start finds nothing to finish.
  // The 20 seconds cover the 12 that ending the recipes and disconnecting take.
  expect(stored.mock.lastCall).toEqual([undefined]);
});

test('a sign-in waits for a running sign-out, which waits for the provider only for a limited time', async () => {
  const app = openApp();
  const stored = vi.fn();
  provideStateWriter(() => stored(app.getState().Auth.user));
  // Only the first call hangs, which is the one of the sign-out. The sign-in calls `signOut` as
  // well, through `clearUserState`, and gets the normal answer.
  signOut.mockReturnValueOnce(new Promise(() => undefined));
  // The order matters: `ended` waits for the runs that have begun when it is called, so the
  // sign-out must be under way before the sign-in starts.
  app.dispatch(actions.signOutUser(false));
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(2_000);
  // The app has already removed the user, also from its storage. Only the provider's answer is still missing.
  expect([app.has('SIGN_OUT_USER_SUCCESS'), stored.mock.lastCall]).toEqual([true, [{}]]);
  // The provider's limit of 5,000 ms starts after the 2,000 ms for the disconnection. The sign-in
  // may therefore clear the user at 7,000 ms, and not yet at 6,999.
  await vi.advanceTimersByTimeAsync(4_999);
  expect(app.has('CLEAR_USER')).toBe(false);
  await vi.advanceTimersByTimeAsync(1);
  // The pattern picks the end of the sign-out, the clearing of the user and the failed sign-in. It
  // leaves out the request `SIGN_OUT_USER`, which has no `_S` after `USER`.
  const order = app.actions.map(({ type }) => type).filter((type) => /OUT_USER_S|CLEAR_USER|IN_F/.test(type));
  expect(order).toEqual(['SIGN_OUT_USER_SUCCESS', 'CLEAR_USER', 'SIGN_IN_FAILED']);
});

test("if the user's cooks can't be ended, the account isn't deleted and its appliances stay connected", async () => {
  const app = openApp();
  app.dispatch(actions.deleteUser());
  await vi.advanceTimersByTimeAsync(10_000);
  expect(app.actions.at(-1)).toMatchObject({
    type: 'DELETE_USER_FAILED',
    payload: { code: 'request-timed-out', translationKey: 'errors:session.failedToTerminate' },
  });
  // Lets another minute pass, so that a step that wrongly continues after the failure would show
  // up in the checks below.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.has('BLUETOOTH_DISCONNECT_ALL')).toBe(false);
  expect(fetched).not.toHaveBeenCalled();
  expect(app.getState().Auth.user).toEqual(user);
});

test('the user is signed out if the identity provider no longer accepts the account, but not during a sign-in', async () => {
  const app = openApp();
  watchInvalidAccount();
  // Takes the callback that `watchInvalidAccount` has registered, so that the test can report the
  // loss of the account itself. The default only satisfies the type.
  const [lose = () => undefined] = onSignedOut.mock.lastCall ?? [];
  // The provider also reports sign-outs that the app has asked for. A sign-in begins with one, and
  // this report must not sign the user out.
  signOut.mockImplementation(async () => lose({ isElsewhere: false }));
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(0);
  lose({ isElsewhere: false });
  expect(app.has('SIGN_OUT_USER')).toBe(false);
  app.dispatch(actions.setUser(user));
  // The signed-out notice is shown only if `isCooking` finds a cook, so one is put into the store
  // here.
  app.dispatch(processActionCreators.startProcessSuccess({ sessionId: 12, processObj: { sessionId: 12 } }));
  await credentialStore.write({ email: 'Ann@example.com', password: 'letscook' });
  // Plays the phone's list of displayed notifications. The entry for the steak is there before the
  // sign-out and must be cleared, while the signed-out notice must remain.
  const shown = new Map([['steak', 'Done']]);
  vi.spyOn(notifications, 'display').mockImplementation(async ({ id, title }) => void shown.set(id, title));
  vi.spyOn(notifications, 'getDisplayed').mockImplementation(async () =>
    [...shown.keys()].map((id) => ({ id })),
  );
  vi.spyOn(notifications, 'cancelDisplayed').mockImplementation(async (ids) => {
    for (const id of ids) shown.delete(id);
  });
  lose({ isElsewhere: false });
  expect(app.has('SIGN_OUT_USER')).toBe(true);
  await vi.advanceTimersByTimeAsync(2_000);
  // The password may have been changed, so the saved one is deleted.
  expect(await retrieveCredentials()).toEqual({ email: '', password: '' });
  // The sign-out calls `signOut` at the provider, which reports the loss again. That second report
  // must not start another sign-out.
  expect(app.actions.filter(({ type }) => type === 'SIGN_OUT_USER')).toHaveLength(1);
  // The notification warns that this phone will no longer alert the user of the running cook.
  expect([...shown.values()]).toEqual(["You've Been Signed Out"]);
});

test('verification mails are sent at most once a minute, unless forced', async () => {
  const app = openApp();
  const windowMs = EMAIL_MAX_SEND_RATE_SECONDS * 1000;
  for (let press = 0; press < 3; press += 1) {
    app.dispatch(actions.sendEmailVerification());
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(fetched).toHaveBeenCalledTimes(1);
  app.dispatch(actions.forceSendEmailVerification());
  // The three presses came at 0, 1 and 2 seconds, and the forced mail at 3. This step ends 1 ms
  // before the window of the first mail does: 3,000 + `windowMs` - 3,001 = `windowMs` - 1.
  await vi.advanceTimersByTimeAsync(windowMs - 3001);
  expect(fetched).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(1);
  // The second and third press share one waiting mail, which is sent when the first window ends.
  // The forced mail has not prolonged that window.
  expect(fetched).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(2 * windowMs);
  expect(fetched).toHaveBeenCalledTimes(3);
});

test('a verification mail that is waiting to be sent is dropped after a sign-out or once the address is verified', async () => {
  const app = openApp();
  const windowMs = EMAIL_MAX_SEND_RATE_SECONDS * 1000;
  const requestEmail = async () => {
    app.dispatch(actions.sendEmailVerification());
    await vi.advanceTimersByTimeAsync(1000);
  };
  await requestEmail();
  // The first request is sent at once, and this one has to wait. It is the one that the change of
  // user must drop.
  await requestEmail();
  app.dispatch(actions.clearUser());
  app.dispatch(actions.setUser({ ...user, user_id: '8' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(fetched).toHaveBeenCalledTimes(1);
  await requestEmail();
  // The new user's mail goes out at once, although the previous user's window is still running.
  expect(fetched).toHaveBeenCalledTimes(2);
  await requestEmail();
  app.dispatch(actions.setUser({ email_verified: true }));
  await vi.advanceTimersByTimeAsync(2 * windowMs);
  expect(fetched).toHaveBeenCalledTimes(2);
});

test("after a mail that couldn't be sent, the next one is sent at once", async () => {
  const app = openApp();
  fetched.mockRejectedValueOnce(new Error('offline'));
  app.dispatch(actions.sendEmailVerification());
  // The clock doesn't move between the two requests, so the second can only be sent if the failed
  // one has not started a window.
  await vi.advanceTimersByTimeAsync(0);
  expect(app.has('SEND_EMAIL_VERIFICATION_FAILED')).toBe(true);
  app.dispatch(actions.sendEmailVerification());
  await vi.advanceTimersByTimeAsync(0);
  expect(app.has('SEND_EMAIL_VERIFICATION_SUCCESS')).toBe(true);
});

test('the app checks every second whether the address is verified, until it is stopped', async () => {
  const app = openApp();
  isEmailVerified.mockResolvedValue(false);
  app.dispatch(actions.startEmailVerifiedTimer());
  await vi.advanceTimersByTimeAsync(2_500);
  // The checks ran at 1,000 and 2,000 ms. The next two, at 3,000 and 4,000, find the address
  // verified, which makes four before the timer is stopped at 4,500.
  expect(isEmailVerified).toHaveBeenCalledTimes(2);
  isEmailVerified.mockResolvedValue(true);
  await vi.advanceTimersByTimeAsync(2_000);
  app.dispatch(actions.stopEmailVerifiedTimer());
  await vi.advanceTimersByTimeAsync(5_000);
  expect(isEmailVerified).toHaveBeenCalledTimes(4);
  expect(app.getState().Auth.user.email_verified).toBe(true);
  // Two checks found the address verified, but only the first changes the user.
  expect(app.actions.filter(({ type }) => type === 'UPDATE_USER')).toHaveLength(1);
});

test("verifying the address during a change of name doesn't report the name as changed", async () => {
  const app = openApp();
  isEmailVerified.mockResolvedValue(true);
  app.dispatch(actions.checkIfEmailVerified());
  expect(app.getState().Auth.updateUserState).toBeUndefined();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(app.has('UPDATE_USER')).toBe(true);
  // The change of name is followed through this state. It must stay unset although an
  // `UPDATE_USER` was dispatched for the address.
  expect(app.getState().Auth.updateUserState).toBeUndefined();
});

test("if the phone's registration ends only after a sign-out, the app stores no client id", async () => {
  const app = openApp();
  const answer = holdResponse();
  app.dispatch(userClientActionCreators.updateUserClient({ clientId: 'phone' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(fetched).toHaveBeenCalledTimes(1);
  app.dispatch(actions.signOutUser(false));
  await vi.advanceTimersByTimeAsync(2_000);
  // The answer arrives after the sign-out has cleared the client id. Storing the id now would tie
  // the phone to the user who has left.
  answer({});
  await vi.advanceTimersByTimeAsync(0);
  expect(app.getState().UserClient.clientId).toBe('');
});

test('a push token that arrives while the phone is being registered is sent afterwards', async () => {
  const app = openApp();
  const register = userClientActionCreators.updateUserClient({ clientId: 'phone' });
  const answer = holdResponse();
  app.dispatch(userClientActionCreators.setClientId(''));
  app.dispatch(register);
  await vi.advanceTimersByTimeAsync(0);
  // The first request has already gone out, so the token needs a second one. The check below looks
  // for it only in the second body.
  app.dispatch(notificationActionCreators.setFCMToken('push'));
  answer({});
  await vi.advanceTimersByTimeAsync(0);
  const notification_token = 'push';
  const bodies = fetched.mock.calls.map(([, init]) => JSON.parse(String(init?.body)));
  expect(bodies).toEqual([expect.anything(), expect.objectContaining({ notification_token })]);
  expect(app.getState().UserClient.clientId).toBe('phone');
});

test('the app repeats the registration of the phone and each new push token until the cloud answers', async () => {
  const app = openApp();
  const fail = () => fetched.mockResolvedValueOnce(new Response('', { status: 502 }));
  const requests = () => fetched.mock.calls.map(([, init]) => init?.method);
  app.dispatch(userClientActionCreators.setClientId(''));
  fetched.mockImplementation(async (_url, init) => {
    // The list of registered phones is empty, so the app has to create an entry with a `POST`,
    // which returns the new id.
    const data = init?.method === 'POST' ? { client_id: 'new' } : { data: [] };
    return Response.json({ success: true, data });
  });
  fail();
  app.dispatch(userClientActionCreators.handleUserClients());
  await vi.advanceTimersByTimeAsync(5_000);
  // The first `GET` fails and is repeated, and then the phone is registered.
  expect(requests()).toEqual(['GET', 'GET', 'POST']);
  expect(app.getState().UserClient.clientId).toBe('new');

  fail();
  app.dispatch(userClientActionCreators.updateUserClient({ clientId: 'new', notificationToken: 'push' }));
  app.dispatch(notificationActionCreators.setFCMToken('push'));
  await vi.advanceTimersByTimeAsync(5_000);
  // Leaves out the three requests from above. The failed `PATCH` is repeated once, and the same
  // token arriving separately adds no third one.
  expect(requests().slice(3)).toEqual(['PATCH', 'PATCH']);
  expect(JSON.parse(String(fetched.mock.lastCall?.[1]?.body))).toMatchObject({ notification_token: 'push' });

  // After a sign-out the phone is no longer registered for the previous user.
  fetched.mockImplementation(async () => new Response('', { status: 502 }));
  app.dispatch(userClientActionCreators.handleUserClients());
  app.dispatch(actions.signOutUser(false));
  await vi.advanceTimersByTimeAsync(60_000);
  // Forgets the requests made up to now, but keeps the failing answer. A registration that was
  // still being repeated would therefore show up within the next hour.
  fetched.mockClear();
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(fetched).not.toHaveBeenCalled();
});

test('a sign-in fails if a service never answers, and can be repeated', async () => {
  const app = openApp();
  const account = { providerData: [] } as unknown as ProviderAccount;
  vi.mocked(authService.signInWithGoogle).mockResolvedValue({ user: account, isNewUser: false });
  fetched.mockImplementationOnce(
    (_url, init) =>
      new Promise((_, reject) => {
        // This request ends only when it is aborted. Without a time limit on requests, the sign-in
        // would stay in its loading state.
        init?.signal?.addEventListener('abort', () => reject(new Error('aborted')));
      }),
  );
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(60_000);
  const error = expect.objectContaining({ translationKey: 'common:error.somethingWentWrong' });
  expect(app.getState().Auth.signInState).toEqual({ loading: false, data: null, error });

  fetched.mockImplementation(async (url) =>
    Response.json({ success: true, data: url.includes('devices') ? [] : user }),
  );
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(app.getState().Auth).toMatchObject({
    user: { user_id: '7' },
    signInState: { loading: false, data: user },
  });
});

/**
 * These are functions because the body of a `Response` can be read only once, so each request
 * needs a new one.
 */
const rejectUser = () => Response.json({ success: false, code: 'UnknownUser' }, { status: 404 });
const listOneAppliance = () => createRestResponse([{ device_id: 'new' }]);

// The columns are the case, the record from the auth service, the answers of the devices service
// in order, and the appliances shown at the end. In the last case the early request is rejected,
// `preloadUserDevices` returns undefined, and `startSession` asks again after the auth service has
// answered.
test.each([
  ['a user whom the auth service knows', user, [listOneAppliance], ['new']],
  ['a user whom the auth service doesn’t know', {}, [listOneAppliance], []],
  [
    'a user whom the devices service only accepts after that response',
    user,
    [rejectUser, listOneAppliance],
    ['new'],
  ],
])(
  "whether the app shows appliances that it has requested before the auth service's response: %s",
  async (_, record, lists, shown) => {
    const app = openApp();
    // Removes the appliance that `openApp` has put into the store, so that only requested ones can
    // appear.
    app.dispatch(deviceActionCreators.cleanDeviceState());
    const account = { providerData: [] } as unknown as ProviderAccount;
    vi.mocked(authService.signInWithGoogle).mockResolvedValue({ user: account, isNewUser: false });
    const answer = Promise.withResolvers<Response>();
    const countRequests = (path: string) => fetched.mock.calls.filter(([url]) => url.includes(path)).length;
    // The mock records a call before it runs this function, so the first devices request counts as
    // 1 and gets `lists[0]`. Requests beyond the list are rejected.
    fetched.mockImplementation(async (url) => {
      if (url.includes('/auth/signin')) return answer.promise;
      return url.includes('/devices/devices')
        ? (lists[countRequests('/devices/devices') - 1] ?? rejectUser)()
        : createRestResponse({});
    });

    app.dispatch(actions.signIn({ method: 'google' }));
    await vi.advanceTimersByTimeAsync(0);
    expect([countRequests('/auth/signin'), countRequests('/devices/devices'), app.has('SET_USER')]).toEqual([
      1,
      1,
      false,
    ]);
    // The appliances may have arrived by now, but they must not be stored before the auth service
    // has confirmed the user.
    expect(app.getState().Device.uniqueDevices).toEqual({});
    answer.resolve(createRestResponse(record));
    await vi.advanceTimersByTimeAsync(0);
    expect([Object.keys(app.getState().Device.uniqueDevices), app.has('SET_USER')]).toEqual([
      shown,
      shown.length > 0,
    ]);
  },
);

test("a sign-in waits until the previous user's queries are cleared, which would also abort the new ones", async () => {
  const app = openApp();
  const account = { providerData: [] } as unknown as ProviderAccount;
  vi.mocked(authService.signInWithGoogle).mockResolvedValue({ user: account, isNewUser: false });
  fetched.mockImplementation(async (url) =>
    Response.json({ success: true, data: url.includes('devices') ? [] : user }),
  );
  // Not awaited here, because the reset can't end before the clock is advanced. It must begin
  // before the sign-in, which waits only for resets already under way.
  const reset = resetQueries();
  app.dispatch(actions.signIn({ method: 'google' }));
  await vi.advanceTimersByTimeAsync(400);
  expect(app.has('SET_USER')).toBe(false);
  await vi.advanceTimersByTimeAsync(100);
  await reset;
  await vi.advanceTimersByTimeAsync(0);
  expect(app.has('SET_USER')).toBe(true);
});

test('an appliance that is removed during a sync stays removed', async () => {
  const app = openApp();
  const answer = holdResponse();
  app.dispatch(actions.syncUserDevices());
  await vi.advanceTimersByTimeAsync(0);
  // The sync has noted `pot` as known before its request. As it is missing from the store when the
  // answer arrives, it is skipped, while `new` was unknown and is added.
  app.dispatch(deviceActionCreators.deleteDevice('pot'));
  answer([{ device_id: 'pot' }, { device_id: 'new' }]);
  await vi.advanceTimersByTimeAsync(0);
  expect(Object.keys(app.getState().Device.uniqueDevices)).toEqual(['new']);
});

test("the user's own appliances are requested until the service answers, and a new sync replaces the running one", async () => {
  const app = openApp();
  fetched.mockImplementation(async () => new Response(null, { status: 503 }));
  app.dispatch(actions.syncUserDevices());
  await vi.advanceTimersByTimeAsync(60_000);
  // This second sync ends the first one through the `next` branch of its race. If both kept
  // repeating, the check at the end would count two requests.
  app.dispatch(actions.syncUserDevices());
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.getState().Device.uniqueDevices).toHaveProperty('pot');

  fetched.mockReset().mockImplementation(async () => createRestResponse([{ device_id: 'new' }]));
  // Long enough for the waiting repetition to come due. Its complete list lacks `pot`, which is
  // now removed, unlike after the failed requests.
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  expect(Object.keys(app.getState().Device.uniqueDevices)).toEqual(['new']);
  expect(fetched).toHaveBeenCalledTimes(1);
});

test("a response without a list of appliances doesn't remove any", async () => {
  const app = openApp();
  app.dispatch(actions.syncUserDevices());
  await vi.advanceTimersByTimeAsync(1_000);
  expect(fetched).toHaveBeenCalledTimes(1);
  expect(app.getState().Device.uniqueDevices).toHaveProperty('pot');
  // `syncUserDevices` puts this action once it has worked through an answer. Its absence shows
  // that the response wasn't taken for an account without appliances.
  expect(app.has('DEVICE_SYNC_SHARED_DEVICES')).toBe(false);
});
