import { createHash } from 'node:crypto';
import { cookerFoods } from './cookerFoods.ts';
import { ovenFoods } from './ovenFoods.ts';
import { probeFoods } from './probeFoods.ts';
import type { PresetSketch } from './sketch.ts';

/** Presets by the service's code for the appliance: cooker, thermometer, oven. */
const presetFoods = { ASC: cookerFoods, AST: probeFoods, ASO: ovenFoods };
export type CalculatorType = keyof typeof presetFoods;

export interface PresetNode {
  node_id: string;
  path: string;
  name: string;
  /** Name of the picture. The service converts it to an address. */
  icon?: string;
  node_type: 'root' | 'internal' | 'external';
  section_key?: string;
  section_name?: string;
  section_type: 'regular' | 'carousel';
  section_has_info?: boolean;
  children: string[];
  version: string;
  calculator_type: CalculatorType;
  data: Record<string, unknown>;
}
export type PresetTree = ReadonlyMap<string, PresetNode>;

/** Version of the presets. It changes with their content, so that phones notice when their copy is outdated. */
export const PRESET_VERSION = `1.0.0-${createHash('sha1').update(JSON.stringify(presetFoods)).digest('hex').slice(0, 8)}`;

const sectionNames: Record<string, string> = {
  category: 'Category',
  sub_category: 'Sub Category',
  type: 'Type',
  cut: 'Cut',
  prep: 'Prep',
  freshness: 'Freshness',
  thickness: 'Thickness',
  cooking_method: 'Cooking Method',
  doneness: 'Doneness',
  amount: 'Amount',
  weight: 'Weight',
  cooking_appliance: 'Cooking Appliance',
};

/** Returns a node and all nodes below it. */
function grow(calculator_type: CalculatorType, sketch: PresetSketch, path: string): PresetNode[] {
  const { name, section = '', icon, image, display = {}, data = {}, children = [] } = sketch;
  const below = children.map((child) => {
    const segment = child.name.toLowerCase().replaceAll(/\W+/g, '_');
    return grow(calculator_type, child, `${path}|${segment}`);
  });
  const node: PresetNode = {
    node_id: `${calculator_type}-${path.replaceAll('|', '-')}`,
    path,
    name,
    icon,
    node_type: path === 'root' ? 'root' : data.results ? 'external' : 'internal',
    section_key: section || undefined,
    section_name: sectionNames[section],
    section_type: display.isCarousel ? 'carousel' : 'regular',
    section_has_info: display.hasInfo,
    children: below.flatMap(([child]) => (child ? [child.path] : [])),
    version: PRESET_VERSION,
    calculator_type,
    data: { ...data, image },
  };
  return [node, ...below.flat()];
}

const tree = (type: CalculatorType, children: PresetSketch[] = presetFoods[type]): PresetTree =>
  new Map(grow(type, { name: 'root', children }, 'root').map((node) => [node.path, node]));

export const presetTrees = { ASC: tree('ASC'), AST: tree('AST'), ASO: tree('ASO') };

const enlarged = new Map<string, PresetTree>();

/** Repeats the sample's foods until the tree has at least this many nodes. */
export function enlargePresetTree(type: CalculatorType, nodes: number): PresetTree {
  const key = `${type}-${nodes}`;
  const known = enlarged.get(key);
  if (known) return known;
  const foods = presetFoods[type];
  const copies = Math.max(1, Math.ceil(nodes / presetTrees[type].size));
  const more = Array.from({ length: copies - 1 }, (_, copy) =>
    foods.map((food) => ({ ...food, name: `${food.name} ${copy + 2}` })),
  );
  const large = tree(type, [...foods, ...more.flat()]);
  enlarged.set(key, large);
  return large;
}

const foodSections = ['category', 'sub_category', 'type', 'cut'];

/** Paths of the foods. The choices below them only say how the food is cooked. */
const foodPaths = (type: CalculatorType) =>
  [...presetTrees[type].values()]
    .filter(({ section_key = '', children: [first = ''] }) => {
      const next = presetTrees[type].get(first)?.section_key ?? '';
      return foodSections.includes(section_key) && !foodSections.includes(next);
    })
    .map(({ path }) => path);

/** Foods that are cooked most often. */
const favourites = ['ribeye', 'chicken_breast', 'salmon', 'pizza', 'potato', 'rice', 'eggs'];

export const quickPicks = (type: CalculatorType) =>
  favourites.flatMap((name) => foodPaths(type).find((path) => path.split('|').at(-1)?.includes(name)) ?? []);

/** A setting that is sent to the cooker. It is only shown if it has a title. */
const sent = (name: string, value_type?: string, title?: string, more?: object) => ({
  name,
  title,
  result_type: 'send',
  value_type,
  send_key: name,
  ...more,
});
const code = (name: string, title: string, data: object, more?: object) =>
  sent(name, 'send_value', title, { data, ...more });

const switchLabels = { 0: 'Off', 1: 'On' };

export const resultOptions = {
  ASC: [
    sent('name'),
    sent('icon'),
    code('cooking_method', 'Cooking Method', {
      0: 'Pressure Cook',
      2: 'Steam',
      3: 'Slow Cook',
      5: 'Sous Vide',
    }),
    sent('cooking_time', 'time', 'Cooking Time'),
    sent('target_temp', 'temp', 'Water Temperature', {
      info_title: 'Water Temperature',
      info_description: 'The food becomes as warm as the water, and never warmer.',
    }),
    code('pres_level', 'Pressure', { 0: 'Low', 1: 'High' }),
    code('pres_release', 'Pressure Release', { 0: 'Quick', 1: 'Pulse', 2: 'Natural' }),
    code('temp_level', 'Heat', { 3: { 0: 'Low', 1: 'High' } }),
    code('preheat_enabled', 'Preheat', switchLabels, {
      subresults: [sent('preheat_time', 'time', 'Preheat Time')],
    }),
    code('keep_warm', 'Keep Warm', switchLabels),
    code('post_sear', 'Sear Afterwards', switchLabels),
    // The cooker doesn't use this value. It is only shown.
    { name: 'thickness', title: 'Thickness', result_type: 'display' },
  ],
  AST: [
    { name: 'target_temp', title: 'Target Temperature', result_type: 'display', value_type: 'temp' },
    { name: 'remove_temp', title: 'Remove From Heat', result_type: 'display', value_type: 'temp' },
  ],
  ASO: [{ name: 'cooking_time', title: 'Cooking Time', result_type: 'display', value_type: 'time' }],
};
