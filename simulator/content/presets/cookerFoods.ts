import {
  amount,
  category,
  cookingMethod,
  createDonenessChoices,
  cut,
  meatDonenessLevels,
  minutes,
  type PresetSketch,
  results,
  subCategory,
  type,
} from './sketch.ts';

/*
 * Presets for the cooker. They have an older format than those for other appliances: settings are codes, whose meaning
 * is in `result_options`.
 */

const methods = { pressure: 0, steam: 2, slow: 3, sousVide: 5 } as const;

interface CookerCook {
  icon: string;
  method?: keyof typeof methods;
  minutes: number;
  /** Only for pressure cooking. */
  release?: 'quick' | 'pulse' | 'natural';
  isGentle?: boolean;
  /** Only for sous vide, in °F. */
  target?: number;
  /** Steps of the preparation. The number is the weight to put on the scale, in grams. */
  steps: (string | [description: string, grams: number])[];
  tip?: string;
}

function cookerCook(name: string, cook: CookerCook): PresetSketch {
  const { icon, method = 'pressure', release = 'quick', isGentle, target, steps, tip = '' } = cook;
  const settings = {
    pressure: {
      pres_level: isGentle ? 0 : 1,
      pres_release: { quick: 0, pulse: 1, natural: 2 }[release],
      keep_warm: 1,
    },
    steam: { keep_warm: 0, preheat_enabled: 1, preheat_time: minutes(5) },
    slow: { temp_level: isGentle ? 0 : 1, keep_warm: 1 },
    sousVide: { target_temp: target, post_sear: 1, thickness: '1 in' },
  }[method];
  return results({
    result_options: {
      name,
      icon: `${icon}.png`,
      cooking_method: methods[method],
      cooking_time: minutes(cook.minutes),
      ...settings,
    },
    notifications: [],
    steps: steps.map((step) =>
      typeof step === 'string' ? { description: step } : { description: step[0], data: { weight: step[1] } },
    ),
    tip,
  });
}

/**
 * Choices for weighed amounts. The weight on the scale selects one of them, so the range of each begins where the
 * previous one ends.
 */
const cups = (
  counts: number[],
  gramsPerCup: number,
  createPreset: (count: number, grams: number) => PresetSketch,
) =>
  counts.map((count, index) =>
    amount(
      count === 1 ? '1 cup' : `${count} cups`,
      {
        icon: 'ico_cup',
        data: { scale_amount: { min: (counts[index - 1] ?? 0) * gramsPerCup, max: count * gramsPerCup } },
      },
      createPreset(count, count * gramsPerCup),
    ),
  );

const grain = (name: string, icon: string, cookMinutes: number, water: number) =>
  type(
    name,
    { icon },
    cookingMethod(
      'Pressure Cook',
      { icon: 'ico_pressure' },
      ...cups([1, 2, 3, 4], 240, (cupCount, grams) =>
        cookerCook(name, {
          icon,
          minutes: cookMinutes,
          release: 'natural',
          steps: [
            [`Weigh ${cupCount === 1 ? 'a cup' : `${cupCount} cups`} into the pot.`, grams],
            'Rinse it until the water stays clear.',
            `Add ${cupCount * water} cups of water.`,
          ],
          tip: 'Leave the lid closed for 10 minutes after the cook.',
        }),
      ),
    ),
  );

const grains = category(
  'Grains',
  { icon: 'ico_rice', data: { description: 'Rice, quinoa and oats' } },
  subCategory(
    'Rice',
    { icon: 'ico_rice' },
    grain('White Rice', 'ico_rice', 4, 1),
    grain('Brown Rice', 'ico_rice', 22, 1.25),
    grain('Jasmine Rice', 'ico_rice', 4, 1),
    grain('Wild Rice', 'ico_rice', 28, 1.5),
  ),
  grain('Quinoa', 'ico_rice', 2, 1.25),
  grain('Steel-Cut Oats', 'ico_oats', 5, 3),
);

const beans = (name: string, icon: string, soaked: number, dry: number) =>
  type(
    name,
    { icon },
    ...(
      [
        ['Soaked', soaked],
        ['Dry', dry],
      ] as const
    ).map(([state, cookMinutes]) =>
      cookingMethod(
        `Pressure Cook, ${state}`,
        { icon: 'ico_pressure', display: { hasInfo: true }, data: { info_description: infos[state] } },
        cookerCook(name, {
          icon,
          minutes: cookMinutes,
          release: 'natural',
          steps: ['Rinse them.', 'Cover them with water by two fingers.', 'Fill the pot to half at most.'],
        }),
      ),
    ),
  );

const infos = {
  Soaked: 'They lay in water overnight, and keep their shape.',
  Dry: 'Straight from the bag. They take longer.',
};

