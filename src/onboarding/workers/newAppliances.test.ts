/*
 * Drives the set-up of new appliances through the store and checks the result from several sides:
 * the request's outcome, the stored devices, the simulated appliance and the simulated cloud. Each
 * test starts its own home, dispatches the actions that the screens would send, waits for a
 * request with `end`, and lets seconds go by with `pass`. The order matters: an appliance is
 * paired first, then its Wi-Fi set-up is initialized, and only then can it join a network. Many
 * checks come after an extra pause, because cleaning up goes on after a request has already
 * reported its outcome.
 */
import { expect, test, vi } from 'vitest';
import { provideAnalyticsSink } from '@/platform/analytics';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { type ApplianceKind, startWithNewAppliance } from '@/testing/newAppliances';
import { appliancesOf } from '../../../simulator/services/appliances';

// Vitest moves these mocks above the imports, so the modules under test never load the real ones.
// The factories import their replacements themselves, because the file's own imports aren't ready
// at that point.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
// This is the same module as for the phone above, so both mocks share one instance and its state.
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * The password is an unusual word on purpose: a later test searches logs, events and state for it,
 * and a common word could match by chance.
 */
const KITCHEN = { ssid: 'Kitchen', pwd: 'dinnertime', auth: 3 };

const text = expect.any(String);

// The second value is the exact owner that the appliance must have stored. The cooker gets only
// the user's ID and name, while the oven and the hub also get an ID and a key for notifications.
test.each<[ApplianceKind, object]>([
  ['cooker', { user_id: text, user_name: 'Ann' }],
  ['oven', { user_id: text, user_name: 'Ann', cognito_id: text, notification_key: text }],
  ['hub', { user_id: text, user_name: 'Ann', cognito_id: text, notification_key: text }],
])('a new %s is registered, joins the Wi-Fi and reaches the cloud', async (kind, owner) => {
  const { dispatch, getState, deviceId, appliance, cloud, pass, pair, end } =
    await startWithNewAppliance(kind);
  dispatch(authActionCreators.setUser({ first_name: 'Ann' }));
  expect(await pair()).toMatchObject({ data: { device_id: deviceId }, error: null });
  // A hub is registered in a step of its own before the Wi-Fi set-up. The other kinds are first
  // registered by `connectToCloud`, which registers the appliance before it sends the network.
  if (kind === 'hub') {
    dispatch(actions.registerDevice({ deviceId }));
    expect(await end('registerDevice')).toMatchObject({ data: true });
  }
  dispatch(actions.initializeWifiSetup({ deviceId }));
  expect(await end('initializeWifiSetup')).toMatchObject({ data: true });
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  expect(await end('connectToCloud')).toMatchObject({ data: true, deviceId });

  // `toEqual` also fails on additional fields, so this notices if a cooker receives the
  // `cognito_id` that only the others should get.
  expect(appliance.owner).toEqual(owner);
  await pass(5);
  expect(getState().Device.uniqueDevices[deviceId]).toMatchObject({
    is_wifi_connected: 1,
    device: { serial_number: appliance.hardware.serial_number },
  });
  const record = appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId);
  // The appliance and the cloud each keep the owner. Both must name the same user, or the
  // appliance would belong to somebody else in one of them.
  expect(record?.owner).toBe(appliance.owner.user_id);
  // The warranty of a hub is activated by the pairing screen, which isn't part of this test.
  expect(record?.first_connected_at === undefined).toBe(kind === 'hub');
});

