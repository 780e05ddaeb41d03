/*
 * Opens the app on screens that depend on an appliance and checks where the user ends up when it
 * isn't in the list of devices. It may be removed while its screen or a dialog is open, belong to
 * someone else, or not have been loaded yet. Deleting the device from the store stands for the end
 * of the sharing. The tests wait for each screen to appear before they change the store, so that
 * they test leaving it and not opening it.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { ClientStatus } from '@/state/wifi/types';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';

// Load these screens before the tests, so that loading doesn't count towards their time limits.
await Promise.all([
  import('./cooker/control/CookerControl'),
  import('./oven/control/SmartToaf'),
  import('./presets/screen/Presets'),
]);

/**
 * `deviceId` must match the key in `getState`, or the screens would find no appliance from the
 * start.
 */
const params = { deviceId: 'bobs', probeAddress: 'c0:ff:ee:00:00:01' };
/**
 * A signed-in user with one online appliance. The model decides which kind of appliance it is, so
 * it has to suit the screen under test.
 */
const getState = (model_number: string) => ({
  Auth: { user: { user_id: 'Ann' } },
  Wifi: { clientStatus: ClientStatus.CONNECTED },
  Device: {
    uniqueDevices: {
      bobs: { device_id: 'bobs', role: 'CONTROL', is_wifi_connected: 1, device: { model_number } },
    },
  },
});
/**
 * Parameters for `CookControl`, which opens the named screen inside itself.
 */
const oven = { screen: 'OvenControl', initial: false, params };
const cooker = { screen: 'CookerControl', initial: false, params };

test.each([
  ['the presets', 'Presets', 'TV12-4D-HUB'],
  ['the choice of an oven function', 'OvenCookingFunctions', 'TV11'],
  ['the manual set-up of an oven', 'OvenManual', 'TV11'],
  ['the set-up of toast', 'OvenManualToast', 'TV11'],
  ['the set-up of more toast', 'OvenMoreToast', 'TV11'],
] as const)('a guest leaves %s when the owner ends the sharing', async (_, screen, model_number) => {
  // One set of parameters serves all five screens.
  const own = { deviceId: 'bobs', cookingMethod: CookingMethod.Bake, toastOptions: [] };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SetupCookModal', params: { screen, params: own } }],
    state: getState(model_number),
  });
  // Waits until the screen has content, so that the appliance disappears from under an open
  // screen.
  await expect.element(page.getByRole('button').first()).toBeVisible();
  expect(app.getScreen()).toBe(screen);
  app.dispatch(deviceActionCreators.deleteDevice('bobs'));
  await expect.poll(app.getScreen).toBe('Main');
});

test('a link to another user’s appliance shows no details, and the app goes back', async () => {
  // Only the timeout functions are faked, so that the test can skip the wait for an unknown
  // appliance.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Registered before anything can fail, so the real timers return in any case.
  onTestFinished(() => void vi.useRealTimers());
  // The store only knows `bobs`, so this appliance is never found.
  const details = { name: 'ApplianceDetails', params: { deviceId: 'eves' } } as const;
  const app = await renderApp({ routes: [{ name: 'Main' }, details], state: getState('TV12-4D-HUB') });
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  // `query` looks once without waiting, which suits a check that something is absent while the
  // progress bar is still showing.
  expect(page.getByText('Share Appliance').query()).toBeNull();
  vi.advanceTimersByTime(10_000);
  // Each attempt also runs timers that were set since the last one. `runAllTimers` returns `vi`,
  // which is truthy, so the expression gives the screen's name.
  await expect.poll(() => vi.runAllTimers() && app.getScreen()).toBe('Main');
});

// Each row has the button that opens a dialog on its screen. The routes differ in depth, because
// some screens sit inside `SetupCookModal` or `CookControl`.
test.each([
  ['a cook', 'TV12-4D-HUB', /^Target Temp/, [{ name: 'Main' }, { name: 'ThermometerActiveCook', params }]],
  [
    'the set-up of a cook',
    'TV12-4D-HUB',
    'Temp Guide',
    [{ name: 'Main' }, { name: 'SetupCookModal', params: { screen: 'ThermometerManual', params } }],
  ],
  [
    'an oven',
    'TV11',
    'Appliance Settings',
    [{ name: 'Main', params: { screen: 'CookControl', params: oven } }],
  ],
  ['a cooker', 'TP21-6-WIFI', 'Scale', [{ name: 'Main', params: { screen: 'CookControl', params: cooker } }]],
] as const)(
  'a guest leaves %s and its open dialog when the owner ends the sharing',
  async (_, model_number, button, routes) => {
    // The copy turns the read-only tuple from `as const` into an ordinary array.
    const app = await renderApp({
      routes: [...routes],
      state: getState(model_number),
    });
    await page.getByRole('button', { name: button }).last().click();
    // The dialog must be open before the appliance goes, or its absence at the end would prove
    // nothing.
    await expect.element(page.getByRole('dialog')).toBeVisible();
    app.dispatch(deviceActionCreators.deleteDevice('bobs'));
    // Either screen will do, since an oven or a cooker is opened inside `CookControl`.
    await expect.poll(app.getScreen).toMatch(/^(Main|CookControlMain)$/);
    // Leaving the screen isn't enough: a dialog left open would still cover the next one.
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  },
);

test.each([
  ['an oven', 'TV11', 'Appliance Settings', oven],
  ['a cooker', 'TP21-6-WIFI', 'Scale', cooker],
] as const)(
  'a link to %s that is opened after signing in waits for the list of appliances',
  async (_, model, button, target) => {
    // Keeps the devices back, so that the app starts without a list of appliances.
    const { Device, ...state } = getState(model);
    const app = await renderApp({
      routes: [{ name: 'Main', params: { screen: 'CookControl', params: target } }],
      state,
    });
    await expect.poll(app.getScreen).toBe(target.screen);
    // Gives the app a frame without the list, in which it could wrongly leave the screen.
    await nextFrame();
    app.dispatch(deviceActionCreators.setDevices(Device.uniqueDevices));
    await expect.element(page.getByRole('button', { name: button }).last()).toBeVisible();
    // The screen must be the same as before the list arrived, now with its controls.
    expect(app.getScreen()).toBe(target.screen);
  },
);
