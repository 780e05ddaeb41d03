/*
 * Drives the whole app in a browser from an oven set-up screen and judges the result by dispatched
 * actions, visible texts and the list of root screens. The first tests open `SetupCookModal` on
 * its own through `openSetup`, while the two about navigation put `Main` beneath it so that Back
 * has somewhere to go. Reports from the oven are imitated by dispatching device and process
 * actions. Since presses and navigation take effect asynchronously, the tests wait for each result
 * before the next step relies on it.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { ACCESSORY_TIPS_HIDDEN } from '@/cooking/oven/drawers/accessoryTips';
import { ovenState } from '@/cooking/presets/oven/testing';
import { goBack } from '@/navigation/navigationService';
import { storage } from '@/platform/keyValue';
import { setStorageItem } from '@/state/access/storage';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { preloadDialogs } from '@/testing/DialogStage';
import { pressTwice } from '@/testing/doublePresses';
import { renderApp } from '@/testing/renderApp';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

// Load the dialog first, so that loading doesn't count towards a test's timeout.
await preloadDialogs('AttendedCookDrawer');

/**
 * `params` is spread after `deviceId`, so a test adds just what its screen needs, such as
 * `cookingMethod`. The outer `params` select the screen inside the modal, the inner ones go to
 * that screen.
 */
const openSetup = (screen: string, params: object = {}) =>
  renderApp({
    routes: [{ name: 'SetupCookModal', params: { screen, params: { deviceId: 'oven', ...params } } }],
    state: ovenState,
  });
const button = (name: string | RegExp) => page.getByRole('button', { name });

// With the accessory tips not hidden, Start is followed by a "Got it" button, and the cook is
// expected after that has been pressed too.
test('an unchanged cooking function starts with its defaults after its accessories were shown', async () => {
  const { actions } = await openSetup('OvenCookingFunctions');
  await page.getByText('Air Fry').click();
  await button(/^Start/).click();
  await button('Got it').click();
  // Waits for the action, and the length of 1 also fails if the two presses have started the cook
  // twice.
  await vi.waitFor(() => expect(actions.filter(deviceActionCreators.startCook.match)).toHaveLength(1));
  const start = actions.find(deviceActionCreators.startCook.match);
  expect(start?.payload).toMatchObject({
    deviceId: 'oven',
    data: {
      type: 'MANUAL',
      cooking_methods: [
        { cooking_method: CookingMethod.AirFry, cooking_time: 900, target_cavity_temp: 400, fan_speed: 3 },
      ],
    },
  });
});

// The route names Bake alone, so `keep_warm` and the Broil step can reach the started cook only
// through `cookSettings`.
test('a cook that is set up again is started with all its settings', async () => {
  const cookSettings = {
    keep_warm: true,
    cooking_methods: [
      { cooking_method: CookingMethod.Bake, cooking_time: 2100, target_cavity_temp: 375 },
      { cooking_method: CookingMethod.Broil, cooking_time: 240 },
    ],
  };
  const { actions } = await openSetup('OvenManual', { cookingMethod: CookingMethod.Bake, cookSettings });
  await button(/^Start/).click();
  await button('Got it').click();
  await vi.waitFor(() => expect(actions.filter(deviceActionCreators.startCook.match)).toHaveLength(1));
  // `toMatchObject` tolerates additional properties, but an array must have the same length and
  // order, so losing Broil or adding a third step fails here.
  expect(actions.find(deviceActionCreators.startCook.match)?.payload).toMatchObject({ data: cookSettings });
});

test('a probe that the oven finds is offered for the cook', async () => {
  const { dispatch } = await openSetup('OvenManual', { cookingMethod: CookingMethod.Bake });
  // `probe_scan_notification` is 1 in both reports, so the list of scanned probes is the only
  // thing that differs between them.
  const reportProbes = (...scanned_probes: string[]) =>
    dispatch(
      deviceActionCreators.updateDevice({
        deviceId: 'oven',
        device: { scanned_probes, system: { probe_scan_notification: 1 } },
      }),
    );
  reportProbes();
  await expect.element(button('Probe Cook')).toBeVisible();
  reportProbes('p1');
  await button('Link Probe').click();
  await expect.element(page.getByText('Link Successful!')).toBeVisible();
});

test('after opening a notification and another set-up, Back returns to the first set-up', async () => {
  const setup = { screen: 'OvenManual', params: { deviceId: 'oven', cookingMethod: CookingMethod.Bake } };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SetupCookModal', params: setup }],
    state: ovenState,
  });
  // The label starts with the current state, so this press turns keep warm on. That marks the
  // first set-up: the second one must show "Off" again, and the first one must still show "On"
  // after going back.
  await button(/^Off keep warm/i).click();
  navigateToTarget({ name: 'OvenControl', params: { deviceId: 'oven' } });
  // A double press must add one set-up to the stack, not two, which the four names in `open`
  // check.
  await pressTwice(page.getByText('Air Fry').last());
  await expect.element(button(/^Off keep warm/i)).toBeVisible();
  const open = ['Main', 'SetupCookModal', 'OvenControl', 'SetupCookModal'];
  expect(app.getRootScreens()).toEqual(open);
  // Goes back one screen at a time: `slice(0, 3)` leaves `OvenControl` on top, `slice(0, 2)` the
  // first set-up. Waiting in each round keeps the second `goBack` from running before the first
  // has taken effect.
  for (const count of [3, 2]) {
    goBack();
    await expect.poll(app.getRootScreens).toEqual(open.slice(0, count));
  }
  await expect.element(button(/^On keep warm/i)).toBeVisible();
});

test("pressing Start at the oven later doesn't close a page opened from a notification", async () => {
  // With the tips hidden, Start starts the cook at once, without a "Got it" to press.
  setStorageItem(ACCESSORY_TIPS_HIDDEN, true);
  // Runs even if the test fails. Otherwise the stored flag could remain, and tests that press "Got
  // it" would wait for a button that isn't shown.
  onTestFinished(() => storage.remove(ACCESSORY_TIPS_HIDDEN));
  const setup = { screen: 'OvenManual', params: { deviceId: 'oven', cookingMethod: CookingMethod.Bake } };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SetupCookModal', params: setup }],
    state: ovenState,
  });
  await button(/^Start/).click();
  await expect.poll(() => app.actions.some(deviceActionCreators.startCook.match)).toBe(true);
  // Sends the same session state to the device and to the process, so that the two parts of the
  // state agree.
  const report = (state: string) => {
    const device = { device_state: DeviceState.COOKING_SESSION_RUNNING, appliance_session: { state } };
    app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device }));
    const processObj = { deviceId: 'oven', applianceSession: { state } };
    app.dispatch(processActionCreators.startProcessSuccess({ sessionId: 'bread', processObj }));
  };
  report(ApplianceSessionState.ATTENDED_BLOCK);
  const question = page.getByRole('dialog', { name: /^Tap Start/ });
  await expect.element(question).toBeVisible();
  navigateToTarget({ name: 'Help' });
  await expect.poll(app.getScreen).toBe('Help');
  // Leaving `ATTENDED_BLOCK` stands for the press at the oven. It must remove the question but
  // leave `Help` open.
  report(ApplianceSessionState.PREHEAT);
  await expect.element(question).not.toBeInTheDocument();
  expect(app.getRootScreens()).toEqual(['Main', 'SetupCookModal', 'Help']);
  // A single step back leads from three screens to `Main`: the set-up whose cook has started must
  // not appear again.
  goBack();
  await expect.poll(app.getRootScreens).toEqual(['Main']);
});
