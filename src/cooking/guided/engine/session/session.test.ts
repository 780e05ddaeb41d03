/*
 * Plays guided recipes through from start to end in a simulated home, where dispatched actions
 * reach simulated cookers and ovens while `pass` lets seconds go by. `openKitchen` builds the
 * home, and `openStew` adds a recipe whose cooker already has its cook. The tests then disturb the
 * link, the cook or the connection, and compare the store with the state of the appliance itself.
 * A session must have received its `sessionId` before a cook can be started for it, which is why
 * time passes after `begin`. The last test needs no home: it runs a few sagas on a hand-written
 * state.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import type { Recipe } from '@/state/recipe/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { globalTimerSaga } from '../timers/globalTimerSaga';
import { storedDataSaga } from './storedData';

// Vitest hoists these calls above the imports, so each factory loads its replacement with a
// dynamic import instead of using a top-level one.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const COOKER = 'TP21-6-WIFI';
const GUIDED = COOKING_CATEGORY.GUIDED_COOKING;

/**
 * The two empty steps match the `numberOfSteps` that `begin` passes. The id doubles as the name,
 * so a process can be checked for the recipe name "stew".
 */
const write = (recipe_id: string, device_used: string) =>
  ({ recipe_id, name: recipe_id, cover_photo: `${recipe_id}.jpg`, device_used, steps: [{}, {}] }) as Recipe;

/** Simulated kitchen in which recipes can be started. */
async function openKitchen() {
  const home = await startHomeSimulation(() => 0.5);
  const { dispatch, getState, pass } = home;
  await pass(5);
  // A function rather than a value, because the store replaces its state objects on each change
  // and a saved one would go stale.
  const guided = () => getState().GuidedCooking;
  const begin = (recipe: Recipe) => {
    const { recipe_id: recipeId, device_used = '' } = recipe;
    // The recipe has to be in the store before its session is used: registerDevice reads it from
    // there for the history entry, and posts none without it.
    dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId, data: recipe } });
    dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [device_used], numberOfSteps: 2 }));
  };
  // Goes from the recipe's id to its `guidedId`, and from there to the session. A recipe that has
  // ended has no session, so callers must handle undefined.
  const sessionOf = (recipeId: string) =>
    guided().guidedSessions[guided().activeRecipes[recipeId]?.guidedId ?? ''];
  return { ...home, guided, begin, sessionOf };
}

