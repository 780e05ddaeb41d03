/*
 * Drives the set-up step in the rendered app: the tests put discovered appliances into the state
 * and watch the screens, dialogs and dispatched actions. `openSetup` brings the app to the step
 * and returns the helpers for this. The counts of scans, stops and disconnects show whether the
 * search runs exactly when it should.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getCurrentRoute, goBack, navigate } from '@/navigation/navigationService';
import { appActionCreators } from '@/state/app/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { renderApp } from '@/testing/renderApp';

// Load the screens first, so that loading doesn't count towards the timeouts of the tests.
await Promise.all([
  import('@/app/navigation/onboarding/OnboardingModalStack'),
  import('./SetupDevice'),
  import('../selectDevice/SelectDevice'),
]);

/**
 * `name` and `localName` differ, so a press on 'Kitchen A' succeeds only if the list shows the
 * advertised name.
 */
const appliance = (id: string, advertisingData: DiscoveredPeripheral['advertisingData']) => ({
  id,
  name: id,
  advertising: { localName: `Kitchen ${id}` },
  advertisingData: { device_id: `device ${id}`, ...advertisingData },
});
/**
 * LOW is enough for a cooker because it has a display. A hub needs HIGH to be listed for the first
 * time.
 */
const cooker = { category_id: '2', has_display: true, rssiLevel: 'LOW' } as const;
const hub = { category_id: '3', has_display: false, rssiLevel: 'HIGH' } as const;

const press = (name: string) => page.getByRole('button', { name }).click();

/**
 * Reaches the step from another onboarding screen. With 'SelectDevice', the category comes from
 * the pressed tile and `params` is ignored.
 */
async function openSetup(params: object, opener: 'SignUp' | 'SelectDevice' = 'SignUp') {
  const app = await renderApp({ routes: [{ name: 'Main' }], state: { Bluetooth: { btState: 'on' } } });
  // Counts add up over a whole test, so a second scan shows as 2.
  const times = (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type).length;
  navigate('OnboardingModal', { screen: opener });
  await expect.poll(() => app.getState().Screen.screenLocation).toBe(opener);
  if (opener === 'SelectDevice') await press('Torvel Cooker');
  else navigate('OnboardingModal', { screen: 'SetupDevice', params });
  await expect.poll(() => app.getState().Screen.screenLocation).toBe('SetupDevice');
  // Each scan starts with an empty list, so wait for it before adding appliances.
  await expect.poll(() => times(bluetooth.scan)).toBe(1);
  // Passes a complete record of peripherals, keyed by ID, whereas `addPeripheral` in other tests
  // reports a single appliance.
  const discover = (...found: DiscoveredPeripheral[]) =>
    app.dispatch(
      bluetooth.setBtState({ peripherals: Object.fromEntries(found.map((one) => [one.id, one])) }),
    );
  return { ...app, discover, times };
}

test('the chosen appliance is paired, and disconnected only if the user returns to the list', async () => {
  const app = await openSetup({ deviceCategory: '2', connectToBtOnly: true });
  await expect.element(page.getByText('Searching for appliances...')).toBeVisible();
  // With `connectToBtOnly`, the navigation bar shows no steps.
  expect(page.getByTestId('stepbar-item0').query()).toBeNull();
  app.discover(appliance('A', cooker), appliance('H', hub));
  await press('Kitchen A');
  await expect.poll(app.getScreen).toBe('BluetoothPairing');
  expect(getCurrentRoute()?.params).toMatchObject({
    peripheral: { id: 'A' },
    deviceCategory: '2',
    connectToBtOnly: true,
    analytics: { screen_content_id: 'device A' },
  });
  // Moving on to pairing must neither disconnect the chosen appliance nor start another scan.
  expect([app.times(bluetooth.scan), app.times(bluetooth.disconnect)]).toEqual([1, 0]);

  // Returning to the list gives up the choice: the appliance is disconnected, its bond is removed,
  // and a new scan starts with an empty list.
  goBack();
  await expect.poll(() => app.times(bluetooth.scan)).toBe(2);
  expect(app.actions).toContainEqual(bluetooth.disconnect({ deviceId: 'device A', removeBond: true }));
  await expect.element(page.getByText('Kitchen A')).not.toBeInTheDocument();
});

