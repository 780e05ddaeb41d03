import {
  category,
  cookingMethod,
  createDonenessChoices,
  cut,
  doneness,
  fishDonenessLevels,
  freshness,
  meatDonenessLevels,
  minutes,
  type PresetSketch,
  results,
  subCategory,
  thickness,
  timeRange,
  type,
  weight,
} from './sketch.ts';

/* Presets for the mini oven. Temperatures are in °F. */

type Method =
  'METHOD_AIR_FRY' | 'METHOD_BAKE' | 'METHOD_ROAST' | 'METHOD_BROIL' | 'METHOD_REHEAT' | 'METHOD_DEHYDRATE';

/** A cooking method of the oven, with its settings for cooks without and with a probe. */
interface Step {
  method: Method;
  heat?: number;
  minutes: number;
  /** Food temperature at which the method ends if a probe is used. Missing in some presets. */
  removeAt?: number;
  /** Alerts during the method, by name. The values are minutes. */
  alerts?: Record<string, number>;
  rack?: 'bottom' | 'middle' | 'top';
  accessory?: 'airFryBasket' | 'sheetTray' | 'wireRack' | 'eggTray' | 'miniRoundsTray' | 'dehydrateRack';
  /** Whether the oven may adapt the time to its own measurements. */
  isAdaptive?: boolean;
}

interface OvenCook {
  icon: string;
  steps: Step[];
  /** Target temperature of the food, if a probe can end the cook. */
  target?: number;
  restMinutes?: number;
  isKeptWarm?: boolean;
  before?: string[];
  alert?: string;
  tip?: string;
}

const fanSpeeds: Partial<Record<Method, number>> = { METHOD_AIR_FRY: 3, METHOD_ROAST: 2, METHOD_BAKE: 1 };

function ovenStep(step: Step, index: number, hasProbe: boolean) {
  const { method, heat, rack = 'middle', accessory = 'sheetTray', removeAt, alerts = {}, isAdaptive } = step;
  const cooking_time = minutes(step.minutes);
  return {
    cooking_method: method,
    auto_start: index > 0,
    ...(heat ? { target_cavity_temp: heat } : { temp_level: 1 }),
    fan_speed: fanSpeeds[method] ?? 0,
    rack_position: rack,
    rack_accessories: [accessory],
    time_based: {
      cooking_time,
      ...(isAdaptive && { adaptive_cooking_times: { min: cooking_time * 0.8, max: cooking_time * 1.3 } }),
      cooking_state_notifications: Object.entries(alerts).map(([name, after]) => ({
        notification_category: `${name}_time`,
        timer: minutes(after),
      })),
    },
    ...(hasProbe && {
      temp_based: { ...(removeAt && { remove_temp: removeAt }), estimated_cooking_time: cooking_time },
    }),
  };
}

function ovenCook(name: string, cook: OvenCook): PresetSketch {
  const { icon, steps, target, restMinutes = 0, isKeptWarm = false, before = [], alert, tip } = cook;
  const first = steps[0]?.rack ?? 'middle';
  return results({
    name,
    icon: `${icon}.png`,
    cook_settings: {
      keep_warm: isKeptWarm,
      rest_time: minutes(restMinutes),
      ...(target && { temp_based: { target_temp: target } }),
      cooking_methods: steps.map((step, index) => ovenStep(step, index, !!target)),
    },
    pre_cook_instructions: [
      { title: 'Place the rack', description: `Slide the rack into the ${first} position.` },
      ...before.map((description) => ({ title: 'Prepare', description })),
      ...(target
        ? [
            {
              title: 'Insert the probe',
              description: 'Push it into the thickest part, up to the line on its shaft.',
              image: 'img_insert_probe',
              is_thermometer: true,
            },
          ]
        : []),
    ],
    ...(alert && { reminder: { type: 'safety_alert', description: alert } }),
    ...(tip && { reminder: { type: 'tip', description: tip } }),
  });
}

const poultryAlert = 'Poultry is safe at 165 °F. Check it in a second spot, close to the bone.';

const single = (method: Method, heat: number, cookMinutes: number, more: Partial<Step> = {}): Step[] => [
  { method, heat, minutes: cookMinutes, isAdaptive: true, ...more },
];

const airFry = (heat: number, cookMinutes: number, more: Partial<Step> = {}) =>
  single('METHOD_AIR_FRY', heat, cookMinutes, {
    accessory: 'airFryBasket',
    alerts: { shake_food: cookMinutes / 2 },
    ...more,
  });

