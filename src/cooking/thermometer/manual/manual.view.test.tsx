/*
 * Runs the manual set-up of a cook in a browser, with sagas playing the part of the hub.
 * `openManual` fills the store with a hub and two probes, lets a test override parts of them, and
 * renders the app with the set-up above the main screen. The tests then type and click like a
 * user, and compare the recorded start orders, the dispatched actions or the current screen with
 * what they expect. A test that wants a start to fail first and succeed later shares its `silent`
 * array with the simulated hub and empties it in between.
 */
import type { Saga } from 'redux-saga';
import { delay, put, takeEvery } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setDoNotShowHubProximityNotification } from '@/cooking/setup/hubProximity';
import { goBack } from '@/navigation/navigationService';
import { storage } from '@/platform/keyValue';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { favoriteActionCreators as favorite } from '@/state/favorite/actions';
import type { FavoriteCalculationBody } from '@/state/favorite/types';
import { processActionCreators } from '@/state/process/actions';
import { ClientStatus } from '@/state/wifi/types';
import { holdTimers, skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { nextFrame } from '@/testing/waitUntil';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { simulateHubStarts } from '../testing';

// Load these here, so that loading them doesn't count towards a test's time limit.
await Promise.all([import('@/app/navigation/setupCook/SetupCookModalStack'), import('./ThermometerManual')]);

// The first test expects the page about placing the hub, while others turn that page off. Clearing
// the stored choice before a test makes its result independent of the order in which the tests
// run.
beforeEach(() => storage.remove('hubProximityNotification.shouldShow'));

/**
 * The tests check just the name of this screen once it is reached, so it needs no content.
 */
const Blank = () => null;
replaceScreens({ ThermometerActiveCook: Blank });

interface Kitchen {
  clientStatus?: ClientStatus;
  /**
   * Replaces fields of the default hub. The merge is shallow, so a nested object such as `battery`
   * must be given whole.
   */
  hub?: DeviceRecord;
  /**
   * Extra fields for a probe, by its address. Only `p1` and `p2` are looked up, so other keys have
   * no effect.
   */
  probes?: Record<string, ProbeRecord>;
  /** Addresses of the probes whose cooks don't start. Tests can change the list. */
  silent?: string[];
  /**
   * Sagas that run beside the simulated hub, for a test that needs further answers, such as those
   * to favourite requests.
   */
  families?: Saga[];
}

/**
 * Without arguments, the hub is connected by Wi-Fi and Bluetooth, the cloud is connected and both
 * probes are active, so a cook can start. `started` and `orders` fill up while the app runs, so a
 * test must wait for the order before it reads them.
 */
async function openManual({
  hub,
  probes = {},
  silent = [],
  families = [],
  clientStatus = ClientStatus.CONNECTED,
}: Kitchen = {}) {
  const { started, orders, answerStarts } = simulateHubStarts(silent);
  // The overrides are spread last, so they win over the defaults. A probe without overrides
  // spreads `undefined`, which adds nothing.
  const probe = (address: string, number: number) => ({
    address,
    number,
    name: `Probe ${number}`,
    is_active: 1,
    battery_level: 80,
    ...probes[address],
  });
  const app = await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'SetupCookModal', params: { screen: 'ThermometerManual', params: { deviceId: 'hub' } } },
    ],
    families: [answerStarts, ...families],
    state: {
      Wifi: { clientStatus },
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            category_id: '3',
            is_wifi_connected: 1,
            is_bt_connected: 1,
            device: { model_number: 'TV12-1-HUB' },
            registered_list: ['p1', 'p2'],
            battery: { battery_level: 90, battery_status: 0 },
            ...hub,
          },
        },
        accessories: { probes: { p1: probe('p1', 1), p2: probe('p2', 2) } },
      },
    },
  });
  return { ...app, started, orders };
}