test('each failure to reach the cloud has its own error, and the next attempt works', async () => {
  // The spies are set before the home starts, so that they also catch what is logged while the
  // appliance is being connected. Clearing them drops calls from an earlier spy on the same
  // method.
  const written = vi.spyOn(console, 'log').mockClear();
  const headlines = vi.spyOn(console, 'groupCollapsed').mockClear();
  const events = vi.fn();
  provideAnalyticsSink({
    logEvent: events,
    // Only `logEvent` matters here. The other methods do nothing, and `as never` lets this partial
    // object pass as a complete sink.
    setUserAttribute() {},
    setEndpointAttribute() {},
    setCampaign() {},
    setScreen() {},
  } as never);
  const {
    dispatch,
    getState,
    deviceId,
    appliance,
    cloud,
    pass,
    learnNetworks,
    end,
    actions: log,
  } = await startWithNewAppliance('cooker');
  await learnNetworks();
  // Splitting gives one part more than there are matches, so two forget commands yield 3. The
  // surplus cancels out below, where only the difference between two counts is used.
  const countForgets = () => JSON.stringify(log).split('"forget"').length;

  const password = { code: 15, message: 'Incorrect Password. Please try again!' };
  const silence = { code: 'request-timed-out' };
  // The last value says whether the appliance must be told to forget the network. That is right
  // only if the appliance itself reported that it couldn't join. After silence it may still be
  // joining, and in the last three cases it did join the Wi-Fi and failed later, on the way to the
  // cloud.
  const cases = [
    ['wrongPassword', password, true],
    ['notFound', { code: 201, translationKey: 'errors:wifi.networkNotFound' }, true],
    ['silence', silence, false],
    ['noInternet', { code: -23, message: 'Not connected to internet. Please try again!' }, false],
    ['noCloud', silence, false],
    ['refusedByCloud', { code: -1, translationVariables: { cloudStatus: -1 } }, false],
  ] as const;
  // All cases use the same appliance without a reset, so each attempt also shows that the failure
  // before it has left nothing behind that blocks the next one.
  for (const [ending, error, isForgotten] of cases) {
    const before = countForgets();
    appliance.nextJoin = ending;
    dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
    const { seconds, ...outcome } = await end('connectToCloud');
    expect(outcome, ending).toMatchObject({ error, data: null });
    expect(countForgets() - before, ending).toBe(Number(isForgotten));
    // Silence and a missing cloud end with the same error, so the duration tells them apart.
    // Silence uses up the whole limit of 120 s for joining. Without a cloud, the join succeeds
    // quickly and only the limit of 10 s for the cloud's answer runs out.
    if (ending === 'silence') expect(seconds).toBeGreaterThan(120);
    else expect(seconds, ending).toBeLessThan(25);
  }

  // This password is too long, so the appliance refuses it at once.
  dispatch(actions.connectToCloud({ deviceId, network: { ...KITCHEN, pwd: 'dinnertime'.repeat(7) } }));
  expect(await end('connectToCloud')).toMatchObject({
    error: { translationKey: 'errors:bluetooth.failedToProcessWriteRequest' },
  });
  // Nothing resets `nextJoin` before this attempt, so its success also relies on a chosen ending
  // applying to a single join.
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  expect(await end('connectToCloud')).toMatchObject({ data: true });

  // Check that the password appears in no log. Only the appliance may receive it.
  await pass(60);
  const logged = [...headlines.mock.calls, ...written.mock.calls];
  // This makes sure that the spies have caught the messages about the Wi-Fi command. With an empty
  // log, the search for the password below would succeed without proving anything.
  expect(JSON.stringify(logged)).toContain('write of set_wifi_network failed');
  // Check the events, too, because they are part of crash reports.
  expect(events.mock.calls).toContainEqual(
    expect.arrayContaining([
      'device.wifi.connect_failed',
      expect.objectContaining({ cloud_status: -23, is_first_time: true }),
    ]),
  );
  // The password could leak in any of these places: the console, the analytics, the requests and
  // messages to the cloud, and the store. The refused long password is covered too, because it
  // repeats the same word.
  for (const record of [
    logged,
    events.mock.calls,
    cloud.getRequests(),
    cloud.broker.getMessages(),
    getState(),
  ]) {
    expect(JSON.stringify(record)).not.toContain('dinnertime');
  }
});

// No ending is set for these joins, so the errors result from the login data itself. In the second
// case the failed network is also the current one. It must not be forgotten, or the appliance
// would lose the network that it should return to.
test.each([
  ['a wrong password for another network', { ssid: 'Next door', pwd: 'a guess', auth: 3 }, { code: 15 }],
  ['a wrong password for its current network', { ...KITCHEN, pwd: 'a guess' }, { code: 15 }],
  ['a network without internet', { ssid: 'Cellar without internet', auth: 0 }, { code: -23 }],
])('after %s the appliance still has its previous network', async (_, network, error) => {
  const { dispatch, deviceId, appliance, pass, learnNetworks, end } = await startWithNewAppliance('cooker');
  await learnNetworks();
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  expect(await end('connectToCloud')).toMatchObject({ data: true });

  // Try to change the network twice in a row.
  for (const _attempt of [1, 2]) {
    // The second attempt follows at once, while the appliance may still be returning to its old
    // network. The attempt must not take the network that just failed for the one to go back to.
    dispatch(actions.connectToCloud({ deviceId, network, isChangeNetwork: true }));
    expect(await end('connectToCloud')).toMatchObject({ error });
  }
  // The failure is reported before the return to the old network begins, so the appliance needs
  // this time to be online again.
  await pass(10);
  expect(appliance).toMatchObject({ ssid: 'Kitchen', isOnline: true });
});