test('a recipe gets its cook and then its cooker, and its end removes all data about them', async () => {
  const { dispatch, getState, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  register();
  // No time has passed since the dispatch, so this also checks that a choice without any started
  // recipe fails at once instead of waiting for a session.
  expect(guided().registerDeviceState?.error).toMatchObject({ message: 'Invalid parameters found' });
  begin(write('stew', COOKER));
  begin(write('steak', 'TV12-4D-HUB'));
  // The user chooses the cooker before the recipe has its cook.
  register();
  await pass(1);

  const { guidedId = '', sessionId = '' } = sessionOf('stew') ?? {};
  // A cooker's cook has a numeric id, which registerDevice can convert with `Number`. The hub
  // recipe below uses its `guidedId` as the session's id instead.
  expect(sessionId).toMatch(/^\d{9}$/);
  expect(sessionOf('steak')).toMatchObject({ sessionId: sessionOf('steak')?.guidedId });
  await pass(3);
  expect(cooker.isLinked).toBe(true);
  expect(sessionOf('stew')?.connectedDevices).toMatchObject({
    [cooker.id]: { deviceType: COOKER, sessionId, isLinkedToGuidedCooking: true },
  });
  // The step number is the progress index plus 1, so a recipe that was just opened at index 0
  // shows step 1.
  const process = { guidedId, recipeName: 'stew', stepNumber: 1, gcStatus: 'Active', deviceId: cooker.id };
  expect(getState().Process.uniqueProcesses[sessionId]).toMatchObject(process);
  // The device record holds the id as a number, while the session and the key of the process hold
  // it as a string.
  expect(getState().Device.uniqueDevices[cooker.id]).toMatchObject({
    guidedId,
    sessionId: Number(sessionId),
  });

  // Only the stew ends. The steak stays open to show that the cleanup doesn't touch the data of
  // other recipes.
  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  await pass(5);
  expect(cooker.isLinked).toBe(false);
  expect(Object.keys(guided().activeRecipes)).toEqual(['steak']);
  expect(Object.keys(guided().guidedSessions)).toEqual([sessionOf('steak')?.guidedId]);
  expect(getState().Process.uniqueProcesses).not.toHaveProperty(sessionId);
  expect(getState().Device.uniqueDevices[cooker.id]?.guidedId).toBeUndefined();
});

test('two recipes can end at the same time, and one whose cooker doesn’t respond can end without it', async () => {
  const { dispatch, getState, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  // Pairs the stew with the first cooker and the soup with the second, so that each recipe can end
  // or fail independently.
  const cookersByRecipe = Object.fromEntries(
    ['stew', 'soup'].map((recipeId, index) => [recipeId, cookers[index]]),
  );
  for (const recipeId of Object.keys(cookersByRecipe)) begin(write(recipeId, COOKER));
  await pass(1);
  for (const [recipeId, cooker] of Object.entries(cookersByRecipe)) {
    dispatch(actions.registerDevice({ recipeId, deviceId: cooker?.id ?? '' }));
  }
  await pass(5);
  // Saved now, because the session is gone by the time the last check needs its id.
  const soupId = sessionOf('soup')?.sessionId ?? '';
  for (const [recipeId, pot] of Object.entries(cookersByRecipe)) {
    // The cook carries the id of the recipe's session. That is what ties it to the recipe, since
    // the test starts it on the cooker directly and not through the app.
    const session_id = Number(sessionOf(recipeId)?.sessionId);
    pot?.takeCook({ category: 3, session_id, cooking_method: 1, cooking_time: 3600 });
    pot?.pressStart();
  }
  await pass(2);

  cookersByRecipe.soup?.setConnectivity({ isPluggedIn: false });
  for (const recipeId of Object.keys(cookersByRecipe)) dispatch(actions.deleteGuidedSession({ recipeId }));
  // These 8 seconds are enough for the stew, whose cooker responds. The soup gets 20 more before
  // its attempt must have failed.
  await pass(8);
  expect([cookersByRecipe.stew?.state, cookersByRecipe.stew?.isLinked]).toEqual(['standby', false]);
  await pass(20);
  expect(Object.keys(guided().activeRecipes)).toEqual(['soup']);
  // The failed attempt is counted and the recipe stays open, so the user can choose to try again.
  expect(sessionOf('soup')?.failedDeleteAttempts).toBe(1);
  expect(Object.values(getState().GlobalError.errors).at(-1)).toMatchObject({
    buttons: [{ text: 'Try Again' }],
  });

  // The second attempt no longer waits for the cooker: the recipe must be gone after 1 second, and
  // a toast asks the user to end the cook by hand.
  dispatch(actions.deleteGuidedSession({ recipeId: 'soup' }));
  await pass(1);
  expect(guided().guidedSessions).toEqual({});
  expect(toasts.getShown()?.text1).toBe('End the Cook on the Appliance');
  // The cook was never confirmed as ended, so its process must not be listed as deleted.
  expect(getState().Process.deletedProcesses).not.toContain(soupId);
});

/**
 * Starts a recipe with a cooker that cooks for it. If `isPressed` is false, the cooker still waits for its Start
 * button.
 */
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
  // Puts the cook on the simulated cooker directly, with the id of the recipe's session, so these
  // tests don't depend on how the app starts a step.
  cooker.takeCook({ category: 3, session_id, cooking_method: 1, cooking_time: cookingSec });
  if (isPressed) cooker.pressStart();
  await pass(2);
  // Waits 10 seconds but doesn't check the result. If the cooker doesn't cooperate, the attempt
  // may still be running afterwards, and tests that expect a failure wait longer.
  const end = () => {
    dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
    return pass(10);
  };
  return { ...kitchen, cooker, end };
}

test('a recipe doesn’t end silently if its oven took a cook just as the phone went offline', async () => {
  const { dispatch, getState, pass, sessionOf, ovens, loseNetwork, ...home } = await openKitchen();
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  const recipeId = 'chocolate-chip-cookies';
  const reader = createRecipeFollower({ ...home, dispatch, getState, pass }, recipeId, oven);
  await reader.open();
  // Disconnect the phone after the oven has accepted the cook, but before its first report.
  home.onAction((action) => {
    if (oven.cook && deviceActionCreators.requestNotify.match(action)) loseNetwork();
  });
  // Works through the recipe until the oven holds a cook. The listener above must be in place
  // before this loop, or it would miss the moment to disconnect.
  while (!oven.cook) await reader.act();
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(60);
  // The app has no report of the cook, yet it must count the attempt as failed and keep the
  // recipe, because the oven still has the cook.
  expect([sessionOf(recipeId)?.failedDeleteAttempts, !!oven.cook]).toEqual([1, true]);
});

test.each([
  ['cooks', 'refused', true],
  ['waits for its Start button', 'refused', false],
  ['waits for its Start button', 'ignored', false],
] as const)(
  'if its cooker %s and has %s the command to end, a recipe stays open, and the next try sends the command again',
  async (_, response, isPressed) => {
    const { cooker, end, guided, pass, getState } = await openStew(3600, isPressed);
    // Set only once, before the first attempt. The second attempt meets a cooker that obeys again.
    cooker.nextCommand = response;
    await end();
    await pass(20);
    // A failed attempt must leave the link alone too, otherwise the recipe would stay open with a
    // cooker that no longer belongs to it.
    expect([Object.keys(guided().activeRecipes), cooker.isLinked]).toEqual([['stew'], true]);
    expect(Object.values(getState().GlobalError.errors).at(-1)).toMatchObject({
      buttons: [{ text: 'Try Again' }],
    });
    await end();
    // Standby shows that the second attempt really ended the cook. Unlike with an unreachable
    // cooker, the recipe isn't just closed without it.
    expect([guided().activeRecipes, cooker.state, cooker.isLinked]).toEqual([{}, 'standby', false]);
  },
);

test('a cooker takes the next cook if the user starts it while the last recipe is ending', async () => {
  const { cooker, dispatch, pass } = await openStew();
  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  const state = { cooking_method: 3, cooking_time: 1800 };
  const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  // Dispatched without any time in between, so the new cook starts while the recipe's end is still
  // in progress.
  dispatch(deviceActionCreators.startCook({ deviceId: cooker.id, data }));
  await pass(20);
  // The payload has a session id of its own. Finding it on the cooker after 20 seconds shows that
  // ending the recipe didn't end the new cook or keep it from starting.
  expect(cooker.cook.session_id).toBe(data.session_id);
});

test('a cooker that was offline is unlinked from its ended recipe later, and takes the next one', async () => {
  const { cooker, end, guided, pass } = await openStew();
  // Off the network, but still plugged in, so the cooker keeps its cook and its link while the app
  // can't reach it.
  cooker.setConnectivity({ isOnWifi: false });
  await end();
  await pass(25);
  // The first attempt fails for lack of a response. This second one closes the recipe without the
  // cooker, which therefore is still linked below.
  await end();
  expect([guided().activeRecipes, cooker.isLinked]).toEqual([{}, true]);
  cooker.setConnectivity({ isOnWifi: true });
  // The user ends the cook on the appliance itself. The unlinking that was left pending must then
  // go through without another action in the app.
  cooker.handle({ press: 'cancel' });
  await pass(10);
  expect(cooker.isLinked).toBe(false);
});

test('a recipe ends at once if its cooker was unplugged when done, and the cooker is unlinked later', async () => {
  const { cooker, end, guided, pass } = await openStew(60);
  while (cooker.state !== 'done') await pass(30);
  cooker.setConnectivity({ isPluggedIn: false });
  await pass(60);
  // One attempt is enough here, because the cook was already done and there is nothing left to end
  // on the cooker.
  await end();
  expect(guided().activeRecipes).toEqual({});
  cooker.setConnectivity({ isPluggedIn: true });
  await pass(10);
  expect(cooker.isLinked).toBe(false);
});

// The oven cooks for 60 seconds, so unplugging it after 90 falls behind the end of the cook, and
// after 30 in the middle of it.
test.each([
  ['after its cook', 90],
  ['during its cook', 30],
])('a recipe whose oven was unplugged %s, and has cooled down, ends at once', async (_, cookedSec) => {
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
  oven.setConnectivity({ isPluggedIn: false });
  await pass(60);
  dispatch(actions.deleteGuidedSession({ recipeId: 'pie' }));
  await pass(10);
  // The recipe must end on the first attempt and without an alert, although the oven can't answer.
  expect([guided().activeRecipes, getState().GlobalError.errors]).toEqual([{}, {}]);
});

test('a cooker that is linked too late is released, and a cooker that was taken out of its recipe can be linked again', async () => {
  const { dispatch, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const deviceId = cooker.id;
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId }));
  begin(write('stew', COOKER));
  await pass(1);
  register();
  // Ends the recipe while the link request is still pending. Once that request returns, `link`
  // finds no session, throws the cancellation checked below, and unlinks the cooker in its
  // `finally` block.
  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  await pass(8);
  expect([cooker.isLinked, guided().registerDeviceState?.error?.code]).toEqual([false, 'request-canceled']);

  begin(write('stew', COOKER));
  await pass(1);
  register();
  await pass(3);
  const { guidedId = '' } = sessionOf('stew') ?? {};
  // A cook that doesn't belong to the recipe, with `gc_link` 0, takes the cooker out of it while
  // the recipe stays open.
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 1, cooking_time: 3600, gc_link: 0 });
  cooker.pressStart();
  await pass(2);
  expect([cooker.isLinked, cooker.state]).toEqual([false, expect.not.stringMatching('standby')]);
  dispatch(actions.reLinkDevice({ recipeId: 'stew', guidedId, deviceId }));
  // Choose the cooker again while the first request to link it is pending. The second request replaces the first.
  register();
  await pass(8);
  // Standby shows that linking the cooker again has also ended the other cook.
  expect([cooker.isLinked, cooker.state]).toEqual([true, 'standby']);
});

