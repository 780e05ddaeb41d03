/*
 * Drives the Wi-Fi set-up screens in a browser, with a store that is seeded with one appliance.
 * `openList` renders the app, opens a screen, waits until it has asked for the set-up and returns
 * helpers around the recorded actions. From there a test clicks like a user, checks which orders
 * were dispatched, and plays the appliance's part by dispatching the answers through `begin` and
 * `end`. An answer has to arrive while the screen is open, because results from before that are
 * ignored. Some tests mock the timers for a while to step over delays.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { getCurrentRoute, goBack, navigate, navigationRef } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BluetoothDeviceRecord } from '@/state/bluetooth/types';
import { renderApp } from '@/testing/renderApp';
import { waitUntil } from '@/testing/waitUntil';

// Load the screens first, so that loading doesn't count towards the timeouts of the tests.
await Promise.all([import('@/app/navigation/onboarding/OnboardingModalStack'), import('./SelectWifi')]);

const deviceId = 'D1';
/**
 * Attached to each outcome by `withMeta`, so that the result counts for this appliance. It doubles
 * as the payload of the actions that need nothing but the id.
 */
const own = { deviceId };
/**
 * One network for each path: "Kitchen" (auth 3) leads to the password screen, "Guests" (auth 0) is
 * joined on the first press, and the last name has 33 characters, two over the limit of 31.
 */
const networks = [
  { ssid: 'Kitchen', auth: 3, rssi: -48 },
  { ssid: 'Guests', auth: 0, rssi: -55, channel: 6 },
  { ssid: 'A name too long for any appliance', auth: 0, rssi: -60 },
];
/**
 * Makes "Kitchen" the network that the appliance is already on, although it is among the scanned
 * ones, too. The screen therefore has to avoid showing it twice.
 */
const joined = {
  network: { ssid: 'Kitchen', connected: 1, rssi: -48, auth: 3 },
  status: { cloud_status: 1 },
};

/**
 * The order within each pair matters, because `end` takes success and failure by position. `as
 * const` keeps the pairs as tuples, so that the types know this order as well.
 */
const outcomes = {
  prepare: [actions.initializeWifiSetupSuccess, actions.initializeWifiSetupFailed],
  register: [actions.registerDeviceAndSubscribeSuccess, actions.registerDeviceAndSubscribeFailed],
  join: [actions.registerAndConnectToWifiSuccess, actions.registerAndConnectToWifiFailed],
  connect: [actions.connectToCloudSuccess, actions.connectToCloudFailed],
} as const;
const failure = Errors.Unknown().promiseError;
const FAILED = 'Something went wrong. Please try again!';

// A test that fails between mocking and restoring the timers would otherwise hand its stopped
// clock to the next test.
afterEach(() => void vi.useRealTimers());

const button = (name: string | RegExp) => page.getByRole('button', { name });
const press = (name: string | RegExp) => button(name).click();

interface Start {
  /**
   * Merged over the default record one level deep, so `system: { wifi_mode: 0 }` replaces the
   * whole `system` object but leaves the scanned networks in place.
   */
  device?: BluetoothDeviceRecord;
  params?: object;
  deviceCategory?: string;
  /**
   * With `false`, the first `prepare` request stays open, and the test decides itself how and when
   * it ends.
   */
  isReady?: boolean;
  /** Name of the screen to open, and the text that it shows first. */
  screen?: [name: string, text: string];
}

const list: NonNullable<Start['screen']> = ['SelectWifi', 'Searching for networks...'];

