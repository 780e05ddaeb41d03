import { categoryIds } from '../../services/appliances.ts';
import { salmonInOven, wholeChickenInOven } from './ovenFoods.ts';
import {
  category,
  cookingAppliance,
  cookingMethod,
  createDonenessChoices,
  cut,
  fishDonenessLevels,
  freshness,
  meatDonenessLevels,
  minutes,
  type PresetSketch,
  prep,
  results,
  subCategory,
  thickness,
  timeRange,
  type,
} from './sketch.ts';

/* Presets for the thermometer. Temperatures are in °F. */

interface ProbeCook {
  icon: string;
  target: number;
  /** How much hotter the food gets while it rests. */
  carryover?: number;
  minutes: number;
  restMinutes?: number;
  isTurned?: boolean;
  /** Food temperature at which the user has to wrap the food in foil. */
  wrapAt?: number;
  /** Steps of the preparation. A step for the probe is added automatically. */
  steps?: [title: string, description: string, image?: string][];
  alert?: string;
  tip?: string;
}

/** Values of `trigger_start`, which tell the hub when a rule starts. */
const FIRST_START = 10;
const REST_START = 6;

/**
 * The rules for the hub's alerts. Formulas are replaced by numbers when the cook starts and the probe's first reading
 * is known.
 */
function alertRules({ target, carryover = 5, restMinutes = 5, isTurned, wrapAt }: ProbeCook) {
  const removeAt = carryover ? 'remove_temp' : 'target_temp';
  const atTemperature = (notification_category: number, gte: string | number) => ({
    notification_category,
    condition: { internal_temp: { gte } },
  });
  const rules = [
    ...(isTurned ? [atTemperature(1, `expr(initial_temp + 0.45 * (${removeAt} - initial_temp))`)] : []),
    ...(wrapAt ? [atTemperature(5, wrapAt)] : []),
    atTemperature(0, target - carryover),
  ].map((rule, index) => (index === 0 ? { ...rule, trigger_start: FIRST_START } : rule));
  const rest = { notification_category: 11, timer: minutes(restMinutes), trigger_start: REST_START };
  return restMinutes ? [...rules, rest] : rules;
}

function probeCook(name: string, cook: ProbeCook): PresetSketch {
  const { icon, target, carryover = 5, restMinutes = 5, steps = [], alert, tip } = cook;
  const instructions = [
    [
      'Insert the probe',
      'Push it into the thickest part, away from bones, up to the line on its shaft.',
      'img_insert_probe',
    ],
    ...steps,
  ];
  return results({
    name,
    icon: `${icon}.png`,
    cook_settings: {
      target_temp: target,
      ...(carryover && { remove_temp: target - carryover }),
      rest_time: minutes(restMinutes),
      estimated_cooking_time: minutes(cook.minutes),
      cooking_state_notifications: alertRules(cook),
    },
    pre_cook_instructions: instructions.map(([title, description, image], index) => ({
      title,
      description,
      ...(image && { image }),
      ...(index === 0 && { is_thermometer: true }),
    })),
    ...(alert && { reminder: { type: 'safety_alert', description: alert } }),
    ...(tip && { reminder: { type: 'tip', description: tip } }),
  });
}

const dry: [string, string] = ['Pat it dry', 'A dry surface browns sooner. Salt it just before the heat.'];
const hotGrill: [string, string] = ['Heat up the grill', 'Put the food on when the grates are hot.'];
const warmOven = (degrees: number): [string, string] => [
  'Heat up the oven',
  `Set it to ${degrees} °F, and wait until it is there.`,
];

const groundMeatAlert =
  'Minced meat is only safe at its full temperature. Check a second spot before you serve it.';
const poultryAlert = 'Poultry is safe at 165 °F. Check a second spot, close to the bone.';

/** Presets for meat in each doneness, starting with `from`. */
const meatDonenesses = (
  name: string,
  picture: string,
  from: 'rare' | 'medrare' | 'med',
  cook: Omit<ProbeCook, 'target'>,
) =>
  createDonenessChoices(
    {
      levels: meatDonenessLevels.slice(meatDonenessLevels.findIndex(([key]) => key === from)),
      picture,
      pick: from === 'med' ? 'med' : 'medrare',
    },
    (target, index) => probeCook(name, { ...cook, target, minutes: cook.minutes * (1 + index * 0.15) }),
  );

const steak = (name: string, minutesPerInch = 12) =>
  cut(
    name,
    { icon: 'ico_steak', data: timeRange(minutesPerInch / 2, minutesPerInch * 3) },
    ...[0.5, 1, 1.5, 2].map((inches) =>
      thickness(
        [inches],
        {},
        ...meatDonenesses(name, 'st', 'rare', {
          icon: 'ico_steak',
          minutes: minutesPerInch * inches,
          isTurned: true,
          steps: [dry, hotGrill],
        }),
      ),
    ),
  );

