import { act } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { INITIAL_SCREEN_ENTRY_TIMEOUT } from '@/state/guidedCooking/model';
import { looks, setLook, takePicture } from '@/testing/gallery';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { describeKitchen, loadRecipe } from './testing';

// A busy machine takes longer for that than the first view has.
await import('../GuidedCooking');
beforeEach(() => page.viewport(390, 844));

const stew = loadRecipe('beef-stew');
const steak = loadRecipe('ribeye-steak');

const open = (situation: Parameters<typeof describeKitchen>[0]) => () => {
  const recipe = { ...situation.recipe, recipe_id: 'recipe' };
  const state = describeKitchen({ ...situation, recipe });
  const done = situation.done ?? 0;
  const params = { recipe, stepIndex: Math.min(done, recipe.steps.length - 1) };
  // The button then is there with the page.
  skipNextTimer(INITIAL_SCREEN_ENTRY_TIMEOUT);
  return renderApp({ routes: [{ name: 'Main' }, { name: 'GuidedCooking', params }], state: state as never });
};
const cooking = (method: number, state: number) => ({ cooking_method: method, operating_state: state });
const halfDone = { duration: 120_000, pause: true, frozenRemainingTime: 60_000 };

const views = {
  begin: open({ recipe: stew, isLinked: false }),
  sear: open({
    recipe: stew,
    done: 2,
    cooker: cooking(COOKING_METHOD.SEAR_SAUTE, OPERATING_STATE.COOKING),
    timer: halfDone,
  }),
  pressure: open({
    recipe: stew,
    done: 6,
    cooker: cooking(COOKING_METHOD.PRESSURE, OPERATING_STATE.COOKING),
    timer: { ...halfDone, multiStep: OPERATING_STATE.COOKING },
  }),
  unheard: open({
    recipe: stew,
    done: 6,
    isHeard: false,
    cooker: cooking(COOKING_METHOD.PRESSURE, OPERATING_STATE.COOKING),
    timer: { ...halfDone, smart: true, multiStep: OPERATING_STATE.COOKING },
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

/** Look at the pictures after you changed a view. In French there are no guided recipes. */
const cases = Object.entries(views).flatMap(([name, draw]) => looks.map((look) => ({ name, draw, ...look })));
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, draw, ...look }) => {
  setLook(look);
  await draw();
  await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(3);
  const cut = await takePicture(`guided-page-${name}`, look);
  // The other levels of the doneness slide in from the side.
  expect(name === 'doneness' ? cut.filter((text) => !/Medium|Well|USDA/.test(text)) : cut).toEqual([]);
});

test('the dial breaks no word on a small phone with large texts', async () => {
  await page.viewport(360, 640);
  const look = { theme: 'dark', size: 2 } as const;
  setLook(look);
  const { dispatch } = await views.dial();
  await expect.element(page.getByText('Calculating...').first()).toBeVisible();
  expect(await takePicture('guided-page-small-dial', look)).toEqual([]);
  const device = { is_wifi_connected: 0, is_bt_connected: 0 };
  await act(async () => dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device })));
  await expect.element(page.getByText('Disconnected').first()).toBeVisible();
  expect(await takePicture('guided-page-small-lost-dial', look)).toEqual([]);
});

/** From 0 for black to 255 for white. */
function readBrightness(path: Element): number {
  const [fill, stroke] = ['fill', 'stroke'].map((name) => path.getAttribute(name));
  const color = (fill === 'none' ? stroke : fill) ?? '';
  return [1, 3, 5].reduce((sum, at) => sum + Number.parseInt(color.slice(at, at + 2), 16) / 3, 0);
}

test.each(looks.filter(({ size }) => size === 1))(
  'the alerts on the dial can be told from its ring, $theme',
  async (look) => {
    setLook(look);
    await views.dial();
    const findMarks = () =>
      [...document.querySelectorAll('path')].filter((path) => / a .* a /.test(path.getAttribute('d') ?? ''));
    await expect.poll(findMarks).not.toHaveLength(0);
    for (const mark of findMarks()) {
      const ring = mark.parentElement?.firstElementChild as Element;
      expect(readBrightness(mark) - readBrightness(ring)).toBeGreaterThan(100);
    }
  },
);
