/*
 * Runs every way of starting a cook, on a hub, an oven and a cooker, against a simulated home and
 * checks what the user gets to see. The table cookStarts feeds three tests: the done alert and the
 * history, a power cut, and a slow connection. Each test hands its row's starter to begin, which
 * sets up one appliance, runs the starter, lets time pass and requires exactly one cook in
 * progress. The test then goes on with the home, messages and passTime that begin returns.
 * Simulated time moves only when a test or helper asks for it, so the order of sleeping, passing
 * time and checking matters.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { canSendStep } from '@/cooking/documents/appliances/deviceAdapters';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { selectFlattenedSteps } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as player } from '@/state/guidedCookingV2/slice';
import { getEndRecipeOrCookAction } from '@/state/process/ending';
import { toasts } from '@/ui/design/toast/toasts';
import type { DelayRange } from '../../../simulator/control/networkDelay';
import { historyOf } from '../../../simulator/services/userActivity';
import { flushHooks } from '../runHook';
import { choose, openSentCook, repeatCook, runFavourite, startPreset } from './cookStarts';
import { dishes } from './dishes';
import { type Home, startHomeSimulation } from './homeSimulation';
import { recordMessages } from './messages';
import { type Appliance, type ApplianceKind, type CookingSpot, help, listCooks, models } from './places';
import { createRecipeFollower } from './recipeFollower';

// Vitest hoists these mocks above the imports, so they apply although they stand below them. The
// factories import their modules lazily for the same reason: a name imported at the top wouldn't
// be ready yet.
vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));
// Lets the pages' hooks run without their pages.
vi.mock('@/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ isFocused: () => true }) }));
vi.mock('@/cooking/setup/SaveFavoriteDrawer', () => ({ ScreenVariantEnum: { Favorite: 'favorite' } }));

const { PRESET, MANUAL, CALCULATOR, FAVORITE, GUIDED_COOKING } = COOKING_CATEGORY;
/** Settings of a cook for each kind of appliance, as favourites and the history store them. */
const target = { targetTemp: 125, removeTemp: 125, restTime: 0, hasFlipNotification: false };
const { cooking_state_notifications } = createAlertRules(target, undefined);
const method = { method_id: 'one', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
/**
 * The hub's entry carries the same alert rules under two keys. The satisfies clause makes a
 * missing kind a type error, yet keeps the exact type of each entry, which the starters below rely
 * on.
 */
const food = {
  hub: {
    name: 'Steak',
    target_temp: 125,
    cooking_state_notifications,
    notifications: cooking_state_notifications,
  },
  oven: { name: 'Gratin', cooking_methods: [{ ...method, cooking_time: 1500 }] },
  cooker: {
    name: 'Beans',
    cooking_method: COOKING_METHOD.PRESSURE,
    cooking_time: 1500,
    keep_warm: 1,
    pres_release: 2,
  },
} satisfies Record<ApplianceKind, object>;

/**
 * On a hub the spot is always the first probe, the same one that begin puts into the steak. Other
 * kinds have no probe.
 */
const getPlace = (appliance: Appliance): CookingSpot => ({
  appliance,
  probe: appliance.kind === 'hub' ? appliance.probes[0] : undefined,
});

/**
 * The result is unknown because begin awaits whatever comes back, so a starter may be synchronous
 * or return a promise.
 */
type StartCook = (home: Home, appliance: Appliance, kind: ApplianceKind) => unknown;

/** Starts a cook like the pages for manual cooks and presets. */
const startDish =
  (name: string): StartCook =>
  ({ hubs: [hub], dispatch, getState }, { id: deviceId }) => {
    const dish = dishes.find((known) => known.name === name);
    const data = dish?.order(hub?.probes[0] as never, notificationCategoriesSelector(getState())) ?? {};
    // Not awaited, because begin lets further time pass only after the starter has returned.
    void dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  };

const presetOfOven: StartCook = ({ dispatch }, { id: deviceId }) => {
  const data = { ...food.oven, type: 'PRESET', path: 'root|gratin|results' };
  void dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
};

const quickSet: StartCook = ({ dispatch }, { id: deviceId, hardware: { model_number: modelNumber } }) => {
  const data = getSmartCookerCookPayload({ device: { state: food.cooker }, isSessionUUIDSupported: true });
  const { command: checkCommand, category: type } = data;
  // The command of the payload doubles as the request id, and openSentCook gets the same value as
  // checkCommand. Both must stay equal for the sent cook to be matched with its request.
  dispatch(deviceActionCreators.startCook({ deviceId, requestId: checkCommand, data }));
  return openSentCook(deviceId, {
    checkCommand,
    historyPayload: { type, modelNumber, data: { state: data } },
  });
};

const startCookerPreset: StartCook = (_, appliance) => {
  const node = { node_id: 'beans', name: 'Beans', data: { results: { result_options: food.cooker } } };
  return startPreset(node, getPlace(appliance));
};

const startFavourite: StartCook = (_, appliance, kind) =>
  runFavourite({ ...food[kind], category: MANUAL }, getPlace(appliance));

const repeatPastCook: StartCook = (_, appliance, kind) =>
  repeatCook({ type: MANUAL, model_number: models[kind], data: food[kind] as never }, getPlace(appliance));

/**
 * Needs a session in the store already, which is why begin first runs quickSet for this starter.
 * It takes the first session listed.
 */
const startOver: StartCook = ({ dispatch, getState }, { id: deviceId }) => {
  const [sessionId = ''] = Object.keys(getState().Process.uniqueProcesses);
  dispatch(deviceActionCreators.startCookOver({ deviceId, sessionId }));
};

const isSlow = ({ cloud }: Home) => cloud.networkDelay.range.toMs > 0;

/**
 * The short pass after the sleep puts the next action 0.3 seconds after waking, while the app may
 * still be catching up.
 */
const wakePhone = async ({ sleep, pass }: Home) => {
  await sleep(60);
  await pass(0.3);
};

/** Follows a recipe. The phone wakes up right before each press. */
const followRecipe =
  (recipeId: string): StartCook =>
  async (home, appliance) => {
    const reader = createRecipeFollower(
      home,
      recipeId,
      appliance as Parameters<typeof createRecipeFollower>[2],
    );
    await reader.open();
    // Stops as soon as the appliance's first cook is in the cooking stage. With no cook yet the
    // stage is undefined, so pressing goes on. After 30 presses the loop ends without an error,
    // and the check at the end of begin fails instead.
    for (let turn = 0; turn < 30 && listCooks(appliance)[0]?.stage !== 'cooking'; turn += 1) {
      if (!isSlow(home)) await wakePhone(home);
      reader.pressPageButton();
      await home.pass(10);
      help({ appliance });
    }
  };

const followDocument =
  (index: number): StartCook =>
  ({ dispatch, getState }, appliance, kind) => {
    const address = getPlace(appliance).probe?.address;
    // The session comes first, then the device and the probe, then the step, and the send command
    // last, since it takes no arguments and works from what was set before.
    dispatch(player.startSession({ recipe: sampleRecipes[index] ?? {} }));
    dispatch(player.connectDevice({ deviceId: appliance.id, modelNumber: models[kind] }));
    if (address) dispatch(player.setSelectedProbe({ address, name: '' }));
    // Turns an array index into a step number that counts from 1: if the first step that can be
    // sent is at index 2, this gives 3. If none can be sent, findIndex gives -1 and the result is
    // 0.
    const stepNumber = selectFlattenedSteps(getState()).findIndex(canSendStep) + 1;
    dispatch(player.goToStep({ stepNumber }));
    dispatch(player.sendCookCommand());
  };

/** Starts a cook right after the phone has woken up, or on a slow connection. */
async function begin(kind: ApplianceKind, startCook: StartCook, pace?: DelayRange) {
  const home = await startHomeSimulation(() => 0.5, { only: models[kind] });
  const [appliance] = [...home.hubs, ...home.ovens, ...home.cookers];
  if (!appliance) throw new Error('The kitchen is empty');
  choose({ appliance });
  const place = getPlace(appliance);
  const { messages, watch } = recordMessages(home);
  // Goes second by second so that hooks are flushed, help is given and messages are watched after
  // each one. Nothing else here calls watch, so tests that sleep must call this afterwards to pick
  // up messages.
  async function passTime(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1);
      await flushHooks();
      help(place);
      watch();
    }
  }
  await home.pass(10);
  if (appliance.kind === 'hub') appliance.probes[0]?.move({ food: 'steak', place: 'grill' });
  // Compares the function itself, which works because the table holds startOver directly and not a
  // function made by a factory like startDish.
  if (startCook === startOver) {
    await quickSet(home, appliance, kind);
    await passTime(300);
  }
  // Set only now, so that the setup above, including the earlier cook for startOver, runs at the
  // usual speed.
  if (pace) home.cloud.networkDelay.range = pace;
  else await wakePhone(home);
  await startCook(home, appliance, kind);
  // A slow connection gets 60 seconds instead of 20, as every exchange takes longer.
  await passTime(pace ? 60 : 20);
  // An array in toMatchObject must also match in length, so a second cook or none at all fails
  // here.
  expect(listCooks(appliance)).toMatchObject([{ stage: 'cooking' }]);
  return { home, appliance, messages, passTime };
}

