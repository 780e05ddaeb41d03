/*
 * Checks what a sync of shared appliances does to the device records, the cooks, the cloud
 * connection and the navigation. Each test starts a simulated cloud with two users and a store
 * that runs the device and process sagas. Shares are changed through queries sent as one user or
 * the other, and then a sync is dispatched. Since a sync runs in the background, the tests wait
 * for a visible effect, usually the total number of connection actions so far.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { workerLog } from '@/base/log';
import {
  SendDeviceSharingInviteDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import type { BrokerCredentials } from '@/devices/iot/identityPool';
import { reuseCredentials } from '@/devices/iot/reuseCredentials';
import {
  isCurrentRouteIntroScreen,
  isRouteCurrent,
  navigate,
  resetRoot,
} from '@/navigation/navigationService';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import { modifyResponses } from '@/testing/modifyResponses';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { COOKER, HUB } from '../../../simulator/services/appliances';
import { identityIdOf } from '../../../simulator/services/auth';
import { deviceRootSaga } from './deviceRootSaga';

// With the spy option, the real functions still run, while their calls are recorded and single
// tests can override them.
vi.mock('@/navigation/navigationService', { spy: true });

// Vitest treats a function returned from this hook as a cleanup to run after the test. Since
// mockClear returns the mock, which is a function, void discards it.
beforeEach(() => void vi.mocked(navigate).mockClear());

interface Share {
  shared_device_id: string;
}

/** Starts Ann's app. Bob owns a cooker and a hub. */
async function openApp(uniqueDevices: Record<string, DeviceRecord> = {}, lastLocation = '') {
  const { cloud, user, createSession, sendQuery, addPerson } = await startSignedInCloud();
  const bob = addPerson('bob@example.com');
  // Both appliances belong to Bob, so Ann's app can get them from the cloud only through a share.
  for (const id of [COOKER, HUB]) cloud.kitchen.assignOwner(id, bob.user.user_id);
  const app = startTestStore({
    families: [deviceRootSaga, processRootSaga],
    state: {
      Auth: { user: createSession() },
      Device: { uniqueDevices },
      Screen: { lastLocation },
    },
  });
  app.dispatch(actions.loadDeviceCategories());
  // This filters the action log anew at each call, so it counts every connection since the app was
  // started.
  const links = () => app.actions.filter(({ type }) => type === 'WIFI_CONNECT_CLIENT');
  return {
    ...app,
    cloud,
    bobsIdentity: identityIdOf(cloud, bob.user.user_id),
    links,
    record: (id: string) => app.getState().Device.uniqueDevices[id],
    // Bob sends the invitation to Ann's address. It becomes a share in her app only after she
    // accepts it and a sync has run.
    invite: (device_id: string, permission = 'VIEW') =>
      bob.sendQuery<Share>(SendDeviceSharingInviteDocument, { device_id, email: user.email, permission }),
    accept: ({ shared_device_id }: Share) => sendQuery(SharedDeviceAcceptDocument, { shared_device_id }),
    withdraw: ({ shared_device_id }: Share) =>
      bob.sendQuery(SharedDeviceRemoveDocument, { shared_device_id }),
    // The expected number is a running total for the whole test, not the number for this sync: the
    // first reconnecting sync passes 1, the next one 2. The match is exact, so an extra connection
    // makes the wait fail as well.
    async sync(request: Parameters<typeof actions.syncSharedDevices>[0], expectedLinks: number) {
      app.dispatch(actions.syncSharedDevices(request));
      await vi.waitFor(() => expect(links()).toHaveLength(expectedLinks));
    },
  };
}