const roast = (
  name: string,
  picture: string,
  icon: string,
  cookMinutes: number,
  from: 'rare' | 'med' = 'rare',
) =>
  cut(
    name,
    { icon, data: timeRange(cookMinutes, cookMinutes * 1.6) },
    ...meatDonenesses(name, picture, from, {
      icon,
      carryover: 10,
      minutes: cookMinutes,
      restMinutes: 15,
      steps: [dry, warmOven(325)],
    }),
  );

const burger = (name: string, target: number) =>
  cut(
    name,
    { icon: 'ico_burger' },
    probeCook(name, {
      icon: 'ico_burger',
      target,
      carryover: 0,
      minutes: 12,
      restMinutes: 0,
      isTurned: true,
      steps: [['Press a dent into the middle', 'The patty then stays flat.'], hotGrill],
      alert: groundMeatAlert,
    }),
  );

const beef = category(
  'Beef',
  { icon: 'ico_beef', data: { description: 'Steaks, roasts and burgers' } },
  subCategory(
    'Steaks',
    { icon: 'ico_steak' },
    steak('Ribeye Steak', 13),
    steak('New York Strip'),
    steak('Filet Mignon', 14),
    steak('Sirloin Steak'),
    steak('T-Bone Steak', 13),
    steak('Flank Steak', 10),
  ),
  subCategory(
    'Beef Roasts',
    { icon: 'ico_roast' },
    roast('Prime Rib', 'be_ro', 'ico_roast', 110),
    roast('Tenderloin Roast', 'be_ro', 'ico_roast', 45),
    roast('Tri-Tip', 'be_ro', 'ico_roast', 40),
    cut(
      'Brisket',
      { icon: 'ico_roast', data: { is_indirect_heat: true, ...timeRange(480, 720) } },
      probeCook('Brisket', {
        icon: 'ico_roast',
        target: 203,
        carryover: 0,
        minutes: 600,
        restMinutes: 60,
        steps: [
          ['Trim the fat', 'Leave a quarter of an inch on it.'],
          ['Make a zone without flames', 'The meat lies beside the heat, not above it.'],
        ],
        tip: 'The temperature stays at about 160 °F for hours. That’s normal.',
      }),
    ),
    cut(
      'Chuck Roast',
      { icon: 'ico_roast', data: { is_indirect_heat: true, ...timeRange(300, 420) } },
      probeCook('Chuck Roast', {
        icon: 'ico_roast',
        target: 200,
        carryover: 0,
        minutes: 360,
        restMinutes: 30,
        wrapAt: 165,
        steps: [['Make a zone without flames', 'The meat lies beside the heat, not above it.']],
      }),
    ),
  ),
  subCategory(
    'Ground Beef',
    { icon: 'ico_burger' },
    burger('Beef Burger', 160),
    cut(
      'Meatloaf',
      { icon: 'ico_roast' },
      probeCook('Meatloaf', {
        icon: 'ico_roast',
        target: 160,
        minutes: 60,
        restMinutes: 10,
        steps: [warmOven(350)],
        alert: groundMeatAlert,
      }),
    ),
  ),
);

const bird = (
  name: string,
  icon: string,
  cookMinutes: number,
  restMinutes = 5,
  steps = [dry, warmOven(425)],
) => probeCook(name, { icon, target: 165, minutes: cookMinutes, restMinutes, steps, alert: poultryAlert });

