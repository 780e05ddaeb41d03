import { act } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { INITIAL_SCREEN_ENTRY_TIMEOUT } from '@/state/guidedCooking/model';
import { processActionCreators } from '@/state/process/actions';
import { appearances, findLayoutFaults, setAppearance } from '@/testing/gallery';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { awaitStillPage } from '@/testing/stillPage';
import { createRecipeKitchenState, ids, loadRecipe } from './testing';

// Load the page before the tests. On a busy machine this takes longer than the first test allows.
await import('../GuidedCooking');
beforeEach(() => page.viewport(390, 844));

const stew = loadRecipe('beef-stew');
const steak = loadRecipe('ribeye-steak');

const open = (situation: Parameters<typeof createRecipeKitchenState>[0]) => () => {
  const recipe = { ...situation.recipe, recipe_id: 'recipe' };
  const state = createRecipeKitchenState({ ...situation, recipe });
  const done = situation.done ?? 0;
  const params = { recipe, stepIndex: Math.min(done, recipe.steps.length - 1) };
  // Skip the delay after which the page's button appears.
  skipNextTimer(INITIAL_SCREEN_ENTRY_TIMEOUT);
  return renderApp({ routes: [{ name: 'Main' }, { name: 'GuidedCooking', params }], state: state as never });
};
const cooking = (method: number, state: number) => ({ cooking_method: method, operating_state: state });
const pausedTimer = { duration: 120_000, pause: true, frozenRemainingTime: 60_000 };

const views = {
  begin: open({ recipe: stew, isLinked: false }),
  sear: open({
    recipe: stew,
    done: 2,
    cooker: cooking(COOKING_METHOD.SEAR_SAUTE, OPERATING_STATE.COOKING),
    timer: pausedTimer,
  }),
  pressure: open({
    recipe: stew,
    done: 6,
    cooker: cooking(COOKING_METHOD.PRESSURE, OPERATING_STATE.COOKING),
    timer: { ...pausedTimer, multiStep: OPERATING_STATE.COOKING },
  }),
  disconnected: open({
    recipe: stew,
    done: 6,
    isConnected: false,
    cooker: cooking(COOKING_METHOD.PRESSURE, OPERATING_STATE.COOKING),
    timer: { ...pausedTimer, smart: true, multiStep: OPERATING_STATE.COOKING },
  }),
  lost: open({ recipe: stew, done: 6, lostStep: 5 }),
  finished: open({ recipe: stew, done: stew.steps.length }),
  asked: open({
    recipe: stew,
    done: stew.steps.length,
    cooker: cooking(COOKING_METHOD.KEEP_WARM, OPERATING_STATE.PENDING_COOKING),
  }),
  warm: open({
    recipe: stew,
    done: stew.steps.length,
    cooker: {
      ...cooking(COOKING_METHOD.KEEP_WARM, OPERATING_STATE.KEEP_WARM),
      cooking_time: 86_400,
    },
  }),
  dial: open({ recipe: steak, done: 5 }),
  doneness: open({
    recipe: steak,
    done: 3,
    requests: { donenessDrawerUpdateRequest: 'waiting' },
  }),
  temperatures: open({
    recipe: steak,
    done: 5,
    requests: { temperatureStatusDrawerUpdateRequest: true },
  }),
  probe: open({ recipe: steak, done: 5, requests: { probeButtonDrawerUpdateRequest: true } }),
  accessEnded: async () => {
    const { dispatch } = await open({ recipe: stew, done: 1 })();
    dispatch(deviceActionCreators.deleteDevice('pot'));
  },
};

/**
 * Each view in each theme and text size. After you have changed a view, look at the pictures that this test takes.
 * French is left out, since guided recipes don't exist in it.
 */
const cases = Object.entries(views).flatMap(([name, showView]) =>
  appearances.map((look) => ({ name, showView, ...look })),
);
test.each(cases)(
  'no text is cut off: $name, $theme, text size $size',
  async ({ name, showView, ...look }) => {
    setAppearance(look);
    await showView();
    await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(3);
    const cut = await findLayoutFaults(`guided-page-${name}`, look);
    // Ignore the other doneness levels, which start off screen.
    expect(name === 'doneness' ? cut.filter((text) => !/Medium|Well|USDA/.test(text)) : cut).toEqual([]);
  },
);

test('the dial doesn’t break words on a small phone with large texts', async () => {
  await page.viewport(320, 568);
  const look = { theme: 'dark', size: 2 } as const;
  setAppearance(look);
  const { dispatch } = await views.dial();
  await expect.element(page.getByText('Calculating...').first()).toBeVisible();
  expect(await findLayoutFaults('guided-page-small-dial', look)).toEqual([]);
  const process = { state_notification: { notification_id: '', remaining_time: 720 } };
  await act(async () =>
    dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.guidedId, process })),
  );
  await expect.element(page.getByText('remaining', { exact: true }).first()).toBeVisible();
  expect(await findLayoutFaults('guided-page-small-dial-time', look)).toEqual([]);
  const device = { is_wifi_connected: 0, is_bt_connected: 0 };
  await act(async () => dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device })));
  await expect.element(page.getByText('Disconnected').first()).toBeVisible();
  expect(await findLayoutFaults('guided-page-small-lost-dial', look)).toEqual([]);
});

test('the dots below the doneness levels don’t cover the button on a small phone', async () => {
  await page.viewport(320, 568);
  setAppearance({ theme: 'dark', size: 1 });
  await views.doneness();
  const next = page.getByRole('button', { name: 'Next' });
  await expect.element(next).toBeVisible();
  await awaitStillPage();
  const dots = page.getByRole('radiogroup').element().firstElementChild?.lastElementChild?.lastElementChild;
  expect(dots?.getBoundingClientRect().bottom).toBeLessThan(next.element().getBoundingClientRect().top);
});

/** Brightness of a path's colour, from 0 (black) to 255 (white). */
function readBrightness(path: Element): number {
  const [fill, stroke] = ['fill', 'stroke'].map((name) => path.getAttribute(name));
  const color = (fill === 'none' ? stroke : fill) ?? '';
  return [1, 3, 5].reduce((sum, at) => sum + Number.parseInt(color.slice(at, at + 2), 16) / 3, 0);
}

test.each(appearances.filter(({ size }) => size === 1))(
  'the dial’s alert marks stand out from its ring, $theme',
  async (look) => {
    setAppearance(look);
    await views.dial();
    const findAlertMarks = () =>
      [...document.querySelectorAll('path')].filter((path) => / a .* a /.test(path.getAttribute('d') ?? ''));
    await expect.poll(findAlertMarks).not.toHaveLength(0);
    for (const mark of findAlertMarks()) {
      const ring = mark.parentElement?.firstElementChild as Element;
      expect(readBrightness(mark) - readBrightness(ring)).toBeGreaterThan(100);
    }
  },
);