test('the first nearby hub that is ready to pair is chosen, and no other one after it', async () => {
  const app = await openSetup({ deviceCategory: '3' });
  // The signal is HIGH, but `pairing_disabled` is 1, so the hub can't be chosen yet and the step
  // keeps waiting.
  app.discover(appliance('A', { ...hub, pairing_disabled: 1 }));
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  expect(app.getScreen()).toBe('SetupDevice');
  // A still isn't ready, while B and C arrive together. B is chosen although C was added first,
  // because the appliances are sorted by name.
  app.discover(appliance('C', hub), appliance('A', { ...hub, pairing_disabled: 1 }), appliance('B', hub));
  await expect.poll(app.getScreen).toBe('BluetoothPairing');
  // B is missing from this record and C is still there, but the choice must stay with B.
  app.discover(appliance('C', hub));
  await expect.poll(() => app.getState().Screen.screenLocation).toBe('BluetoothPairing');
  expect(getCurrentRoute()?.params).toMatchObject({ peripheral: { id: 'B' } });
  expect(app.times(bluetooth.disconnect)).toBe(0);
});

test('a hub that is no longer close when it is ready to pair isn’t chosen', async () => {
  const app = await openSetup({ deviceCategory: '3' });
  // A is first close but not ready, then ready but only MEDIUM. It was never listed, so the
  // tolerance for a varying signal doesn't apply, and B is chosen once it reports HIGH.
  app.dispatch(bluetooth.addPeripheral(appliance('A', { ...hub, pairing_disabled: 1 })));
  app.dispatch(bluetooth.addPeripheral(appliance('A', { ...hub, rssiLevel: 'MEDIUM' })));
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  app.dispatch(bluetooth.addPeripheral(appliance('B', hub)));
  await expect.poll(app.getScreen).toBe('BluetoothPairing');
  expect(getCurrentRoute()?.params).toMatchObject({ peripheral: { id: 'B' } });
});

test('a hub is never paired by a link alone', async () => {
  const app = await openSetup({ deviceCategory: '3', isLinked: true });
  await expect.element(page.getByRole('heading', { name: 'SELECT YOUR Torvel Quill' })).toBeVisible();
  // B could be chosen at once, yet with `isLinked` it takes a press. A isn't ready to pair and so
  // never shows up in the list.
  app.discover(appliance('A', { ...hub, pairing_disabled: 1 }), appliance('B', hub));
  await press('Kitchen B');
  await expect.poll(app.getScreen).toBe('BluetoothPairing');
  expect(getCurrentRoute()?.params).toMatchObject({ peripheral: { id: 'B' } });
  expect(page.getByText('Kitchen A').query()).toBeNull();
});

test('a listed hub stays in the list while its signal varies, until the signal is weak', async () => {
  const app = await openSetup({ deviceCategory: '3', isLinked: true });
  const discover = (id: string, rssiLevel: 'HIGH' | 'MEDIUM' | 'LOW') =>
    app.dispatch(bluetooth.addPeripheral(appliance(id, { ...hub, rssiLevel })));
  const list = () =>
    page
      .getByText(/^Kitchen/)
      .elements()
      .map(({ textContent }) => textContent);
  // A enters with HIGH and keeps its place with MEDIUM. C starts with MEDIUM and therefore doesn't
  // enter.
  discover('A', 'HIGH');
  await expect.poll(list).toEqual(['Kitchen A']);
  discover('A', 'MEDIUM');
  discover('B', 'HIGH');
  discover('C', 'MEDIUM');
  await expect.poll(list).toEqual(['Kitchen A', 'Kitchen B']);
  // LOW removes A and also ends its tolerance, so MEDIUM no longer brings it back. D is reported
  // last: once it is listed, the earlier change of A has been handled too.
  discover('A', 'LOW');
  await expect.poll(list).toEqual(['Kitchen B']);
  discover('A', 'MEDIUM');
  discover('D', 'HIGH');
  await expect.poll(list).toEqual(['Kitchen B', 'Kitchen D']);
});

