import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { startGuidedSession } from '@/state/guidedCooking/session';
import type { Recipe } from '@/state/recipe/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { globalTimerSaga } from '../timers/globalTimerSaga';
import { storedDataSaga } from './storedData';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const COOKER = 'TP21-6-WIFI';
const GUIDED = COOKING_CATEGORY.GUIDED_COOKING;

const write = (recipe_id: string, device_used: string) =>
  ({ recipe_id, name: recipe_id, cover_photo: `${recipe_id}.jpg`, device_used, steps: [{}, {}] }) as Recipe;

/** Ann's kitchen, and the recipes that she has looked at. */
async function openKitchen() {
  const home = await openHome(() => 0.5);
  const { dispatch, getState, pass } = home;
  await pass(5);
  const guided = () => getState().GuidedCooking;
  const begin = (recipe: Recipe) => {
    const { recipe_id: recipeId, device_used = '' } = recipe;
    dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId, data: recipe } });
    dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [device_used], numberOfSteps: 2 }));
  };
  const sessionOf = (recipeId: string) =>
    guided().guidedSessions[guided().activeRecipes[recipeId]?.guidedId ?? ''];
  return { ...home, guided, begin, sessionOf };
}

test('a recipe gets its cook, then its cooker, and leaves nothing of them behind', async () => {
  const { dispatch, getState, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  register();
  expect(guided().registerDeviceState?.error).toMatchObject({ message: 'Invalid parameters found' });
  begin(write('stew', COOKER));
  begin(write('steak', 'TV12-4D-HUB'));
  // Quicker than the recipe gets its cook.
  register();
  await pass(1);

  const { guidedId = '', sessionId = '' } = sessionOf('stew') ?? {};
  expect(sessionId).toMatch(/^\d{9}$/);
  expect(sessionOf('steak')).toMatchObject({ sessionId: sessionOf('steak')?.guidedId });
  await pass(3);
  expect(cooker.isLinked).toBe(true);
  expect(sessionOf('stew')?.connectedDevices).toMatchObject({
    [cooker.id]: { deviceType: COOKER, sessionId, isLinkedToGuidedCooking: true },
  });
  const process = { guidedId, recipeName: 'stew', stepNumber: 1, gcStatus: 'Active', deviceId: cooker.id };
  expect(getState().Process.uniqueProcesses[sessionId]).toMatchObject(process);
  expect(getState().Device.uniqueDevices[cooker.id]).toMatchObject({
    guidedId,
    sessionId: Number(sessionId),
  });

  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  await pass(5);
  expect(cooker.isLinked).toBe(false);
  expect(Object.keys(guided().activeRecipes)).toEqual(['steak']);
  expect(Object.keys(guided().guidedSessions)).toEqual([sessionOf('steak')?.guidedId]);
  expect(getState().Process.uniqueProcesses).not.toHaveProperty(sessionId);
  expect(getState().Device.uniqueDevices[cooker.id]?.guidedId).toBeUndefined();
});

test('two recipes end at once; one whose cooker doesn’t answer can be ended without it', async () => {
  const { dispatch, getState, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const pots = Object.fromEntries(['stew', 'soup'].map((recipeId, index) => [recipeId, cookers[index]]));
  for (const recipeId of Object.keys(pots)) begin(write(recipeId, COOKER));
  await pass(1);
  for (const [recipeId, pot] of Object.entries(pots)) {
    dispatch(actions.registerDevice({ recipeId, deviceId: pot?.id ?? '' }));
  }
  await pass(5);
  const soupId = sessionOf('soup')?.sessionId ?? '';
  for (const [recipeId, pot] of Object.entries(pots)) {
    const session_id = Number(sessionOf(recipeId)?.sessionId);
    pot?.takeCook({ category: 3, session_id, cooking_method: 1, cooking_time: 3600 });
    pot?.pressStart();
  }
  await pass(2);

  pots.soup?.place({ isPluggedIn: false });
  for (const recipeId of Object.keys(pots)) dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(8);
  expect([pots.stew?.state, pots.stew?.isLinked]).toEqual(['standby', false]);
  await pass(20);
  expect(Object.keys(guided().activeRecipes)).toEqual(['soup']);
  expect(sessionOf('soup')?.failedDeleteAttempts).toBe(1);
  expect(Object.values(getState().GlobalError.errors).at(-1)).toMatchObject({
    buttons: [{ text: 'Try Again' }],
  });

  dispatch(actions.deleteGuidedSession({ recipeId: 'soup' }));
  await pass(1);
  expect(guided().guidedSessions).toEqual({});
  expect(toasts.getShown()?.text1).toBe('Stop the Cooking by Hand');
  expect(getState().Process.deletedProcesses).not.toContain(soupId);
});

/** A cooker that cooks for a recipe, or waits for its key. */
async function openStew(cookingSec = 3600, isPressed = true) {
  const kitchen = await openKitchen();
  const { dispatch, pass, begin, sessionOf, cookers } = kitchen;
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  begin(write('stew', COOKER));
  await pass(1);
  dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  await pass(3);
  const session_id = Number(sessionOf('stew')?.sessionId);
  cooker.takeCook({ category: 3, session_id, cooking_method: 1, cooking_time: cookingSec });
  if (isPressed) cooker.pressStart();
  await pass(2);
  const end = () => {
    dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
    return pass(10);
  };
  return { ...kitchen, cooker, end };
}

test('an oven that has taken a recipe’s cook as the phone lost its network isn’t left on without a word', async () => {
  const { dispatch, getState, pass, sessionOf, ovens, loseNetwork, ...home } = await openKitchen();
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  const recipeId = 'chocolate-chip-cookies';
  const reader = inviteReader({ ...home, dispatch, getState, pass }, recipeId, oven);
  await reader.open();
  // With the oven's yes, and before its first report.
  home.onAction((action) => {
    if (oven.cook && deviceActionCreators.requestNotify.match(action)) loseNetwork();
  });
  while (!oven.cook) await reader.act();
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(60);
  expect([sessionOf(recipeId)?.failedDeleteAttempts, !!oven.cook]).toEqual([1, true]);
});

test.each([
  ['cooks', 'refused', true],
  ['waits for its key', 'refused', false],
  ['waits for its key', 'ignored', false],
] as const)(
  'a recipe stays whose cooker %s and has %s its end, and is asked again with the next try',
  async (_, mishap, isPressed) => {
    const { cooker, end, guided, pass, getState } = await openStew(3600, isPressed);
    cooker.nextCommand = mishap;
    await end();
    await pass(20);
    expect([Object.keys(guided().activeRecipes), cooker.isLinked]).toEqual([['stew'], true]);
    expect(Object.values(getState().GlobalError.errors).at(-1)).toMatchObject({
      buttons: [{ text: 'Try Again' }],
    });
    await end();
    expect([guided().activeRecipes, cooker.state, cooker.isLinked]).toEqual([{}, 'standby', false]);
  },
);

test('a cooker out of reach hears later that its recipe is over, and takes the next one', async () => {
  const { cooker, end, guided, pass } = await openStew();
  cooker.place({ isOnWifi: false });
  await end();
  await pass(25);
  await end();
  expect([guided().activeRecipes, cooker.isLinked]).toEqual([{}, true]);
  cooker.place({ isOnWifi: true });
  cooker.handle({ press: 'cancel' });
  await pass(10);
  expect(cooker.isLinked).toBe(false);
});

test('a recipe whose cooker was unplugged when it was done ends at once, and the cooker takes the next one', async () => {
  const { cooker, end, guided, pass } = await openStew(60);
  while (cooker.state !== 'done') await pass(30);
  cooker.place({ isPluggedIn: false });
  await pass(60);
  await end();
  expect(guided().activeRecipes).toEqual({});
  cooker.place({ isPluggedIn: true });
  await pass(10);
  expect(cooker.isLinked).toBe(false);
});

test.each([
  ['after its end', 90],
  ['while nobody heard it', 30],
])('a recipe whose oven was unplugged %s, and is cold by now, ends at once', async (_, cookedSec) => {
  const { dispatch, getState, pass, begin, guided, sessionOf, ovens } = await openKitchen();
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  begin(write('pie', 'TV11'));
  await pass(1);
  dispatch(actions.registerDevice({ recipeId: 'pie', deviceId: oven.id }));
  await pass(3);
  const bake = { cooking_method: 'METHOD_TOAST', cooking_time: 60, auto_start: true };
  const settings = { type: 'GUIDED_COOKING', cooking_methods: [bake] };
  oven.take('cooking-session/start', { session_id: sessionOf('pie')?.sessionId, settings }, () => undefined);
  oven.handle({ press: 'start' });
  await pass(cookedSec);
  oven.place({ isPluggedIn: false });
  await pass(60);
  dispatch(actions.deleteGuidedSession({ recipeId: 'pie' }));
  await pass(10);
  expect([guided().activeRecipes, getState().GlobalError.errors]).toEqual([{}, {}]);
});

test('a cooker that is linked too late is let go, and one that left its recipe comes back', async () => {
  const { dispatch, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const deviceId = cooker.id;
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId }));
  begin(write('stew', COOKER));
  await pass(1);
  register();
  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  await pass(8);
  expect([cooker.isLinked, guided().registerDeviceState?.error?.code]).toEqual([false, 'request-canceled']);

  begin(write('stew', COOKER));
  await pass(1);
  register();
  await pass(3);
  const { guidedId = '' } = sessionOf('stew') ?? {};
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 1, cooking_time: 3600, gc_link: 0 });
  cooker.pressStart();
  await pass(2);
  expect([cooker.isLinked, cooker.state]).toEqual([false, expect.not.stringMatching('standby')]);
  dispatch(actions.reLinkDevice({ recipeId: 'stew', guidedId, deviceId }));
  // Chosen once more meanwhile, which the link that comes after it replaces.
  register();
  await pass(8);
  expect([cooker.isLinked, cooker.state]).toEqual([true, 'standby']);
});

