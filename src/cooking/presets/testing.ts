/*
 * Provides preset trees, device states and mock actions for the tests of the presets screen. Trees
 * are flat records keyed by path, in which a node names its children by their paths, and a choice
 * ends in a node whose data holds the results. The steak's nodes are built first and then spread
 * into the larger tree, where the later entry for beef replaces the one that knows only the steak.
 * getPresetsState puts a tree and the hub's devices together into a store state.
 */
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import type { ProbeRecord } from '@/state/device/types';
import type { PresetsSelectionActions } from './selection';

/**
 * Used both as a key and as the start of the doneness paths, so the links between parent and child
 * can't drift apart.
 */
const STEAK = 'root|beef|steak';

/**
 * Returns two nodes: the choice, and the results node it leads to. For "Rare" these are
 * "root|beef|steak|Rare" and the same path with "|results" added. Marks go only into the choice's
 * data.
 */
const doneness = (name: string, target_temp: number, marks = {}): CalculatorAppTree[] => {
  const path = `${STEAK}|${name}`;
  // The target temperature is also the condition for taking the food off the heat, so Rare
  // notifies at 125 or more. The timer of 300 equals the rest time.
  const cook_settings = {
    target_temp,
    estimated_cooking_time: 1200,
    rest_time: 300,
    cooking_state_notifications: [
      {
        notification_category: Category.REMOVE_FROM_HEAT,
        condition: { internal_temp: { gte: target_temp } },
      },
      { notification_category: Category.REST_TIME_COMPLETE, timer: 300 },
    ],
  };
  return [
    {
      node_id: path,
      path,
      name,
      section_key: 'doneness',
      children: [`${path}|results`],
      data: { target_temp, ...marks },
    },
    {
      node_id: `${path}|results`,
      path: `${path}|results`,
      name,
      node_type: 'external',
      data: { results: { name: 'Steak', icon: 'ico_me_be_05.png', cook_settings } },
    },
  ];
};

/**
 * Holds six nodes, a choice and its results for each doneness. The steak lists only the three
 * without results as its children, in this order.
 */
const donenessNodes = [
  ...doneness('Rare', 125),
  ...doneness('Medium', 145, { is_usda_approved: true, is_chef_pick: true }),
  ...doneness('Well Done', 165, { is_usda_approved: true }),
];

/** Preset tree with a steak in three donenesses, keyed by path. */
export const steakNodes: CalculatorNodes = Object.fromEntries(
  [
    { node_id: 'beef', path: 'root|beef', name: 'Beef', section_key: 'category', children: [STEAK] },
    {
      node_id: 'steak',
      path: STEAK,
      name: 'Steak',
      section_key: 'cut',
      children: donenessNodes.flatMap(({ path = '', data }) => (data?.results ? [] : path)),
    },
    ...donenessNodes,
  ].map((node) => [node.path, node]),
);

/**
 * An end node with a target temperature but no times or notifications, for foods where a test only
 * needs to arrive at the results.
 */
const leaf = (path: string, name: string): CalculatorAppTree => ({
  node_id: path,
  path,
  name,
  node_type: 'external',
  data: { results: { name, icon: 'ico_roast.png', cook_settings: { target_temp: 135 } } },
});
/**
 * A node that leads on to its children. Extra data carries what makes a choice special, such as
 * indirect heat or the category of another device.
 */
const choice = (path: string, name: string, section_key: string, children: string[], data = {}) => ({
  node_id: path,
  path,
  name,
  section_key,
  children,
  data,
});

/** A preset tree with beef as a steak or a roast, and salmon from an oven or a grill. */
export const presetTree: CalculatorNodes = {
  ...steakNodes,
  ...Object.fromEntries(
    [
      { ...choice('root', 'root', '', ['root|beef', 'root|salmon']), version: '1' },
      choice('root|beef', 'Beef', 'category', [STEAK, 'root|beef|roast']),
      choice('root|beef|roast', 'Roast', 'cut', ['root|beef|roast|results']),
      leaf('root|beef|roast|results', 'Roast'),
      choice('root|salmon', 'Salmon', 'category', ['root|salmon|oven', 'root|salmon|grill']),
      choice('root|salmon|oven', 'MiniOven', 'cooking_appliance', ['root|salmon|oven|results'], {
        device_category_id: '4',
      }),
      leaf('root|salmon|oven|results', 'Baked Salmon'),
      choice('root|salmon|grill', 'Grill', 'cooking_appliance', ['root|salmon|grill|results'], {
        is_indirect_heat: true,
      }),
      leaf('root|salmon|grill|results', 'Grilled Salmon'),
    ].map((node) => [node.path, node]),
  ),
};

/**
 * Looks only among the steak's nodes. Unknown paths are left out, so the result can be shorter
 * than the list, and no list gives an empty array.
 */
export const getNodes = (paths: readonly string[] = []): CalculatorAppTree[] =>
  paths.flatMap((path) => steakNodes[path] ?? []);

/**
 * The nodes for Rare, Medium and Well Done, without their results.
 */
export const steakDonenesses = getNodes(steakNodes[STEAK]?.children);

/**
 * The changes come last and so win over the defaults: probe 4 gets is_active 0 this way.
 */
const probe = (number: number, changes: ProbeRecord = {}): ProbeRecord => ({
  address: `p${number}`,
  number,
  name: `Probe ${number}`,
  model_variant: `TV12-PRC-0${number}`,
  is_active: 1,
  battery_level: 80,
  ...changes,
});

/** Returns the state with a hub and an oven, their models and their presets. */
export const getPresetsState = ({ nodes = presetTree, registered = ['p1', 'p2', 'p3', 'p4'] } = {}) => {
  // hubState is declared further down, which works because it is read only when the function is
  // called.
  const { hub } = hubState.Device.uniqueDevices;
  return {
    Device: {
      ...hubState.Device,
      uniqueDevices: {
        hub: { ...hub, registered_list: registered },
        oven: {
          device_id: 'oven',
          category_id: '4',
          device: { model_number: 'TV11', device_name: 'Big Oven' },
        },
      },
      models: {
        'TV12-1-HUB': { model_number: 'TV12-1-HUB', category_id: '3' },
        TV11: { model_number: 'TV11', category_id: '4' },
      },
      categories: { 3: { category_id: '3', short_code: 'ST' }, 4: { category_id: '4', short_code: 'SO' } },
    },
    Calculator: { calculatorNodesByPath: { 3: nodes } },
  };
};

/** State with a connected hub, three free probes, and one that is offline. */
export const hubState = {
  Device: {
    uniqueDevices: {
      hub: {
        device_id: 'hub',
        category_id: '3',
        is_bt_connected: 1 as const,
        device: { model_number: 'TV12-1-HUB' },
        registered_list: ['p1', 'p2', 'p3', 'p4'],
      },
    },
    accessories: { probes: { p1: probe(1), p2: probe(2), p3: probe(3), p4: probe(4, { is_active: 0 }) } },
  },
};

/**
 * One function serves all actions. The type on the object below makes the compiler demand an entry
 * for each new action.
 */
const doNothing = () => undefined;
/** Mock actions for views that are only rendered. */
export const mockSelectionActions: PresetsSelectionActions = {
  setHowMany: doNothing,
  handleSelectSearchResults: doNothing,
  handleSelectPreset: doNothing,
  handleSelectNode: doNothing,
  handleUnselectNode: doNothing,
  addMultiPresetResult: doNothing,
  assignAllPresetResults: doNothing,
  updateMultiPresetResult: doNothing,
  setMultiPresetResults: doNothing,
};
