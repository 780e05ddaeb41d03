type CalculatorType = 'ASC' | 'AST' | 'ASO';

interface Sketch {
  name: string;
  section?: string;
  sectionName?: string;
  data?: Record<string, unknown>;
  children?: Sketch[];
}

const food = (name: string, section: string, sectionName: string, children: Sketch[]): Sketch => ({
  name,
  section,
  sectionName,
  children,
});

const doneness = (name: string, target_temp: number, is_usda_approved: boolean, results: object): Sketch => ({
  name,
  section: 'doneness',
  sectionName: 'Doneness',
  data: { target_temp, is_usda_approved, is_chef_pick: !is_usda_approved },
  children: [{ name: 'results', data: { results } }],
});

const probeSettings = (name: string, target_temp: number, rest_time: number) => ({
  name,
  icon: 'ico_steak.png',
  cook_settings: {
    target_temp,
    remove_temp: target_temp - 5,
    rest_time,
    estimated_cooking_time: 1800,
    cooking_state_notifications: [
      { notification_category: 0, condition: { internal_temp: { gte: 'expr(remove_temp)' } } },
      { notification_category: 11, timer: rest_time },
    ],
  },
  pre_cook_instructions: [
    { title: 'Insert the probe', description: 'Push it into the thickest part.', is_thermometer: true },
  ],
});

const bakeSettings = (name: string, target_cavity_temp: number, cooking_time: number) => ({
  name,
  icon: 'ico_pizza.png',
  cook_settings: {
    keep_warm: false,
    rest_time: 0,
    cooking_methods: [
      {
        cooking_method: 'bake',
        auto_start: false,
        target_cavity_temp,
        fan_speed: 1,
        rack_position: 2,
        rack_accessories: ['pan'],
        time_based: { cooking_time },
      },
    ],
  },
  pre_cook_instructions: [],
});

const pressureSettings = (name: string, cooking_time: number) => ({
  result_options: { name, icon: 'ico_rice.png', cooking_method: 1, cooking_time },
  notifications: [],
  steps: [{ description: 'Rinse the grains and add the water.' }],
  tip: 'Let the steam out slowly.',
});

const sketches: Record<CalculatorType, Sketch[]> = {
  ASC: [
    food('Grains', 'category', 'Category', [
      food('Rice', 'sub_category', 'Sub Category', [
        {
          name: 'White',
          section: 'type',
          sectionName: 'Type',
          children: [{ name: 'results', data: { results: pressureSettings('White rice', 240) } }],
        },
        {
          name: 'Brown',
          section: 'type',
          sectionName: 'Type',
          children: [{ name: 'results', data: { results: pressureSettings('Brown rice', 1320) } }],
        },
      ]),
    ]),
  ],
  AST: [
    food('Beef', 'category', 'Category', [
      food('Steak', 'cut', 'Cut', [
        doneness('Medium Rare', 130, false, probeSettings('Medium Rare Steak', 130, 300)),
        doneness('Medium', 145, true, probeSettings('Medium Steak', 145, 300)),
      ]),
    ]),
    food('Poultry', 'category', 'Category', [
      food('Chicken Breast', 'cut', 'Cut', [
        doneness('Done', 165, true, probeSettings('Chicken Breast', 165, 300)),
      ]),
    ]),
  ],
  ASO: [
    food('Bread', 'category', 'Category', [
      food('Pizza', 'type', 'Type', [
        { name: 'results', data: { results: bakeSettings('Pizza', 450, 720) } },
      ]),
    ]),
  ],
};

export interface PresetNode {
  node_id: string;
  path: string;
  name: string;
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

/** A node and all below it, by path. */
function grow(calculator_type: CalculatorType, sketch: Sketch, path: string): PresetNode[] {
  const { name, section, sectionName, data = {}, children = [] } = sketch;
  const below = children.map((child) => {
    const segment = child.name.toLowerCase().replaceAll(' ', '_');
    return grow(calculator_type, child, `${path}|${segment}`);
  });
  const node: PresetNode = {
    node_id: `${calculator_type}-${path.replaceAll('|', '-')}`,
    path,
    name,
    node_type: path === 'root' ? 'root' : data.results ? 'external' : 'internal',
    section_key: section,
    section_name: sectionName,
    section_type: 'regular',
    children: below.flatMap(([child]) => (child ? [child.path] : [])),
    version: PRESET_VERSION,
    calculator_type,
    data,
  };
  return [node, ...below.flat()];
}

const tree = (type: CalculatorType) =>
  new Map(grow(type, { name: 'root', children: sketches[type] }, 'root').map((node) => [node.path, node]));

export const presetTrees = { ASC: tree('ASC'), AST: tree('AST'), ASO: tree('ASO') };

export const resultOptions = {
  ASC: [
    {
      name: 'cooking_method',
      title: 'Method',
      result_type: 'send',
      value_type: 'send_value',
      send_key: 'cooking_method',
      data: { 1: 'Pressure cook' },
    },
    {
      name: 'cooking_time',
      title: 'Cooking time',
      result_type: 'send',
      value_type: 'time',
      send_key: 'cooking_time',
    },
  ],
  AST: [{ name: 'target_temp', title: 'Target temperature', result_type: 'display', value_type: 'temp' }],
  ASO: [{ name: 'cooking_time', title: 'Cooking time', result_type: 'display', value_type: 'time' }],
};