test('a shared appliance appears with its category and owner, and disappears with the share', async () => {
  // This appliance has no share behind it. It is here to show that ending a share leaves the
  // user's own records alone.
  const own = { device_id: 'own', device: { model_number: 'TV11' } };
  const app = await openApp({ own });
  const cooks = () => app.getState().Process.uniqueProcesses;
  const share = await app.invite(HUB, 'CONTROL');
  await app.accept(share);
  await app.sync({ shouldReconnectIot: true }, 1);
  expect(app.record(HUB)).toMatchObject({
    category_id: '3',
    role: 'CONTROL',
    shared_device_id: share.shared_device_id,
    owner_cognito_id: app.bobsIdentity,
    device: { model_number: 'TV12-4D-HUB' },
  });

  // The same report is dispatched again after each return of the hub, to show that a cook which
  // was removed with its appliance isn't blocked from coming back.
  const report = processActionCreators.notify({ deviceId: HUB, sessions: [{ session_id: 'roast' }] });
  app.dispatch(report);
  expect(cooks()).toHaveProperty('roast');
  await app.withdraw(share);
  await app.sync({ shouldReconnectIot: true }, 2);
  expect([app.getState().Device.uniqueDevices, cooks()]).toEqual([{ own }, {}]);
  expect(app.actions).toContainEqual(
    expect.objectContaining({ type: 'BLUETOOTH_DISCONNECT', payload: { deviceId: HUB, removeBond: true } }),
  );

  // The cook is still running, and appears again together with the hub.
  const second = await app.invite(HUB);
  await app.accept(second);
  await app.sync({ shouldReconnectIot: true }, 3);
  app.dispatch(report);
  expect(cooks()).toHaveProperty('roast');

  // The cook also disappears and reappears if the phone is notified as soon as the share ends.
  await app.withdraw(second);
  // No sync is dispatched here: the removal action alone has to clear both the record and its
  // cook.
  app.dispatch(actions.removeDevice({ deviceId: HUB }));
  await vi.waitFor(() => expect(app.record(HUB)).toBeUndefined());
  expect(cooks()).toEqual({});
  await app.accept(await app.invite(HUB));
  app.dispatch(actions.syncSharedDevices({}));
  // This sync doesn't ask for a reconnection, so the test waits for the record instead of counting
  // connections.
  await vi.waitFor(() => expect(app.record(HUB)).toBeDefined());
  app.dispatch(report);
  expect(cooks()).toHaveProperty('roast');
});

test('the app connects to a newly shared appliance with new credentials', async () => {
  const requestCredentials = vi.fn(async () => ({}) as BrokerCredentials);
  const user = {};
  const app = await openApp();
  // This fills the cache before the sync. The later call passes the same user object, so a second
  // request shows that the sync has made the first credentials unusable.
  await reuseCredentials(user, requestCredentials);
  await app.accept(await app.invite(HUB));
  await app.sync({ shouldReconnectIot: true }, 1);
  await reuseCredentials(user, requestCredentials);
  expect(requestCredentials).toHaveBeenCalledTimes(2);
});

test('a recipe whose appliance is no longer shared stays until the user ends it', async () => {
  const app = await openApp();
  const share = await app.invite(HUB, 'CONTROL');
  await app.accept(share);
  await app.sync({ shouldReconnectIot: true }, 1);
  // The first entry has no second element, so its guidedId is undefined and it counts as a plain
  // cook. Only the one with a guidedId is expected to outlive the share.
  for (const [sessionId, guidedId] of [['roast'], ['ribeye', 'recipe']] as const) {
    const processObj = { deviceId: HUB, guidedId };
    app.dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj }));
  }
  await app.withdraw(share);
  await app.sync({ shouldReconnectIot: true }, 2);
  expect(Object.keys(app.getState().Process.uniqueProcesses)).toEqual(['ribeye']);
});