const legumes = category(
  'Beans & Lentils',
  { icon: 'ico_beans', data: { description: 'Chickpeas, beans and lentils' } },
  beans('Chickpeas', 'ico_beans', 14, 40),
  beans('Black Beans', 'ico_lentils', 8, 28),
  beans('Kidney Beans', 'ico_lentils', 10, 34),
  beans('Lentils', 'ico_lentils', 6, 10),
);

const sousVide = (name: string, icon: string, picture: string, cookMinutes: number) =>
  cookingMethod(
    'Sous Vide',
    { icon: 'ico_sous_vide' },
    ...createDonenessChoices(
      { levels: meatDonenessLevels, picture, pick: 'medrare', display: { isCarousel: true } },
      (target) =>
        cookerCook(name, {
          icon,
          method: 'sousVide',
          minutes: cookMinutes,
          target,
          steps: ['Season it, and seal it in a bag.', 'Cover the bag with water.'],
          tip: 'Sear it in a hot pan afterwards.',
        }),
    ),
  );

const stewed = (name: string, icon: string, cookMinutes: number, slowHours: number) => [
  cookingMethod(
    'Pressure Cook',
    { icon: 'ico_pressure', data: { is_chef_pick: true } },
    cookerCook(name, {
      icon,
      minutes: cookMinutes,
      release: 'natural',
      steps: ['Brown the meat on all sides.', 'Add a cup of stock.'],
    }),
  ),
  cookingMethod(
    'Slow Cook',
    { icon: 'ico_slow' },
    cookerCook(name, {
      icon,
      method: 'slow',
      isGentle: true,
      minutes: slowHours * 60,
      steps: ['Brown the meat on all sides.', 'Add two cups of stock.'],
    }),
  ),
];

const meats = category(
  'Meat & Poultry',
  { icon: 'ico_beef', data: { description: 'Beef, pork and chicken' } },
  subCategory(
    'Beef',
    { icon: 'ico_beef' },
    cut('Steak', { icon: 'ico_steak' }, sousVide('Steak', 'ico_steak', 'st', 90)),
    cut('Stew Meat', { icon: 'ico_stew' }, ...stewed('Beef Stew', 'ico_stew', 25, 8)),
    cut('Short Ribs', { icon: 'ico_roast' }, ...stewed('Short Ribs', 'ico_roast', 45, 9)),
  ),
  subCategory(
    'Pork',
    { icon: 'ico_pork' },
    cut('Pork Shoulder', { icon: 'ico_pork' }, ...stewed('Pulled Pork', 'ico_pork', 60, 10)),
    cut('Pork Chops', { icon: 'ico_chop' }, sousVide('Pork Chops', 'ico_chop', 'po_chop', 75)),
  ),
  subCategory(
    'Chicken',
    { icon: 'ico_poultry' },
    cut('Chicken Thighs', { icon: 'ico_drumstick' }, ...stewed('Chicken Thighs', 'ico_drumstick', 10, 5)),
    cut('Whole Chicken', { icon: 'ico_poultry' }, ...stewed('Whole Chicken', 'ico_poultry', 25, 6)),
  ),
);

const eggs = category(
  'Eggs',
  { icon: 'ico_egg', data: { description: 'Soft-boiled, jammy and hard-boiled' } },
  ...(
    [
      ['Soft-Boiled', 3],
      ['Jammy', 4],
      ['Hard-Boiled', 6],
    ] as const
  ).map(([name, cookMinutes]) =>
    type(
      name,
      { icon: 'ico_egg' },
      cookerCook(`${name} Eggs`, {
        icon: 'ico_egg',
        minutes: cookMinutes,
        isGentle: true,
        steps: ['Lay the eggs on the rack and add a cup of water.', 'Cool them in ice water afterwards.'],
      }),
    ),
  ),
);

const greens = (name: string, icon: string, steam: number) =>
  type(
    name,
    { icon },
    cookingMethod(
      'Steam',
      { icon: 'ico_steam' },
      cookerCook(name, {
        icon,
        method: 'steam',
        minutes: steam,
        steps: ['Cut all pieces alike, so that they are done at once.', 'Add a cup of water.'],
      }),
    ),
    cookingMethod(
      'Pressure Cook',
      { icon: 'ico_pressure' },
      cookerCook(name, {
        icon,
        minutes: Math.max(1, steam / 3),
        isGentle: true,
        steps: ['Lay them into the basket.', 'Add a cup of water.'],
      }),
    ),
  );

const vegetables = category(
  'Vegetables',
  { icon: 'ico_vegetables', data: { description: 'Potatoes, carrots and broccoli' } },
  greens('Potatoes', 'ico_potato', 24),
  greens('Sweet Potatoes', 'ico_sweet_potato', 20),
  greens('Carrots', 'ico_vegetables', 9),
  greens('Broccoli', 'ico_broccoli', 5),
);

export const cookerFoods = [grains, legumes, meats, eggs, vegetables];
