/** A choice of a preset tree, or with `results` the preset to which the choices above it lead. */
export interface PresetSketch {
  name: string;
  section?: 'category' | 'sub_category' | 'type' | 'cut' | 'freshness' | 'thickness' | 'amount' | 'doneness';
  /** The names of its pictures: in a list, and large. */
  icon?: string;
  image?: string;
  data?: Record<string, unknown>;
  children?: PresetSketch[];
}

const category = (name: string, icon: string, ...children: PresetSketch[]): PresetSketch => ({
  name,
  section: 'category',
  icon,
  children,
});

const food = (
  name: string,
  section: 'sub_category' | 'type' | 'cut',
  icon: string,
  ...children: PresetSketch[]
): PresetSketch => ({ name, section, icon, children });

const results = (preset: object): PresetSketch => ({ name: 'results', data: { results: preset } });

interface ProbeCook {
  icon: string;
  /** Fahrenheit. */
  target: number;
  /** How much the food gains while it rests. */
  carryover?: number;
  minutes: number;
  restMinutes?: number;
  isUnsafeBelow?: boolean;
}

function probeCook(name: string, cook: ProbeCook): PresetSketch {
  const { icon, target, carryover = 5, minutes, restMinutes = 5, isUnsafeBelow } = cook;
  const rest_time = restMinutes * 60;
  return results({
    name,
    icon: `${icon}.png`,
    cook_settings: {
      target_temp: target,
      remove_temp: target - carryover,
      rest_time,
      estimated_cooking_time: minutes * 60,
      cooking_state_notifications: [
        { notification_category: 0, condition: { internal_temp: { gte: 'expr(remove_temp)' } } },
        { notification_category: 11, timer: rest_time },
      ],
    },
    pre_cook_instructions: [
      {
        title: 'Insert the probe',
        description: 'Push it into the thickest part, away from bones, up to the line on its shaft.',
        is_thermometer: true,
      },
      { title: 'Heat up first', description: 'Put the food in when the oven or grill is hot.' },
    ],
    ...(isUnsafeBelow && {
      reminder: {
        type: 'safety_alert',
        description: `Below ${target} °F it is not safe to eat. Check a second spot before you serve it.`,
      },
    }),
  });
}

const doneness = (
  name: string,
  image: string,
  isApproved: boolean,
  title: string,
  cook: ProbeCook,
): PresetSketch => ({
  name,
  section: 'doneness',
  image,
  data: { target_temp: cook.target, is_usda_approved: isApproved, is_chef_pick: name === 'Medium Rare' },
  children: [probeCook(title, cook)],
});

const beef = (title: string, minutes: number) =>
  (
    [
      ['Rare', 'img_rare', 125],
      ['Medium Rare', 'img_rare', 130],
      ['Medium', 'img_medium', 145],
      ['Well Done', 'img_well', 160],
    ] as const
  ).map(([name, image, target], index) =>
    doneness(name, image, target >= 145, `${name} ${title}`, {
      icon: 'ico_beef',
      target,
      minutes: minutes + index * 4,
    }),
  );

const inches = (value: number, ...children: PresetSketch[]): PresetSketch => ({
  name: `${value} in`,
  section: 'thickness',
  data: { measurement: { unit: 'in', value: [value] } },
  children,
});

const porkChop = (minutes: number) =>
  doneness('Medium', 'img_medium', true, 'Pork Chop', { icon: 'ico_pork', target: 145, minutes });