test('an unreadable share doesn’t remove its appliance', async () => {
  const app = await openApp();
  const share = await app.invite(HUB);
  await app.accept(share);
  await app.sync({ shouldReconnectIot: true }, 1);
  // The cooker is new in this sync. Its appearance proves that the damaged list was processed and
  // not just skipped as a whole.
  await app.accept(await app.invite(COOKER));
  // JSON.stringify calls this for each key and value. It swaps the hub's entry for null inside the
  // list and returns everything else unchanged.
  const dropShare = (key: string, value: unknown) =>
    key === 'shared_devices' && Array.isArray(value)
      ? value.map((one) => (one.shared_device_id === share.shared_device_id ? null : one))
      : value;
  // The callback changes the body in place, so the altered copy is assigned back onto the same
  // object.
  modifyResponses((body) => Object.assign(body as object, JSON.parse(JSON.stringify(body, dropShare))));
  await app.sync({ shouldReconnectIot: true }, 2);
  expect(Object.keys(app.getState().Device.uniqueDevices).sort()).toEqual([COOKER, HUB].sort());
});

test('a share without its owner removes no appliance, and the known owner is kept', async () => {
  const app = await openApp();
  const share = await app.invite(HUB);
  await app.accept(share);
  await app.sync({ shouldReconnectIot: true }, 1);
  await app.accept(await app.invite(COOKER));
  modifyResponses((body) => {
    const { data } = body as {
      data?: { sharedDevices?: { shared_devices: (Share & { owner: unknown })[] } };
    };
    // The callback may also get responses to other queries. For those the list is empty, findIndex
    // gives -1, and the check below leaves the body as it is.
    const shares = data?.sharedDevices?.shared_devices ?? [];
    const place = shares.findIndex(({ shared_device_id }) => shared_device_id === share.shared_device_id);
    if (!shares[place]) return;
    shares[place].owner = null;
    // This imitates a partial GraphQL result, where a field that failed is null and an error names
    // its path. For the first share, that is sharedDevices, shared_devices, 0, owner.
    const path = ['sharedDevices', 'shared_devices', place, 'owner'];
    Object.assign(body as object, { errors: [{ message: 'Timed out', path }] });
  });
  await app.sync({ shouldReconnectIot: true }, 2);
  // The hub's owner was null in the last response, so its value must come from the first sync. The
  // cooker's owner comes from the new list.
  expect([HUB, COOKER].map((id) => app.record(id)?.owner_cognito_id)).toEqual([
    app.bobsIdentity,
    app.bobsIdentity,
  ]);
});

test('an invitation is shown once, and never during the sign-in', async () => {
  const app = await openApp();
  const { shared_device_id } = await app.invite(HUB);
  // `shouldReconnectIot` shows when a sync is over, because reconnecting to the cloud is its last step.
  const withoutNavigation = { shouldReconnectIot: true, isDeviceListUpdated: true };
  const withNavigation = { ...withoutNavigation, shouldNavigate: true };
  // The override lasts for one call only, so just the first sync finds the intro screen open. The
  // same request navigates in the third sync.
  vi.mocked(isCurrentRouteIntroScreen).mockReturnValueOnce(true);
  await app.sync(withNavigation, 1);
  await app.sync(withoutNavigation, 2);
  expect(navigate).not.toHaveBeenCalled();
  await app.sync(withNavigation, 3);
  expect(navigate).toHaveBeenCalledExactlyOnceWith('ApplianceShareInvitation');

  // Marks the invitation as displayed, so the next sync must leave the count at one. The
  // invitation for the cooker isn't marked and raises it to two.
  app.dispatch(actions.setDisplayedPendingSharedDeviceIds([shared_device_id]));
  await app.sync(withNavigation, 4);
  expect(navigate).toHaveBeenCalledOnce();
  await app.invite(COOKER);
  await app.sync(withNavigation, 5);
  expect(navigate).toHaveBeenCalledTimes(2);
});

test('if a sync that should have reconnected to the cloud was replaced or has failed, the next one does it', async () => {
  const app = await openApp();
  const failure = { path: '/graphql', body: { errors: [{ message: 'Down' }] }, times: 1 };
  app.dispatch(actions.syncSharedDevices({ isDeviceListUpdated: true }));
  await app.sync({ shouldReconnectIot: true }, 1);

  const failed = vi.spyOn(workerLog, 'error');
  app.cloud.switches.add(failure);
  app.dispatch(actions.syncSharedDevices({ shouldReconnectIot: true, isDeviceListUpdated: true }));
  // The failed sync makes no connection that could be counted, so its logged error is the sign
  // that it is over.
  await vi.waitFor(() =>
    expect(failed).toHaveBeenCalledWith('saga syncSharedDevices error', expect.anything()),
  );
  expect(app.links()).toHaveLength(1);
  await app.sync({ shouldReconnectIot: true }, 2);
});

