/*
 * Tests the row of running cooks in a browser, with a test store behind it. Each test builds a
 * kitchen state, renders the row and finds the cards by role and text, as a user would. Most then
 * dispatch actions that stand for reports, new cooks or a lost connection. A dispatch reaches the
 * screen a little later, so the first check after it is one that retries, and plain checks follow
 * once the screen has settled.
 */
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { globalTimerSaga } from '@/cooking/guided/engine/timers/globalTimerSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { InProgress } from './InProgress';
import { createCooks, createKitchenState, linkedCooker, steak } from './testing';

/**
 * Read once, so that the cooks, the timers and the kitchen state are all relative to the same
 * moment.
 */
const now = Date.now();
const cooks = createCooks(now);
const { beans, rice, ribs, roast, pie } = cooks;

/**
 * Starts a store with the given kitchen and renders the row in it. The kitchen is spread last, so
 * it may replace now as well. By default the saga for the global timers runs, and an empty list
 * starts none.
 */
function open(kitchen: Parameters<typeof createKitchenState>[0], families = [globalTimerSaga]) {
  const app = startTestStore({ state: createKitchenState({ now, ...kitchen }), families });
  renderView(
    <Provider store={app.store}>
      <View style={commonStyles.flex1}>
        <InProgress />
      </View>
    </Provider>,
  );
  return app;
}

/**
 * A function, because the cards have to be looked up again after each change.
 */
const cards = () => page.getByRole('button').all();
const heading = page.getByRole('heading', { name: 'In-Progress' });

test('running cooks are in a row, newest first, without recipes that are still being fetched', async () => {
  // The keys are out of order on purpose. The listed cooks have the times 7, 3, 2, 1 and none,
  // which gives Stew, Rice, Apple Pie, Soup and Beans. The cook with the time 4 has no recipe name
  // and is left out.
  const { dispatch } = open({
    cooks: {
      old: { ...beans, createdAt: undefined },
      beans: { ...beans, name: 'Soup', createdAt: 1 },
      rice: { ...rice, createdAt: 3 },
      pie: { ...pie, createdAt: 2 },
      unnamed: { ...pie, recipeName: '', createdAt: 4 },
      // A recipe without a picture.
      stew: { ...pie, recipeName: 'Stew', coverPhoto: undefined, createdAt: 7 },
      // A recipe with the engine "v2" that uses no appliance at the moment. It isn't shown.
      idle: { ...pie, engine: 'v2', deviceId: undefined, createdAt: 6 },
      // A recipe with the engine "v2" that reserves its cooker, although nothing is cooking. It is shown.
      curry: {
        ...ribs,
        engine: 'v2',
        recipeName: 'Curry',
        deviceId: undefined,
        linkedDevice: linkedCooker,
        createdAt: 8,
      },
    },
  });
  // Reduces each card to the first known name in its text. A card with none of these names gives
  // undefined, which makes the comparison fail.
  const titles = () =>
    cards().map((card) => /Rice|Apple Pie|Soup|Beans|Stew|Curry/.exec(card.element().textContent ?? '')?.[0]);
  await expect.element(heading).toBeVisible();
  const others = ['Stew', 'Rice', 'Apple Pie', 'Soup', 'Beans'];
  expect(titles()).toEqual(others);
  // The cooker now reports a link to a recipe, which makes the reservation of the curry count.
  // With the time 8 it goes to the front, while the idle recipe stays hidden.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state: { gc_link: 1 } } }));
  await expect.poll(titles).toEqual(['Curry', ...others]);
});

test('a card is one button with the name, the status and the time of its cook', async () => {
  // Replaces the real call, so that no drawer opens over the row and blocks the second click. The
  // promise stays pending, as if the drawer were still open.
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValue({ modalID: '1', promise: new Promise(() => {}) });
  const data = { state: { session_id: 'beans' }, statusText: '' };
  open({ cooks: { beans: { ...beans, data }, roast: { ...roast, name: 'Leg of lamb' } } });
  // The pattern covers the whole name from start to end, so extra text on the card would fail. The
  // minutes may be 52 or 53, because time passes between reading now and rendering the card.
  const name = /^Big Cooker Beans Pressure Cooking Total: 1 hr 5 min 00:5[23]:\d\d$/;
  await page.getByRole('button', { name }).click();
  await page.getByRole('button', { name: /Leg of lamb/ }).click();
  // Compares the full list of calls, so a click that opened the drawer twice would fail too.
  expect(show.mock.calls).toEqual([
    ['ProgressDrawer', { sessionId: 'beans' }],
    ['ProgressDrawer', { sessionId: 'roast' }],
  ]);
});

test('the card of a cook that is ending is busy', async () => {
  const reported = { ...beans, data: { state: { session_id: 'beans' }, statusText: '' } };
  const { dispatch } = open({ cooks: { beans: reported, pie: { ...pie } } });
  // Both cards have to be there first, or the count of busy cards below would prove nothing about
  // the other cook.
  await expect.poll(() => cards()).toHaveLength(2);
  dispatch(processActionCreators.setCooksEnding({ sessionIds: ['beans'], isEnding: true }));
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  const busy = cards().map((card) => card.element().getAttribute('aria-busy') === 'true');
  // Exactly one of the two cards is busy, so the ending of one cook doesn't spill over to the
  // other.
  expect(busy.filter(Boolean)).toHaveLength(1);
});

