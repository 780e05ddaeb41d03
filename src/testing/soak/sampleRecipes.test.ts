import { expect, test, vi } from 'vitest';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { selectButtonType, selectEndsTooSoon } from '@/cooking/documents/session/actionButton';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { selectCurrentStepTimer, selectIsLoading } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as player } from '@/state/guidedCookingV2/slice';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { dishes } from '../../../simulator/content/assistantRecipes';
import { recipes } from '../../../simulator/content/recipes';
import { noteCalls } from './calls';
import { type Home, openHome } from './home';
import { help, models, type Place } from './places';
import { inviteReader } from './reader';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** Nobody reads so long. */
const MOST_TURNS = 40;
const MOST_PRESSES = 10;
/** After this time somebody looks, whether they are called or not. */
const PATIENCE_SEC = 600;
const STEP_SEC = 2;

interface Reading {
  wanted: readonly number[] | undefined;
  isDone: () => boolean;
  /** Presses what the page offers, if that is anything. */
  press: () => boolean;
}

/** Somebody who takes up the phone when they are called, and puts it away while there is nothing to press. */
async function read(home: Home, place: Place, { wanted, isDone, press }: Reading) {
  const { machine, probe } = place;
  const { calls, listen, isCalledOff } = noteCalls(home, place, wanted);
  probe?.put({ food: '' });
  probe?.put({ food: 'steak', place: 'counter' });
  function look(seconds: number): boolean {
    help(place);
    const isCalled = listen(seconds);
    if (machine.kind === 'hub' && machine.sessions.length > 0)
      probe?.put({ place: isCalledOff() ? 'counter' : 'grill' });
    return isCalled;
  }
  async function wait(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1, 1000);
      look(1);
    }
  }
  for (let turn = 0; turn < MOST_TURNS && !isDone(); turn += 1) {
    for (let presses = 0, isPressed = true; isPressed && presses < MOST_PRESSES; presses += 1) {
      isPressed = press();
      await wait(4);
    }
    if (!isDone()) await home.sleep(PATIENCE_SEC, STEP_SEC * 1000, () => look(STEP_SEC));
    await wait(3);
  }
  return isDone() ? calls : `stuck after ${calls.join()}`;
}

function findPlace({ hubs: [hub], ovens: [oven], cookers: [cooker] }: Home, model: string): Place {
  const machine = [hub, oven, cooker].find((one) => one?.make.model_number === model);
  if (!machine) throw new Error(`There is no ${model}`);
  return { machine, probe: machine.kind === 'hub' ? machine.probes[0] : undefined };
}

/** The next dish has the place for itself. */
async function clear(home: Home, { machine }: Place) {
  await home.pass(5);
  if (machine.kind !== 'hub') machine.handle({ press: 'cancel' });
  await home.pass(5);
}

async function openKitchen() {
  const home = await openHome(() => 0.5);
  await home.pass(10);
  return home;
}

/** When somebody is called to food that is done: at its temperature in °F, or after so many seconds. */
const recipeCalls: Record<string, number[] | undefined> = {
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

test('each recipe comes to its end, and calls somebody once to all that is done', async () => {
  const home = await openKitchen();
  const called: Record<string, unknown> = {};
  for (const { recipe_id: recipeId, device_used } of recipes) {
    const place = findPlace(home, device_used);
    const reader = inviteReader(home, recipeId, place.machine, place.probe);
    await reader.open();
    const isDone = () => !reader.progress()?.includes('.');
    called[recipeId] = await read(home, place, { wanted: recipeCalls[recipeId], isDone, press: reader.goOn });
    home.dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
    await clear(home, place);
  }
  expect(called).toEqual(recipeCalls);
});

/** One without a time is refused. */
const documentCalls: Record<string, number[] | string | undefined> = {
  'Crisp Salmon with Lemon Potatoes': [1500, 360],
  'Slow-Braised Beef with Root Vegetables': [14_400],
  'Barbecue Chicken from the Grill': [165],
  'Crisp Lemon Chicken Thighs': [2100],
  'Mushroom Risotto': [360],
  'Basmati Rice': 'refused',
  'Grilled Turkey Breast': [165],
};

/** Presses the button of a document's page. */
function pressPlayer({ dispatch, getState }: Home, { machine, probe }: Place): boolean {
  const state = getState();
  const timer = selectCurrentStepTimer(state);
  const type = selectButtonType(state);
  if (selectIsLoading(state)) return true;
  if (type === 'link_device') {
    dispatch(player.connectDevice({ deviceId: machine.id, modelNumber: machine.make.model_number }));
    if (probe) dispatch(player.setSelectedProbe({ address: probe.address, name: '' }));
  } else if (type === 'start_cooking') dispatch(player.sendCookCommand());
  else if (type === 'start_timer' && timer) dispatch(player.startTimer({ timerId: timer.id }));
  else if (type === 'insert_food' || type === 'off_heat') dispatch(player.confirmFood());
  else if (type === 'next' && !selectEndsTooSoon(state)) dispatch(player.advanceToNextStep());
  else return false;
  return true;
}

test('each document comes to its end, and calls somebody once to all that is done', async () => {
  const home = await openKitchen();
  const called: Record<string, unknown> = {};
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ promise: Promise.resolve({}) } as never);
  for (const recipe of [...sampleRecipes, ...dishes.map((dish) => dish.recipe)]) {
    const { name } = recipe as { name: string };
    const { device_category = 'TV12' } =
      JSON.stringify(recipe).match(/"device_category":"(?<device_category>\w+)"/)?.groups ?? {};
    const place = findPlace(
      home,
      Object.values(models).find((model) => model.startsWith(device_category)) ?? '',
    );
    show.mockClear();
    home.dispatch(player.startSession({ recipe }));
    const isRefused = () => show.mock.calls.some(([dialog]) => dialog === 'InfoDrawer');
    const isDone = () => selectButtonType(home.getState()) === 'done' || isRefused();
    const wanted = documentCalls[name];
    const calls = await read(home, place, {
      wanted: typeof wanted === 'string' ? [] : wanted,
      isDone,
      press: () => !isDone() && pressPlayer(home, place),
    });
    called[name] = isRefused() ? 'refused' : calls;
    home.dispatch(player.endSession());
    await clear(home, place);
  }
  expect(called).toEqual(documentCalls);
});
