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
import { describeKitchen, everyCook, linkedCooker, steak } from './testing';

const now = Date.now();
const cooks = everyCook(now);
const { beans, rice, ribs, roast, pie } = cooks;

function open(kitchen: Parameters<typeof describeKitchen>[0], families = [globalTimerSaga]) {
  const app = startTestStore({ state: describeKitchen({ now, ...kitchen }), families });
  renderView(
    <Provider store={app.store}>
      <View style={commonStyles.flex1}>
        <InProgress />
      </View>
    </Provider>,
  );
  return app;
}

const cards = () => page.getByRole('button').all();
const heading = page.getByRole('heading', { name: 'In-Progress' });

test('cooks stand in a row, the newest first, and recipes that are not there yet are left out', async () => {
  const { dispatch } = open({
    cooks: {
      old: { ...beans, createdAt: undefined },
      beans: { ...beans, name: 'Soup', createdAt: 1 },
      rice: { ...rice, createdAt: 3 },
      pie: { ...pie, createdAt: 2 },
      unnamed: { ...pie, recipeName: '', createdAt: 4 },
      // Not every recipe has a picture.
      stew: { ...pie, recipeName: 'Stew', coverPhoto: undefined, createdAt: 7 },
      // A recipe document for which nothing cooks now.
      idle: { ...pie, engine: 'v2', deviceId: undefined, createdAt: 6 },
      // Another one that keeps its cooker from everybody else meanwhile.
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
  const titles = () =>
    cards().map((card) => /Rice|Apple Pie|Soup|Beans|Stew|Curry/.exec(card.element().textContent ?? '')?.[0]);
  await expect.element(heading).toBeVisible();
  const others = ['Stew', 'Rice', 'Apple Pie', 'Soup', 'Beans'];
  expect(titles()).toEqual(others);
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state: { gc_link: 1 } } }));
  await expect.poll(titles).toEqual(['Curry', ...others]);
});

test('a card is one button that says which cook it is, how it stands and how long it takes', async () => {
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValue({ modalID: '1', promise: new Promise(() => {}) });
  const data = { state: { session_id: 'beans' }, statusText: '' };
  open({ cooks: { beans: { ...beans, data }, roast: { ...roast, name: 'Leg of lamb' } } });
  const name = /^Big Cooker Beans Pressure Cooking Total: 1 hr 5 min 00:5[23]:\d\d$/;
  await page.getByRole('button', { name }).click();
  await page.getByRole('button', { name: /Leg of lamb/ }).click();
  expect(show.mock.calls).toEqual([
    ['ProgressDrawer', { sessionId: 'beans' }],
    ['ProgressDrawer', { sessionId: 'roast' }],
  ]);
});

test('a phone that has lost the cloud shows no time and no reading of what cooks', async () => {
  const { dispatch } = open({ cooks: { beans: { ...beans }, roast: { ...roast }, steak: steak(now) } });
  await expect.element(page.getByText('121/135°F')).toBeVisible();
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  await expect.element(page.getByText('--/135°F')).toBeVisible();
  const texts = cards().map((card) => card.element().textContent ?? '');
  expect(texts).toHaveLength(3);
  for (const text of texts) expect(text).toMatch(/Disconnected(--\/135°F)?$/);
});

test('the next cook of a probe shows its own name and target', async () => {
  const { dispatch } = open({ cooks: { steak: steak(now) } });
  await expect.element(page.getByText('121/135°F')).toBeVisible();
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'steak' }));
  await expect.element(heading).not.toBeInTheDocument();

  const processObj: CookProcess = { ...steak(now), sessionId: 'next', name: 'Brisket', target_temp: 203 };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj }));
  await expect.element(page.getByRole('button', { name: /Brisket.*121\/203°F/ })).toBeVisible();
  await expect.element(page.getByText('Steak')).not.toBeInTheDocument();
});

test('the row goes back to its beginning when a cook comes', async () => {
  const { dispatch } = open({ cooks: { beans, rice, roast } as Record<string, CookProcess> });
  await expect.element(heading).toBeVisible();
  const views = [...document.querySelectorAll('div')];
  const row = views.find((view) => getComputedStyle(view).overflowX === 'auto');
  if (row) row.scrollLeft = 300;
  expect(row?.scrollLeft).toBe(300);
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'steak', processObj: steak(now) }));
  await vi.waitFor(() => expect(row?.scrollLeft).toBe(0));
});

test("the strip finishes an oven recipe's timers, for the oven doesn't", async () => {
  const past = { guidedId: 'pie', endTimestamp: now - 1000 };
  const timers = {
    pie: {
      over: { ...past, timerId: 'over' },
      paused: { ...past, timerId: 'paused', pause: true },
      unused: { ...past, timerId: 'unused', initial: true },
      running: { ...past, timerId: 'running', endTimestamp: now + 60_000 },
      // It may have got more time since, or lost its power.
      unheard: { ...past, timerId: 'unheard', smart: true },
    },
    g: { cooker: { ...past, timerId: 'cooker', guidedId: 'g' } },
  };
  const baking = { ...pie, timestamp: now - 200_000, applianceSession: { state: 'APPL_STATE_COOKING' } };
  const app = open({ cooks: { pie: baking, ribs } as Record<string, CookProcess>, timers });
  await vi.waitFor(() => expect(app.getState().GlobalTimer.timers.pie?.over?.timerFinished).toBe(true));
  expect(app.actions.filter(globalTimerActions.finishTimer.match)).toHaveLength(1);
});

test('what somebody else cooks in a recipe’s pot isn’t shown as the recipe’s', async () => {
  const { dispatch } = open({ cooks: { ribs } as Record<string, CookProcess> });
  await expect.element(page.getByRole('button', { name: /Braised Short Ribs/ })).toBeVisible();
  const card = page.getByRole('button', { name: /Braised Short Ribs Pressure Cooking/ });
  await expect.element(card).not.toBeInTheDocument();
  const device = { state: { session_id: 'ribs' } };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device }));
  await expect.element(card).toBeVisible();
});

test('a recipe stands still until a step has a timer', async () => {
  const kitchen = { cooks: { ribs: { ...ribs, type: COOKING_CATEGORY.GUIDED_COOKING } } };
  const timer = vi.spyOn(globalThis, 'setTimeout');
  // Workers look at the clock every second.
  open(kitchen, []);
  await expect.element(heading).toBeVisible();
  expect(timer.mock.calls.filter(([, delay]) => Number(delay) > 900 && Number(delay) <= 1000)).toEqual([]);
});