/** For the thermometer. */
const thermometerFoods = [
  category(
    'Beef',
    'ico_beef',
    food('Steak', 'cut', 'ico_beef', ...beef('Steak', 22)),
    food('Roast', 'cut', 'ico_pork', ...beef('Beef Roast', 90)),
    food(
      'Burger',
      'cut',
      'ico_beef',
      probeCook('Burger', { icon: 'ico_beef', target: 160, carryover: 0, minutes: 14, isUnsafeBelow: true }),
    ),
  ),
  category(
    'Poultry',
    'ico_poultry',
    food(
      'Chicken Breast',
      'cut',
      'ico_poultry',
      probeCook('Chicken Breast', { icon: 'ico_poultry', target: 165, minutes: 25, isUnsafeBelow: true }),
    ),
    food(
      'Whole Chicken',
      'cut',
      'ico_poultry',
      probeCook('Whole Chicken', {
        icon: 'ico_poultry',
        target: 165,
        minutes: 75,
        restMinutes: 10,
        isUnsafeBelow: true,
      }),
    ),
  ),
  category(
    'Pork',
    'ico_pork',
    food('Chops', 'cut', 'ico_pork', inches(1, porkChop(16)), inches(1.5, porkChop(24))),
    food(
      'Pulled Shoulder',
      'cut',
      'ico_pork',
      probeCook('Pulled Pork', {
        icon: 'ico_pork',
        target: 203,
        carryover: 0,
        minutes: 540,
        restMinutes: 60,
      }),
    ),
  ),
  category(
    'Fish',
    'ico_fish',
    food(
      'Salmon',
      'cut',
      'ico_salmon',
      doneness('Medium', 'img_medium', false, 'Medium Salmon', {
        icon: 'ico_salmon',
        target: 125,
        minutes: 14,
        restMinutes: 3,
      }),
      doneness('Well Done', 'img_well', true, 'Well Done Salmon', {
        icon: 'ico_salmon',
        target: 145,
        minutes: 19,
        restMinutes: 3,
      }),
    ),
  ),
];

interface OvenCook {
  icon: string;
  method: 'METHOD_BAKE' | 'METHOD_AIR_FRY' | 'METHOD_ROAST';
  heat: number;
  minutes: number;
  rack: 'bottom' | 'middle' | 'top';
  accessory: 'AirFryBasket' | 'SheetTray' | 'WireRack';
  /** A cook that a probe ends, where there is one. */
  probeTarget?: number;
  tip?: string;
}

function ovenCook(name: string, cook: OvenCook): PresetSketch {
  const { icon, method, heat, minutes, rack, accessory, probeTarget, tip } = cook;
  const cooking_time = minutes * 60;
  return results({
    name,
    icon: `${icon}.png`,
    cook_settings: {
      keep_warm: false,
      rest_time: 0,
      ...(probeTarget && { temp_based: { target_temp: probeTarget } }),
      cooking_methods: [
        {
          cooking_method: method,
          auto_start: false,
          target_cavity_temp: heat,
          fan_speed: method === 'METHOD_AIR_FRY' ? 3 : 1,
          rack_position: rack,
          rack_accessories: [accessory],
          time_based: { cooking_time },
          ...(probeTarget && {
            temp_based: { remove_temp: probeTarget - 5, estimated_cooking_time: cooking_time },
          }),
        },
      ],
    },
    pre_cook_instructions: [{ title: 'Place the rack', description: `Slide it into the ${rack} position.` }],
    ...(tip && { reminder: { type: 'tip', description: tip } }),
  });
}

const pizza = (name: string, minutes: number): PresetSketch => ({
  name,
  section: 'freshness',
  icon: 'ico_pizza',
  children: [
    ovenCook(`${name} Pizza`, {
      icon: 'ico_pizza',
      method: 'METHOD_BAKE',
      heat: 450,
      minutes,
      rack: 'bottom',
      accessory: 'SheetTray',
    }),
  ],
});

