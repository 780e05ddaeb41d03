/*
 * Plays recipes of two formats to their end in a simulated home and compares the alerts on the way
 * with tables of expected values. Both tests share `followRecipe`, which alternates between
 * pressing buttons and letting the phone sleep; they differ in how they press and how they tell
 * that a recipe is done. One home serves all recipes of a test in turn, so each recipe's session
 * is ended and its appliance cleared before the next begins.
 */
import { expect, test, vi } from 'vitest';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { selectButtonType, selectWouldEndCookEarly } from '@/cooking/documents/session/actionButton';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { selectCurrentStepTimer, selectIsLoading } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as player } from '@/state/guidedCookingV2/slice';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { recipesByPrompt } from '../../../simulator/content/assistantRecipes';
import { recipes } from '../../../simulator/content/recipes';
import { recordFoodAlerts } from './foodAlerts';
import { type Home, startHomeSimulation } from './homeSimulation';
import { type CookingSpot, help, models } from './places';
import { createRecipeFollower } from './recipeFollower';

// These mocks must apply before the app's modules load. Vitest therefore runs them ahead of the
// imports, and each factory loads its helper itself.
vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** How often the user may open the phone, and press a button each time, until a recipe must be done. */
const MAX_PHONE_OPENINGS = 40;
/**
 * Limits the presses during one opening of the phone, so that a button that never goes away can't
 * hold the loop.
 */
const MAX_PRESSES = 10;
/** After this time the user opens the phone even without an alert. */
const PATIENCE_SEC = 600;
const STEP_SEC = 2;

interface RecipeRun {
  /**
   * Passed on to the recorder. The final comparison with the tables is up to the tests.
   */
  expectedAlerts: readonly number[] | undefined;
  isDone: () => boolean;
  /** Presses the page's button. Returns whether there was one. */
  press: () => boolean;
}

/** Follows a recipe like a user who opens the phone for alerts, and puts it away when there is nothing to press. */
async function followRecipe(home: Home, place: CookingSpot, { expectedAlerts, isDone, press }: RecipeRun) {
  // The returned value is the list of alerts, or a text if the recipe got stuck. A text never
  // equals an expected list, and it shows which alerts had come by then.
  const { appliance, probe } = place;
  const { alertValues, recordNewAlerts, hasReachedRemoval } = recordFoodAlerts(home, place, expectedAlerts);
  probe?.move({ food: '' });
  probe?.move({ food: 'steak', place: 'counter' });
  // Returns whether an alert came, which is what ends the sleep below early. `seconds` must be the
  // time since the last call.
  function checkForAlert(seconds: number): boolean {
    help(place);
    const isAlerted = recordNewAlerts(seconds);
    // Food for a hub stays on the counter until a session runs, then lies on the grill until it
    // reaches its removal temperature.
    if (appliance.kind === 'hub' && appliance.sessions.length > 0)
      probe?.move({ place: hasReachedRemoval() ? 'counter' : 'grill' });
    return isAlerted;
  }
  async function wait(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1, 1000);
      checkForAlert(1);
    }
  }
  // The openings must cover the longest cook even if no alert wakes the phone: 14,400 seconds take
  // 24 sleeps of 600, well below 40.
  for (let turn = 0; turn < MAX_PHONE_OPENINGS && !isDone(); turn += 1) {
    // Ends with the first press that finds no button. `isDone` isn't checked in here, so `press`
    // itself must return false on a finished recipe.
    for (let presses = 0, isPressed = true; isPressed && presses < MAX_PRESSES; presses += 1) {
      isPressed = press();
      await wait(4);
    }
    if (!isDone()) await home.sleep(PATIENCE_SEC, STEP_SEC * 1000, () => checkForAlert(STEP_SEC));
    await wait(3);
  }
  return isDone() ? alertValues : `stuck after ${alertValues.join()}`;
}

/**
 * Looks at the first appliance of each kind only. Just the hub brings a probe, so oven recipes run
 * without one. An unknown or empty model throws.
 */
function findPlace({ hubs: [hub], ovens: [oven], cookers: [cooker] }: Home, model: string): CookingSpot {
  const appliance = [hub, oven, cooker].find((one) => one?.hardware.model_number === model);
  if (!appliance) throw new Error(`There is no ${model}`);
  return { appliance, probe: appliance.kind === 'hub' ? appliance.probes[0] : undefined };
}

/** Ends what is cooking, so that the next dish can use the place. */
async function clear(home: Home, { appliance }: CookingSpot) {
  await home.pass(5);
  // The press ends a cook on ovens and cookers. For a hub nothing is pressed, so callers end the
  // recipe's session before they call this.
  if (appliance.kind !== 'hub') appliance.handle({ press: 'cancel' });
  await home.pass(5);
}

async function openKitchen() {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);
  return home;
}

/**
 * When the alerts for finished food come in each recipe: at this temperature of the food in °F if it has a probe,
 * otherwise after this many seconds of cooking.
 */