const poultry = category(
  'Poultry',
  { icon: 'ico_poultry', data: { description: 'Chicken, turkey and duck' } },
  subCategory(
    'Chicken',
    { icon: 'ico_poultry' },
    cut(
      'Chicken Breast',
      { icon: 'ico_breast' },
      prep(
        'Boneless',
        { icon: 'ico_breast', data: timeRange(18, 25) },
        bird('Chicken Breast', 'ico_breast', 22),
      ),
      prep(
        'Bone-In',
        { icon: 'ico_breast', data: timeRange(30, 40) },
        bird('Chicken Breast', 'ico_breast', 35),
      ),
    ),
    cut(
      'Chicken Thighs',
      { icon: 'ico_drumstick' },
      probeCook('Chicken Thighs', {
        icon: 'ico_drumstick',
        target: 180,
        carryover: 0,
        minutes: 35,
        steps: [dry, warmOven(425)],
        tip: 'Dark meat becomes tender above 175 °F.',
      }),
    ),
    cut(
      'Whole Chicken',
      { icon: 'ico_poultry', data: timeRange(60, 90) },
      cookingAppliance(
        'MiniOven',
        { icon: 'ico_oven', data: { device_category_id: categoryIds.oven } },
        wholeChickenInOven,
      ),
      cookingAppliance('Oven', { icon: 'ico_oven' }, bird('Whole Chicken', 'ico_poultry', 75, 10)),
      cookingAppliance(
        'Grill',
        { icon: 'ico_grill', data: { is_indirect_heat: true } },
        bird('Grilled Whole Chicken', 'ico_poultry', 70, 10, [dry, hotGrill]),
      ),
    ),
  ),
  subCategory(
    'Turkey',
    { icon: 'ico_poultry' },
    cut('Turkey Breast', { icon: 'ico_breast' }, bird('Turkey Breast', 'ico_breast', 90, 15)),
    cut(
      'Whole Turkey',
      { icon: 'ico_poultry', data: timeRange(150, 240) },
      prep(
        'Whole',
        { icon: 'ico_poultry' },
        bird('Whole Turkey', 'ico_poultry', 200, 30, [dry, warmOven(325)]),
      ),
      prep('Spatchcocked', { icon: 'ico_poultry' }, bird('Spatchcocked Turkey', 'ico_poultry', 90, 20)),
    ),
    burger('Turkey Burger', 165),
  ),
  subCategory(
    'Duck',
    { icon: 'ico_drumstick' },
    cut(
      'Duck Breast',
      { icon: 'ico_breast' },
      ...meatDonenesses('Duck Breast', 'st', 'medrare', {
        icon: 'ico_breast',
        minutes: 14,
        steps: [['Score the skin', 'Cut it crosswise, without reaching the meat.']],
      }),
    ),
  ),
);

const pork = category(
  'Pork',
  { icon: 'ico_pork', data: { description: 'Chops, roasts, ribs and sausages' } },
  cut(
    'Pork Chops',
    { icon: 'ico_chop' },
    ...[1, 1.5, 2].map((inches) =>
      thickness(
        [inches],
        {},
        ...meatDonenesses('Pork Chops', 'po_chop', 'med', {
          icon: 'ico_chop',
          minutes: 14 * inches,
          isTurned: true,
          steps: [dry, hotGrill],
        }),
      ),
    ),
  ),
  roast('Pork Tenderloin', 'po_ro', 'ico_pork', 28, 'med'),
  roast('Pork Loin Roast', 'po_ro', 'ico_pork', 70, 'med'),
  cut(
    'Ham',
    { icon: 'ico_pork' },
    // Missing values are null here, as in some of the service's presets.
    results({
      name: 'Ham',
      icon: 'ico_pork.png',
      cook_settings: {
        target_temp: 145,
        remove_temp: null,
        rest_time: null,
        estimated_cooking_time: minutes(100),
        cooking_state_notifications: [
          {
            notification_category: 0,
            condition: { internal_temp: { gte: 145 }, ambient_temp: null },
            timer: null,
            trigger_start: FIRST_START,
          },
        ],
      },
      pre_cook_instructions: null,
      reminder: null,
    }),
  ),
  cut(
    'Pork Shoulder',
    { icon: 'ico_pork', data: { is_indirect_heat: true, ...timeRange(420, 600) } },
    ...(
      [
        ['Pulled', 203],
        ['Sliced', 185],
      ] as const
    ).map(([name, target]) =>
      prep(
        name,
        { icon: 'ico_pork' },
        probeCook(`${name} Pork`, {
          icon: 'ico_pork',
          target,
          carryover: 0,
          minutes: target * 2.6,
          restMinutes: 60,
          steps: [['Make a zone without flames', 'The meat lies beside the heat, not above it.']],
          tip: 'Wrap it in foil when its crust is as dark as you like it.',
        }),
      ),
    ),
  ),
  cut(
    'Sausages',
    { icon: 'ico_sausage' },
    probeCook('Sausages', {
      icon: 'ico_sausage',
      target: 160,
      carryover: 0,
      minutes: 18,
      restMinutes: 0,
      isTurned: true,
      steps: [['Probe them lengthwise', 'From one end, so that the tip lies in the middle.']],
      alert: groundMeatAlert,
    }),
  ),
);

const lamb = category(
  'Lamb',
  { icon: 'ico_lamb', data: { description: 'Chops, roasts and burgers' } },
  cut(
    'Lamb Chops',
    { icon: 'ico_chop' },
    ...[1, 1.5].map((inches) =>
      thickness(
        [inches],
        {},
        ...meatDonenesses('Lamb Chops', 'la_chop', 'rare', {
          icon: 'ico_chop',
          minutes: 9 * inches,
          isTurned: true,
          steps: [dry, hotGrill],
        }),
      ),
    ),
  ),
  roast('Rack of Lamb', 'la_ro', 'ico_lamb', 30),
  roast('Leg of Lamb', 'la_ro', 'ico_lamb', 95),
  burger('Lamb Burger', 160),
);