type Home = Awaited<ReturnType<typeof startWithNewAppliance>>;

/** What can interrupt the pairing, and how that is fixed later. */
const interruptions: Record<string, { interrupt(home: Home): void; fix?(home: Home): void }> = {
  'Bluetooth goes off': {
    interrupt: ({ cloud }) => cloud.phones.change('bluetooth', { adapter: 'off' }),
    fix: ({ cloud }) => cloud.phones.change('bluetooth', { adapter: 'on' }),
  },
  'the appliance goes out of reach': {
    interrupt: ({ appliance }) => appliance.setConnectivity({ isInRange: false }),
    fix: ({ appliance }) => appliance.setConnectivity({ isInRange: true }),
  },
  'the person goes home': {
    // The last two interruptions are choices of the user, so there is nothing to repair before the
    // next attempt.
    interrupt: ({ dispatch, deviceId }) => dispatch(actions.onboardingFailed({ deviceId })),
  },
  'the person goes back': {
    interrupt: ({ dispatch, deviceId }) => dispatch(actions.disconnect({ deviceId, removeBond: true })),
  },
};

// Four interruptions at four moments make 16 cases. At 0 the user hasn't answered the phone's
// question yet. At 1, 2 and 4 the pairing was accepted that many seconds before the interruption.
test.each(
  Object.keys(interruptions).flatMap((name) => [0, 1, 2, 4].map((second) => [name, second] as const)),
)('%s %i s into the pairing: no bond remains, and the next attempt works', async (name, second) => {
  const home = await startWithNewAppliance('cooker');
  const { cloud, dispatch, deviceId, pass, pair, find, end, trace } = home;
  // The appliance is looked up while nothing is disturbed yet, so that the interruption can only
  // affect the pairing.
  const peripheral = await find();
  // The phone asks for confirmation, and the user takes a second to respond.
  cloud.phones.change('bluetooth', { pairing: 'unanswered' });
  dispatch(actions.checkIfAvailableAndConnect({ peripheral }));
  await pass(1);
  if (second > 0) cloud.phones.change('bluetooth', { pairing: 'accepted' });
  await pass(second);
  interruptions[name]?.interrupt(home);
  await pass(1);
  // In the cases with 0 s, the user accepts only now, one second after the interruption. Such a
  // late answer must not leave a bond behind either.
  cloud.phones.change('bluetooth', { pairing: 'accepted' });
  const outcome = await end('checkIfAvailableAndConnect');
  // However the pairing was interrupted, its request must end, or a screen would wait for it
  // forever.
  expect(outcome.seconds).toBeLessThan(41);
  // If the pairing was already complete, the user leaves the set-up now.
  if ('error' in outcome && !outcome.error) dispatch(actions.onboardingFailed({ deviceId }));
  await pass(45);
  // The phone has no bond left and the appliance no longer holds a phone. A leftover on either
  // side could get in the way of the next pairing.
  expect(trace()).toEqual({ bonds: [], hasPhone: false });

  interruptions[name]?.fix?.(home);
  await pass(3);
  expect(await pair()).toMatchObject({ error: null });
});

test('a hub that is disconnected before its registration has no owner, and can be added again', async () => {
  const { appliance, dispatch, getState, deviceId, pass, pair, end, trace } =
    await startWithNewAppliance('hub');
  await pair();
  // The connection is cut after the pairing but before the registration, so the hub is paired and
  // has no owner at this point.
  appliance.setConnectivity({ isInRange: false });
  dispatch(actions.registerDevice({ deviceId }));
  expect(await end('registerDevice')).toMatchObject({ data: null, error: { code: 'request-failed' } });
  await pass(10);
  expect(trace()).toEqual({ bonds: [], hasPhone: false });
  // The hub must also disappear from the user's devices, because a hub that was never registered
  // doesn't belong to them.
  expect(getState().Device.uniqueDevices).toEqual({});

  appliance.setConnectivity({ isInRange: true });
  await pass(1);
  await pair();
  dispatch(actions.registerDevice({ deviceId }));
  expect(await end('registerDevice')).toMatchObject({ data: true });
  // Skip the Wi-Fi after the registration. The hub must stay connected to the phone.
  dispatch(actions.onboardingFailed({ deviceId }));
  await pass(5);
  expect(trace()).toMatchObject({ hasPhone: true });
});

