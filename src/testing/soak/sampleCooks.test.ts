/*
 * Cooks presets, past cooks and favourites in a simulated home and compares the values at which
 * alerts came with the ones that the dishes' settings predict. The lists of dishes with their due
 * values are built while the module loads. `serve` splits dishes into batches that fit the free
 * places, `cookTogether` runs one batch, and the recorder in each `Cook` collects its alerts
 * meanwhile. In the first test, the history records that `serve` returns feed the later rounds, so
 * the presets must be cooked first. The second test sends one roast down the same path with a
 * changed removal temperature.
 */
import { expect, test, vi } from 'vitest';
import { removeNulls } from '@/cloud/removeNulls';
import { updateResultsSettings } from '@/cooking/presets/multiPresets';
import { getThermometerResults } from '@/cooking/presets/presetResults';
import { changeThermometerSetting } from '@/favorites/editor/favoriteEdits';
import { readCookRecord } from '@/history/records/historyData';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { type PresetTree, presetTrees } from '../../../simulator/content/presets/trees';
import { sampleCooks, sampleFavourite } from '../../../simulator/content/sampleCooks';
import { historyOf } from '../../../simulator/services/userActivity';
import { flushHooks } from '../runHook';
import * as ways from './cookStarts';
import { recordFoodAlerts } from './foodAlerts';
import { type Home, startHomeSimulation } from './homeSimulation';
import { type ApplianceKind, type CookingSpot, help, models } from './places';