test('without the cloud connection the cards show no times or temperatures', async () => {
  const { dispatch } = open({ cooks: { beans: { ...beans }, roast: { ...roast }, steak: steak(now) } });
  // The probe measures 121 and the target is 135. After the connection is lost, the measured value
  // turns into dashes, while the target stays because it belongs to the cook.
  await expect.element(page.getByText('121/135°F')).toBeVisible();
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  await expect.element(page.getByText('--/135°F')).toBeVisible();
  const texts = cards().map((card) => card.element().textContent ?? '');
  // Without this count, the loop below would also pass with no cards at all.
  expect(texts).toHaveLength(3);
  // The text has to end with the status, or with the status and the dashed temperature, so a time
  // after it would fail.
  for (const text of texts) expect(text).toMatch(/Disconnected(--\/135°F)?$/);
});

test('the next cook of a probe shows its own name and target', async () => {
  const { dispatch } = open({ cooks: { steak: steak(now) } });
  await expect.element(page.getByText('121/135°F')).toBeVisible();
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'steak' }));
  // Waits until the first card is gone, so that the next cook starts from an empty row.
  await expect.element(heading).not.toBeInTheDocument();

  // Same probe as before, so the reading of 121 stays, while the name and the target of 203 are
  // new.
  const processObj: CookProcess = { ...steak(now), sessionId: 'next', name: 'Brisket', target_temp: 203 };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj }));
  await expect.element(page.getByRole('button', { name: /Brisket.*121\/203°F/ })).toBeVisible();
  await expect.element(page.getByText('Steak')).not.toBeInTheDocument();
});

test('the row scrolls back to its start when a cook is added', async () => {
  const { dispatch } = open({ cooks: { beans, rice, roast } as Record<string, CookProcess> });
  await expect.element(heading).toBeVisible();
  const views = [...document.querySelectorAll('div')];
  // The scrolling element has no role to find it by, so it is found by its computed overflow.
  const row = views.find((view) => getComputedStyle(view).overflowX === 'auto');
  if (row) row.scrollLeft = 300;
  // Proves that the row was found and is wide enough to scroll. A row that fits the screen would
  // stay at 0, and the last check would then pass without any scrolling.
  expect(row?.scrollLeft).toBe(300);
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'steak', processObj: steak(now) }));
  await vi.waitFor(() => expect(row?.scrollLeft).toBe(0));
});

test("the row of cooks finishes the timers of an oven's recipe, because the oven doesn't", async () => {
  // Ended one second ago, so the end time alone would finish each timer that uses it unchanged.
  const past = { guidedId: 'pie', endTimestamp: now - 1000 };
  const timers = {
    pie: {
      over: { ...past, timerId: 'over' },
      paused: { ...past, timerId: 'paused', pause: true },
      unused: { ...past, timerId: 'unused', initial: true },
      running: { ...past, timerId: 'running', endTimestamp: now + 60_000 },
      // This timer must not be finished, because it depends on the oven: the oven may have extended it, or lost power.
      unconfirmed: { ...past, timerId: 'unconfirmed', smart: true },
    },
    g: { cooker: { ...past, timerId: 'cooker', guidedId: 'g' } },
  };
  const baking = { ...pie, timestamp: now - 200_000, applianceSession: { state: 'APPL_STATE_COOKING' } };
  const app = open({ cooks: { pie: baking, ribs } as Record<string, CookProcess>, timers });
  await vi.waitFor(() => expect(app.getState().GlobalTimer.timers.pie?.over?.timerFinished).toBe(true));
  // Of the six timers, five have reached their end time, but a single one may be finished. The
  // paused one, the initial one, the smart one and the one of the cooker's recipe are left alone.
  expect(app.actions.filter(globalTimerActions.finishTimer.match)).toHaveLength(1);
});

test('another cook on a recipe’s cooker isn’t shown as the recipe’s', async () => {
  const { dispatch } = open({ cooks: { ribs } as Record<string, CookProcess> });
  await expect.element(page.getByRole('button', { name: /Braised Short Ribs/ })).toBeVisible();
  const card = page.getByRole('button', { name: /Braised Short Ribs Pressure Cooking/ });
  // The recipe is listed, but the cooker hasn't reported its session yet, so the card must not
  // show the cooking status. The report with the session ribs below changes that.
  await expect.element(card).not.toBeInTheDocument();
  const device = { state: { session_id: 'ribs' } };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device }));
  await expect.element(card).toBeVisible();
});

test('the card of a recipe runs no clock until a step has a timer', async () => {
  const kitchen = { cooks: { ribs: { ...ribs, type: COOKING_CATEGORY.GUIDED_COOKING } } };
  // Has to be set before the app is opened, so that it also sees the timers of the first render.
  // The spy still calls the real function.
  const timer = vi.spyOn(globalThis, 'setTimeout');
  // Start the app without its sagas, because they also use timers of one second, which this test would count.
  open(kitchen, []);
  await expect.element(heading).toBeVisible();
  // Counts delays above 900 and up to 1000 ms, so a clock that waits for the next full second is
  // caught too. Shorter and longer delays of other code are ignored.
  expect(timer.mock.calls.filter(([, delay]) => Number(delay) > 900 && Number(delay) <= 1000)).toEqual([]);
});
