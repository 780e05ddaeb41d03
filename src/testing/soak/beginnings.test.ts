import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { canSendStep } from '@/cooking/documents/appliances/deviceAdapters';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { selectFlattenedSteps } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as player } from '@/state/guidedCookingV2/slice';
import { endRecipeOrCook } from '@/state/process/ending';
import { toasts } from '@/ui/design/toast/toasts';
import type { Pace } from '../../../simulator/control/slowLine';
import { historyOf } from '../../../simulator/services/userActivity';
import { drawHooks } from '../openHook';
import { dishes } from './dishes';
import { type Home, openHome } from './home';
import { keepMessages } from './messages';
import { help, type Kind, listCooks, type Machine, models, type Place } from './places';
import { inviteReader } from './reader';
import { choose, followPot, makeAgain, runFavourite, startPreset } from './ways';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));
// The pages' hooks work here without their pages.
vi.mock('@/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ isFocused: () => true }) }));
vi.mock('@/cooking/setup/SaveFavoriteDrawer', () => ({ ScreenVariantEnum: { Favorite: 'favorite' } }));

const { PRESET, MANUAL, CALCULATOR, FAVORITE, GUIDED_COOKING } = COOKING_CATEGORY;
/** What favourites and the history keep of a cook. */
const target = { targetTemp: 125, removeTemp: 125, restTime: 0, hasFlipNotification: false };
const { cooking_state_notifications } = makeRules(target, undefined);
const method = { method_id: 'one', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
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
} satisfies Record<Kind, object>;

const placeOf = (machine: Machine): Place => ({
  machine,
  probe: machine.kind === 'hub' ? machine.probes[0] : undefined,
});

type Press = (home: Home, machine: Machine, kind: Kind) => unknown;

/** As the pages for cooks by hand and by preset. */
const order =
  (name: string): Press =>
  ({ hubs: [hub], dispatch, getState }, { id: deviceId }) => {
    const dish = dishes.find((known) => known.name === name);
    const data = dish?.order(hub?.probes[0] as never, notificationCategoriesSelector(getState())) ?? {};
    void dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  };

const presetOfOven: Press = ({ dispatch }, { id: deviceId }) => {
  const data = { ...food.oven, type: 'PRESET', path: 'root|gratin|results' };
  void dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
};

const quickSet: Press = ({ dispatch }, { id: deviceId, make: { model_number: modelNumber } }) => {
  const data = getSmartCookerCookPayload({ device: { state: food.cooker }, isSessionUUIDSupported: true });
  const { command: checkCommand, category: type } = data;
  dispatch(deviceActionCreators.startCook({ deviceId, requestId: checkCommand, data }));
  return followPot(deviceId, { checkCommand, historyPayload: { type, modelNumber, data: { state: data } } });
};

const presetOfPot: Press = (_, machine) => {
  const node = { node_id: 'beans', name: 'Beans', data: { results: { result_options: food.cooker } } };
  return startPreset(node, placeOf(machine));
};

const favourite: Press = (_, machine, kind) =>
  runFavourite({ ...food[kind], category: MANUAL }, placeOf(machine));

const again: Press = (_, machine, kind) =>
  makeAgain({ type: MANUAL, model_number: models[kind], data: food[kind] as never }, placeOf(machine));

const startOver: Press = ({ dispatch, getState }, { id: deviceId }) => {
  const [sessionId = ''] = Object.keys(getState().Process.uniqueProcesses);
  dispatch(deviceActionCreators.startCookOver({ deviceId, sessionId }));
};

const isSlow = ({ cloud }: Home) => cloud.line.pace.toMs > 0;

const takeUp = async ({ sleep, pass }: Home) => {
  await sleep(60);
  await pass(0.3);
};

/** Each press of the recipe comes as early. */
const read =
  (recipeId: string): Press =>
  async (home, machine) => {
    const reader = inviteReader(home, recipeId, machine as Parameters<typeof inviteReader>[2]);
    await reader.open();
    for (let turn = 0; turn < 30 && listCooks(machine)[0]?.stage !== 'cooking'; turn += 1) {
      if (!isSlow(home)) await takeUp(home);
      reader.goOn();
      await home.pass(10);
      help({ machine });
    }
  };

const play =
  (index: number): Press =>
  ({ dispatch, getState }, machine, kind) => {
    const address = placeOf(machine).probe?.address;
    dispatch(player.startSession({ recipe: sampleRecipes[index] ?? {} }));
    dispatch(player.connectDevice({ deviceId: machine.id, modelNumber: models[kind] }));
    if (address) dispatch(player.setSelectedProbe({ address, name: '' }));
    const stepNumber = selectFlattenedSteps(getState()).findIndex(canSendStep) + 1;
    dispatch(player.goToStep({ stepNumber }));
    dispatch(player.sendCookCommand());
  };

/** Somebody takes up a phone that has slept, and presses at once; or one that has a slow line. */
async function begin(kind: Kind, press: Press, pace?: Pace) {
  const home = await openHome(() => 0.5, { only: models[kind] });
  const [machine] = [...home.hubs, ...home.ovens, ...home.cookers];
  if (!machine) throw new Error('The kitchen is empty');
  choose({ machine });
  const place = placeOf(machine);
  const { messages, watch } = keepMessages(home);
  async function look(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1);
      await drawHooks();
      help(place);
      watch();
    }
  }
  await home.pass(10);
  if (machine.kind === 'hub') machine.probes[0]?.put({ food: 'steak', place: 'grill' });
  if (press === startOver) {
    await quickSet(home, machine, kind);
    await look(300);
  }
  if (pace) home.cloud.line.pace = pace;
  else await takeUp(home);
  await press(home, machine, kind);
  await look(pace ? 60 : 20);
  expect(listCooks(machine)).toMatchObject([{ stage: 'cooking' }]);
  return { home, machine, messages, look };
}

