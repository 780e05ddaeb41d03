/*
 * Runs the account sagas against a local simulator of the cloud and checks the results in the
 * store, in the phone's storage and in the simulator's records. `openApp` creates a store with the
 * sagas, and its `run` dispatches a request and waits for the matching success or failure. Tests
 * provoke errors with `simulator.control.switches`, which reject, drop or hold requests to a path.
 * The simulator is shared, so it is emptied before each test. A sign-out may have work left after
 * its success is reported, so tests wait for `signOutTracker.ended()` before they check the
 * remaining effects.
 */
import { inspect } from 'node:util';
import { put, takeEvery } from 'typed-redux-saga';
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { watchSignIns } from '@/app/events/resumeSession';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { ONBOARDING } from '@/base/onboardingKeys';
import { retrieveCredentials } from '@/cloud/signedInUser/credentials';
import { appAnalytics } from '@/platform/appAnalytics';
import { authService } from '@/platform/identity';
import { storage } from '@/platform/keyValue';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { liveActivities } from '@/platform/liveActivities';
import { notifications } from '@/platform/notifications';
import { push } from '@/platform/push';
import { deleteFCMToken, getFCMToken, queueFCMTokenDeletion } from '@/platform/push/getFCMToken';
import { provideStateWriter } from '@/state/access/saveStateNow';
import { getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { authActionCreators as actions } from '@/state/auth/actions';
import { isShopMissingSelector, userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import { searchActionCreators } from '@/state/search/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { modifyResponses } from '@/testing/modifyResponses';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { type Account, accountsOf } from '../../../simulator/identity/accounts';
import { readIdToken } from '../../../simulator/identity/tokens';
import { type Simulator, startSimulator } from '../../../simulator/server';
import { appliancesOf } from '../../../simulator/services/appliances';
import { authSaga } from './authSaga';
import { signOutTracker } from './operationTrackers';
import { userClientSaga } from './userClient';

/**
 * Set in `beforeAll`, so it can be used inside hooks and tests, but not in the tables of
 * `test.each`, which are evaluated earlier.
 */
let simulator: Simulator;

beforeAll(async () => {
  // Port 0 lets the system choose a free port. The address is therefore known only after the
  // start, and the configuration has to follow it.
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  // `{service}` has no dollar sign, so it stays in the address as a literal placeholder.
  config.PRISMA_ENDPOINT = `${simulator.url}/{service}`;
  config.GRAPHQL_ENDPOINT = `${simulator.url}/graphql`;
  config.IDENTITY_SIMULATOR_URL = simulator.url;
  // Vitest calls a function returned by `beforeAll` after the last test of the file.
  return () => simulator.stop();
});

/** Fakes the sagas that disconnect appliances and end cooks. Both succeed at once. */
function* otherWorkers() {
  yield* takeEvery(bluetoothActionCreators.disconnectAll, function* () {
    yield* put(bluetoothActionCreators.disconnectAllSuccess());
  });
  yield* takeEvery(processActionCreators.clearAllProcesses, function* () {
    yield* put(processActionCreators.clearAllProcessesSuccess());
  });
}

function openApp(...more: (typeof authSaga)[]) {
  // A test may open several apps in turn. They share the device id and the phone's storage, so a
  // second app stands for the next start on the same phone.
  const app = startTestStore({
    families: [authSaga, userClientSaga, otherWorkers, ...more],
    state: { App: { deviceInfo: { UNIQUE_ID: 'phone', APP_VERSION: '1.0.0' }, notificationEnabled: true } },
  });
  return {
    ...app,
    // Reads the state at each call, because a user object kept from earlier would miss later
    // changes.
    user: () => app.getState().Auth.user,
    /** Dispatches a request and returns its outcome. */
    async run(action: { type: string }) {
      // Remember the position first, so that the outcome of an earlier request of the same type
      // isn't taken for this one.
      const before = app.actions.length;
      app.dispatch(action);
      // `waitFor` repeats the callback as long as it throws. A failed request doesn't throw but is
      // returned like a success, so callers have to check the type themselves. Two simultaneous
      // requests of the same type can't be told apart, because the first outcome found is
      // returned.
      return vi.waitFor(() => {
        const outcomes = [`${action.type}_SUCCESS`, `${action.type}_FAILED`];
        const outcome = app.actions.slice(before).find(({ type }) => outcomes.includes(type));
        if (!outcome) throw new Error(`${action.type} has not ended`);
        return outcome as { type: string; payload?: unknown };
      });
    },
  };
}

type App = ReturnType<typeof openApp>;

const ann = { firstName: 'Ann', lastName: 'Doe', email: 'ann@example.com', password: 'secret-one' };
/**
 * One action for all sign-ups with these details. Its type also serves to build the names of the
 * expected outcomes.
 */
const signUp = actions.createUserWithEmailAndPassword(ann);
const signInAs = (password: string) =>
  actions.signIn({ method: 'email', credentials: { email: ann.email, password } });

beforeEach(async () => {
  // The identity service and the simulator outlive a test, so a user or an account left there
  // would change the next one.
  await authService.signOut();
  simulator.control.clear();
});

test('a user can sign up, out and in again', async () => {
  const setAnalyticsUser = vi.spyOn(appAnalytics, 'analyticsSetUserId');
  const app = openApp();
  expect(await app.run(signUp)).toMatchObject({ type: `${signUp.type}_SUCCESS` });
  expect(app.user()).toMatchObject({
    email: ann.email,
    display_name: 'Doe, Ann',
    authMethod: 'email',
    authProviders: ['password'],
    token: expect.any(String),
  });
  // The flag is absent after a sign-up with an email address. A sign-in sets it to false for a
  // known user, as checked below.
  expect(app.user()).not.toHaveProperty('isNewUser');
  // The client id can arrive after the sign-up has succeeded. Wait for it, so that the sign-out
  // has an id to remove.
  await vi.waitFor(() => expect(app.getState().UserClient.clientId).not.toBe(''));

  const { user_id } = app.user();
  // Give the user all simulated appliances, so that the later sign-in has appliances to load.
  for (const appliance of appliancesOf(simulator.control).all()) {
    appliancesOf(simulator.control).put({ ...appliance, owner: user_id });
  }
  app.dispatch(searchActionCreators.addSearchHistory('a diet for Ann'));
  await app.run(actions.signOutUser(false));
  expect(app.user()).toEqual({});
  // The analytics forget Ann at her sign-out. Otherwise the next user's actions would count as hers.
  await vi.waitFor(() => expect(setAnalyticsUser).toHaveBeenLastCalledWith(null));
  expect(app.getState().UserClient.clientId).toBe('');
  expect(app.getState().Search.histories).toEqual([]);
  // The success above may come before the identity service has been signed out.
  await signOutTracker.ended();
  expect(await authService.currentUser()).toBeNull();

  const wrong = { code: 'auth/wrong-password', translationKey: 'errors:auth.wrongPassword' };
  expect(await app.run(signInAs('secret-two'))).toMatchObject({ payload: wrong });
  expect(app.user()).toEqual({});
  // Browsers forget the password when the user signs out. The wrong password wasn't saved either.
  expect(await retrieveCredentials()).toEqual({ email: ann.email, password: '' });

  const before = app.actions.length;
  await app.run(signInAs(ann.password));
  expect(app.user()).toMatchObject({ user_id, isNewUser: false });
  // The entry at `before` is the sign-in request itself, so the steps start one later.
  const steps = app.actions.slice(before + 1).map(({ type }) => type);
  // Appliances are updated one by one, so count each type of action once.
  expect([...new Set(steps)].slice(0, 7)).toEqual([
    'CLEAR_USER',
    'DEVICE_UPDATE',
    'SET_USER',
    'HANDLE_USER_CLIENTS',
    // The client id is restored from the phone's storage.
    'SET_CLIENT_ID',
    'DEVICE_SYNC_SHARED_DEVICES',
    'SIGN_IN_SUCCESS',
  ]);

  // An error from another part of the app must neither sign the user out nor appear as an error of
  // the sign-in.
  app.dispatch(wifiActionCreators.connectClientFailed(Errors.RequestFailed.promiseError));
  expect(app.user().user_id).toBe(user_id);
  expect(app.getState().Auth.signInState).toMatchObject({ loading: false, error: null });
});

// In both cases the first attempt leaves an unfinished account behind. The next attempt must
// complete it instead of reporting that the address is taken.
test.each([
  ['that the service rejects halfway', { path: '/auth/signup', status: 400 }],
  ['whose response is lost', { path: '/identitytoolkit.googleapis.com/v1/accounts:signUp', silence: 'lose' }],
] as const)('a sign-up %s is completed by the next attempt', async (_, fault) => {
  const app = openApp();
  // `times: 1` ends the fault after one request, so the second attempt meets a working service.
  simulator.control.switches.add({ ...fault, times: 1 });
  expect(await app.run(signUp)).toMatchObject({ type: `${signUp.type}_FAILED` });
  expect(app.user()).toEqual({});
  expect(await app.run(signUp)).toMatchObject({ type: `${signUp.type}_SUCCESS` });
  expect(app.user()).toMatchObject({ email: ann.email, display_name: 'Doe, Ann' });
  // Another sign-up with this address must fail: the account is complete now.
  const emailTakenError = { code: 'auth/email-already-in-use' };
  expect(await app.run(signUp)).toMatchObject({ payload: emailTakenError });
  // The refused sign-up must not leave the user of the previous one signed in at the identity
  // service.
  expect(await authService.currentUser()).toBeNull();
});

test('a repeated sign-up sets the password of the latest attempt', async () => {
  const app = openApp();
  // Stops the first sign-up halfway. The account then exists with the first password, which the
  // second attempt has to replace.
  simulator.control.switches.add({ path: '/auth/signup', status: 400, times: 1 });
  await app.run(signUp);
  const again = actions.createUserWithEmailAndPassword({ ...ann, password: 'secret-two' });
  expect(await app.run(again)).toMatchObject({ type: `${signUp.type}_SUCCESS` });
  expect(await app.run(signInAs(ann.password))).toMatchObject({ payload: { code: 'auth/wrong-password' } });
  expect(await app.run(signInAs('secret-two'))).toMatchObject({ type: 'SIGN_IN_SUCCESS' });
});

test("after a sign-in has completed a sign-up, a further sign-up doesn't change the password", async () => {
  const app = openApp();
  simulator.control.switches.add({ path: '/auth/signup', status: 400, times: 1 });
  await app.run(signUp);
  // Unlike in the test before, this sign-in completes the account. From here on, a sign-up with
  // the same address must be refused and must leave the password alone.
  await app.run(signInAs(ann.password));
  const again = actions.createUserWithEmailAndPassword({ ...ann, password: 'secret-two' });
  expect(await app.run(again)).toMatchObject({ payload: { code: 'auth/email-already-in-use' } });
  expect(await app.run(signInAs(ann.password))).toMatchObject({ type: 'SIGN_IN_SUCCESS' });
});

test('typed passwords are never logged', async () => {
  const lines: string[] = [];
  // Record what reaches the console instead of printing it. The depth of 9 makes nested objects
  // readable, as `inspect` would otherwise shorten them and could hide a password.
  for (const method of ['log', 'group', 'groupCollapsed', 'error', 'warn'] as const) {
    vi.spyOn(console, method).mockImplementation(
      (...values: unknown[]) => void lines.push(inspect(values, { depth: 9 })),
    );
  }
  onTestFinished(() => void vi.restoreAllMocks());
  const app = openApp();
  const { email } = ann;
  // The first pass succeeds. In the second, the address is taken and the password is wrong, so the
  // logs of failures are covered too.
  for (const password of [ann.password, 'secret-two']) {
    await app.run(actions.createUserWithEmailAndPassword({ ...ann, password }));
    await app.run(signInAs(password));
  }
  // The failed sign-in has left no user signed in, and the next two requests need one.
  await app.run(signInAs(ann.password));
  await app.run(actions.reauthenticate({ method: 'email', credentials: { email, password: 'secret-two' } }));
  await app.run(actions.updatePassword('secret-two'));
  // Signs out behind the app's back, so that the next change of the password fails and logs an
  // error.
  await authService.signOut();
  await app.run(actions.updatePassword('secret-two'));
  // Proves that the console was recorded. With an empty list the next check would pass without
  // testing anything.
  expect(lines.join()).toContain('updatePassword error');
  expect(lines.join()).not.toMatch(/secret-|eyJ/);
});

test('a first sign-in with Google creates a user, but fails if the service returns no user record', async () => {
  const app = openApp();
  const google = actions.signIn({ method: 'google' });
  // The service reports success but sends no user. The app must then undo the sign-in at the
  // identity service as well.
  simulator.control.switches.add({ path: '/auth/signin', body: { success: true, data: {} }, times: 1 });
  const payload = { translationKey: 'errors:auth.userNotFound' };
  expect(await app.run(google)).toMatchObject({ payload });
  expect([app.user(), await authService.currentUser()]).toEqual([{}, null]);

  const show = vi.spyOn(modalPortal, 'show');
  simulator.control.clear();
  await app.run(google);
  expect(app.user()).toMatchObject({ isNewUser: true, authMethod: 'google', first_name: 'Grace' });
  // The name came with the sign-in, so the user must not be asked for it.
  expect(show).not.toHaveBeenCalled();

  simulator.control.clear();
  // This record has no names, which is what makes the app open the drawer.
  const namelessUser = { user_id: '7', email: 'grace@example.com' };
  simulator.control.switches.add({
    path: '/auth/signin',
    body: { success: true, data: namelessUser },
    times: 1,
  });
  await app.run(google);
  expect(show).toHaveBeenCalledExactlyOnceWith('SetNameDrawer');

  // The drawer for the name closes before the name is saved, so a toast reports the failure.
  const showToast = vi.spyOn(toasts, 'show');
  // Without `times` the fault stays, so both attempts to save the name fail.
  simulator.control.switches.add({ path: '/users', status: 400 });
  const name = actions.updateUser({ firstName: 'Grace', lastName: 'Hopper' });
  await app.run(name);
  // If the user saves the name on a page instead, that page reports the failure.
  await app.run(name);
  // Two failures, but one toast: the first attempt follows the drawer, the second doesn't.
  expect(showToast.mock.calls).toMatchObject([[{ text1: "Couldn't save your name" }]]);
});

test('after a change of the email address, the app has a new token before it reports the success', async () => {
  const app = openApp();
  await app.run(signUp);
  await app.run(actions.updateUser({ email: 'new@example.com' }));
  const { email, token = '' } = app.user();
  expect(email).toBe('new@example.com');
  // The saved credentials must follow the new address and keep the password.
  expect(await retrieveCredentials()).toEqual({ email, password: ann.password });
  // The token itself must contain the new address. A token from before the change would still
  // carry the old one.
  expect(readIdToken(simulator.control, token).claims.email).toBe(email);

  // An empty last name means that it stays as it is, so "Doe" is expected with the new first name.
  await app.run(actions.updateUser({ firstName: 'Jane', lastName: '' }));
  expect(app.user()).toMatchObject({ first_name: 'Jane', last_name: 'Doe' });
  const accounts = accountsOf(simulator.control);
  // Reads the account anew each time, since its name changes during the test.
  const getAccount = () => accounts.all()[0] as Account;
  expect(getAccount().displayName).toBe('Doe, Jane');

  // The last name was changed on another phone.
  accounts.put(getAccount().id, { ...getAccount(), displayName: 'Park, Jane' });
  // The app still knows "Doe", but the account says "Park". The part that isn't changed must come
  // from the account, or the change made on the other phone would be lost.
  await app.run(actions.updateUser({ firstName: 'Janet', lastName: '' }));
  expect(app.user()).toMatchObject({ first_name: 'Janet', last_name: 'Park' });
});

test('if only the identity provider has saved a new address, the user can still confirm their identity', async () => {
  const app = openApp();
  await app.run(signUp);
  // The identity provider accepts the new address before this request fails. The app then still
  // shows the old address, while the account has the new one.
  simulator.control.switches.add({ path: '/users/users', method: 'PATCH', status: 400, times: 1 });
  const failure = await app.run(actions.updateUser({ email: 'new@example.com' }));
  expect(failure.type).toBe('UPDATE_USER_FAILED');
  const { email = '' } = app.user();
  expect(email).toBe(ann.email);
  // The user can only enter the address that the app shows, which is the old one. The confirmation
  // must work with it and also bring the new address into the app.
  const credentials = { email, password: ann.password };
  const { type } = await app.run(actions.reauthenticate({ method: 'email', credentials }));
  expect([type, app.user().email]).toEqual(['RE_AUTHENTICATE_SUCCESS', 'new@example.com']);
});

test('the user stays signed in after changing the password', async () => {
  const app = openApp();
  await app.run(signUp);
  const method = 'email';
  // Wrong at first. After the change to "secret-two" below, the same credentials are the right
  // ones and are used again as such.
  const wrong = { method, credentials: { email: ann.email, password: 'secret-two' } } as const;
  const failure = await app.run(actions.reauthenticate(wrong));
  expect(failure).toMatchObject({ payload: { translationKey: 'errors:auth.wrongPassword' } });
  const weak = { code: 'auth/weak-password', translationKey: 'errors:auth.default' };
  expect(await app.run(actions.updatePassword('1'))).toMatchObject({ payload: weak });
  await app.run(actions.updatePassword('secret-two'));
  expect(await retrieveCredentials()).toEqual(wrong.credentials);
  await app.run(actions.reauthenticate(wrong));
  // A request that needs a signed-in user shows that the session has survived the change.
  expect(await app.run(actions.getUserSettings())).toMatchObject({ type: 'GET_USER_SETTINGS_SUCCESS' });
});

test("choosing a shop keeps the notification settings, even if the app hasn't loaded them", async () => {
  const app = openApp();
  await app.run(signUp);
  const settings = () => app.user().settings;
  app.dispatch(actions.updateUserSettings({ notifications: { recipes: false } }));
  await vi.waitFor(() => expect(settings()).toEqual([{ notifications: { recipes: false }, shopping: {} }]));

  // Undefined means that the settings haven't been loaded, while an empty list means that there
  // are none.
  app.dispatch(actions.setUser({ settings: undefined }));
  const shopping = { preferred_platform_id: 'shop' };
  // The first attempt to load the settings fails, so one of the two equal choices below can't be
  // saved.
  simulator.control.switches.add({ path: '/users/settings', method: 'GET', status: 404, times: 1 });
  app.dispatch(actions.updateUserSettings({ shopping }));
  app.dispatch(actions.updateUserSettings({ shopping }));
  await vi.waitFor(() => expect(settings()).toEqual([{ notifications: { recipes: false }, shopping }]));
  const writes = simulator.control.getRequests('/users/settings').filter(({ method }) => method === 'PUT');
  // One write for the notifications and one for the shop, although the shop was chosen twice.
  expect(writes).toHaveLength(2);

  const other = { preferred_platform_id: 'other' };
  // The second change is requested before the first has ended. Each must keep what the other one
  // sets.
  app.dispatch(actions.updateUserSettings({ notifications: { recipes: true } }));
  app.dispatch(actions.updateUserSettings({ shopping: other }));
  await vi.waitFor(() => expect(settings()).toEqual([{ notifications: { recipes: true }, shopping: other }]));
});

test("changing one setting keeps the others as last set on another phone, and fails if those can't be loaded", async () => {
  const app = openApp();
  await app.run(signUp);
  const settings = () => app.user().settings;
  await app.run(actions.updateUserSettings({ notifications: { social: false } }));
  // Outdated settings, from before the change on the other phone.
  const old = { notifications: { social: true }, shopping: {} };
  const shopping = { preferred_platform_id: 'shop' };
  app.dispatch(actions.setUser({ settings: [old] }));
  await app.run(actions.updateUserSettings({ shopping }));
  // The result is built on the service's settings and not on the outdated ones in the store, which
  // would have turned `social` on again.
  expect(settings()).toEqual([{ notifications: { social: false }, shopping }]);

  const written = () =>
    simulator.control.getRequests('/users/settings').filter(({ method }) => method === 'PUT').length;
  const before = written();
  simulator.control.switches.add({ path: '/users/settings', method: 'GET', status: 404, times: 1 });
  const failure = await app.run(actions.updateUserSettings({ notifications: { cooking: false } }));
  expect(failure.type).toMatch('FAILED');
  // Without the current settings the app must not write at all, because a partial write could
  // remove the others.
  expect(written()).toBe(before);
});

test("if the settings can't be loaded, they are unknown until the phone is online again", async () => {
  const app = openApp();
  await app.run(signUp);
  await app.run(actions.updateUserSettings({ shopping: { preferred_platform_id: 'shop' } }));
  app.dispatch(actions.setUser({ settings: undefined }));
  const setReachable = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
  setReachable(false);
  simulator.control.switches.add({ path: '/users/settings', method: 'GET', status: 404, times: 1 });
  expect(await app.run(actions.getUserSettings())).toMatchObject({ type: 'GET_USER_SETTINGS_FAILED' });
  // Unknown settings don't count as a missing shop. Otherwise a failed request would make the app
  // ask for a shop that was chosen long ago.
  expect(isShopMissingSelector(getStore().getState())).toBe(false);
  // Nothing else is dispatched from here on, so the return of the connection alone must cause the
  // new request.
  setReachable(true);
  await vi.waitFor(() =>
    expect(app.user().settings).toMatchObject([{ shopping: { preferred_platform_id: 'shop' } }]),
  );
  // Now the settings are known and contain no shop, so the shop is really missing.
  app.dispatch(actions.setUser({ settings: [] }));
  expect(isShopMissingSelector(getStore().getState())).toBe(true);
});

test('if a change fails because the settings are unknown, the app continues to request them', async () => {
  const app = openApp();
  await app.run(signUp);
  app.dispatch(actions.setUser({ settings: undefined }));
  // The first failure meets the request for the settings, the second the change. The third request
  // succeeds, and the app has to send it by itself.
  simulator.control.switches.add({ path: '/users/settings', method: 'GET', status: 404, times: 2 });
  expect(await app.run(actions.getUserSettings())).toMatchObject({ type: 'GET_USER_SETTINGS_FAILED' });
  const change = actions.updateUserSettings({ notifications: { cooking: false } });
  expect(await app.run(change)).toMatchObject({ type: actions.updateUserSettingsFailed.type });
  await vi.waitFor(() => expect(app.user().settings).toBeDefined());
});

// "former" is the shop saved before the failure. If the service still has it, the choice on this
// phone is the latest and is sent. If the service has "other", another phone has chosen since, and
// that choice wins.
test.each([
  ['is sent again at the next start', 'former', 'chosen'],
  ['is replaced by a shop that was chosen later on another phone', 'other', 'other'],
])('a shop that the service fails to save stays selected, and %s', async (_, otherPhoneChoice, expected) => {
  const app = openApp();
  await app.run(signUp);
  const choose = (preferred_platform_id: string) =>
    app.run(actions.updateUserSettings({ shopping: { preferred_platform_id } }));
  await choose('former');
  const getSelectedShop = () => userShoppingPreferredPlatformIdSelector(getStore().getState());
  simulator.control.switches.add({ path: '/users/settings', method: 'PUT', status: 404, times: 1 });
  expect((await choose('chosen')).type).toMatch('FAILED');
  expect(getSelectedShop()).toBe('chosen');

  const remembered = simulator.control.store.records<object>('user settings');
  const { user_id = '' } = app.user();
  // Writes the record directly, as if another phone had saved it.
  remembered.put(user_id, { notifications: {}, shopping: { preferred_platform_id: otherPhoneChoice } });
  // `watchSignIns` returns the function that ends the watching, which runs after the test.
  onTestFinished(watchSignIns(getStore()));
  // `owedShop` is the choice that the service hasn't saved yet. Once it is gone, the conflict has
  // been decided.
  await vi.waitFor(() => expect(app.user().owedShop).toBeUndefined());
  expect(getSelectedShop()).toBe(expected);
  expect(remembered.get(user_id)).toMatchObject({ shopping: { preferred_platform_id: expected } });
});

/**
 * Ann requests something and signs out before the service at `path` answers. Ben signs up on the same phone. Returns a
 * function that sends the pending answer.
 */
async function signOutBeforeResponse(
  path: string,
  app: ReturnType<typeof openApp>,
  action: { type: string },
) {
  await app.run(signUp);
  // The service receives the request, but its answer waits until the returned function is called.
  const answer = simulator.control.switches.hold({ path });
  app.dispatch(action);
  // The request must have arrived before the sign-out. Otherwise no answer would be pending and
  // the tests would prove nothing.
  await vi.waitFor(() => expect(simulator.control.getRequests(path)).toHaveLength(1));
  await app.run(actions.signOutUser(false));
  await app.run(actions.createUserWithEmailAndPassword({ ...ann, email: 'ben@example.com' }));
  return answer;
}

test("a setting that was pending at sign-out isn't applied to the next user", async () => {
  const app = openApp();
  const choose = (notifications: Record<string, boolean>) => actions.updateUserSettings({ notifications });
  const answer = await signOutBeforeResponse('/users/settings', app, choose({ social: false }));
  // The next user's own change is requested before the old answer arrives, so the two could mix.
  app.dispatch(choose({ cooking: false }));
  answer();
  await vi.waitFor(() => expect(app.user().settings).toHaveLength(1));
  // `social` belongs to the previous user and must not appear here.
  expect(app.user().settings).toEqual([{ notifications: { cooking: false }, shopping: {} }]);
});

test("a deletion that was pending at sign-out doesn't affect the next user's account", async () => {
  const app = openApp();
  const answer = await signOutBeforeResponse('/graphql', app, actions.deleteUser());
  answer();
  // Completes a request of the next user after the late answer, which shows that this session
  // still works.
  await app.run(actions.getUserSettings());
  await vi.waitFor(() =>
    expect(app.actions).toContainEqual(expect.objectContaining({ type: 'DELETE_USER_FAILED' })),
  );
  expect(app.user().email).toBe('ben@example.com');
  // Both accounts still exist, the one whose deletion was interrupted and the one of the next
  // user.
  expect(accountsOf(simulator.control).all()).toHaveLength(2);
});

test("a sync updates the user's own appliances from the devices service, but keeps the names known to the app", async () => {
  const app = openApp();
  await app.run(signUp);
  const [cooker] = appliancesOf(simulator.control).all();
  if (!cooker) throw new Error('no appliance');
  // The name differs from the one in the app, so the result shows which of the two was kept.
  appliancesOf(simulator.control).put({ ...cooker, owner: app.user().user_id, name: 'Cooker' });
  const own = { device: { device_name: 'My pot' } };
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: cooker.device_id, device: own, force: true }));
  // The service doesn't know this appliance. Without a role it counts as the user's own and must
  // disappear, whereas the shared one below must stay although the user doesn't own it.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'gone', device: {}, force: true }));
  app.dispatch(
    deviceActionCreators.updateDevice({ deviceId: 'shared', device: { role: 'VIEW' }, force: true }),
  );
  const devices = () => app.getState().Device.uniqueDevices;

  app.dispatch(actions.syncUserDevices());
  const outcome = { payload: { isDeviceListUpdated: true, shouldReconnectIot: true, shouldNavigate: true } };
  await vi.waitFor(() => expect(app.actions).toContainEqual(expect.objectContaining(outcome)));
  expect(Object.keys(devices())).toEqual([cooker.device_id, 'shared']);
  // The name comes from the app and the model number from the service.
  expect(devices()[cooker.device_id]?.device).toMatchObject({
    device_name: 'My pot',
    model_number: 'TP21-6-WIFI',
  });
});