test('after a sign-in the app connects at once, and again when shared appliances are added', async () => {
  const app = await openApp();
  await app.accept(await app.invite(HUB));
  app.dispatch(actions.syncSharedDevices({ forceRefreshToken: true, shouldUpdateEndpoint: true }));
  // There is no await between the dispatch and this check. The first connection must therefore
  // start synchronously, before the shares have been loaded, which is why the hub has no record
  // yet.
  expect([app.links(), app.record(HUB)]).toMatchObject([
    [{ payload: { forceRefreshToken: true, shouldUpdateEndpoint: true } }],
    undefined,
  ]);
  await vi.waitFor(() => expect(app.links()).toHaveLength(2));
  expect(app.record(HUB)).toBeDefined();
});

// None of these responses proves that a share has ended. The last one has an empty list but
// announces more rows, so the hub could still be among them.
test.each([
  ['a missing list', { sharedDevices: null }],
  ['a list without rows', { sharedDevices: { shared_devices: null } }],
  ['an incomplete list', { sharedDevices: { shared_devices: [], has_after: true } }],
])('%s removes no shared appliance from the phone, and no cook', async (_, data) => {
  const app = await openApp();
  await app.accept(await app.invite(HUB));
  await app.sync({ shouldReconnectIot: true }, 1);
  app.dispatch(processActionCreators.notify({ deviceId: HUB, sessions: [{ session_id: 'roast' }] }));

  app.cloud.switches.add({ path: '/graphql', body: { data }, times: 1 });
  app.dispatch(actions.syncSharedDevices({}));
  // The prepared response is good for one request and leaves the list once it is used. An empty
  // list shows that the sync has received it.
  await vi.waitFor(() => expect(app.cloud.switches.list()).toEqual([]));
  // Run another sync, and wait for its last step, which reconnects to the cloud.
  await app.sync({ shouldReconnectIot: true, isDeviceListUpdated: true }, 2);
  expect(app.actions.filter(({ type }) => type === 'DEVICE_DELETE')).toEqual([]);
  expect(app.record(HUB)).toBeDefined();
  expect(app.getState().Process.uniqueProcesses).toHaveProperty('roast');
});

test('a guest who is asked to add an appliance gets to the main page when the shares arrive late', async () => {
  const app = await openApp({}, 'SignIn');
  await app.accept(await app.invite(HUB));
  // This override stays in place for the rest of the test, so the app keeps seeing the page for
  // adding an appliance as the current one.
  vi.mocked(isRouteCurrent).mockImplementation(({ name }) => name === 'SelectDevice');
  const setReachable = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));

  const failed = vi.spyOn(workerLog, 'error');
  setReachable(false);
  app.cloud.switches.add({ path: '/graphql', body: { errors: [{ message: 'Down' }] }, times: 1 });
  app.dispatch(actions.syncSharedDevices({}));
  // Waiting for the logged error makes sure that the first attempt is over before the network
  // returns. The check after it shows that a failed sync leaves the guest on the page.
  await vi.waitFor(() => expect(failed).toHaveBeenCalled());
  expect(resetRoot).not.toHaveBeenCalled();

  // No further sync is dispatched by the test. The return of the network has to be enough to load
  // the shares and reset the navigation, exactly once.
  setReachable(true);
  await vi.waitFor(() =>
    expect(resetRoot).toHaveBeenCalledExactlyOnceWith({ index: 0, routes: [{ name: 'Main' }] }),
  );
  expect(app.record(HUB)).toBeDefined();
});