test('a hub of the account can be paired again without internet', async () => {
  const { dispatch, deviceId, loseNetwork, pass, find, pair, end, trace } =
    await startWithNewAppliance('hub');
  await pair();
  dispatch(actions.registerDevice({ deviceId }));
  await end('registerDevice');
  // Removing the bond forces a complete new pairing below, while the account still owns the hub.
  dispatch(actions.disconnect({ deviceId, removeBond: true }));
  await pass(2);

  loseNetwork();
  // With `connectToBtOnly`, the app only connects over Bluetooth. This and the registration must
  // succeed although the cloud can't be asked, because the hub is already registered.
  dispatch(actions.checkIfAvailableAndConnect({ peripheral: await find(), connectToBtOnly: true }));
  expect(await end('checkIfAvailableAndConnect')).toMatchObject({ error: null });
  dispatch(actions.registerDevice({ deviceId }));
  expect(await end('registerDevice')).toMatchObject({ data: true });
  expect(trace().hasPhone).toBe(true);
});

test('the registration doesn’t wait for the appliance’s record, which may fail to load', async () => {
  const { cloud, dispatch, getState, deviceId, pair, end } = await startWithNewAppliance('hub');
  await pair();
  // The request for the device record now hangs instead of failing, so a registration that waited
  // for it would not end in time.
  cloud.switches.add({ path: '/devices/devices', silence: 'hang' });
  dispatch(actions.registerDevice({ deviceId }));
  const { seconds, ...outcome } = await end('registerDevice');
  expect(outcome).toMatchObject({ data: true });
  expect(seconds).toBeLessThan(5);
  // The user's role must be known even though the record has not been loaded.
  expect(getState().Device.uniqueDevices[deviceId]).toMatchObject({ role: 'OWNER' });
});

test('leaving the set-up also ends an attempt to join a network', async () => {
  const { appliance, dispatch, deviceId, pass, learnNetworks, end, trace, requests } =
    await startWithNewAppliance('oven');
  await learnNetworks();
  appliance.nextJoin = 'silence';
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  // After 15 s the join is well within its limit of 120 s, so the request is still running when
  // the user leaves.
  await pass(15);
  expect(requests().connectToWifiState?.loading).toBe(true);
  dispatch(actions.onboardingFailed({ deviceId }));
  // `connectToCloud` starts the second request, which in turn starts the third, and each has its
  // own state. No time passes between leaving and this check, so all three must be canceled at
  // once. Otherwise a screen could go on showing progress.
  for (const name of [
    'connectToCloudState',
    'registerAndConnectToWifiState',
    'connectToWifiState',
  ] as const) {
    expect(requests()[name]).toMatchObject({ loading: false, error: { code: 'request-canceled' } });
  }
  await pass(5);
  expect(trace()).toEqual({ bonds: [], hasPhone: false });

  // Leaving has removed the bond, so the appliance must be connected anew before the next attempt.
  await learnNetworks();
  appliance.nextJoin = 'silence';
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  await pass(15);
  // Move the appliance out of range. After that, neither the appliance nor the cloud can report the progress.
  appliance.setConnectivity({ isInRange: false });
  // The lost connection ends the join long before its limit of 120 s. After a pause of 0.5 s the
  // app tries to restore Bluetooth. When that fails, it gives the cloud another 20 s to report the
  // appliance, then reports the failed connection.
  const { seconds, ...outcome } = await end('connectToCloud');
  expect(outcome).toMatchObject({ error: { code: 'connection-failed' } });
  expect(seconds).toBeLessThan(75);
});

// Seconds between choosing the oven and the sign-out: at the request, during the pairing, and at the next step.
test.each([0, 1, 5])(
  'an oven is free for other users if its user is signed out %i s after choosing it',
  async (seconds) => {
    const { dispatch, pass, find, trace } = await startWithNewAppliance('oven');
    dispatch(actions.checkIfAvailableAndConnect({ peripheral: await find() }));
    await pass(seconds);
    dispatch(authActionCreators.signOutUser(false));
    await pass(40);
    // Only the connection is checked, because an oven that still holds a phone is what would keep
    // other users out.
    expect(trace()).toMatchObject({ hasPhone: false });
  },
);