test("an unreadable entry in the service's list of appliances doesn't remove any appliance", async () => {
  const app = openApp();
  await app.run(signUp);
  const [cooker, other] = appliancesOf(simulator.control).all();
  if (!cooker || !other) throw new Error('no appliances');
  for (const { device_id: deviceId } of [cooker, other]) {
    app.dispatch(deviceActionCreators.updateDevice({ deviceId, device: {}, force: true }));
  }
  // The service lists just one of the two appliances. Normally the sync would remove the other,
  // but the unreadable entry could be that very appliance, so both must stay.
  appliancesOf(simulator.control).put({ ...cooker, owner: app.user().user_id });
  for (const unreadable of [null, { name: 'Without an id' }]) {
    modifyResponses((body, address) => {
      if (address.includes('/devices?')) (body as { data: unknown[] }).data.push(unreadable);
    });
    // Limits the search to this pass, because the first pass has already recorded a sync.
    const before = app.actions.length;
    app.dispatch(actions.syncUserDevices());
    await vi.waitFor(() =>
      expect(app.actions.slice(before).map(({ type }) => type)).toContain('DEVICE_SYNC_SHARED_DEVICES'),
    );
    expect(Object.keys(app.getState().Device.uniqueDevices)).toEqual([cooker.device_id, other.device_id]);
  }
});