/** A preset for toast in a given shade. `suffix` is part of the pictures' names. */
function toast(name: string, icon: string, suffix: string, shade: number, frozenShades = 5): PresetSketch {
  return results({
    name,
    icon: `${icon}.png`,
    cook_settings: {
      keep_warm: false,
      cooking_methods: [
        {
          cooking_method: 'METHOD_TOAST',
          auto_start: true,
          rack_position: 'middle',
          rack_accessories: ['wireRack'],
          time_based: {
            shade_level: shade,
            is_frozen: false,
            setting: {
              shade_level: {
                enum: [0, 1, 2, 3, 4].map((value) => ({
                  value,
                  image: `img_${suffix}_${value + 1}.png`,
                  ...(value < frozenShades && { frozen_offset: 45 }),
                })),
              },
            },
          },
        },
      ],
    },
    pre_cook_instructions: [],
    reminder: {
      type: 'tip',
      description:
        suffix === 'bagel' ? 'Place the bagel cut-side up.' : 'Lay the slices on the middle of the rack.',
      image: `img_${suffix}_3`,
    },
  });
}

const toasts = category(
  'Toast',
  { icon: 'ico_bread', data: { description: 'Bread, bagels, muffins and waffles' } },
  type('Bread', { icon: 'ico_bread' }, toast('Bread', 'ico_bread', 'toast', 2)),
  type('Bagel', { icon: 'ico_bagel' }, toast('Bagel', 'ico_bagel', 'bagel', 2)),
  type('English Muffin', { icon: 'ico_roll' }, toast('English Muffin', 'ico_roll', 'bagel', 3)),
  // Frozen waffles don't have the darkest shade: they would burn before they have thawed.
  type('Waffles', { icon: 'ico_waffle' }, toast('Waffles', 'ico_waffle', 'toast', 1, 4)),
  type('Sourdough', { icon: 'ico_loaf' }, toast('Sourdough', 'ico_loaf', 'toast', 3)),
);

const salmonSteps = (cookMinutes: number, target: number): Step[] => [
  { method: 'METHOD_ROAST', heat: 375, minutes: cookMinutes, removeAt: target - 15 },
  { method: 'METHOD_BROIL', minutes: 3, removeAt: target - 5, rack: 'top', alerts: { check_food: 2 } },
];

const salmonDonenesses = (cookMinutes: number) =>
  createDonenessChoices({ levels: fishDonenessLevels, picture: 'salmon', pick: 'med' }, (target, index) =>
    ovenCook('Salmon', {
      icon: 'ico_salmon',
      steps: salmonSteps(cookMinutes + index * 2, target),
      target,
      restMinutes: 2,
      before: ['Brush the fillets with oil, and lay them on their skin.'],
    }),
  );

/** Presets that the thermometer's preset tree contains as well, for users who have both appliances. */
export const salmonInOven = salmonDonenesses(11);

export const wholeChickenInOven = ovenCook('Whole Chicken', {
  icon: 'ico_poultry',
  steps: single('METHOD_ROAST', 375, 65, { rack: 'bottom', removeAt: 160, alerts: { baste_food: 35 } }),
  target: 165,
  restMinutes: 10,
  before: ['Pat the skin dry, and tie the legs together.'],
  alert: poultryAlert,
});

/** Meat can only be cooked with a probe, because the time alone doesn't show when it is done. */
const probeOnly = { temp_based_only: true };

const meat = category(
  'Beef & Pork',
  { icon: 'ico_beef', data: { description: 'Steak, chops, meatloaf and bacon' } },
  cut(
    'Steak',
    { icon: 'ico_steak', data: probeOnly },
    ...createDonenessChoices(
      { levels: meatDonenessLevels, picture: 'st', pick: 'medrare', data: probeOnly },
      (target, index, name) => {
        const steak = ovenCook(`${name} Steak`, {
          icon: 'ico_steak',
          steps: [
            { method: 'METHOD_ROAST', heat: 275, minutes: 20 + index * 4, removeAt: target - 20 },
            { method: 'METHOD_BROIL', minutes: 4, removeAt: target - 5, rack: 'top' },
          ],
          target,
          restMinutes: 5,
          before: ['Salt the steak on both sides.'],
        });
        return { ...steak, data: { ...steak.data, ...probeOnly } };
      },
    ),
  ),
  cut(
    'Pork Chops',
    { icon: 'ico_chop' },
    ...[1, 1.5].map((inches) =>
      thickness(
        [inches],
        { image: 'img_po_chop_med_03' },
        ovenCook('Pork Chops', {
          icon: 'ico_chop',
          steps: single('METHOD_ROAST', 400, 14 * inches, {
            removeAt: 140,
            alerts: { flip_food: 7 * inches },
          }),
          target: 145,
          restMinutes: 3,
        }),
      ),
    ),
  ),
  cut(
    'Meatloaf',
    { icon: 'ico_roast' },
    ovenCook('Meatloaf', {
      icon: 'ico_roast',
      steps: [
        { method: 'METHOD_BAKE', heat: 350, minutes: 50 },
        { method: 'METHOD_BROIL', minutes: 4 },
      ],
      target: 160,
      restMinutes: 10,
      before: ['Brush the loaf with ketchup.'],
    }),
  ),
  cut(
    'Bacon',
    { icon: 'ico_bacon', data: timeRange(9, 14) },
    ovenCook('Bacon', {
      icon: 'ico_bacon',
      steps: single('METHOD_AIR_FRY', 375, 11),
      before: ['Lay the strips side by side.'],
      tip: 'Keep the crumb tray in: it catches the fat.',
    }),
  ),
);

