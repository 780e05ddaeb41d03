import { type PresetSketch, presetFoods } from './presetFoods.ts';

type CalculatorType = keyof typeof presetFoods;

export interface PresetNode {
  node_id: string;
  path: string;
  name: string;
  /** The names of its pictures; the service makes them addresses. */
  icon?: string;
  image?: string;
  node_type: 'root' | 'internal' | 'external';
  section_key?: string;
  section_name?: string;
  section_type: 'regular';
  children: string[];
  version: string;
  calculator_type: CalculatorType;
  data: Record<string, unknown>;
}

export const PRESET_VERSION = '1.0.0';

const sectionNames: Record<string, string> = {
  category: 'Category',
  sub_category: 'Sub Category',
  type: 'Type',
  cut: 'Cut',
  freshness: 'Freshness',
  thickness: 'Thickness',
  amount: 'Amount',
  doneness: 'Doneness',
};

/** A node and all below it, by path. */
function grow(calculator_type: CalculatorType, sketch: PresetSketch, path: string): PresetNode[] {
  const { name, section = '', icon, image, data = {}, children = [] } = sketch;
  const below = children.map((child) => {
    const segment = child.name.toLowerCase().replaceAll(/\W+/g, '_');
    return grow(calculator_type, child, `${path}|${segment}`);
  });
  const node: PresetNode = {
    node_id: `${calculator_type}-${path.replaceAll('|', '-')}`,
    path,
    name,
    icon,
    image,
    node_type: path === 'root' ? 'root' : data.results ? 'external' : 'internal',
    section_key: section || undefined,
    section_name: sectionNames[section],
    section_type: 'regular',
    children: below.flatMap(([child]) => (child ? [child.path] : [])),
    version: PRESET_VERSION,
    calculator_type,
    data,
  };
  return [node, ...below.flat()];
}

const tree = (type: CalculatorType) =>
  new Map(grow(type, { name: 'root', children: presetFoods[type] }, 'root').map((node) => [node.path, node]));

export const presetTrees = { ASC: tree('ASC'), AST: tree('AST'), ASO: tree('ASO') };

const foodSections = ['category', 'sub_category', 'type', 'cut'];

/** The paths of the foods themselves, whose later choices only say how they are cooked. */
export const foodPaths = (type: CalculatorType) =>
  [...presetTrees[type].values()]
    .filter(({ section_key = '', children: [first = ''] }) => {
      const next = presetTrees[type].get(first)?.section_key ?? '';
      return foodSections.includes(section_key) && !foodSections.includes(next);
    })
    .map(({ path }) => path);

const code = (name: string, title: string, labels: Record<number, string>) => ({
  name,
  title,
  result_type: 'send',
  value_type: 'send_value',
  send_key: name,
  data: labels,
});

export const resultOptions = {
  ASC: [
    code('cooking_method', 'Method', { 0: 'Pressure Cook', 2: 'Steam', 3: 'Slow Cook' }),
    {
      name: 'cooking_time',
      title: 'Cooking Time',
      result_type: 'send',
      value_type: 'time',
      send_key: 'cooking_time',
    },
    code('pres_level', 'Pressure', { 0: 'Low', 1: 'High' }),
    code('pres_release', 'Pressure Release', { 0: 'Quick', 1: 'Pulse', 2: 'Natural' }),
    code('keep_warm', 'Keep Warm', { 0: 'Off', 1: 'On' }),
  ],
  AST: [{ name: 'target_temp', title: 'Target Temperature', result_type: 'display', value_type: 'temp' }],
  ASO: [{ name: 'cooking_time', title: 'Cooking Time', result_type: 'display', value_type: 'time' }],
};