test('a cooker that is chosen again at once, as it refused at first, stays with its recipe', async () => {
  const { dispatch, pass, begin, guided, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  begin(write('stew', COOKER));
  await pass(1);
  const silent = vi.spyOn(cooker, 'take').mockImplementation(() => {});
  register();
  // The phone comes back just then, and hears first what a cooker does that it lets go of.
  while (!guided().registerDeviceState?.error) {
    dispatch(wifiActionCreators.checkAllDevicesStatus());
    await pass(0.1);
  }
  silent.mockRestore();
  register();
  await pass(10);
  expect([cooker.isLinked, Object.keys(guided().activeRecipes)]).toEqual([true, ['stew']]);
});

const process = (recipeId: string, fields: object = {}) => ({ type: GUIDED, recipeId, ...fields });
const session = (recipeId: string, sessionId: string) =>
  startGuidedSession({ guidedId: recipeId, recipeId, sessionId });

test('a restart keeps every cook, and of the own recipes those that are whole', () => {
  const sessions = { soup: session('soup', '1'), stew: session('stew', 'lost') };
  const app = startTestStore({
    families: [storedDataSaga, processRootSaga, globalTimerSaga],
    state: {
      GuidedCooking: {
        migrationStatus: true,
        guidedSessions: sessions,
        activeRecipes: Object.fromEntries(
          Object.keys(sessions).map((id) => [id, { recipeId: id, guidedId: id, deviceTypes: [] }]),
        ),
      },
      Process: {
        uniqueProcesses: {
          1: process('soup', { guidedId: 'soup' }),
          brisket: { type: COOKING_CATEGORY.MANUAL },
          elsewhere: process('pie'),
          orphan: process('roast', { guidedId: 'gone' }),
        },
      },
      GlobalTimer: { timers: { soup: { a: { timerId: 'a' } }, stew: { b: { timerId: 'b' } } } },
      Device: { uniqueDevices: { pot: { device_id: 'pot', guidedId: 'stew', recipeId: 'stew' } } },
    },
  });
  app.dispatch(actions.processGuidedCookingData());
  const { GuidedCooking, Process, GlobalTimer, Device } = app.getState();
  expect(Object.keys(Process.uniqueProcesses).sort()).toEqual(['1', 'brisket', 'elsewhere']);
  expect([GuidedCooking.guidedSessions, GuidedCooking.activeRecipes].map(Object.keys)).toEqual([
    ['soup'],
    ['soup'],
  ]);
  expect(Object.keys(GlobalTimer.timers)).toEqual(['soup']);
  expect(Device.uniqueDevices.pot?.recipeId).toBeUndefined();
});