const OFF = 'Remove from heat';
const DONE = 'Your food is done.';
const WARM = 'Your food is done, and kept warm.';

/**
 * The first two columns fill the test names. The last lists the expected history entries in order,
 * and an empty list means that none may appear, as for documents. Favourites are stored alike for
 * all kinds, yet the oven's shows up as MANUAL and the others' as FAVORITE.
 */
const cookStarts: [
  description: string,
  ApplianceKind,
  StartCook,
  alertText: string,
  messageCode: string,
  history: number[],
][] = [
  ['by hand', 'hub', startDish('Burger'), OFF, 'cook_unclear', [MANUAL]],
  ['by preset', 'hub', startDish('Ribeye Steak'), OFF, 'cook_unclear', [CALCULATOR]],
  ['as a favourite', 'hub', startFavourite, OFF, 'cook_unclear', [FAVORITE]],
  ['again', 'hub', repeatPastCook, OFF, 'cook_unclear', [MANUAL]],
  [
    'by recipe',
    'hub',
    followRecipe('ribeye-steak'),
    'Take the steaks off the fire',
    'step_unclear',
    [GUIDED_COOKING],
  ],
  ['by document', 'hub', followDocument(2), OFF, 'cook_unclear', []],
  ['by hand', 'oven', startDish('Potato gratin'), DONE, 'cook_unclear', [MANUAL]],
  ['by preset', 'oven', presetOfOven, DONE, 'cook_unclear', [PRESET]],
  ['as a favourite', 'oven', startFavourite, DONE, 'cook_unclear', [MANUAL]],
  ['again', 'oven', repeatPastCook, DONE, 'cook_unclear', [MANUAL]],
  [
    'by recipe',
    'oven',
    followRecipe('rosemary-potatoes'),
    'Shake your food',
    'step_unclear',
    [GUIDED_COOKING],
  ],
  ['by document', 'oven', followDocument(0), DONE, 'cook_unclear', []],
  ['by Quick Set', 'cooker', quickSet, WARM, 'cook_interrupted', [MANUAL]],
  ['by preset', 'cooker', startCookerPreset, WARM, 'cook_interrupted', [CALCULATOR]],
  ['as a favourite', 'cooker', startFavourite, WARM, 'cook_interrupted', [FAVORITE]],
  ['again', 'cooker', repeatPastCook, WARM, 'cook_interrupted', [MANUAL]],
  ['by Start Over', 'cooker', startOver, WARM, 'cook_interrupted', [MANUAL]],
  ['by recipe', 'cooker', followRecipe('chicken-stock'), DONE, 'power_lost', [GUIDED_COOKING]],
  ['by document', 'cooker', followDocument(1), DONE, 'cook_interrupted', []],
];

