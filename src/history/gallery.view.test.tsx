/*
 * Shows the history list and the detail pages of a thermometer, an oven and a cooker to the
 * gallery test, with French sample data. Each view opens the list first, and the detail views then
 * put a graph into the store and press the cook's button. The patterns passed to showCook must
 * therefore match texts in the list.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { createSampleCook } from '@/devtools/componentLibrary/sampleCook';
import { processActionCreators } from '@/state/process/actions';
import { testGallery } from '@/testing/gallery';
import { createCook, openHistory } from './testing';

// Loads both screens up front, so that no view has to wait for their modules.
await Promise.all([import('./lists/CookingHistoryScreen'), import('./detail/CookingHistoryDetail')]);

beforeEach(() => page.viewport(360, 640));

/**
 * At 155 days old, this cook has 25 of its 180 days left, which is within the 30 days that bring
 * up the expiry warning.
 */
const roast = {
  type: 2,
  model_number: 'TV12-4D-HUB',
  hoursAgo: 155 * 24,
  data: {
    name: 'Côte de bœuf',
    description: 'Mi-saignante',
    session_id: 'roast',
    probe_nickname: 'Grand-maman',
    target_temp: 145,
    cooking_state_notifications: [
      { notification_id: 'a', notification_category: 0, condition: { internal_temp: { gte: 140 } } },
      { notification_id: 'b', notification_category: 11, timer: 600 },
    ],
  },
  with: ['Marie', 'Léo'],
};
/**
 * It has no name, so the oven view finds it by the name of its first method.
 */
const chicken = {
  type: 2,
  model_number: 'TV11',
  data: {
    cooking_methods: [
      { cooking_method: 'METHOD_SLOW_COOK', cooking_time: 18_000, temp_level: 1 },
      { cooking_method: 'METHOD_AIR_FRY', cooking_time: 300, target_cavity_temp: 425, fan_speed: 3 },
    ],
  },
};
const broth = {
  type: 2,
  model_number: 'TP21-6-WIFI',
  hoursAgo: 200,
  data: {
    name: 'Bouillon',
    cooking_method: 0,
    cooking_time: 5400,
    delay_time: 60,
    pres_level: 1,
    pres_release: 2,
  },
};
/**
 * The order matters: showList picks the roast as cooks[2].
 */
const cooks = [chicken, broth, roast].map((cook, index) => createCook(cook, String(index)));

const showList = async () => {
  const app = await openHistory(cooks, [cooks[2] as never]);
  await expect.element(page.getByText(/Bouillon/).first()).toBeInTheDocument();
  return app;
};
/**
 * Returns a function, so that nothing runs until the gallery asks for the view. The graph is
 * stored before the press, so it is there when the page opens. Its session id belongs to the roast
 * alone.
 */
const showCook = (name: RegExp) => async () => {
  const { dispatch } = await showList();
  const { times, internal, ambient } = createSampleCook(7200);
  dispatch(
    processActionCreators.getGraphDataSuccess({
      sessionId: 'roast',
      graphData: {
        total_elapsed_time: [...times],
        internal_temp: [...internal],
        ambient_temp: [...ambient],
        time: times.map(String),
      },
    }),
  );
  // The first button opens the cook, the second one deletes it.
  await page.getByRole('button', { name }).first().click();
  // This button belongs to the detail page, so finding it proves that the page has opened.
  await expect.element(page.getByRole('button', { name: 'Refaire' })).toBeInTheDocument();
};

testGallery({
  name: 'history',
  minTexts: 2,
  views: {
    list: async () => void (await showList()),
    thermometer: showCook(/Côte de bœuf/),
    oven: showCook(/Cuisson lente/),
    cooker: showCook(/Bouillon/),
  },
});