test('deleting an account also ends its shares, and a refused deletion changes nothing', async () => {
  // Set beforehand to show that the deletion also removes what the phone remembers about the
  // onboarding.
  storage.set(ONBOARDING.COMPLETED, 'done');
  const app = openApp();
  await app.run(signUp);
  const [cooker] = appliancesOf(simulator.control).all();
  if (!cooker) throw new Error('no appliance');
  const { user_id = '', email = '' } = app.user();
  appliancesOf(simulator.control).put({ ...cooker, owner: user_id });
  const shares = simulator.control.store.records<object>('shared devices');
  const share = {
    shared_device_id: 's',
    device_id: cooker.device_id,
    owner_id: user_id,
    requester_id: user_id,
  };
  const guest = { accepter_email: 'guest@example.com', requester_email: email, permission: 'VIEW' };
  shares.put('s', { ...share, ...guest, status: 'ACCEPTED', expired_at: '', created_at: '2030-01-01' });
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: cooker.device_id, device: {}, force: true }));

  const errorResponse = { status: 409, code: 'Conflict', message: 'Not now' };
  // Refuses the first deletion only. The second one, further down, meets no fault.
  simulator.control.switches.add({ path: '/users/users', method: 'DELETE', times: 1, ...errorResponse });
  const payload = { code: 'Conflict', translationKey: 'errors:unknown' };
  expect(await app.run(actions.deleteUser())).toMatchObject({ type: 'DELETE_USER_FAILED', payload });
  expect(app.user().user_id).toBe(user_id);
  expect(Object.keys(app.getState().Device.uniqueDevices)).toEqual([cooker.device_id]);
  expect(await authService.currentUser()).not.toBeNull();

  expect(await app.run(actions.deleteUser())).toMatchObject({ type: 'DELETE_USER_SUCCESS' });
  await signOutTracker.ended();
  expect([shares.all(), accountsOf(simulator.control).all()]).toEqual([[], []]);
  expect([app.user(), app.getState().Device.uniqueDevices]).toEqual([{}, {}]);
  // Without an account the result is an undefined token, not an exception.
  expect(await authService.refreshToken()).toEqual({ token: undefined });
  // A deletion also removes the saved address, which a mere sign-out keeps.
  expect(await retrieveCredentials()).toEqual({ email: '', password: '' });
  await vi.waitFor(() => expect(storage.getString(ONBOARDING.COMPLETED)).toBeUndefined());
});