test('a cooker that is chosen again right after a refusal stays linked to its recipe', async () => {
  const { dispatch, pass, begin, guided, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  begin(write('stew', COOKER));
  await pass(1);
  // The cooker swallows every message, so the link request gets no answer and the registration
  // fails.
  const silent = vi.spyOn(cooker, 'take').mockImplementation(() => {});
  register();
  // Simulate that the phone reconnects when the cooker refuses the link. The app then requests the cooker's state
  // before it releases the cooker.
  while (!guided().registerDeviceState?.error) {
    dispatch(wifiActionCreators.checkAllDevicesStatus());
    await pass(0.1);
  }
  silent.mockRestore();
  // The failed registration has left an unlink pending. `link` cancels it before it sends its own
  // request; otherwise the late unlink would undo the new link.
  register();
  await pass(10);
  expect([cooker.isLinked, Object.keys(guided().activeRecipes)]).toEqual([true, ['stew']]);
});

/**
 * Leaves out `guidedId` unless a test passes one, which is how the last test tells another phone's
 * recipe from an orphan.
 */
const process = (recipeId: string, fields: object = {}) => ({ type: GUIDED, recipeId, ...fields });
const session = (recipeId: string, sessionId: string) =>
  buildGuidedSession({ guidedId: recipeId, recipeId, sessionId });

test('a restart only deletes this phone’s own recipes with incomplete data', () => {
  // The soup's session id "1" matches a process below, while no process has the stew's id "lost".
  // This makes the stew the recipe with incomplete data.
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
  // The orphan names a `guidedId` without a session here, so it goes. The pie has no `guidedId`
  // and stays, as does the manual cook. Sorting makes the check independent of the key order.
  expect(Object.keys(Process.uniqueProcesses).sort()).toEqual(['1', 'brisket', 'elsewhere']);
  expect([GuidedCooking.guidedSessions, GuidedCooking.activeRecipes].map(Object.keys)).toEqual([
    ['soup'],
    ['soup'],
  ]);
  expect(Object.keys(GlobalTimer.timers)).toEqual(['soup']);
  // The pot was assigned to the stew, so deleting that recipe must free it as well, just as it
  // removes the stew's timers.
  expect(Device.uniqueDevices.pot?.recipeId).toBeUndefined();
});