/** For the mini oven. */
const ovenFoods = [
  category(
    'Pizza & Baking',
    'ico_pizza',
    food('Pizza', 'type', 'ico_pizza', pizza('Fresh', 12), pizza('Frozen', 16)),
    food(
      'Cookies',
      'type',
      'ico_cookie',
      ovenCook('Cookies', {
        icon: 'ico_cookie',
        method: 'METHOD_BAKE',
        heat: 350,
        minutes: 11,
        rack: 'middle',
        accessory: 'SheetTray',
        tip: 'They look too soft when they are done, and set while they cool.',
      }),
    ),
  ),
  category(
    'Poultry',
    'ico_poultry',
    food(
      'Wings',
      'cut',
      'ico_wings',
      ovenCook('Chicken Wings', {
        icon: 'ico_wings',
        method: 'METHOD_AIR_FRY',
        heat: 400,
        minutes: 22,
        rack: 'middle',
        accessory: 'AirFryBasket',
        tip: 'Pat them dry first: dry skin turns crisp.',
      }),
    ),
    food(
      'Chicken Breast',
      'cut',
      'ico_poultry',
      ovenCook('Chicken Breast', {
        icon: 'ico_poultry',
        method: 'METHOD_ROAST',
        heat: 400,
        minutes: 24,
        rack: 'middle',
        accessory: 'SheetTray',
        probeTarget: 165,
      }),
    ),
  ),
  category(
    'Vegetables',
    'ico_vegetables',
    food(
      'Potatoes',
      'type',
      'ico_potato',
      ovenCook('Crisp Potatoes', {
        icon: 'ico_potato',
        method: 'METHOD_AIR_FRY',
        heat: 400,
        minutes: 24,
        rack: 'middle',
        accessory: 'AirFryBasket',
      }),
    ),
  ),
];

interface PressureCook {
  icon: string;
  minutes: number;
  release: 'quick' | 'natural';
  steps: string[];
  tip?: string;
}

const pressureCook = (name: string, { icon, minutes, release, steps, tip = '' }: PressureCook) =>
  results({
    result_options: {
      name,
      icon: `${icon}.png`,
      cooking_method: 0,
      cooking_time: minutes * 60,
      pres_level: 1,
      pres_release: release === 'quick' ? 0 : 2,
      keep_warm: 1,
    },
    notifications: [],
    steps: steps.map((description) => ({ description })),
    tip,
  });

const cups = (count: number, preset: PresetSketch): PresetSketch => ({
  name: count === 1 ? '1 cup' : `${count} cups`,
  section: 'amount',
  data: { scale_amount: { min: (count - 1) * 200, max: count * 200 } },
  children: [preset],
});

const rice = (name: string, minutes: number, water: number) =>
  food(
    name,
    'type',
    'ico_rice',
    ...[1, 2].map((count) =>
      cups(
        count,
        pressureCook(`${name} Rice`, {
          icon: 'ico_rice',
          minutes,
          release: 'natural',
          steps: ['Rinse the rice until the water stays clear.', `Add ${count * water} cups of water.`],
          tip: 'Leave the lid closed for 10 minutes after the cook.',
        }),
      ),
    ),
  );

/** For the cooker. */
const cookerFoods = [
  category(
    'Grains',
    'ico_rice',
    food('Rice', 'sub_category', 'ico_rice', rice('White', 4, 1), rice('Brown', 22, 1.25)),
  ),
  category(
    'Beans',
    'ico_beans',
    food(
      'Chickpeas',
      'sub_category',
      'ico_beans',
      pressureCook('Chickpeas', {
        icon: 'ico_beans',
        minutes: 40,
        release: 'natural',
        steps: ['Rinse the chickpeas; they need no soaking.', 'Cover them with water by two fingers.'],
      }),
    ),
  ),
  category(
    'Eggs',
    'ico_egg',
    ...(
      [
        ['Soft-Boiled', 3],
        ['Hard-Boiled', 6],
      ] as const
    ).map(([name, minutes]) =>
      food(
        name,
        'type',
        'ico_egg',
        pressureCook(`${name} Eggs`, {
          icon: 'ico_egg',
          minutes,
          release: 'quick',
          steps: ['Lay the eggs on the rack and add a cup of water.', 'Cool them in ice water afterwards.'],
        }),
      ),
    ),
  ),
  category(
    'Vegetables',
    'ico_vegetables',
    food(
      'Potatoes',
      'type',
      'ico_potato',
      pressureCook('Potatoes', {
        icon: 'ico_potato',
        minutes: 8,
        release: 'quick',
        steps: ['Halve the large ones, so that all are done at once.', 'Add a cup of water.'],
      }),
    ),
  ),
];

/** By the name of the calculator: cooker, thermometer, oven. */
export const presetFoods = { ASC: cookerFoods, AST: thermometerFoods, ASO: ovenFoods };