const poultry = category(
  'Poultry',
  { icon: 'ico_poultry', data: { description: 'Chicken and turkey' } },
  cut(
    'Chicken Wings',
    { icon: 'ico_wings' },
    ...(
      [
        ['Fresh', 22],
        ['Frozen', 30],
      ] as const
    ).map(([name, cookMinutes]) =>
      freshness(
        name,
        { icon: 'ico_wings', data: timeRange(cookMinutes - 2, cookMinutes + 4) },
        ovenCook('Chicken Wings', {
          icon: 'ico_wings',
          steps: airFry(400, cookMinutes),
          before: ['Pat them dry. Dry skin turns crisp.'],
          alert: poultryAlert,
        }),
      ),
    ),
  ),
  cut(
    'Chicken Breast',
    { icon: 'ico_breast', data: { is_chef_pick: true } },
    cookingMethod(
      'Air Fry',
      { icon: 'ico_airfry', data: timeRange(16, 20) },
      ovenCook('Chicken Breast', {
        icon: 'ico_breast',
        steps: airFry(375, 18, { removeAt: 160, alerts: { flip_food: 9 } }),
        target: 165,
        restMinutes: 5,
        alert: poultryAlert,
      }),
    ),
    cookingMethod(
      'Roast',
      { icon: 'ico_oven', data: timeRange(22, 28) },
      ovenCook('Chicken Breast', {
        icon: 'ico_breast',
        steps: single('METHOD_ROAST', 400, 24, { removeAt: 160 }),
        target: 165,
        restMinutes: 5,
        alert: poultryAlert,
      }),
    ),
  ),
  cut('Whole Chicken', { icon: 'ico_poultry', data: timeRange(60, 75) }, wholeChickenInOven),
  cut(
    'Turkey Breast',
    { icon: 'ico_breast', data: timeRange(50, 70) },
    ovenCook('Turkey Breast', {
      icon: 'ico_breast',
      steps: single('METHOD_ROAST', 350, 60),
      target: 165,
      restMinutes: 10,
      alert: poultryAlert,
    }),
  ),
);

const fish = category(
  'Fish & Seafood',
  { icon: 'ico_fish', data: { description: 'Salmon, shrimp and fish sticks' } },
  type(
    'Salmon',
    { icon: 'ico_salmon' },
    ...[
      [0.5, 1],
      [1, 1.5],
    ].map((inches, index) =>
      thickness(inches, { image: 'img_salmon_med_03' }, ...salmonDonenesses(8 + index * 4)),
    ),
  ),
  type(
    'Shrimp',
    { icon: 'ico_shrimp' },
    ovenCook('Shrimp', { icon: 'ico_shrimp', steps: airFry(400, 7), before: ['Toss them in oil.'] }),
  ),
  type(
    'Fish Sticks',
    { icon: 'ico_fish' },
    ovenCook('Fish Sticks', { icon: 'ico_fish', steps: airFry(400, 12) }),
  ),
);

const roasted = (name: string, icon: string, cookMinutes: number, before: string) =>
  type(
    name,
    { icon, data: timeRange(cookMinutes, cookMinutes + 6) },
    cookingMethod(
      'Air Fry',
      { icon: 'ico_airfry' },
      ovenCook(name, { icon, steps: airFry(390, cookMinutes), before: [before] }),
    ),
    cookingMethod(
      'Roast',
      { icon: 'ico_oven' },
      ovenCook(name, { icon, steps: single('METHOD_ROAST', 425, cookMinutes * 1.3), before: [before] }),
    ),
  );