test.each<ApplianceKind>(['cooker', 'hub'])(
  'if a new %s is disconnected before it has a Wi-Fi network, its set-up can continue',
  async (kind) => {
    const { cloud, dispatch, deviceId, pass, learnNetworks, end, trace } = await startWithNewAppliance(kind);
    await learnNetworks();
    cloud.phones.change('bluetooth', { adapter: 'off' });
    await pass(5);
    dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
    // The attempt must fail with an error that tells the user what to do, not with a timeout.
    expect(await end('connectToCloud')).toMatchObject({ error: { code: 'permissions/bluetooth-required' } });

    cloud.phones.change('bluetooth', { adapter: 'on' });
    await pass(3);
    // Between the attempts, nothing pairs the appliance or initializes its Wi-Fi set-up again.
    // `connectToCloud` has to restore both itself.
    dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
    expect(await end('connectToCloud')).toMatchObject({ data: true });
    expect(trace()).toMatchObject({ hasPhone: true });
  },
);

test('an appliance that has reconnected automatically can still join the network', async () => {
  const { cloud, dispatch, deviceId, pass, learnNetworks, end, requests } =
    await startWithNewAppliance('cooker');
  await learnNetworks();
  cloud.radio.drop(deviceId, 8);
  await pass(2);
  const { peripheral } = requests().uniqueDevices[deviceId] ?? {};
  if (!peripheral?.id) throw new Error('The cooker is not known');
  // This is the reconnection that the app makes on its own, as opposed to one that a user starts
  // from the set-up.
  dispatch(actions.connect({ peripheral, isReconnect: true }));
  await pass(10);
  expect(requests().uniqueDevices[deviceId]?.is_bt_connected).toBe(1);

  // The Wi-Fi set-up isn't initialized again after the reconnection, so the join has to make up
  // for it.
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  expect(await end('connectToCloud')).toMatchObject({ data: true });
});

test('a hub that was out of range for a moment registers its probe', async () => {
  const { appliance, dispatch, getState, deviceId, pass, pair, end, requests } =
    await startWithNewAppliance('hub');
  await pair();
  dispatch(actions.registerDevice({ deviceId }));
  await end('registerDevice');
  await pass(3);
  // The empty default makes a missing probe fail at the next line, not later with an unclear
  // error.
  const [address = ''] = getState().Device.uniqueDevices[deviceId]?.docked_list ?? [];
  expect(address).not.toBe('');
  appliance.setConnectivity({ isInRange: false });
  await pass(5);
  appliance.setConnectivity({ isInRange: true });
  await pass(1);
  // The hub is in range again but still disconnected. Registering the probe must therefore restore
  // the connection first.
  expect(requests().uniqueDevices[deviceId]?.is_bt_connected).toBe(0);

  dispatch(deviceActionCreators.registerProbe({ deviceId, requestId: 7, address }));
  await pass(20);
  // The outcome is stored under the ID that was dispatched with the command, so both must use the
  // same number.
  const record = deviceCommandResponseSelector(getState(), { deviceId, requestId: 7 });
  expect(record).toMatchObject({ loading: false, error: null });
});

/** Adds another user's cooker, which may be shared with Ann. Returns its ID. */
function addCooker({ cloud, getState }: Home, { isUsed = false, status = '' } = {}) {
  const { id } = cloud.kitchen.addNeighbour('cooker', isUsed);
  const { email } = getState().Auth.user;
  if (status) {
    // The share is addressed to the signed-in user through `accepter_email`. It expires 1,000,000
    // ms from now, which is almost 17 minutes, so it stays valid during the test.
    cloud.store.records('shared devices').put('s1', {
      shared_device_id: 's1',
      device_id: id,
      owner_id: 'neighbour',
      requester_id: 'neighbour',
      requester_email: 'bob@example.com',
      accepter_email: email,
      permission: 'VIEW',
      status,
      expired_at: new Date(Date.now() + 1000_000).toISOString(),
      created_at: new Date().toISOString(),
    });
  }
  return id;
}