test('after a sign-out no reminders of cooks and no push messages appear', async () => {
  const deleteToken = vi.spyOn(push, 'deleteToken');
  const scheduled = ['roast', 'steak'];
  // Returns a copy, because `cancel` shortens the original. If the app went through the original
  // while "roast" is removed, "steak" would move to its place and be skipped.
  vi.spyOn(notifications, 'getScheduledIds').mockImplementation(async () => [...scheduled]);
  vi.spyOn(notifications, 'cancel').mockImplementation(async (id) => {
    scheduled.splice(scheduled.indexOf(id), 1);
  });
  // No user is signed in here. The sign-out has to clean up the phone all the same.
  await openApp().run(actions.signOutUser(false));
  await signOutTracker.ended();
  expect(scheduled).toEqual([]);
  expect(deleteToken).toHaveBeenCalledOnce();
});

test.each([
  ['at once', true, false],
  ['as soon as the phone is online again', false, false],
  ['at the next start if the phone closes the app before that', false, true],
])(
  "after a sign-out the cloud can't show cooks on the lock screen. It is informed of the sign-out %s",
  async (_, isOnline, isClosed) => {
    vi.spyOn(liveActivities, 'getPushToStartToken').mockReturnValue('start');
    onTestFinished(() => vi.mocked(liveActivities.getPushToStartToken).mockRestore());
    const app = openApp();
    await app.run(signUp);
    const clients = simulator.control.store.records<{ push_to_start_token?: string }>('user clients');
    const getToken = () => clients.all().at(-1)?.push_to_start_token;
    // The cloud must know the token first. Otherwise its removal at the end would prove nothing.
    await vi.waitFor(() => expect(getToken()).toBe('start'));
    await vi.waitFor(() => expect(app.getState().UserClient.clientId).not.toBe(''));
    const setOnline = (isInternetReachable: boolean) =>
      app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
    // Drops the requests to the simulator, so the cloud can't learn of the sign-out while the
    // phone is offline.
    if (!isOnline) simulator.control.switches.add({ path: '/', silence: 'drop' });
    setOnline(isOnline);
    await app.run(actions.signOutUser(false));
    await signOutTracker.ended();
    // The sign-out has ended for the user, but the cloud still has the old token.
    if (!isOnline) expect(getToken()).toBe('start');
    // Stop this app before the connection returns, so that the message can be sent only by the
    // next one.
    if (isClosed) app.stop();
    simulator.control.switches.clear();
    setOnline(true);
    // The second app knows of the sign-out just from what the first one has stored.
    if (isClosed) openApp().dispatch(userClientActionCreators.handleUserClients());
    await vi.waitFor(() => expect(getToken()).toBe(''));
  },
);