const vegetables = category(
  'Vegetables',
  { icon: 'ico_vegetables', data: { description: 'Potatoes, broccoli, carrots and more' } },
  subCategory(
    'Potatoes',
    { icon: 'ico_potato' },
    type(
      'French Fries',
      { icon: 'ico_fries' },
      ...[0.5, 1, 1.5].map((pounds) =>
        weight(
          [pounds],
          { image: 'img_fries', data: { description: pounds > 1 ? 'Shake them twice' : 'In one layer' } },
          ovenCook('French Fries', { icon: 'ico_fries', steps: airFry(400, 14 + pounds * 8) }),
        ),
      ),
    ),
    roasted('Potato Wedges', 'ico_potato', 22, 'Toss them in oil and salt.'),
    roasted('Sweet Potatoes', 'ico_sweet_potato', 18, 'Cut them into cubes of an inch.'),
  ),
  roasted('Broccoli', 'ico_broccoli', 9, 'Toss the florets in oil.'),
  roasted('Bell Peppers', 'ico_pepper', 12, 'Cut them into strips.'),
  roasted('Carrots', 'ico_vegetables', 16, 'Halve them lengthwise.'),
  roasted('Mushrooms', 'ico_mushroom', 10, 'Leave the small ones whole.'),
);

const baking = category(
  'Pizza & Baking',
  { icon: 'ico_pizza', data: { description: 'Pizza, cookies and lasagna' } },
  type(
    'Pizza',
    { icon: 'ico_pizza' },
    ...(
      [
        ['Fresh', 12],
        ['Frozen', 16],
      ] as const
    ).map(([name, cookMinutes]) =>
      freshness(
        name,
        { icon: 'ico_pizza' },
        ovenCook(`${name} Pizza`, {
          icon: 'ico_pizza',
          steps: single('METHOD_BAKE', 450, cookMinutes, { rack: 'bottom' }),
        }),
      ),
    ),
  ),
  type(
    'Cookies',
    { icon: 'ico_cookie' },
    ovenCook('Cookies', {
      icon: 'ico_cookie',
      steps: single('METHOD_BAKE', 350, 11),
      tip: 'They look too soft when they are done, and set while they cool.',
    }),
  ),
  type(
    'Banana Bread',
    { icon: 'ico_loaf' },
    ovenCook('Banana Bread', {
      icon: 'ico_loaf',
      steps: single('METHOD_BAKE', 325, 55, { removeAt: 200, alerts: { cover_foil: 35 } }),
      target: 200,
      restMinutes: 10,
    }),
  ),
  type(
    'Lasagna',
    { icon: 'ico_lasagna' },
    ovenCook('Lasagna', {
      icon: 'ico_lasagna',
      steps: [
        { method: 'METHOD_BAKE', heat: 350, minutes: 35, removeAt: 150, alerts: { remove_foil: 25 } },
        { method: 'METHOD_BROIL', minutes: 4, removeAt: 160, rack: 'middle' },
      ],
      target: 165,
      isKeptWarm: true,
      before: ['Cover the dish with foil.'],
    }),
  ),
);

const snacks = category(
  'Eggs & Snacks',
  { icon: 'ico_egg', data: { description: 'Eggs, nuggets and dried apples' } },
  type(
    'Boiled Eggs',
    { icon: 'ico_egg' },
    ...(
      [
        ['Soft', 9],
        ['Hard', 14],
      ] as const
    ).map(([name, cookMinutes]) =>
      doneness(
        name,
        { image: 'img_egg', data: { is_usda_approved: name === 'Hard' } },
        ovenCook(`${name}-Boiled Eggs`, {
          icon: 'ico_egg',
          steps: single('METHOD_BAKE', 275, cookMinutes, { accessory: 'eggTray' }),
          tip: 'Cool them in ice water afterwards.',
        }),
      ),
    ),
  ),
  type(
    'Chicken Nuggets',
    { icon: 'ico_nuggets' },
    ovenCook('Chicken Nuggets', { icon: 'ico_nuggets', steps: airFry(400, 12) }),
  ),
  type(
    'Dried Apples',
    { icon: 'ico_apple' },
    ovenCook('Dried Apples', {
      icon: 'ico_apple',
      steps: [{ method: 'METHOD_DEHYDRATE', heat: 135, minutes: 480, accessory: 'dehydrateRack' }],
      before: ['Slice them as thin as a coin.'],
    }),
  ),
);

export const ovenFoods = [toasts, poultry, meat, fish, vegetables, baking, snacks];
