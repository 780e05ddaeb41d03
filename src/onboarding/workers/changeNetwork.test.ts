/*
 * Runs changes of network from the order to the outcome against a simulated appliance, cloud and
 * phone. `prepare` yields a new appliance, and `setUp` goes on to bring it online over "Kitchen".
 * A test then picks how the next join ends through `appliance.nextJoin`, dispatches
 * `connectToCloud` and moves time on with `pass`, in seconds. `end` waits for the result of a
 * request, while `requests` reads its present state, which matters where a timeout later turns
 * into a success.
 */
import { expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import type { ProviderAccount } from '@/platform/identity/types';
import { authActionCreators as auth } from '@/state/auth/actions';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { type ApplianceKind, startWithNewAppliance } from '@/testing/newAppliances';
import { wifiJoinOutcomeNames } from '../../../simulator/appliances/wifiJoinOutcomes';
import { createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';

// Vitest hoists these calls above the imports, so the factories load their replacements themselves
// instead of using an imported name.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const KITCHEN = { ssid: 'Kitchen', pwd: 'dinnertime', auth: 3 };
/**
 * Has no password, in line with `auth: 0`. Tests compare the appliance's `ssid` with these names
 * to see which network it ended up on.
 */
const GUESTS = { ssid: 'Guests', auth: 0 };

type Home = Awaited<ReturnType<typeof setUp>>;

/** Returns a new appliance whose networks in range are known to the app. */
async function prepare(kind: ApplianceKind) {
  const home = await startWithNewAppliance(kind);
  await home.learnNetworks();
  return home;
}

/** Returns an appliance that is online over the network "Kitchen". */
async function setUp(kind: ApplianceKind) {
  const home = await prepare(kind);
  home.dispatch(actions.connectToCloud({ deviceId: home.deviceId, network: KITCHEN }));
  // Checks the starting point, so that a failed first set-up isn't mistaken for a failed change of
  // network.
  expect(await home.end('connectToCloud')).toMatchObject({ data: true });
  return home;
}

/** What the user does, or what happens, while the appliance changes its network. */
const interruptions: Record<string, (home: Home) => unknown> = {
  'stays there': () => undefined,
  'leaves at once': ({ dispatch, deviceId }) => dispatch(actions.onboardingFailed({ deviceId })),
  'leaves when it has failed': async ({ dispatch, deviceId, end }) => {
    // Waits for the request to end first, so the user leaves after the outcome and not during the
    // join.
    await end('connectToCloud');
    dispatch(actions.onboardingFailed({ deviceId }));
  },
  'loses the link': ({ cloud, deviceId }) => cloud.radio.drop(deviceId, 8),
  'goes to the garden for a minute': async ({ appliance, pass }) => {
    // The minute away is part of the interruption itself. The test's own waiting time only starts
    // once the appliance is back in range.
    appliance.setConnectivity({ isInRange: false });
    await pass(60);
    appliance.setConnectivity({ isInRange: true });
  },
  'switches Bluetooth off for a minute': async ({ cloud, pass }) => {
    cloud.phones.change('bluetooth', { adapter: 'off' });
    await pass(60);
    cloud.phones.change('bluetooth', { adapter: 'on' });
  },
  'closes the app': ({ restart }) => restart(20),
};

// Pairs each of the 3 kinds with each of the 7 interruptions, which gives 21 tests. Each of them
// goes through all the join outcomes.
test.each(
  (['cooker', 'oven', 'hub'] as const).flatMap((kind) =>
    Object.keys(interruptions).map((interruption) => [kind, interruption] as const),
  ),
)(
  'a %s is online in the end, whatever the outcome of its change of network: the user %s',
  async (kind, interruption) => {
    const home = await setUp(kind);
    const { appliance, dispatch, deviceId, pass, end } = home;
    // Collects the endings instead of failing at the first one, so a single run names all those
    // that left the appliance offline.
    const offline: string[] = [];
    for (const ending of [undefined, ...wifiJoinOutcomeNames]) {
      dispatch(actions.initializeWifiSetup({ deviceId }));
      await end('initializeWifiSetup');
      appliance.nextJoin = ending;
      // Picks the network that the appliance isn't on, so that each round is a real change. After
      // a successful move to "Guests" the next order is for "Kitchen"; after a return to "Kitchen"
      // it is for "Guests" again.
      const network = appliance.ssid === 'Guests' ? KITCHEN : GUESTS;
      dispatch(actions.connectToCloud({ deviceId, network, isChangeNetwork: true }));
      await pass(3);
      await interruptions[interruption]?.(home);
      await pass(240);
      // Has to be read before the lines below put the appliance back on the Wi-Fi, which would
      // hide a failed recovery. Those lines only give the next round a fair start.
      if (!appliance.isOnline) offline.push(`${ending}`);
      appliance.nextJoin = undefined;
      appliance.setConnectivity({ isOnWifi: true });
      await pass(60);
    }
    expect(offline).toEqual([]);
  },
);

test.each<[ApplianceKind, string, boolean]>([
  ['cooker', 'gets its old network back', true],
  ['oven', 'gets its old network back', true],
  ['hub', 'gets its old network back', true],
  ['cooker', 'is left alone when it is somebody else’s by then', false],
])(
  'a %s whose owner signs out during a change of network %s after they sign in again',
  async (kind, _, isOwn) => {
    const { ann, appliance, cloud, dispatch, deviceId, now, pass } = await setUp(kind);
    vi.spyOn(authService, 'signOut').mockResolvedValue();
    const account = { providerData: [] } as unknown as ProviderAccount;
    vi.spyOn(authService, 'signInWithGoogle').mockResolvedValue({ user: account, isNewUser: false });
    // Tokens count in seconds while `now` gives milliseconds. The simulated time is used so that
    // the token is valid on the simulation's clock.
    const token = issueIdToken(cloud, ann, 'google.com', Math.floor(now() / 1000));
    vi.spyOn(authService, 'getUserToken').mockResolvedValue(token);
    appliance.nextJoin = 'noInternet';
    dispatch(actions.connectToCloud({ deviceId, network: GUESTS, isChangeNetwork: true }));
    await pass(3);
    dispatch(auth.signOutUser(false));
    await pass(60);
    // Proves that the old network wasn't restored before or during the sign-out, so a later return
    // to "Kitchen" must come from signing in again.
    expect(appliance.isOnline).toBe(false);
    // Changes the owner while nobody is signed in, so the app can only learn of it after the next
    // sign-in.
    if (!isOwn) cloud.kitchen.assignOwner(deviceId, createAccount(cloud, { email: 'ben@example.com' }).id);
    dispatch(auth.signIn({ method: 'google' }));
    await pass(120);
    // The appliance has to be online in both cases, so it is the network's name that tells whether
    // the app stepped in.
    expect(appliance).toMatchObject({ isOnline: true, ssid: isOwn ? 'Kitchen' : 'Guests' });
  },
);

test.each<[ApplianceKind, number[], string, (home: Home) => void]>([
  [
    'oven',
    [3, 4.5],
    'Bluetooth goes off',
    ({ cloud }) => cloud.phones.change('bluetooth', { adapter: 'off' }),
  ],
  ['hub', [0, 1, 3, 4.5], 'its link drops', ({ cloud, deviceId }) => cloud.radio.drop(deviceId, 8)],
])('a new %s joins the network, although %s s after "Connect" %s', async (kind, moments, _, strike) => {
  for (const second of moments) {
    // Each moment needs a fresh appliance, because the one from the round before has already
    // joined and is no longer new.
    const home = await prepare(kind);
    const { dispatch, deviceId, pass, end } = home;
    dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
    await pass(second);
    strike(home);
    // `seconds` is taken out because it is checked against a limit: the join has to recover from
    // the interruption within 20 s, not just at some point.
    const { seconds, ...outcome } = await end('connectToCloud');
    expect(outcome, `after ${second} s`).toMatchObject({ data: true });
    expect(seconds).toBeLessThan(20);
  }
});

test.each([true, false])(
  'the set-up continues if the appliance reaches the cloud after the timeout (new: %s)',
  async (isNew) => {
    // For an appliance that is already set up, "Guests" replaces "Kitchen"; for a new one it is
    // the first network.
    const { appliance, dispatch, deviceId, pass, end, requests } = await (isNew ? prepare : setUp)('cooker');
    appliance.nextJoin = 'late';
    dispatch(actions.connectToCloud({ deviceId, network: GUESTS, isChangeNetwork: !isNew }));
    expect(await end('connectToCloud')).toMatchObject({ error: { code: 'request-timed-out' } });
    await pass(15);
    expect(requests().connectToCloudState).toMatchObject({ loading: false, data: true, error: null });
    // Leaves time for a late return to the old network. An appliance that has made it to "Guests"
    // after the timeout must stay there.
    await pass(90);
    expect(appliance).toMatchObject({ isOnline: true, ssid: 'Guests' });
  },
);

test('an appliance that only gets on the network minutes after the timeout has joined, too', async () => {
  const { appliance, dispatch, deviceId, pass, end, requests } = await prepare('cooker');
  appliance.nextJoin = 'silence';
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  expect(await end('connectToCloud')).toMatchObject({ error: { code: 'request-timed-out' } });
  await pass(300);
  // It gets on the network without a new order, five minutes after the request had failed.
  appliance.setConnectivity({ isOnWifi: true });
  await pass(5);
  // Both requests have to turn from the timeout into a success: the one for the network and the
  // one for the cloud.
  for (const request of [requests().registerAndConnectToWifiState, requests().connectToCloudState]) {
    expect(request).toMatchObject({ loading: false, data: true, error: null });
  }
});