const recipeAlerts: Record<string, number[] | undefined> = {
  'beef-stew': [2100, 300],
  'chicken-stock': [3600],
  'mushroom-risotto': [360],
  'chickpea-curry': [2400],
  'pork-goulash': [1800],
  'roast-chicken': [160],
  'ribeye-steak': [130],
  'dill-salmon': [120],
  'pulled-pork': [203],
  'maple-salmon': [130],
  'margherita-pizza': [660],
  'chocolate-chip-cookies': [660],
  'rosemary-potatoes': [1320],
  'salmon-bagel': [240],
  'milk-rolls': [900, 720],
};

test('each recipe reaches its end and alerts the user once for all food that is done', async () => {
  const home = await openKitchen();
  const alertsByRecipe: Record<string, unknown> = {};
  for (const { recipe_id: recipeId, device_used } of recipes) {
    const place = findPlace(home, device_used);
    const reader = createRecipeFollower(home, recipeId, place.appliance, place.probe);
    await reader.open();
    // Progress without a dot counts as done, and so does missing progress. That is why `open` is
    // awaited before this is first asked.
    const isDone = () => !reader.progress()?.includes('.');
    alertsByRecipe[recipeId] = await followRecipe(home, place, {
      expectedAlerts: recipeAlerts[recipeId],
      isDone,
      press: reader.pressPageButton,
    });
    home.dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
    await clear(home, place);
  }
  // A recipe that isn't in the table fails here as well, because its result is a list or a text
  // and never undefined.
  expect(alertsByRecipe).toEqual(recipeAlerts);
});

/**
 * When the alerts for finished food come in recipes with the format `RecipeDocument`. A recipe without a cooking time
 * is refused.
 */
const documentAlerts: Record<string, number[] | string | undefined> = {
  'Crisp Salmon with Lemon Potatoes': [1500, 360],
  'Slow-Braised Beef with Root Vegetables': [14_400],
  'Barbecue Chicken from the Grill': [165],
  'Crisp Lemon Chicken Thighs': [2100],
  'Mushroom Risotto': [360],
  'Basmati Rice': 'refused',
  'Grilled Turkey Breast': [165],
};

/** Presses the button on the page of a `RecipeDocument`. Returns whether there was one. */
function pressPlayer({ dispatch, getState }: Home, { appliance, probe }: CookingSpot): boolean {
  // Reads the state once, so one call presses one button at most. What the press changes is seen
  // by the next call, four seconds later.
  const state = getState();
  const timer = selectCurrentStepTimer(state);
  const type = selectButtonType(state);
  // Reports a press although nothing was pressed, so that `followRecipe` looks again soon instead
  // of putting the phone to sleep.
  if (selectIsLoading(state)) return true;
  // A timer button without a timer, and a next button that would end the cook early, match no
  // branch. They count as no button, and the user waits.
  if (type === 'link_device') {
    dispatch(player.connectDevice({ deviceId: appliance.id, modelNumber: appliance.hardware.model_number }));
    if (probe) dispatch(player.setSelectedProbe({ address: probe.address, name: '' }));
  } else if (type === 'start_cooking') dispatch(player.sendCookCommand());
  else if (type === 'start_timer' && timer) dispatch(player.startTimer({ timerId: timer.id }));
  else if (type === 'insert_food' || type === 'off_heat') dispatch(player.confirmFood());
  else if (type === 'next' && !selectWouldEndCookEarly(state)) dispatch(player.advanceToNextStep());
  else return false;
  return true;
}

test('each recipe document reaches its end and alerts the user once for all food that is done', async () => {
  const home = await openKitchen();
  const alertsByRecipe: Record<string, unknown> = {};
  // Answers each dialog at once with an empty result, so that nothing waits for a tap, and records
  // the calls for `isRefused`.
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ promise: Promise.resolve({}) } as never);
  for (const recipe of [...sampleRecipes, ...recipesByPrompt.map((dish) => dish.recipe)]) {
    const { name } = recipe as { name: string };
    // Takes the first device category found anywhere in the recipe's JSON, or the default if it
    // names none. `findPlace` then gets the first model that starts with it.
    const { device_category = 'TV12' } =
      JSON.stringify(recipe).match(/"device_category":"(?<device_category>\w+)"/)?.groups ?? {};
    const place = findPlace(
      home,
      Object.values(models).find((model) => model.startsWith(device_category)) ?? '',
    );
    // Must come before the session starts. Calls left from an earlier refusal would make this
    // recipe look refused too, while a later clearing could lose its own.
    show.mockClear();
    home.dispatch(player.startSession({ recipe }));
    const isRefused = () => show.mock.calls.some(([dialog]) => dialog === 'InfoDrawer');
    const isDone = () => selectButtonType(home.getState()) === 'done' || isRefused();
    const expected = documentAlerts[name];
    const alerts = await followRecipe(home, place, {
      expectedAlerts: typeof expected === 'string' ? [] : expected,
      isDone,
      // The check for the end keeps a finished or refused recipe from being pressed further, as
      // `followRecipe` requires.
      press: () => !isDone() && pressPlayer(home, place),
    });
    alertsByRecipe[name] = isRefused() ? 'refused' : alerts;
    // Follows the check for a refusal and goes before `clear`, so that the session no longer runs
    // when the place is freed.
    home.dispatch(player.endSession());
    await clear(home, place);
  }
  expect(alertsByRecipe).toEqual(documentAlerts);
});