// Each function prepares the home and returns the ID of the cooker to add. The last value is the
// expected error code, or undefined if the user may add the cooker.
test.each<[string, (home: Home) => string, string | undefined]>([
  ['a new cooker', ({ deviceId }) => deviceId, undefined],
  ['a neighbour’s cooker', (home) => addCooker(home), 'already-registered'],
  [
    'a neighbour’s cooker with a pending invitation',
    (home) => addCooker(home, { status: 'PENDING' }),
    'already-registered',
  ],
  [
    'a neighbour’s cooker that is shared with the user',
    (home) => addCooker(home, { status: 'ACCEPTED' }),
    undefined,
  ],
  ['a used cooker', (home) => addCooker(home, { isUsed: true }), 'need-factory-reset'],
  [
    'a neighbour’s cooker after a factory reset',
    (home) => {
      const id = addCooker(home);
      home.cloud.kitchen.find(id).reset();
      return id;
    },
    undefined,
  ],
  [
    'a neighbour’s cooker if the shares can’t be loaded',
    (home) => {
      // The cooker is shared with the user, but the app can't know that. It must report the failed
      // request and not claim that the cooker belongs to somebody else.
      home.cloud.switches.add({ path: '/graphql', body: { data: { sharedDevices: null } } });
      return addCooker(home, { status: 'ACCEPTED' });
    },
    'server-error',
  ],
  [
    'a cooker whose owner can’t be determined',
    (home) => {
      // This is the same new cooker that may be added in the first case. A failed request for its
      // owner must not be taken to mean that it has none.
      home.cloud.switches.add({ path: '/devices/devices-status', status: 404 });
      return home.deviceId;
    },
    'server-error',
  ],
])('whether a user may add a cooker: %s', async (_, choose, code) => {
  const home = await startWithNewAppliance('cooker');
  const { dispatch, pass, find, end, actions: log, cloud } = home;
  const id = choose(home);
  await pass(2);
  const peripheral = await find(id);
  dispatch(actions.checkIfAvailableAndConnect({ peripheral }));
  const outcome = await end('checkIfAvailableAndConnect');
  if (code) {
    expect(outcome).toMatchObject({ error: { code } });
    // The refusal must come before the app connects, so that a cooker of somebody else is neither
    // disturbed nor bonded.
    expect(log.some(actions.connect.match)).toBe(false);
    expect(cloud.radio.bonds.size).toBe(0);
  } else expect(outcome).toMatchObject({ error: null, data: { device_id: id } });
});

test.each([
  ['adds it', false],
  ['only reconnects it', true],
])(
  "a user who %s, although it is shared with them, doesn't register the appliance until it is reset and becomes theirs",
  async (_, isKnown) => {
    const home = await startWithNewAppliance('cooker');
    const { cloud, dispatch, getState, pass, find, end } = home;
    const deviceId = addCooker(home, { status: 'ACCEPTED' });
    // Loads the shares again and returns the role that the user then has for the cooker.
    const syncShares = async () => {
      dispatch(deviceActionCreators.syncSharedDevices());
      await pass(3);
      return getState().Device.uniqueDevices[deviceId]?.role;
    };
    // In the second case the cooker is already in the user's list as a shared one before they
    // connect to it.
    if (isKnown) expect(await syncShares()).toBe('VIEW');
    const registrations = () => cloud.getRequests('/devices/register').length;
    // Goes through the whole set-up up to the registration. `registerDevice` must report success
    // even if the appliance is only shared, so the caller has to count the requests to see whether
    // it was really registered.
    const add = async (connectToBtOnly = false) => {
      dispatch(actions.checkIfAvailableAndConnect({ peripheral: await find(deviceId), connectToBtOnly }));
      await end('checkIfAvailableAndConnect');
      dispatch(actions.initializeWifiSetup({ deviceId }));
      await end('initializeWifiSetup');
      dispatch(actions.registerDevice({ deviceId }));
      expect(await end('registerDevice')).toMatchObject({ data: true });
    };
    await add(isKnown);
    expect(registrations()).toBe(0);
    expect(await syncShares()).toBe('VIEW');

    dispatch(actions.disconnect({ deviceId, removeBond: true }));
    // The reset removes the cooker's owner, so the same user may now register it as their own.
    cloud.kitchen.find(deviceId).reset();
    await pass(5);
    await add();
    // The count covers the whole test, so 1 means that only the set-up after the reset has
    // registered the cooker.
    expect(registrations()).toBe(1);
    await pass(3);
    // Loading the shares once more must not turn the new owner back into a viewer.
    expect(await syncShares()).toBe('OWNER');
  },
);