/** Runs a sign-out while the phone provides its push token, as the first start of the app does. */
function startWithSignOut({ dispatch }: App) {
  // The two requests follow each other without a pause, so the creation of the token and its
  // deletion overlap.
  dispatch(appActionCreators.requestNotificationPermission());
  dispatch(actions.signOutUser(false));
}

test.each([
  ['the app signs out at its first start', startWithSignOut],
  [
    'the app was closed during a sign-out',
    (app: App) => {
      // Leaves the note that a token must be deleted, as an interrupted sign-out does.
      queueFCMTokenDeletion();
      startWithSignOut(app);
    },
  ],
  [
    'another user has signed out',
    async ({ dispatch, getState, run }: App) => {
      dispatch(appActionCreators.requestNotificationPermission());
      // Here the token exists before the sign-out, so the deletion meets a finished token and not
      // one in progress.
      await vi.waitFor(() => expect(getState().Notification.fcmToken).not.toBe(''));
      await run(actions.signOutUser(false));
    },
  ],
  [
    'the user has deleted an account',
    async ({ getState, run }: App) => {
      await run(signUp);
      await vi.waitFor(() => expect(getState().Notification.fcmToken).not.toBe(''));
      await run(actions.deleteUser());
    },
  ],
])('after a sign-up the cloud knows the current push token, even if %s before', async (_case, begin) => {
  // The permission request is handled by `appSystemSaga`, which the other tests don't need.
  const app = openApp(appSystemSaga);
  await begin(app);
  await app.run(signUp);
  const clients = simulator.control.store.records<{ notification_token?: string }>('user clients');
  // Compares the phone with the cloud. `expect.any(String)` also rejects the case in which both
  // have no token and would therefore agree.
  await vi.waitFor(() => {
    const token = storage.getString('push/token');
    expect([token, clients.all().at(-1)?.notification_token]).toEqual([expect.any(String), token]);
  });
});