/**
 * By default, a string matches any part of a button's name and ignores case. Use an anchored
 * pattern such as `/^Start$/` where a longer name would match, too.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });

test('if one of two probes doesn’t start, it stays selected and can be retried alone', async () => {
  const silent = ['p2'];
  const { started, getScreen } = await openManual({ silent });
  await expect.element(button('Save')).toBeVisible();
  // No field is clicked before typing, so the visible `Save` button is the sign that the page is
  // ready for the keys.
  await userEvent.keyboard('135{Enter}');
  await expect.element(button(/Probe 1/)).toBeVisible();
  await button(/Add Probe/).click();
  await page.getByRole('dialog').getByText('Probe 2').click();
  await button('Select Probes').click();
  await expect.element(button(/^Probe 2/)).toBeVisible();
  await button(/^Start$/).click();

  await expect.element(page.getByText('1 Probe Failed To Start')).toBeVisible();
  // The cook of probe 1 is running, so the probe leaves the selection and a retry can't start it
  // twice.
  await expect.element(button(/Probe 1/)).not.toBeInTheDocument();
  // `started` holds what was sent, whether or not the hub answered. That is why `p2` is listed
  // here although its cook has failed.
  expect(started.map(({ probe_address, target_temp }) => [probe_address, target_temp])).toEqual([
    ['p1', 135],
    ['p2', 135],
  ]);
  // Hubs identify a rule by its id, so no two cooks may share one.
  const ids = started.flatMap(({ cooking_state_notifications: rules }) =>
    (rules as CookingStateNotification[]).map(({ notification_id }) => notification_id),
  );
  // A set drops duplicates, so its size falls below the length of the list as soon as two rules
  // share an id.
  expect(new Set(ids).size).toBe(ids.length);

  // Empty the array in place. The simulated hub was given this very array, so assigning a new one
  // wouldn't reach it.
  silent.length = 0;
  await button('Retry').click();
  await expect.poll(getScreen).toBe('HubProximityNotification');
  // The first two orders belong to the first attempt, so whatever follows them was sent by the
  // retry.
  expect(started.slice(2).map(({ probe_address }) => probe_address)).toEqual(['p2']);
});

// The order goes out with 135 in both rows. In the first, the same target is entered again, so the
// late cook still fits. In the second, the target is 165 by then, so the late cook has the wrong
// one.
test.each([
  ['opens', 135],
  ['is ended if the target has changed since', 165],
])('when the hub reports a cook that it has started without an answer, the cook %s', async (_, target) => {
  setDoNotShowHubProximityNotification();
  const silent = ['p1'];
  const { actions, getScreen, dispatch, orders } = await openManual({ silent });
  await expect.element(button('Save')).toBeVisible();
  await userEvent.keyboard('135{Enter}');
  await button(/^Start$/).click();
  await expect.element(page.getByText('Cook Session Failed To Start')).toBeVisible();
  await button('Target: 135°').click();
  await userEvent.keyboard(`${target}{Enter}`);
  await expect.element(button(`Target: ${target}°`)).toBeVisible();
  // The app chose this session id when it sent the order. The late report has to carry the same
  // id, or the app couldn't connect it with the failed start.
  const { sessionId = '' } = orders[0] ?? {};
  const processObj = { sessionId, deviceId: 'hub', probe_address: 'p1' };
  dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj }));
  // Filters anew on each call, because `actions` grows while the expectation is polled.
  const ends = () => actions.filter(processActionCreators.endCook.match).map(({ payload }) => payload);
  if (target !== 135) {
    await expect.poll(ends).toEqual([{ deviceId: 'hub', sessionId }]);
    // Report that the outdated cook is gone before retrying, so that the probe is free for the new
    // one.
    dispatch(processActionCreators.removeProcessSuccess({ sessionId, userIntended: true }));
    silent.length = 0;
    await button('Retry').click();
  }
  await expect.poll(getScreen).toBe('ThermometerActiveCook');
  // With an unchanged target, the late cook is taken over and no second order is sent. Otherwise
  // the retry adds one with 165.
  expect(orders.map(({ data }) => data.target_temp)).toEqual(target === 135 ? [135] : [135, 165]);
  // A retry needs a session id of its own. With a shared one, a late report about the first order
  // would pass for the second cook.
  expect(new Set(orders.map((order) => order.sessionId)).size).toBe(orders.length);
});

test('the page about where to place the hub doesn’t close a page that a notification has opened', async () => {
  const params = { screen: 'HubProximityNotification', params: { deviceId: 'hub', probeAddress: 'p1' } };
  // Holds the timer after which the page would move on by itself, so that the test decides when
  // the time is up.
  const releaseTimers = holdTimers(20_000);
  const app = await renderApp({ routes: [{ name: 'Main' }, { name: 'SetupCookModal', params }] });
  await expect.element(button('Got It')).toBeVisible();
  navigateToTarget({ name: 'Feedback' });
  await expect.poll(app.getScreen).toBe('Feedback');
  // The time runs out while `Feedback` is on top. The page below must then leave the stack as it
  // is.
  releaseTimers();
  expect(app.getRootScreens()).toEqual(['Main', 'SetupCookModal', 'Feedback']);
  // Has to come before `goBack`, so that it is in place when the page starts its timer again. The
  // page then moves on without 20 seconds of waiting.
  skipNextTimer(20_000);
  goBack();
  await expect.poll(app.getRootScreens).toEqual(['Main', 'ThermometerActiveCook']);
});

test('a cook that starts while another page is on top is shown when the user returns', async () => {
  setDoNotShowHubProximityNotification();
  const { started, getScreen } = await openManual();
  await expect.element(button('Save')).toBeVisible();
  await userEvent.keyboard('135{Enter}');
  await expect.element(button(/Probe 1/)).toBeVisible();
  // Hold the delay between the phone's vibrations for the button and for the success. The app only leaves the screen
  // after this delay.
  const begin = holdTimers(50);
  await button(/^Start$/).click();
  // The order has been sent, but the held delay still keeps the app on this page. This is the
  // moment at which another page must open.
  await expect.poll(() => started).toHaveLength(1);
  navigateToTarget({ name: 'Help' });
  await expect.poll(getScreen).toBe('Help');
  begin();
  // Gives the app a frame in which it could wrongly navigate. Polling wouldn't do here, because
  // `Help` is already the current screen and the expectation would pass at once.
  await nextFrame();
  expect(getScreen()).toBe('Help');
  goBack();
  await expect.poll(getScreen).toBe('ThermometerActiveCook');
});

test('the cook starts with the chosen settings', async () => {
  setDoNotShowHubProximityNotification();
  const { started, getRootScreens } = await openManual();
  await button('Temp Guide').click();
  await button('Beef').click();
  await button('Next').click();
  await expect.element(button('Target: 145°')).toBeVisible();
  await button(/Flip Notification/).click();
  await button(/Rest Time/).click();
  await expect.element(page.getByRole('dialog').getByRole('button', { name: 'Save' })).toBeVisible();
  // The digits fill hours and minutes, so 130 means 1 h 30 min. That is 90 minutes, or the 5400
  // seconds expected in the timer below.
  await userEvent.keyboard('130');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  // The dialog has its own buttons and covers the page, so wait until it is gone before pressing
  // `Start`.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await button(/^Start$/).click();
  await expect.poll(() => started).toHaveLength(1);
  // `toMatchObject` ignores extra fields, but arrays must have the same length and order. So this
  // also checks that no further rule is sent. The removal rule holds the guide's 140, not the
  // target of 145.
  expect(started[0]).toMatchObject({
    probe_address: 'p1',
    cooking_category: 2,
    target_temp: 145,
    name: 'Beef',
    description: 'Medium',
    cooking_state_notifications: [
      { notification_category: 1, condition: { internal_temp: { gte: 96 } }, trigger_start: 10 },
      { notification_category: 0, condition: { internal_temp: { gte: 140 } } },
      { notification_category: 11, timer: 5400, trigger_start: 6 },
    ],
    session_notifications: [],
  });
  // Back must not return to the set-up.
  await expect.poll(getRootScreens).toEqual(['Main', 'ThermometerActiveCook']);
});

test('the keyboard focus is at the top of the page after the target was typed, and when it is changed', async () => {
  await openManual();
  await expect.element(button('Save')).toBeVisible();
  await userEvent.keyboard('135');
  // Moves the focus to the button that disappears with the entry. Without handling, the focus
  // would be lost together with the button.
  (button('Save').element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Target: 135°')).toBeVisible();
  const heading = page.getByRole('heading', { name: 'Target' });
  await expect.element(heading).toHaveFocus();
  // The way back into the entry removes the focused button as well, so the same check is needed in
  // this direction.
  (button('Target: 135°').element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Save')).toBeVisible();
  await expect.element(heading).toHaveFocus();
});

test('a lower target also lowers the removal temperature', async () => {
  setDoNotShowHubProximityNotification();
  const { started } = await openManual();
  await button('Temp Guide').click();
  await button('Beef').click();
  await button('Next').click();
  await expect.element(button(/^Remove From Heat 140°/)).toBeVisible();
  await button(/^Remove From Heat 140°/).click();
  await expect.element(page.getByRole('dialog').getByRole('button', { name: 'Save' })).toBeVisible();
  // 142 lies below the target of 145, so it is accepted. It is above the later target of 130, so
  // it has to come down to 130 with it.
  await userEvent.keyboard('142');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await button('Target: 145°').click();
  await userEvent.keyboard('130{Enter}');
  await expect.element(button(/^Remove From Heat 130°/)).toBeVisible();
  await button(/^Start$/).click();
  await expect.poll(() => started).toHaveLength(1);
  expect(started[0]).toMatchObject({
    target_temp: 130,
    cooking_state_notifications: [{ notification_category: 0, condition: { internal_temp: { gte: 130 } } }],
  });
});

test('typing a target drops the guide’s removal temperature, which was for other food', async () => {
  setDoNotShowHubProximityNotification();
  const { started } = await openManual();
  await button('Temp Guide').click();
  await button('Beef').click();
  await button('Next').click();
  await button('Target: 145°').click();
  // The new target is higher on purpose. The guide's 140 would still be allowed below 165, so it
  // disappears only if typing a target really drops it.
  await userEvent.keyboard('165{Enter}');
  await button(/^Start$/).click();
  await expect.poll(() => started).toHaveLength(1);
  expect(started[0]).toMatchObject({
    target_temp: 165,
    cooking_state_notifications: [{ notification_category: 0, condition: { internal_temp: { gte: 165 } } }],
  });
});

test('a probe that connects after the page has opened is selected, too', async () => {
  // Both connections are off, because either of them could be enough to reach the probes.
  const { dispatch } = await openManual({ hub: { is_wifi_connected: 0, is_bt_connected: 0 } });
  await userEvent.keyboard('145{Enter}');
  await expect.element(page.getByText('Probe Unavailable')).toBeVisible();
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_bt_connected: true } }));
  await expect.element(page.getByText('Probe 1')).toBeVisible();
});

test('a saved cook is shown as a favourite until a setting changes', async () => {
  const saved: FavoriteCalculationBody[] = [];
  // Answers the app's favourite requests in place of the server. The short delays make the answers
  // arrive after the request, as they would over a network.
  function* mockFavorites() {
    yield* takeEvery(favorite.postFavoriteCalculation, function* ({ payload }) {
      yield* delay(10);
      saved.push(payload);
      // The length is read after the push, so the first favourite gets `f1`, which the last
      // expectation relies on.
      const favorite_calculation_id = `f${saved.length}`;
      yield* put(favorite.postFavoriteCalculationSuccess({ ...payload, favorite_calculation_id }));
    });
    yield* takeEvery(favorite.deleteFavoriteCalculation, function* ({ payload }) {
      yield* delay(10);
      yield* put(favorite.deleteFavoriteCalculationSuccess(payload));
    });
  }
  const { actions } = await openManual({ families: [mockFavorites] });
  // Accepts the preset target without typing. It is 145, which is where the suggested name `Manual
  // 145` comes from.
  await button('Save').click();
  await button('Save to Favorites').click();
  const name = page.getByRole('textbox', { name: 'Favorite Name' });
  await expect.element(name).toHaveValue('Manual 145');
  // A name of nothing but spaces counts as empty. In the next name, the outer spaces are cut off
  // before it is saved.
  await name.fill('  ');
  await expect.element(page.getByRole('dialog').getByRole('button', { name: 'Save' })).toBeDisabled();
  await name.fill(' Sunday roast ');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();

  await expect.element(button('Remove Favorite')).toBeVisible();
  expect(saved).toMatchObject([
    { name: 'Sunday roast', model_number: 'TV12-1-HUB', data: { target_temp: 145, category: 2 } },
  ]);
  await button(/Flip Notification/).click();
  await expect.element(button('Save to Favorites')).toBeVisible();
  // Switching the setting back makes the cook equal to the saved one again, so the button offers
  // removal without another save.
  await button(/Flip Notification/).click();
  await button('Remove Favorite').click();
  // The button in the dialog has the same name as the one that opened it, so search inside the
  // dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Remove Favorite' }).click();
  await expect.element(button('Save to Favorites')).toBeVisible();
  expect(actions).toContainEqual(favorite.deleteFavoriteCalculation({ calculationId: 'f1' }));
});

test('an invalid target isn’t accepted, and editing can be cancelled', async () => {
  const { getScreen } = await openManual();
  await expect.element(button('Save')).toBeVisible();
  await userEvent.keyboard('999{Enter}');
  await expect.element(page.getByText('Range 75°F - 210°F')).toBeVisible();
  // The rejected digits aren't deleted first. The entry must start afresh, or this would continue
  // 999.
  await userEvent.keyboard('150{Enter}');
  await button('Target: 150°').click();
  // 99 is within the range and would be accepted, so the old target can only remain because of
  // `Close`.
  await userEvent.keyboard('99');
  await button('Close').click();
  await expect.element(button('Target: 150°')).toBeVisible();
  expect(getScreen()).toBe('ThermometerManual');
});

// A row holds the title, the kitchen, the button's label and whether it is enabled. In the second
// row the hub does have Wi-Fi, but the phone has neither the cloud nor Bluetooth to reach it.
test.each<[string, Kitchen, string, boolean]>([
  [
    'while the hub is offline',
    { hub: { is_wifi_connected: 0, is_bt_connected: 0 } },
    'Reconnect Hub to Start',
    false,
  ],
  [
    'without a connection to the cloud',
    { hub: { is_bt_connected: 0 }, clientStatus: ClientStatus.DISCONNECTED },
    'Reconnect Hub to Start',
    false,
  ],
  ['with a hub on Bluetooth', { hub: { is_wifi_connected: 0 } }, 'Start', true],
])('the Start button %s', async (_, kitchen, label, isEnabled) => {
  await openManual(kitchen);
  await button('Save').click();
  const start = button(label);
  await (isEnabled ? expect.element(start).toBeEnabled() : expect.element(start).toBeDisabled());
});

test('the app asks before it starts a cook on a nearly empty hub', async () => {
  const { started } = await openManual({ hub: { battery: { battery_level: 4, battery_status: 0 } } });
  await button('Save').click();
  await button(/^Start$/).click();
  await button('Cancel').click();
  // Wait until the first question has left the page. Otherwise the next clicks could meet a dialog
  // that is still closing.
  await vi.waitFor(() => expect(document.querySelector('[role="dialog"]')).toBeNull());
  // Cancelling must not send an order. This also makes the length of 1 below prove that the order
  // came from `Continue Anyway`.
  expect(started).toHaveLength(0);
  await button(/^Start$/).click();
  await button('Continue Anyway').click();
  await expect.poll(() => started).toHaveLength(1);
});
