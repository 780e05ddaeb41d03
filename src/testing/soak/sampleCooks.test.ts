import { expect, test, vi } from 'vitest';
import { takeOutNulls } from '@/cloud/soundLists';
import { updateResultsSettings } from '@/cooking/presets/multiPresets';
import { getThermometerResults } from '@/cooking/presets/presetResults';
import { changeThermometerSetting } from '@/favorites/editor/favoriteEdits';
import { readCookRecord } from '@/history/records/historyData';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { type PresetTree, presetTrees } from '../../../simulator/content/presets/trees';
import { sampleCooks, sampleFavourite } from '../../../simulator/content/sampleCooks';
import { historyOf } from '../../../simulator/services/userActivity';
import { drawHooks } from '../openHook';
import { noteCalls } from './calls';
import { type Home, openHome } from './home';
import { help, type Kind, models, type Place } from './places';
import * as ways from './ways';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));
// The pages' hooks work here without their pages.
vi.mock('@/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ isFocused: () => true }) }));
vi.mock('@/navigation/useGoOn', () => ({ useGoOn() {} }));
vi.mock('@/cooking/setup/SaveFavoriteDrawer', () => ({ ScreenVariantEnum: { Favorite: 'favorite' } }));

const kinds = Object.keys(models) as Kind[];

/** When somebody is to be called: at this temperature of the food in °F, or after so many seconds. */
interface Due {
  due: number;
  byProbe: boolean;
}

interface Food extends Due {
  name: string;
  on: Kind;
}

interface Dish extends Food {
  begin: (place: Place) => unknown;
}

interface Settings {
  target_temp?: number;
  remove_temp?: number;
  cooking_time?: number;
  temp_based?: { target_temp?: number };
  cooking_methods?: { time_based?: { cooking_time?: number }; temp_based?: { remove_temp?: number } }[];
}

/** In seconds. The oven decides for itself. */
const TOAST = 150;

function readSettings({ data }: CalculatorAppTree): Settings | undefined {
  const { cook_settings, result_options } = data?.results ?? {};
  return (cook_settings ?? result_options) as Settings | undefined;
}

const readTime = ({ cooking_time, cooking_methods = [] }: Settings) =>
  cooking_time ??
  cooking_methods.reduce((sum, { time_based }) => sum + (time_based?.cooking_time ?? TOAST), 0);

/** What settings say, but not how much of it. */
function outline(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((item) => outline(item));
  if (typeof value !== 'object' || value === null) return name === 'cooking_method' ? value : typeof value;
  return Object.entries(value).map((member) => [member[0], outline(member[1], member[0])]);
}

/** Of presets that differ in their numbers alone the quickest stands for all. */
function listPresets(on: Kind, tree: PresetTree): CalculatorAppTree[] {
  const nodes = structuredClone([...tree.values()]) as unknown as CalculatorAppTree[];
  const alike = new Map<string, CalculatorAppTree>();
  for (const node of takeOutNulls(nodes, { source: 'the presets', hasNoNulls: true })) {
    const settings = readSettings(node);
    // The hub's tree has some for ovens, too.
    if (!settings || (on === 'hub' && settings.cooking_methods)) continue;
    const look = JSON.stringify(outline(settings));
    const other = alike.get(look);
    if (!other || readTime(settings) < readTime(readSettings(other) ?? {})) alike.set(look, node);
  }
  return [...alike.values()];
}

/** An oven cooks most of its presets by the clock as well as by a probe. */
function findDues(on: Kind, node: CalculatorAppTree): Due[] {
  const settings = readSettings(node) ?? {};
  const { cooking_methods: methods, temp_based, target_temp: target = temp_based?.target_temp } = settings;
  const removal = methods ? methods.at(-1)?.temp_based?.remove_temp : settings.remove_temp;
  const byProbe = { due: removal || target || 0, byProbe: true };
  const byTime = { due: readTime(settings), byProbe: false };
  if (on === 'cooker' || !target) return [byTime];
  return on === 'hub' || node.data?.temp_based_only ? [byProbe] : [byTime, byProbe];
}

const trees = { hub: presetTrees.AST, oven: presetTrees.ASO, cooker: presetTrees.ASC };
const presets = kinds.flatMap((on) =>
  listPresets(on, trees[on]).flatMap((node) =>
    findDues(on, node).map((due) => ({ ...due, name: node.path ?? '', on, node })),
  ),
);

/** Sam's, as the history brings them. Those that followed a recipe lead back to it. */
const pastCooks = sampleCooks.flatMap(({ data, type, model_number, hoursAgo }) => {
  const on = kinds.find((kind) => models[kind] === model_number);
  if (!on || typeof data === 'string') return [];
  const record = readCookRecord({ type, model_number, data: JSON.stringify(data) } as never);
  const { cooking_methods: methods, cooking_time, target_temp, cooking_state_notifications } = record.data;
  const { removeTemp = target_temp } = parseCookingStateNotifications(cooking_state_notifications);
  const seconds = methods?.reduce((sum, method) => sum + (method.cooking_time ?? 0), 0) ?? cooking_time;
  const due = Number(on === 'hub' ? removeTemp : seconds);
  return [{ due, byProbe: on === 'hub', name: `Sam’s, ${hoursAgo} hours ago`, on, record }];
});

const STEP_SEC = 10;
/** Nobody is to be called again within this time. */
const AFTERWARDS_SEC = 300;
const LONGEST_SEC = 10 * 3600;

const makeCook = (home: Home, dish: Dish, place: Place) => ({
  ...{ dish, place },
  ...noteCalls(home, place, [dish.due]),
});
type Cook = ReturnType<typeof makeCook>;

/** Somebody begins them one after the other, and puts the phone away until all food is eaten. */
async function cookTogether(home: Home, cooks: readonly Cook[]) {
  for (const { dish, place } of cooks) {
    place.probe?.put({ food: '' });
    place.probe?.put({ food: 'steak', place: dish.on === 'oven' ? 'mini oven' : 'counter' });
  }
  await home.pass(5);
  for (const { dish, place } of cooks) {
    ways.choose(place);
    await dish.begin(place);
    await home.pass(1);
    await drawHooks();
  }
  function look(seconds: number) {
    for (const { place, calls, listen } of cooks) {
      help(place);
      listen(seconds);
      if (calls.length > 0) place.probe?.put({ food: '', place: 'dock' });
    }
  }
  for (let second = 0; second < 10; second += 1) {
    await home.pass(1);
    await drawHooks();
    look(1);
  }
  for (const { dish, place } of cooks) if (dish.on === 'hub') place.probe?.put({ place: 'grill' });
  let afterwardsSec = 0;
  await home.sleep(LONGEST_SEC, STEP_SEC * 1000, () => {
    look(STEP_SEC);
    if (cooks.every(({ calls, ids }) => calls.length > 0 || ids.size === 0)) afterwardsSec += STEP_SEC;
    return afterwardsSec > AFTERWARDS_SEC;
  });
  await home.pass(10);
  for (const { place } of cooks) if (place.machine.kind !== 'hub') place.machine.handle({ press: 'cancel' });
  await home.pass(10);
}

/** Cooks them all, as many at a time as there are places, and expects their calls. Gives what the history keeps of them. */
async function serve(home: Home, dishes: readonly Dish[]) {
  const probes = home.hubs.flatMap((machine) => machine.probes.map((probe) => ({ machine, probe })));
  const places: Record<Kind, Place[]> = {
    hub: probes.slice(home.ovens.length),
    oven: home.ovens.map((machine, index) => ({ machine, probe: probes[index]?.probe })),
    cooker: home.cookers.map((machine) => ({ machine })),
  };
  const served: Cook[] = [];
  // What takes long cooks side by side.
  const timeOf = ({ byProbe, due }: Dish) => (byProbe ? 0 : due);
  let waiting = dishes.toSorted((one, other) => timeOf(other) - timeOf(one));
  while (waiting.length > 0) {
    const free = { hub: places.hub.values(), oven: places.oven.values(), cooker: places.cooker.values() };
    const cooks = waiting.flatMap((dish) => {
      const { value } = free[dish.on].next();
      return value ? makeCook(home, dish, dish.byProbe ? value : { machine: value.machine }) : [];
    });
    waiting = waiting.filter((dish) => !cooks.some((cook) => cook.dish === dish));
    await cookTogether(home, cooks);
    served.push(...cooks);
  }
  const table = (list: (cook: Cook) => readonly number[]) =>
    Object.fromEntries(
      served.map((cook) => [`${cook.dish.name}${cook.dish.byProbe ? ', by probe' : ''}`, list(cook)]),
    );
  expect(table(({ calls }) => calls)).toEqual(table(({ dish }) => [dish.due]));

  const history = historyOf(home.cloud).all();
  return served.flatMap(({ dish: { name, on, due, byProbe }, ids }) => {
    const entry = history.find(({ data }) => ids.has(String(data.session_id)));
    if (!entry) return [];
    const record = readCookRecord({ ...entry, data: JSON.stringify(entry.data) } as never);
    return [{ ...{ name, on, due, byProbe }, record }];
  });
}

/** Runs what somebody has just kept, as its card gives it. */
async function runKept(home: Home, keep: Promise<unknown>, place: Place, removeAt?: number) {
  await keep;
  await home.pass(2);
  await drawHooks();
  const [{ data, name } = { data: {}, name: '' }] = home.getState().Favorite.favoriteCalculations;
  const change = { field: 'remove_temp', notificationCategories: [] };
  const changed = removeAt ? changeThermometerSetting({ ...change, data, value: removeAt }) : data;
  await ways.runFavourite({ ...changed, name }, place);
}

test('each preset, past cook and favourite calls somebody once, at its own temperature or time', async () => {
  const home = await openHome(() => 0.5);
  await home.pass(10);

  const records = await serve(
    home,
    presets.map(({ node, ...food }) => ({ ...food, begin: (place) => ways.startPreset(node, place) })),
  );
  expect(records).toHaveLength(presets.length);
  records.push(...pastCooks);

  await serve(
    home,
    records.map(({ record, ...food }) => ({ ...food, begin: (place) => ways.makeAgain(record, place) })),
  );

  const { name, data } = sampleFavourite;
  await serve(home, [
    ...records.map(({ record, ...food }) => ({
      ...food,
      begin: (place: Place) => runKept(home, ways.likeCook(record), place),
    })),
    // An oven's presets are only kept once they are cooked.
    ...presets
      .filter(({ on }) => on !== 'oven')
      .map(({ node, ...food }) => ({
        ...food,
        name: `${food.name}, before it was cooked`,
        begin: (place: Place) => runKept(home, ways.likePreset(node, place), place),
      })),
    {
      ...{ name, on: 'cooker', due: data.cooking_time, byProbe: false },
      begin: (place) => ways.runFavourite({ ...data, name }, place),
    },
  ]);
});

test('meat that comes off the heat before it would be wrapped calls somebody, too', async () => {
  const home = await openHome(() => 0.5, { only: models.hub });
  await home.pass(10);
  const resultNode = presets.find(({ name }) => name.includes('chuck_roast'))?.node;
  if (!resultNode) throw new Error('There is no meat to wrap');
  const { cooking_state_notifications, target_temp } = getThermometerResults(resultNode).cook_settings;
  const data = JSON.stringify({ name: 'Roast', target_temp, cooking_state_notifications });
  const record = readCookRecord({ type: 2, model_number: models.hub, data } as never);

  const due = 150;
  const change = { key: 'remove_temp', value: due } as const;
  const changed = updateResultsSettings({ ...change, multiPresetResult: { resultNode } }).resultNode;
  const waysToCook: Record<string, Dish['begin']> = {
    'as a preset': (place) => ways.startPreset(changed ?? resultNode, place),
    'as a favourite': (place) => runKept(home, ways.likePreset(resultNode, place), place, due),
    again(place) {
      ways.choose(place, due);
      return ways.makeAgain(record, place);
    },
  };
  await serve(
    home,
    Object.entries(waysToCook).map(([name, begin]) => ({ name, begin, due, byProbe: true, on: 'hub' })),
  );
});