/** Opens the list of networks. The test itself sends the appliance's responses. */
async function openList({
  device,
  params,
  deviceCategory = '2',
  isReady = true,
  screen: [screen, text] = list,
}: Start = {}) {
  // The scanned networks are in the store from the start. What holds the list back is the open
  // `prepare` request, which is why the search text can still be seen first.
  const record = { device_id: deviceId, system: { wifi_mode: 1 }, scanned_network: { scanned: networks } };
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Bluetooth: {
        uniqueDevices: { [deviceId]: { ...record, ...device } },
        // Result of an earlier set-up, which the screen must ignore.
        registerAndConnectToWifiState: { loading: false, data: true, error: null, deviceId },
      },
    },
  });
  navigate('OnboardingModal', { screen, params: { deviceId, deviceCategory, ...params } });
  const end = (step: keyof typeof outcomes, error?: typeof failure) => {
    const [success, failed] = outcomes[step];
    app.dispatch(withMeta(error ? failed(error) : success(true), own));
  };
  // The request has to be seen before `end` answers it. An answer that came earlier would belong
  // to the time before the screen opened and would be ignored.
  await expect.poll(() => app.actions).toContainEqual(actions.initializeWifiSetup(own));
  await expect.element(page.getByText(text)).toBeVisible();
  if (isReady) end('prepare');
  // Counts the whole history since the start, including what the test dispatched itself. A second
  // request therefore shows as a length of 2, not 1.
  const ofType = (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type);
  // The latest start or stop decides: start, stop, start means polling, and start, stop means not.
  // With neither in the history the result is false.
  const isPolling = () => {
    const { startWifiNetworkTimer: start, stopWifiNetworkTimer: stop } = actions;
    return app.actions.findLast(({ type }) => type === start.type || type === stop.type)?.type === start.type;
  };
  /** Dispatches the actions with which the sagas begin a join, before the appliance receives a command. */
  const begin = () => {
    // Beginning both requests anew also has to clear their last outcome: a test expects the error
    // text to be gone right after `begin`.
    app.dispatch(actions.registerAndConnectToWifi({ deviceId, network: { ssid: '' } }));
    app.dispatch(actions.registerDeviceAndSubscribe(own));
  };
  return { ...app, end, begin, ofType, isPolling };
}

test('networks are only requested while their list is visible, and too long names are refused', async () => {
  const app = await openList();
  await press('Kitchen');
  await expect.poll(app.getScreen).toBe('UnlockWifi');
  await expect.poll(app.isPolling).toBe(false);
  goBack();
  await expect.poll(app.isPolling).toBe(true);
  // One start came from opening the list and one from returning to it. A third would mean that a
  // single visit started the timer twice.
  expect(app.ofType(actions.startWifiNetworkTimer)).toHaveLength(2);

  await press(/^A name too long/);
  await expect.element(page.getByText(/exceeds the 31 character limit/)).toBeVisible();
  // Opening the password screen for "Kitchen" must not send an order yet, and neither may the
  // refused name.
  expect(app.ofType(actions.connectToCloud)).toEqual([]);
});

test('a failed join shows the reason, and a successful one opens the step for the cloud', async () => {
  const app = await openList();
  await press('Guests');
  // A network without a password is ordered at once. Matching against an array with one element
  // also proves that a single order was sent.
  expect(app.ofType(actions.connectToCloud)).toMatchObject([{ payload: { deviceId, network: networks[1] } }]);
  await expect.poll(app.isPolling).toBe(false);
  app.begin();
  app.end('join', failure);
  // A failed join ends both requests, as no cloud connection can follow. The screen still has to
  // show one message and resume the search.
  app.end('connect', failure);
  await expect.element(page.getByText(FAILED)).toBeVisible();
  await expect.poll(app.isPolling).toBe(true);
  expect(app.getScreen()).toBe('SelectWifi');

  await press('Guests');
  app.begin();
  expect(page.getByText(FAILED).query()).toBeNull();
  // Only the join ends here. The next screen opens while the connection to the cloud is still
  // pending.
  app.end('join');
  await expect.poll(app.getScreen).toBe('CloudConnection');
});

test('the user can keep the current network. If that fails, the error disappears when they join another one', async () => {
  const app = await openList({ device: joined, deviceCategory: '4' });
  await expect.element(page.getByText(/connected to the following network/)).toBeVisible();
  // The current network stands above the list and must not be repeated within it.
  expect(page.getByText('Kitchen').elements()).toHaveLength(1);
  await press('Kitchen');
  app.end('register', failure);
  await expect.element(page.getByText(FAILED)).toBeVisible();

  await press('Guests');
  app.begin();
  // Registration also succeeds as part of joining another network. The screen must not take this
  // for the result of keeping "Kitchen" and move on, so the test expects it to stay on the list
  // after the join fails.
  app.end('register');
  app.end('join', failure);
  app.end('connect', failure);
  await expect.element(page.getByText(FAILED)).toBeVisible();
  expect(app.getScreen()).toBe('SelectWifi');

  await press('Kitchen');
  app.end('register');
  await expect.poll(app.getScreen).toBe('CheckingForUpdate');
});

