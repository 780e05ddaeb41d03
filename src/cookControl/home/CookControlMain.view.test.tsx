/*
 * Runs the Cook Control page within the app in a browser and checks what users can do there: sort
 * cards by mouse, touch or keyboard, set up an appliance, react to connection notices and move
 * between pages. Tests start the app with a prepared state through `openKitchen`, act on the
 * rendered page, and then look at the order of the cards, the store or the dispatched actions.
 * Drags and navigation take a moment to settle, so checks that depend on them poll. A direct check
 * of the order mostly shows that nothing has moved.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { getCurrentRoute, navigate, resetToCookControlMain, setParams } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startMouseDrag, startTouchDrag } from '@/testing/finger';
import { holdTimers } from '@/testing/holdTimers';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';

// Imported here, so that loading doesn't count towards the tests' time limits.
await import('@/cookControl/home/CookControlMain');

/**
 * The name is also the ID, so a test can use the same letter for the store, the card and the
 * expected order.
 */
const cooker = (name: string): DeviceRecord => ({
  device_id: name,
  category_id: SMART_COOKER_CATEGORY,
  device: { model_number: 'TP21-6-WIFI', device_name: name },
  is_wifi_connected: true,
});
const hub: DeviceRecord = {
  device_id: 'Hub',
  category_id: SMART_THERMOMETER_CATEGORY,
  device: { model_number: 'TV12-4D-HUB' },
};

type State = NonNullable<Parameters<typeof renderApp>[0]['state']>;
/**
 * `Device` is merged separately. A test can thus add a single field and keep the cookers made from
 * `names`, or replace them by passing its own `uniqueDevices`.
 */