test.each([
  ['paired', {}, 'BluetoothPairing'],
  ['listed', { isLinked: true }, 'SetupDevice'],
])('the help for a hub that isn’t found closes once the hub is %s', async (_, opened, nextScreen) => {
  const app = await openSetup({ deviceCategory: '3', ...opened });
  await press('Appliance not pairing');
  await page.getByText('factory reset').click();
  // The help and the factory reset dialog above it are open together, so the last check covers the
  // closing of both.
  await expect.poll(() => page.getByRole('dialog').all()).toHaveLength(2);
  app.discover(appliance('A', hub));
  await expect.poll(app.getScreen).toBe(nextScreen);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('the search stops while the clock is wrong or Bluetooth is off, and then resumes', async () => {
  const app = await openSetup({ deviceCategory: '4' });
  app.dispatch(appActionCreators.setHasTimeDrift(true));
  app.dispatch(bluetooth.setBtState({ btState: 'off' }));
  await expect.element(page.getByText('Correct Mobile Time')).toBeVisible();
  // Two obstacles exist at once, but the search stops only once, and the message about the clock
  // takes precedence.
  expect([app.times(bluetooth.scan), app.times(bluetooth.stopScan)]).toEqual([1, 1]);

  app.dispatch(appActionCreators.setHasTimeDrift(false));
  await press('Allow Access');
  expect(app.times(bluetooth.turnOnBt)).toBe(1);
  // The press only asks for Bluetooth to be turned on. The scan has to wait until the state
  // reports 'on'.
  expect(app.times(bluetooth.scan)).toBe(1);

  app.dispatch(bluetooth.setBtState({ btState: 'on' }));
  await expect.element(page.getByText('Select Your Torvel MiniOven')).toBeVisible();
  expect(app.times(bluetooth.scan)).toBe(2);
});

test('a user who doesn’t want to set up an appliance now returns to the previous screen', async () => {
  const app = await openSetup({}, 'SelectDevice');
  await press('Not now');
  await expect.poll(app.getScreen).toBe('SelectDevice');

  // The model prefix TV11 belongs to category '4', so this opens the layout for ovens, which
  // leaves through SetupLaterButton.
  navigate('OnboardingModal', { screen: 'SetupDevice', params: { model_number: 'TV11' } });
  await press('Set up later');
  await press('Set Up Later');
  // Setting up later closes the whole onboarding rather than going back one step, and reports the
  // failed onboarding once.
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  expect(app.times(bluetooth.onboardingFailed)).toBe(1);
});

test('the back button closes a dialog above the list, even after the list has changed', async () => {
  const app = await openSetup({}, 'SelectDevice');
  await page.getByRole('button', { name: /^More information/ }).click();
  const info = page.getByRole('dialog');
  await expect.element(info).toBeVisible();
  // Changes the list while the dialog covers it. Escape must still reach the dialog afterwards and
  // not leave the step.
  app.discover(appliance('A', cooker));
  await expect.element(page.getByText('Kitchen A')).toBeInTheDocument();
  await userEvent.keyboard('{Escape}');
  await expect.element(info).not.toBeInTheDocument();
  expect(app.getScreen()).toBe('SetupDevice');
});

test('the step closes if no category is given', async () => {
  const app = await renderApp({ routes: [{ name: 'Main' }] });
  // No category is given, and the model belongs to none.
  navigate('OnboardingModal', { screen: 'SetupDevice', params: { model_number: 'XX' } });
  expect(app.getRootScreens()).toEqual(['Main', 'OnboardingModal']);
  // The step goes back in an effect after its first render, so the modal exists briefly and its
  // removal must be awaited.
  await expect.poll(app.getRootScreens).toEqual(['Main']);
});