test('an appliance that didn’t respond is asked for its networks again', async () => {
  const app = await openList({ isReady: false });
  // Has to come before the failure, because a retry that was scheduled with the real `setTimeout`
  // could not be advanced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  app.end('prepare', failure);
  // Each poll moves the clock on by one second, so the test doesn't depend on the exact delay
  // before the retry. The count includes the request from `openList`, which makes 2 the first
  // retry.
  const countRequests = () => {
    vi.advanceTimersByTime(1000);
    return app.ofType(actions.initializeWifiSetup).length;
  };
  await expect.poll(countRequests).toBe(2);
  vi.useRealTimers();
  app.end('prepare');
  await expect.element(button('Guests')).toBeVisible();
});

// The request may fail with the specific Bluetooth error or with a general one. In both cases the
// state "off" has to lead to the same explanation.
test.each([
  ['has Bluetooth off', Errors.Permissions.BluetoothRequired().promiseError],
  ['switches Bluetooth off during the search', failure],
])('the app informs a user who %s, and the search continues once Bluetooth is on', async (_, error) => {
  const app = await openList({ isReady: false });
  app.dispatch(actions.setBtState({ btState: 'off' }));
  app.end('prepare', error);
  await expect.element(page.getByText(/needs Bluetooth access/)).toBeVisible();
  expect(page.getByText(list[1]).query()).toBeNull();
  app.dispatch(actions.setBtState({ btState: 'on' }));
  await expect.poll(() => app.ofType(actions.initializeWifiSetup).length).toBe(2);
  app.end('prepare');
  await expect.element(button('Guests')).toBeVisible();
  expect(page.getByText(/needs Bluetooth access/).query()).toBeNull();
});

test('an appliance with its Wi-Fi off shows how to enable it, and lists its networks after that', async () => {
  const app = await openList({ device: { system: { wifi_mode: 0 } } });
  await expect.element(page.getByText('ENABLE WI-FI')).toBeVisible();
  // No second `prepare` result follows: the changed mode alone has to bring up the list.
  app.dispatch(actions.updateDevice({ deviceId, device: { system: { wifi_mode: 1 } } }));
  await expect.element(button('Guests')).toBeVisible();
});

test('the step for enabling the Wi-Fi opens the list of networks once the Wi-Fi is on', async () => {
  const device = { system: { wifi_mode: 0 } };
  const app = await openList({ device, screen: ['WifiMode', 'ENABLE WI-FI'] });
  expect(app.getScreen()).toBe('WifiMode');
  app.dispatch(actions.updateDevice({ deviceId, device: { system: { wifi_mode: 1 } } }));
  await expect.poll(app.getScreen).toBe('SelectWifi');
  expect(getCurrentRoute()?.params).toMatchObject({ deviceId, deviceCategory: '2' });
});

test('a password is sent to the appliance exactly as typed, and nowhere else', async () => {
  const app = await openList();
  await press('Kitchen');
  await expect.element(button('Connect')).toBeDisabled();
  const field = page.getByPlaceholder('password');
  // The limit counts bytes, not characters: "é" takes two bytes in UTF-8, so 32 of them make 64,
  // one more than the 63 allowed.
  await field.fill('é'.repeat(32));
  await expect.element(page.getByText(/exceeds 63 character limit/)).toBeVisible();
  await expect.element(button('Connect')).toBeDisabled();

  // The spaces at both ends would reveal any trimming, and they make the text distinctive enough
  // for the search through the state at the end.
  await field.fill(' dinner ');
  await press('Connect');
  const network = { ssid: 'Kitchen', pwd: ' dinner ', auth: 3 };
  expect(app.ofType(actions.connectToCloud)).toMatchObject([{ payload: { deviceId, network } }]);
  app.begin();
  // While a join is running, another press must not send the order again, so the count stays at 1.
  await press('Connect');
  expect(app.ofType(actions.connectToCloud)).toHaveLength(1);
  app.end('join', failure);
  await expect.element(page.getByText(FAILED)).toBeVisible();

  await field.click();
  await userEvent.keyboard('{Enter}');
  app.begin();
  app.end('join');
  await expect.poll(app.getScreen).toBe('CloudConnection');
  // The order itself carried the password through the store's dispatch. This checks that neither
  // the state nor the parameters of the new screen kept it.
  expect(JSON.stringify([getCurrentRoute(), app.getState()])).not.toContain(' dinner ');
});