// Vitest moves these calls above the imports, so the app's modules get the replacements from their
// first load. The factories import their helpers inside the function because the static imports
// haven't run by then.
vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));
// Lets the pages' hooks run without their pages.
vi.mock('@/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ isFocused: () => true }) }));
vi.mock('@/navigation/useContinueWhenFocused', () => ({ useContinueWhenFocused() {} }));
vi.mock('@/cooking/setup/SaveFavoriteDrawer', () => ({ ScreenVariantEnum: { Favorite: 'favorite' } }));

/**
 * `Object.keys` returns plain strings. The cast holds as long as the keys of `models` are the
 * appliance kinds.
 */
const kinds = Object.keys(models) as ApplianceKind[];

/** When an alert must come: at this temperature of the food in °F, or after this many seconds. */
interface ExpectedAlert {
  due: number;
  byProbe: boolean;
}

interface Food extends ExpectedAlert {
  name: string;
  on: ApplianceKind;
}

interface Dish extends Food {
  /**
   * May return a promise, which `cookTogether` awaits before it starts the next dish.
   */
  begin: (place: CookingSpot) => unknown;
}

interface Settings {
  target_temp?: number;
  remove_temp?: number;
  cooking_time?: number;
  temp_based?: { target_temp?: number };
  cooking_methods?: { time_based?: { cooking_time?: number }; temp_based?: { remove_temp?: number } }[];
}

/** Cooking time of toast in seconds. The oven decides it itself. */
const TOAST = 150;

/**
 * Prefers `cook_settings` to `result_options`. A node with neither gives undefined, and
 * `listPresets` skips it.
 */
function readSettings({ data }: CalculatorAppTree): Settings | undefined {
  const { cook_settings, result_options } = data?.results ?? {};
  return (cook_settings ?? result_options) as Settings | undefined;
}

/**
 * A total time wins over the times of the methods. A method without a time counts as toast: 600
 * seconds plus such a method gives 600 + 150 = 750. Settings with neither a time nor methods give
 * 0.
 */
const readTime = ({ cooking_time, cooking_methods = [] }: Settings) =>
  cooking_time ??
  cooking_methods.reduce((sum, { time_based }) => sum + (time_based?.cooking_time ?? TOAST), 0);

/** Returns the structure of some settings without their numbers. */
function outline(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((item) => outline(item));
  // Keeps the value of `cooking_method`, so that presets with different methods stay apart, while
  // a `cooking_time` of 600 or 900 becomes 'number' either way. Null is checked because its
  // `typeof` is 'object'.
  if (typeof value !== 'object' || value === null) return name === 'cooking_method' ? value : typeof value;
  return Object.entries(value).map((member) => [member[0], outline(member[1], member[0])]);
}

/** Returns the presets to test. If several differ only in their numbers, the fastest is enough. */
function listPresets(on: ApplianceKind, tree: PresetTree): CalculatorAppTree[] {
  const nodes = structuredClone([...tree.values()]) as unknown as CalculatorAppTree[];
  const alike = new Map<string, CalculatorAppTree>();
  for (const node of removeNulls(nodes, { source: 'the presets', removesNullMembers: true })) {
    const settings = readSettings(node);
    // Skip the presets for ovens that the hub's tree also contains.
    if (!settings || (on === 'hub' && settings.cooking_methods)) continue;
    const settingsKey = JSON.stringify(outline(settings));
    const other = alike.get(settingsKey);
    // On a tie the first preset stays. Settings without a time tie too, as they count as 0.
    // Replacing a value in a `Map` keeps its position, so the order of the result doesn't depend
    // on which preset is fastest.
    if (!other || readTime(settings) < readTime(readSettings(other) ?? {})) alike.set(settingsKey, node);
  }
  return [...alike.values()];
}

/**
 * Returns when the alerts of a preset must come. Most presets for ovens can end by time or by the probe's temperature.
 */
function listExpectedAlerts(on: ApplianceKind, node: CalculatorAppTree): ExpectedAlert[] {
  const settings = readSettings(node) ?? {};
  const { cooking_methods: methods, temp_based, target_temp: target = temp_based?.target_temp } = settings;
  // With several methods, the removal temperature of the last one counts, because the food stays
  // in until that one ends.
  const removal = methods ? methods.at(-1)?.temp_based?.remove_temp : settings.remove_temp;
  // Removal goes before the target: with a removal at 195 and a target of 203, the alert is due at
  // 195. `||` also passes over a 0.
  const byProbe = { due: removal || target || 0, byProbe: true };
  const byTime = { due: readTime(settings), byProbe: false };
  // A cooker ends by time even if it has a target. Without a target, no ending by probe is
  // expected.
  if (on === 'cooker' || !target) return [byTime];
  // An oven preset with both endings gives two expected alerts, and so becomes two dishes that
  // share one node.
  return on === 'hub' || node.data?.temp_based_only ? [byProbe] : [byTime, byProbe];
}

const trees = { hub: presetTrees.AST, oven: presetTrees.ASO, cooker: presetTrees.ASC };
const presets = kinds.flatMap((on) =>
  listPresets(on, trees[on]).flatMap((node) =>
    listExpectedAlerts(on, node).map((alert) => ({ ...alert, name: node.path ?? '', on, node })),
  ),
);

/**
 * The sample user's past cooks, as the history returns them. Cooks of recipes (their `data` is a text) are left out:
 * for these, "Make It Again" only opens the recipe.
 */
const pastCooks = sampleCooks.flatMap(({ data, type, model_number, hoursAgo }) => {
  // Cooks on a model that isn't in `models` are dropped too.
  const on = kinds.find((kind) => models[kind] === model_number);
  if (!on || typeof data === 'string') return [];
  const record = readCookRecord({ type, model_number, data: JSON.stringify(data) } as never);
  const { cooking_methods: methods, cooking_time, target_temp, cooking_state_notifications } = record.data;
  const { removeTemp = target_temp } = parseCookingStateNotifications(cooking_state_notifications);
  // Unlike in `readTime`, a method without a time adds 0 here. `cooking_time` is used only if
  // there is no list of methods.
  const seconds = methods?.reduce((sum, method) => sum + (method.cooking_time ?? 0), 0) ?? cooking_time;
  const due = Number(on === 'hub' ? removeTemp : seconds);
  return [{ due, byProbe: on === 'hub', name: `Sam’s, ${hoursAgo} hours ago`, on, record }];
});

/**
 * Serves both as the length of a step and as the seconds reported to `watchCooks`. The two must
 * agree.
 */
const STEP_SEC = 10;
/** Time after an alert in which no second one may come. */
const AFTERWARDS_SEC = 300;
const LONGEST_SEC = 10 * 3600;

/**
 * The recorder expects one value, the dish's own. `cookTogether` reads its `alertValues` and `ids`
 * while the batch runs, and `serve` reads them afterwards.
 */
const makeCook = (home: Home, dish: Dish, place: CookingSpot) => ({
  ...{ dish, place },
  ...recordFoodAlerts(home, place, [dish.due]),
});
type Cook = ReturnType<typeof makeCook>;

/** Starts all cooks, one after the other. Then the phone sleeps until all food is done and taken out. */
async function cookTogether(home: Home, cooks: readonly Cook[]) {
  for (const { dish, place } of cooks) {
    // Empties the probe before it gets a new steak, so that each dish starts with its own food. An
    // oven's probe goes into the oven at once, a hub's waits on the counter.
    place.probe?.move({ food: '' });
    place.probe?.move({ food: 'steak', place: dish.on === 'oven' ? 'mini oven' : 'counter' });
  }
  await home.pass(5);
  for (const { dish, place } of cooks) {
    // Choosing a place and starting its dish stay in one turn of the loop. If all places were
    // chosen first, the last choice would stand when the first dish starts.
    ways.choose(place);
    await dish.begin(place);
    await home.pass(1);
    await flushHooks();
  }
  function watchCooks(seconds: number) {
    for (const { place, alertValues, recordNewAlerts } of cooks) {
      help(place);
      recordNewAlerts(seconds);
      // Takes the food out at the first alert. An alert that still comes after that adds a second
      // value, which fails the comparison in `serve`.
      if (alertValues.length > 0) place.probe?.move({ food: '', place: 'dock' });
    }
  }
  for (let second = 0; second < 10; second += 1) {
    await home.pass(1);
    await flushHooks();
    watchCooks(1);
  }
  // The hubs' food goes on the heat only now, so that it doesn't warm up while other cooks are
  // still being started.
  for (const { dish, place } of cooks) if (dish.on === 'hub') place.probe?.move({ place: 'grill' });
  let afterwardsSec = 0;
  await home.sleep(LONGEST_SEC, STEP_SEC * 1000, () => {
    watchCooks(STEP_SEC);
    // Counts the quiet time once no cook is waited for. In steps of 10 seconds and with the strict
    // comparison below, the sleep ends at 310 seconds. A cook without `ids` doesn't hold this up;
    // its empty list of alerts fails the check in `serve` instead.
    if (cooks.every(({ alertValues, ids }) => alertValues.length > 0 || ids.size === 0))
      afterwardsSec += STEP_SEC;
    return afterwardsSec > AFTERWARDS_SEC;
  });
  await home.pass(10);
  for (const { place } of cooks)
    if (place.appliance.kind !== 'hub') place.appliance.handle({ press: 'cancel' });
  await home.pass(10);
}

/**
 * Cooks all dishes, as many at a time as there are places, and checks their alerts. Returns what the history has stored
 * about them.
 */
async function serve(home: Home, dishes: readonly Dish[]) {
  const probes = home.hubs.flatMap((appliance) => appliance.probes.map((probe) => ({ appliance, probe })));
  // Keeps one probe back for each oven, so that no probe belongs to two places. With two ovens and
  // eight probes, the ovens get the first two and the hub has six places.
  const places: Record<ApplianceKind, CookingSpot[]> = {
    hub: probes.slice(home.ovens.length),
    oven: home.ovens.map((appliance, index) => ({ appliance, probe: probes[index]?.probe })),
    cooker: home.cookers.map((appliance) => ({ appliance })),
  };
  const served: Cook[] = [];
  // Sort by time, so that long cooks run at the same time.
  const timeOf = ({ byProbe, due }: Dish) => (byProbe ? 0 : due);
  // Dishes by probe count as 0 and come last, in their given order, because their duration isn't
  // known beforehand.
  let waiting = dishes.toSorted((one, other) => timeOf(other) - timeOf(one));
  // Needs at least one place for every kind of appliance in `dishes`, since a dish leaves the list
  // only when it gets a place.
  while (waiting.length > 0) {
    const freePlaces = {
      hub: places.hub.values(),
      oven: places.oven.values(),
      cooker: places.cooker.values(),
    };
    // Takes the next free place of the dish's kind. Once a kind has run out, `value` is undefined
    // and the dish waits for the next round, while later dishes of other kinds can still join this
    // one.
    const cooks = waiting.flatMap((dish) => {
      const { value } = freePlaces[dish.on].next();
      return value ? makeCook(home, dish, dish.byProbe ? value : { appliance: value.appliance }) : [];
    });
    waiting = waiting.filter((dish) => !cooks.some((cook) => cook.dish === dish));
    await cookTogether(home, cooks);
    served.push(...cooks);
  }
  // Names are the keys, so they must be unique among the dishes. The suffix separates the two
  // endings of one oven preset.
  const table = (list: (cook: Cook) => readonly number[]) =>
    Object.fromEntries(
      served.map((cook) => [`${cook.dish.name}${cook.dish.byProbe ? ', by probe' : ''}`, list(cook)]),
    );
  expect(table(({ alertValues }) => alertValues)).toEqual(table(({ dish }) => [dish.due]));

  const history = historyOf(home.cloud).all();
  return served.flatMap(({ dish: { name, on, due, byProbe }, ids }) => {
    // Finds the entry by the session ids that the recorder has seen. Dishes without an entry are
    // left out of the result, so a caller who needs them all must check its length.
    const entry = history.find(({ data }) => ids.has(String(data.session_id)));
    if (!entry) return [];
    const record = readCookRecord({ ...entry, data: JSON.stringify(entry.data) } as never);
    return [{ ...{ name, on, due, byProbe }, record }];
  });
}

/** Runs a cook that was just saved as a favourite, like its card does. */
async function runSavedFavourite(
  home: Home,
  saving: Promise<unknown>,
  place: CookingSpot,
  removeAt?: number,
) {
  await saving;
  await home.pass(2);
  await flushHooks();
  // Expects the favourite that was just saved at the head of the list.
  const [{ data, name } = { data: {}, name: '' }] = home.getState().Favorite.favoriteCalculations;
  const change = { field: 'remove_temp', notificationCategories: [] };
  const changed = removeAt ? changeThermometerSetting({ ...change, data, value: removeAt }) : data;
  await ways.runFavourite({ ...changed, name }, place);
}

test('each preset, past cook and favourite alerts the user once, at its own temperature or time', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);

  const records = await serve(
    home,
    presets.map(({ node, ...food }) => ({ ...food, begin: (place) => ways.startPreset(node, place) })),
  );
  // `serve` drops dishes that the history lacks, so this proves that every preset was stored. The
  // past cooks join only afterwards, as they weren't cooked in this round.
  expect(records).toHaveLength(presets.length);
  records.push(...pastCooks);

  await serve(
    home,
    records.map(({ record, ...food }) => ({ ...food, begin: (place) => ways.repeatCook(record, place) })),
  );

  const { name, data } = sampleFavourite;
  await serve(home, [
    ...records.map(({ record, ...food }) => ({
      ...food,
      // Saves when the dish's turn comes, not when the list is built. Otherwise the head of the
      // favourites could belong to another dish.
      begin: (place: CookingSpot) => runSavedFavourite(home, ways.saveCookAsFavorite(record), place),
    })),
    // Leave out an oven's presets, which can only be saved after they have been cooked.
    ...presets
      .filter(({ on }) => on !== 'oven')
      .map(({ node, ...food }) => ({
        ...food,
        name: `${food.name}, before it was cooked`,
        begin: (place: CookingSpot) => runSavedFavourite(home, ways.savePresetAsFavorite(node, place), place),
      })),
    {
      ...{ name, on: 'cooker', due: data.cooking_time, byProbe: false },
      begin: (place) => ways.runFavourite({ ...data, name }, place),
    },
  ]);
});