const openKitchen = (names: string[], state: State = {}) =>
  renderApp({
    routes: [{ name: SCREENS.MAIN, params: { screen: SCREENS.COOK_CONTROL } }],
    state: {
      Auth: { user: { user_id: 'U1' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      ...state,
      Device: {
        uniqueDevices: Object.fromEntries(names.map((name) => [name, cooker(name)])),
        ...state.Device,
      },
    },
  });

/**
 * A card's label starts with the appliance's name and a comma. Matching both keeps "A" from also
 * finding the "Add Appliance" button.
 */
const card = (name: string) => page.getByRole('button', { name: new RegExp(`^${name},`) });
/**
 * Returns the order on the page, not the one in the store: the element `appliance-card-B` gives
 * "B".
 */
const names = () =>
  [...document.querySelectorAll('[id^=appliance-card-]')].map(({ id }) => id.slice('appliance-card-'.length));
const strip = page.getByRole('checkbox', { name: 'Show active appliances first' });

/**
 * Moves in two steps, so the drag is already under way when the pointer gets to its target.
 * Negative distances go up.
 */
async function drag(name: string, distance: number) {
  const finger = await startMouseDrag(card(name).element());
  await finger.moveTo(0, distance / 2);
  await finger.moveTo(0, distance);
  await finger.lift();
}

test('dragging an idle appliance above the cooks turns off "active first"', async () => {
  const cook = (deviceId: string) => ({ deviceId });
  // Gives B and C a cook, which leaves A as the only idle appliance.
  const app = await openKitchen(['A', 'B', 'C'], {
    Device: { showActiveApplianceCardsFirst: true },
    Process: { uniqueProcesses: { b: cook('B'), c: cook('C') } },
  });
  // A is first in the store but last on the page, because "active first" is on.
  await expect.poll(names).toEqual(['B', 'C', 'A']);

  // Swapping the two cooks puts neither of them below the idle A, so the setting has to stay on.
  await drag('C', -130);
  await expect.poll(names).toEqual(['C', 'B', 'A']);
  expect(app.getState().Device.showActiveApplianceCardsFirst).toBe(true);
  await drag('C', 130);
  await expect.poll(names).toEqual(['B', 'C', 'A']);

  // Starts after the first two drags, so exactly one event is expected below.
  const analytics = recordAnalytics();
  // Stop the timer that hides the checkbox after 3 seconds, until the test has pressed the checkbox.
  const releaseTimers = holdTimers(3000);
  // Far enough to pass both other cards.
  await drag('A', -400);
  await expect.poll(names).toEqual(['A', 'B', 'C']);
  expect(app.getState().Device).toMatchObject({
    applianceCardOrder: ['A', 'B', 'C'],
    showActiveApplianceCardsFirst: false,
  });
  expect(analytics.getEvents('device.appliance_order.changed')).toEqual([{ appliance_count: 3 }]);
  // The click at the end of the drag hasn't opened the appliance.
  expect(app.getScreen()).toBe(SCREENS.COOK_CONTROL_MAIN);

  // Turns the setting on again. The cooks return to the top, although A was dropped there.
  await strip.click();
  await expect.poll(names).toEqual(['B', 'C', 'A']);
  releaseTimers();
  await expect.element(strip).not.toBeInTheDocument();
});

test('an appliance that is added during a drag appears after the card is dropped', async () => {
  const app = await openKitchen(['A', 'B']);
  await expect.element(card('A')).toBeVisible();
  const finger = await startMouseDrag(card('A').element());
  await finger.moveTo(0, 150);
  // Adds N while the card of A is still held.
  app.dispatch(deviceActionCreators.setDevices({ A: cooker('A'), B: cooker('B'), N: cooker('N') }));
  // Another movement gives the list an occasion to take up N, which it must not do before the
  // drop.
  await finger.moveTo(0, 160);
  expect(names()).toEqual(['A', 'B']);
  await finger.lift();
  await expect.poll(names).toEqual(['B', 'A', 'N']);

  const second = await startMouseDrag(card('N').element());
  await second.moveTo(0, -300);
  // Cancels the drag, so lifting the finger afterwards doesn't drop N at the top.
  await userEvent.keyboard('{Escape}');
  await second.lift();
  // The card returns to the level of the others when the cancelled drag is over. Without this
  // wait, the order would be compared too early to prove anything.
  await expect
    .poll(
      () => getComputedStyle(document.getElementById('appliance-card-N')?.parentElement as Element).zIndex,
    )
    .toBe('0');
  expect(names()).toEqual(['B', 'A', 'N']);
});

test('a drag after a long press moves the card, a quick one scrolls the page', async () => {
  // More cards than fit in the window.
  await openKitchen([...'ABCDEFGHI']);
  await expect.element(card('C')).toBeVisible();
  // The first card's position tells whether the page has scrolled.
  const getTop = () => card('A').element().getBoundingClientRect().top;
  const finger = await startTouchDrag(card('C').element());
  const top = getTop();
  // The slight enlargement shows that the long press has lifted the card. A movement before that
  // would count as scrolling.
  await expect.poll(() => document.querySelector('[style*="scale(1.02)"]')).not.toBeNull();
  for (const distance of [-40, -80, -130]) await finger.moveDown(distance);
  await finger.lift();
  await expect.poll(names).toEqual([...'ACBDEFGHI']);
  // The card has moved by one place, past B, while the page has stayed where it was.
  expect(getTop()).toBe(top);

  // Stops the long-press timer, so that this drag counts as quick on slow machines, too.
  holdTimers(150);
  const quick = await startTouchDrag(card('C').element());
  for (const distance of [-40, -80, -130]) await quick.moveDown(distance);
  await quick.lift();
  // This time the same movement shifts the page, and the order remains.
  await expect.poll(getTop).toBeLessThan(top);
  expect(names()).toEqual([...'ACBDEFGHI']);
});

test('the keyboard moves the focused card, which keeps the focus', async () => {
  const app = await openKitchen(['A', 'B', 'C']);
  await expect.element(card('A')).toBeVisible();
  (card('A').element() as HTMLElement).focus();
  // A starts at the top, so the first key has no effect. Two steps down take it to position 3 of
  // 3, and the last key has no effect again.
  await userEvent.keyboard('{Alt>}{ArrowUp}{ArrowDown}{ArrowDown}{ArrowDown}{/Alt}');
  await expect.poll(() => app.getState().Device.applianceCardOrder).toEqual(['B', 'C', 'A']);
  await expect.element(card('A')).toHaveFocus();
  await expect.element(page.getByText('Position 3 of 3')).toBeInTheDocument();
});

test('a user without an appliance can set one up', async () => {
  const app = await openKitchen([]);
  await page.getByRole('button', { name: 'Set Up Appliance' }).click();
  expect(app.actions).toContainEqual({ type: 'DEVICE_CONNECT' });
  // The title bar leaves out its button here, so there is only one way to begin.
  await expect.element(page.getByRole('button', { name: 'Add Appliance' })).not.toBeInTheDocument();
});

test.each([360, 375])(
  'on a phone %i points wide both buttons for users without an appliance are in one row',
  async (width) => {
    await page.viewport(width, 640);
    // Registered before the checks, so the window gets its usual size back even if one of them
    // fails.
    onTestFinished(() => page.viewport(390, 844));
    openKitchen([]);
    await expect.element(page.getByRole('button', { name: 'Set Up Appliance' })).toBeVisible();
    // Two buttons with the same upper edge are in one row; a wrapped one would be further down.
    const getTop = (name: string) =>
      page.getByRole('button', { name }).first().element().getBoundingClientRect().top;
    expect(getTop('Shop Now')).toBe(getTop('Set Up Appliance'));
  },
);

test('the notice about a wrong phone clock comes before the one about a lost cloud connection', async () => {
  // Both problems exist at the start. Once the clock is right, the second notice takes the place
  // of the first.
  const disconnected = { Wifi: { clientStatus: ClientStatus.DISCONNECTED } };
  const app = await openKitchen(['A'], { ...disconnected, App: { hasTimeDrift: true } });
  await expect.element(page.getByText('Phone time is out of sync')).toBeVisible();
  await expect.element(page.getByText('Cloud Connection Failed')).not.toBeInTheDocument();
  app.dispatch({ type: 'APP_SET_HAS_TIME_DRIFT', payload: false });
  await page.getByRole('button', { name: 'Cloud Connection Failed' }).click();
  await page.getByRole('button', { name: 'Reconnect' }).click();
  expect(app.actions).toContainEqual(
    expect.objectContaining({ type: wifiActionCreators.connectClient.type }),
  );
});

test("the app scans for a hub's probes each time the page comes into view", async () => {
  const scans = () => app.actions.filter(({ type }) => type === 'BLUETOOTH_SCAN_PROBES').length;
  const app = await openKitchen([], { Device: { uniqueDevices: { Hub: hub } } });
  // The first scan comes from opening the page, the second from returning to it.
  await expect.poll(scans).toBe(1);
  navigate(SCREENS.ABOUT_APP);
  await expect.poll(app.getScreen).toBe(SCREENS.ABOUT_APP);
  navigate(SCREENS.MAIN);
  await expect.poll(scans).toBe(2);
});

test('the page scrolls to the appliance that it was opened for', async () => {
  // Twelve cards don't fit in the window, so L can only come into view by scrolling.
  await openKitchen(['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H', 'I', 'J', 'K', 'L']);
  await expect.element(card('A')).toBeInViewport();
  resetToCookControlMain('L');
  await expect.element(card('L')).toBeInViewport();
  await expect.element(card('A')).not.toBeInViewport();
});

test('the settings drawer reopens once when the user returns from a page opened in it', async () => {
  const settings = page.getByRole('button', { name: 'Advanced Settings' });
  const app = await openKitchen(['A']);
  await expect.element(card('A')).toBeVisible();
  // Set while the page is still in view; the drawer is expected only after the user has left and
  // returned.
  setParams({ reopenSettingsDrawer: true, deviceId: 'A' });
  navigate(SCREENS.ABOUT_APP);
  await expect.poll(app.getScreen).toBe(SCREENS.ABOUT_APP);
  expect(settings.elements()).toEqual([]);
  navigate(SCREENS.MAIN);
  await expect.element(settings).toBeVisible();
  // The request must be used up, or the drawer would open again on the next return.
  expect(getCurrentRoute()?.params).not.toHaveProperty('reopenSettingsDrawer', true);
});

test('a card opens its appliance, and an unknown page of the tab shows "not found"', async () => {
  const app = await openKitchen(['A']);
  await card('A').click();
  await expect.poll(app.getScreen).toBe(SCREENS.COOKER_CONTROL);
  // The tab exists, but it has no page of this name.
  navigate(SCREENS.MAIN, { screen: SCREENS.COOK_CONTROL, params: { screen: 'Dishwasher' } });
  await expect.poll(app.getScreen).toBe(SCREENS.FOUR_OH_FOUR);
});

test('a card that fails to render doesn’t affect the others, and recovers with a valid record', async () => {
  // B has an object as its name, which React can't render as text. The error must stay within the
  // card of B.
  const app = await openKitchen(['A', 'C'], {
    Device: {
      uniqueDevices: {
        A: cooker('A'),
        B: { ...cooker('B'), device: { device_name: { odd: 'name' } as never } },
        C: cooker('C'),
      },
    },
  });
  await expect.element(card('A')).toBeVisible();
  await expect.element(card('C')).toBeVisible();
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();

  // With a proper name in the store, the card has to replace its error message without a restart
  // of the app.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'B', device: cooker('B'), force: true }));
  await expect.element(card('B')).toBeVisible();
});