test('an oven that reaches the cloud opens the next step once, and not after the user went back', async () => {
  const app = await openList({ deviceCategory: '4' });
  const unlock = async () => {
    await press('Kitchen');
    await page.getByPlaceholder('password').fill('dinner');
    // Mocked before the order is sent, so that the pause after "Connected" runs on the test's
    // clock.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    await press('Connect');
    app.begin();
    app.end('register');
    app.end('join');
    await expect.element(button('Connecting')).toBeDisabled();
    app.end('connect');
    // Don't use the test library's functions here, because they would advance the mocked timers.
    await waitUntil(() => button('Connected').query());
    expect(button('Connected').element()).toBeDisabled();
    // The pause is longer than 2400 ms. The 100 ms that the second round adds bring it to 2500 ms,
    // by which time the next step has to open.
    vi.advanceTimersByTime(2400);
    expect(app.getScreen()).toBe('UnlockWifi');
  };
  await unlock();
  goBack();
  await expect.poll(app.getScreen).toBe('SelectWifi');
  // Far longer than the pause: a timer that outlived the screen would fire here and open the next
  // step over the list.
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  expect(app.getScreen()).toBe('SelectWifi');

  await unlock();
  vi.advanceTimersByTime(100);
  vi.useRealTimers();
  await expect.poll(app.getScreen).toBe('SetupComplete');
  // Reads the stack nested in the last root route. Comparing all its names shows that the second
  // attempt added the final step exactly once.
  const steps = navigationRef
    .getRootState()
    ?.routes.at(-1)
    ?.state?.routes.map(({ name }) => name);
  expect(steps).toEqual(['SelectWifi', 'UnlockWifi', 'SetupComplete']);
});

test('a network that isn’t in the list can be entered manually', async () => {
  const app = await openList({ params: { isChangeNetwork: true, isReconnect: true } });
  await press('Other...');
  await page.getByPlaceholder('Network Name').fill(' Attic ');
  await expect.element(button('Connect')).toBeDisabled();
  // The patterns are anchored at the start, so an option matches by how its name begins, whatever
  // follows.
  const choose = async (security: RegExp) => {
    await page.getByRole('combobox').click();
    await page.getByRole('radio', { name: security }).click();
  };
  await choose(/^WPA2/);
  await expect.element(button('Connect')).toBeDisabled();
  await page.getByPlaceholder('Password').fill('dinner');
  await page.getByPlaceholder('Network Name').fill('A'.repeat(32));
  await expect.element(page.getByText(/exceeds the 31 character limit/)).toBeVisible();
  await expect.element(button('Connect')).toBeDisabled();
  await page.getByPlaceholder('Network Name').fill(' Attic ');
  expect(page.getByText(/exceeds the 31 character limit/).query()).toBeNull();
  // Again 64 bytes in 32 characters, so this form has to measure passwords in bytes, too.
  await page.getByPlaceholder('Password').fill('é'.repeat(32));
  await expect.element(page.getByText(/exceeds 63 character limit/)).toBeVisible();
  await expect.element(button('Connect')).toBeDisabled();
  await page.getByPlaceholder('Password').fill('dinner');
  await choose(/^None/);
  await expect.poll(() => page.getByPlaceholder('Password').query()).toBeNull();
  await press('Connect');
  const network = { ssid: ' Attic ', pwd: 'dinner', auth: 0 };
  // The spaces around the name have to survive, as they are part of an SSID. `isChangeNetwork`
  // comes from the parameters of the screen that opened the form.
  expect(app.ofType(actions.connectToCloud)).toMatchObject([{ payload: { network, isChangeNetwork: true } }]);

  await press('Not now');
  await expect.poll(app.getScreen).toBe('SelectWifi');
});