const OFF = 'Remove from heat';
const DONE = 'Your food is done.';
const WARM = 'Your food is done, and kept warm.';

const ways: [way: string, Kind, Press, call: string, news: string, history: number[]][] = [
  ['by hand', 'hub', order('Burger'), OFF, 'cook_unclear', [MANUAL]],
  ['by preset', 'hub', order('Ribeye Steak'), OFF, 'cook_unclear', [CALCULATOR]],
  ['as a favourite', 'hub', favourite, OFF, 'cook_unclear', [FAVORITE]],
  ['again', 'hub', again, OFF, 'cook_unclear', [MANUAL]],
  [
    'by recipe',
    'hub',
    read('ribeye-steak'),
    'Take the steaks off the fire',
    'step_unclear',
    [GUIDED_COOKING],
  ],
  ['by document', 'hub', play(2), OFF, 'cook_unclear', []],
  ['by hand', 'oven', order('Potato gratin'), DONE, 'cook_unclear', [MANUAL]],
  ['by preset', 'oven', presetOfOven, DONE, 'cook_unclear', [PRESET]],
  ['as a favourite', 'oven', favourite, DONE, 'cook_unclear', [MANUAL]],
  ['again', 'oven', again, DONE, 'cook_unclear', [MANUAL]],
  ['by recipe', 'oven', read('rosemary-potatoes'), 'shake your food', 'step_unclear', [GUIDED_COOKING]],
  ['by document', 'oven', play(0), DONE, 'cook_unclear', []],
  ['by Quick Set', 'cooker', quickSet, WARM, 'cook_interrupted', [MANUAL]],
  ['by preset', 'cooker', presetOfPot, WARM, 'cook_interrupted', [CALCULATOR]],
  ['as a favourite', 'cooker', favourite, WARM, 'cook_interrupted', [FAVORITE]],
  ['again', 'cooker', again, WARM, 'cook_interrupted', [MANUAL]],
  ['by Start Over', 'cooker', startOver, WARM, 'cook_interrupted', [MANUAL]],
  ['by recipe', 'cooker', read('chicken-stock'), DONE, 'power_lost', [GUIDED_COOKING]],
  ['by document', 'cooker', play(1), DONE, 'cook_interrupted', []],
];

test.each(ways)('food cooked %s on the %s is called, and in the history', async (...way) => {
  const [, kind, press, call, , history] = way;
  const { home, machine, look } = await begin(kind, press);
  const isCalled = () => home.rings.some(({ body }) => body === call);
  await home.sleep(4 * 3600, 2000, () => {
    help({ machine });
    return isCalled();
  });
  expect(isCalled()).toBe(true);
  await look(10);
  expect(historyOf(home.cloud).all()).toMatchObject(history.map((type) => ({ type })));
});

test.each(ways)('who cooks %s on the %s hears of a power cut', async (...way) => {
  const [, kind, press, , news] = way;
  const { home, machine, messages, look } = await begin(kind, press);
  await home.sleep(600, 2000, () => help({ machine }));
  machine.cutPower(5);
  await home.sleep(300, 2000);
  await look(60);
  expect(messages.map(({ what }) => what)).toContain(news);
});

test.each(ways)(
  'who begins and ends a cook %s on the %s over a slow line hears of no failure',
  async (...way) => {
    const [, kind, press] = way;
    const tell = vi.spyOn(toasts, 'show');
    const { home, machine, messages, look } = await begin(kind, press, { fromMs: 6000, toMs: 6000 });
    const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
    home.dispatch(endRecipeOrCook(home.getState(), { deviceId: machine.id, sessionId }));
    await look(30);
    expect([listCooks(machine), messages, tell.mock.calls]).toEqual([[], [], []]);
  },
);