test("the next user's push token is created after the previous one has been deleted, and isn't deleted itself", async () => {
  // The test decides when the deletion ends, which makes the order of the two steps visible.
  const deletion = Promise.withResolvers<void>();
  const deleteToken = vi.spyOn(push, 'deleteToken').mockReturnValueOnce(deletion.promise);
  const getToken = vi.spyOn(push, 'getToken');
  queueFCMTokenDeletion();
  const steps = [deleteFCMToken(), getFCMToken()];
  // The deletion is still running. A token requested now could be removed by it, so the request
  // has to wait.
  expect(getToken).not.toHaveBeenCalled();
  deletion.resolve();
  await Promise.all(steps);
  // Nothing is left to delete, so this call must not touch the new token. The count of one
  // deletion below confirms it.
  await deleteFCMToken();
  expect([deleteToken, getToken].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test("after an offline sign-out, the next user doesn't get push messages or see cooks of the previous user", async () => {
  const end = vi.fn(async () => {});
  const getLiveActivities = () => [{ id: 'roast', state: 'active' as const }];
  // The object is shared by the whole app, so its original members are kept and put back after the
  // test.
  const before = { ...liveActivities };
  Object.assign(liveActivities, { isSupported: true, end, getLiveActivities });
  onTestFinished(() => void Object.assign(liveActivities, before));
  // Each deletion fails until the test allows it, as without a network.
  const deleteToken = vi.spyOn(push, 'deleteToken').mockReset().mockRejectedValue(new Error('No network'));
  // The cloud started this live activity after the user had signed out.
  openApp().dispatch(userClientActionCreators.handleUserClients());
  await vi.waitFor(() => expect(end).toHaveBeenCalledExactlyOnceWith('roast'));
  // Forget the call from the start of the app, so that the next check sees the one from the
  // sign-out.
  end.mockClear();
  await openApp().run(actions.signOutUser(false));
  await signOutTracker.ended();
  expect(end).toHaveBeenCalledWith('roast');

  // As long as the old token can't be deleted, no token is given out. Otherwise messages for the
  // previous user could reach the next one.
  expect(await getFCMToken()).toBeUndefined();
  deleteToken.mockResolvedValue();
  deleteToken.mockClear();
  expect(await getFCMToken()).toBeDefined();
  expect(deleteToken).toHaveBeenCalledOnce();
  // The deletion has been made up for, so a further request must not repeat it.
  await getFCMToken();
  expect(deleteToken).toHaveBeenCalledOnce();
});

test('if the app closes right after a sign-out, it still knows that the push token must be deleted', async () => {
  const stored: unknown[] = [];
  // Records at each save whether the note about the deletion is already set. The last save counts,
  // because the next start of the app finds that state.
  provideStateWriter(() => stored.push(storage.getBoolean('push/isAddressOwed')));
  onTestFinished(() => provideStateWriter(() => undefined));
  await openApp().run(actions.signOutUser(false));
  await signOutTracker.ended();
  expect(stored.at(-1)).toBe(true);
});

test("if the phone's storage is full, alerts still reach a signed-in user, and stop after the sign-out", async () => {
  // Each write to the storage fails from here on, so the app has to rely on what it holds in
  // memory.
  vi.spyOn(browserStorage, 'setItem').mockImplementation(() => {
    throw new Error('No space left on device');
  });
  onTestFinished(() => vi.mocked(browserStorage.setItem).mockRestore());
  const deleteToken = vi.spyOn(push, 'deleteToken');
  const app = openApp();
  expect(await app.run(signUp)).toMatchObject({ type: `${signUp.type}_SUCCESS` });
  await vi.waitFor(() => expect(app.getState().UserClient.clientId).not.toBe(''));

  await app.run(actions.signOutUser(false));
  await signOutTracker.ended();
  // The note about the deletion can't be saved either, but the running app must still delete the
  // token.
  expect(deleteToken).toHaveBeenCalled();
});