test.each(cookStarts)(
  'food cooked %s on the %s alerts the user and is in the history',
  async (...cookStart) => {
    const [, kind, startCook, alertText, , history] = cookStart;
    const { home, appliance, passTime } = await begin(kind, startCook);
    const isAlerted = () => home.phoneAlerts.some(({ body }) => body === alertText);
    // Help is given in the callback because passTime, which otherwise does it, isn't running
    // during the sleep.
    await home.sleep(4 * 3600, 2000, () => {
      help({ appliance });
      return isAlerted();
    });
    expect(isAlerted()).toBe(true);
    await passTime(10);
    expect(historyOf(home.cloud).all()).toMatchObject(history.map((type) => ({ type })));
  },
);

test.each(cookStarts)('a power cut is reported for food cooked %s on the %s', async (...cookStart) => {
  const [, kind, startCook, , messageCode] = cookStart;
  const { home, appliance, messages, passTime } = await begin(kind, startCook);
  await home.sleep(600, 2000, () => help({ appliance }));
  appliance.cutPower(5);
  await home.sleep(300, 2000);
  // Watches for another minute, as sleeping alone doesn't collect messages. The check below allows
  // other messages beside the expected one.
  await passTime(60);
  expect(messages.map(({ content }) => content)).toContain(messageCode);
});

test.each(cookStarts)(
  'no failure is reported for food cooked %s on the %s over a slow connection',
  async (...cookStart) => {
    const [, kind, startCook] = cookStart;
    // Spies before begin, so that toasts shown while the cook is starting count too.
    const showToast = vi.spyOn(toasts, 'show');
    // Equal bounds make the delay a fixed 6 seconds.
    const { home, appliance, messages, passTime } = await begin(kind, startCook, {
      fromMs: 6000,
      toMs: 6000,
    });
    const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
    home.dispatch(getEndRecipeOrCookAction(home.getState(), { deviceId: appliance.id, sessionId }));
    // Thirty seconds are five times the delay, which leaves room for the end command and the
    // answers to it.
    await passTime(30);
    // Compares all three in one go, so a failure shows them together: the cook must be gone, with
    // no message and no toast since the start.
    expect([listCooks(appliance), messages, showToast.mock.calls]).toEqual([[], [], []]);
  },
);