test('meat that is taken off the heat before it would be wrapped also alerts the user', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: models.hub });
  await home.pass(10);
  const resultNode = presets.find(({ name }) => name.includes('chuck_roast'))?.node;
  if (!resultNode) throw new Error('There is no meat to wrap');
  const { cooking_state_notifications, target_temp } = getThermometerResults(resultNode).cook_settings;
  const data = JSON.stringify({ name: 'Roast', target_temp, cooking_state_notifications });
  const record = readCookRecord({ type: 2, model_number: models.hub, data } as never);

  const due = 150;
  const change = { key: 'remove_temp', value: due } as const;
  const changed = updateResultsSettings({ ...change, multiPresetResult: { resultNode } }).resultNode;
  // The removal temperature takes a different route in each case: into the preset before it
  // starts, into the saved favourite, or along with the choice of the place.
  const waysToCook: Record<string, Dish['begin']> = {
    'as a preset': (place) => ways.startPreset(changed ?? resultNode, place),
    'as a favourite': (place) =>
      runSavedFavourite(home, ways.savePresetAsFavorite(resultNode, place), place, due),
    again(place) {
      // `cookTogether` has already chosen this place without a temperature, so the choice is
      // repeated with one.
      ways.choose(place, due);
      return ways.repeatCook(record, place);
    },
  };
  await serve(
    home,
    Object.entries(waysToCook).map(([name, begin]) => ({ name, begin, due, byProbe: true, on: 'hub' })),
  );
});