const fishDonenesses = (name: string, icon: string, cookMinutes: number) =>
  createDonenessChoices({ levels: fishDonenessLevels, picture: 'salmon', pick: 'med' }, (target, index) =>
    probeCook(name, {
      icon,
      target,
      minutes: cookMinutes + index * 3,
      restMinutes: 3,
      steps: [dry, warmOven(400)],
    }),
  );

const fillet = (name: string, icon = 'ico_fish') =>
  type(
    name,
    { icon },
    probeCook(name, { icon, target: 145, minutes: 14, restMinutes: 2, steps: [dry, warmOven(400)] }),
  );

const fish = category(
  'Fish & Seafood',
  { icon: 'ico_fish', data: { description: 'Salmon, tuna, cod and more' } },
  type(
    'Salmon',
    { icon: 'ico_salmon' },
    cookingAppliance(
      'MiniOven',
      { icon: 'ico_oven', data: { device_category_id: categoryIds.oven } },
      ...salmonInOven,
    ),
    cookingAppliance('Oven', { icon: 'ico_oven' }, ...fishDonenesses('Salmon', 'ico_salmon', 12)),
    cookingAppliance('Grill', { icon: 'ico_grill' }, ...fishDonenesses('Grilled Salmon', 'ico_salmon', 9)),
  ),
  type('Tuna', { icon: 'ico_salmon' }, ...fishDonenesses('Tuna', 'ico_salmon', 6)),
  fillet('Cod'),
  fillet('Halibut'),
  fillet('Swordfish'),
  type(
    'Trout',
    { icon: 'ico_fish' },
    // Missing values are left out here. The hub's alert rules are among them.
    results({
      name: 'Trout',
      icon: 'ico_fish.png',
      cook_settings: { target_temp: 145, remove_temp: 140, estimated_cooking_time: minutes(16) },
    }),
  ),
  type(
    'Lobster Tail',
    { icon: 'ico_shrimp' },
    freshness(
      'Fresh',
      { icon: 'ico_shrimp' },
      probeCook('Lobster Tail', { icon: 'ico_shrimp', target: 140, minutes: 10, restMinutes: 2 }),
    ),
    freshness(
      'Frozen',
      { icon: 'ico_shrimp' },
      probeCook('Frozen Lobster Tail', { icon: 'ico_shrimp', target: 140, minutes: 16, restMinutes: 2 }),
    ),
  ),
);

const baked = (
  name: string,
  icon: string,
  target: number,
  cookMinutes: number,
  degrees: number,
  tip?: string,
) =>
  type(
    name,
    { icon },
    probeCook(name, {
      icon,
      target,
      carryover: 0,
      minutes: cookMinutes,
      restMinutes: 10,
      steps: [warmOven(degrees)],
      tip,
    }),
  );

const vegetables = category(
  'Vegetables',
  { icon: 'ico_vegetables', data: { description: 'Potatoes and sweet potatoes' } },
  type(
    'Potatoes',
    { icon: 'ico_potato' },
    cookingMethod(
      'Oven',
      { icon: 'ico_oven' },
      probeCook('Baked Potatoes', {
        icon: 'ico_potato',
        target: 208,
        carryover: 0,
        minutes: 60,
        restMinutes: 0,
        steps: [['Prick them', 'Steam has to get out.'], warmOven(400)],
      }),
    ),
    cookingMethod(
      'Grill',
      { icon: 'ico_grill' },
      probeCook('Grilled Potatoes', {
        icon: 'ico_potato',
        target: 208,
        carryover: 0,
        minutes: 50,
        restMinutes: 0,
        steps: [['Wrap them in foil', 'One by one.'], hotGrill],
      }),
    ),
  ),
  baked('Sweet Potatoes', 'ico_sweet_potato', 205, 50, 400),
);

const baking = category(
  'Bread & Baking',
  { icon: 'ico_bread', data: { description: 'Loaves, cakes and casseroles' } },
  baked('Sourdough Bread', 'ico_loaf', 208, 45, 450, 'Let it cool for an hour before you cut it.'),
  baked('Sandwich Bread', 'ico_bread', 195, 35, 375),
  baked('Dinner Rolls', 'ico_roll', 190, 18, 375),
  baked('Cheesecake', 'ico_cake', 150, 70, 325, 'Its middle still trembles when it is done.'),
  baked('Lasagna', 'ico_lasagna', 165, 55, 375),
);

export const probeFoods = [beef, poultry, pork, lamb, fish, vegetables, baking];
