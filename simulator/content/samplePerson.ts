/*
 * Fills a simulated cloud with one user and the traces of regular use: appliances, probes, cooks,
 * likes, a basket, a favourite and a notice. The constants at the top describe the kitchen and the
 * cooks without owner or date. addSamplePerson creates the account first, because the other
 * records refer to its id, and then writes each group into its own store. Ages in hours are
 * counted back from the cloud's clock, so the data looks equally recent whenever the simulator
 * starts.
 */
import { COOKING_CATEGORY } from '../../src/base/catalogue/cookingCategory.ts';
import type { Cloud } from '../cloud.ts';
import { profilesOf } from '../graphql/people.ts';
import { createAccount, findByEmail, newPassword } from '../identity/accounts.ts';
import { type Appliance, appliancesOf, probesIn, probesOf } from '../services/appliances.ts';
import { currentBasketOf, fillBasket, saveBasket } from '../services/baskets.ts';
import { likesOf } from '../services/recipes.ts';
import { favoritesOf, historyOf, noticesOf } from '../services/userActivity.ts';
import { takeUserRecord } from '../services/userRecords.ts';
import { PRESET_VERSION } from './presets/trees.ts';
import { recipes } from './recipes.ts';

/**
 * Also the mark by which addSamplePerson recognises that the user exists. sampleUser.ts uses the
 * same address, so in one cloud only the first of the two functions to run adds its user.
 */
const email = 'sam@example.com';
const HOUR_MS = 3_600_000;

/**
 * Shared by the three appliances. It is spread first, so an appliance could override a single
 * version.
 */
const versions = { hw_version: '1.0', manifest_version: '1.3.0', esp_version: '1.3.0' };

const kitchen: Appliance[] = [
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e001',
    model_number: 'TP21-6-WIFI',
    serial_number: 'TP21-0000002',
    name: 'Big Pot',
    signature: 'sample-cooker',
  },
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e002',
    model_number: 'TV12-4D-HUB',
    serial_number: 'TV12-0000002',
    name: 'Grill Quill',
    signature: 'sample-hub',
  },
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e003',
    model_number: 'TV11',
    serial_number: 'TV11-0000002',
    name: 'Mini Oven',
    signature: 'sample-oven',
  },
];

/**
 * Goes by position, so the order of kitchen matters: a new appliance belongs at the end, or cooks
 * would move to another device.
 */
const [cooker, hub, oven] = kitchen.map(({ device_id, name }) => ({ device_id, device_name: name }));

/** What the app keeps of a cook that followed a recipe. */
function follow(recipeId: string, appliance: typeof cooker) {
  // Without a match the recipe is undefined, and the optional chaining below yields undefined
  // fields instead of an exception.
  const recipe = recipes.find(({ recipe_id }) => recipe_id === recipeId);
  // The device fields come from the argument, the rest from the recipe. For example,
  // follow('dill-salmon', hub) has the session id 'sample-dill-salmon' and the hub's device_id.
  // Callers add what the recipe doesn't know, such as target_temp, after spreading the result.
  return {
    ...appliance,
    session_id: `sample-${recipeId}`,
    recipe_id: recipe?.recipe_id,
    name: recipe?.name,
    devices: recipe?.devices,
    difficulty_level: recipe?.difficulty_level,
    yield_number: recipe?.yield_number,
    yield_type: recipe?.yield_type,
    total_time: recipe?.total_time,
    active_time: recipe?.active_time,
    appliance: recipe?.appliance,
    // The storage's own address, which stays right on whatever port the simulator runs.
    cover_photo: `https://torvel-recipes.s3.amazonaws.com/${recipe?.recipe_id}.jpg`,
  };
}

/** The newest last. */
const cooks = [
  ...[
    { hoursAgo: 400, data: follow('beef-stew', cooker) },
    { hoursAgo: 310, data: follow('margherita-pizza', oven) },
    { hoursAgo: 240, data: { ...follow('ribeye-steak', hub), target_temp: 130 } },
  ].map((cook) => ({ ...cook, type: COOKING_CATEGORY.GUIDED_COOKING, model_number: '' })),
  {
    hoursAgo: 170,
    type: COOKING_CATEGORY.CALCULATOR,
    model_number: 'TP21-6-WIFI',
    data: {
      ...cooker,
      session_id: 'sample-rice',
      name: 'Brown Rice',
      icon: 'ico_rice.png',
      cooking_method: 0,
      cooking_time: 1320,
      result_node_id: 'ASC-root-grains-rice-brown_rice-pressure_cook-1_cup-results',
      selected_node_ids: [
        'ASC-root-grains',
        'ASC-root-grains-rice',
        'ASC-root-grains-rice-brown_rice',
        'ASC-root-grains-rice-brown_rice-pressure_cook',
        'ASC-root-grains-rice-brown_rice-pressure_cook-1_cup',
      ],
    },
  },
  {
    hoursAgo: 75,
    type: COOKING_CATEGORY.GUIDED_COOKING,
    model_number: '',
    data: { ...follow('dill-salmon', hub), target_temp: 120 },
  },
  {
    hoursAgo: 50,
    type: COOKING_CATEGORY.PRESET,
    model_number: 'TV11',
    data: {
      ...oven,
      session_id: 'sample-pizza',
      name: 'Fresh Pizza',
      icon: 'ico_pizza.png',
      total_time: 720,
      cooking_methods: [{ cooking_method: 'METHOD_BAKE', cooking_time: 720, target_cavity_temp: 450 }],
      preset: {
        path: 'root|pizza_baking|pizza|fresh|results',
        food_path: 'root|pizza_baking|pizza',
        version: PRESET_VERSION,
        calculator_type: 'ASO',
      },
    },
  },
  {
    hoursAgo: 26,
    type: COOKING_CATEGORY.CALCULATOR,
    model_number: 'TV12-4D-HUB',
    data: {
      ...hub,
      session_id: 'sample-steak',
      name: 'Ribeye Steak',
      icon: 'ico_beef.png',
      description: 'Medium Rare',
      target_temp: 130,
      total_time: 1860,
      preset: {
        path: 'root|beef|steaks|ribeye_steak|1_in|medium_rare|results',
        food_path: 'root|beef|steaks|ribeye_steak',
        version: PRESET_VERSION,
        calculator_type: 'AST',
      },
    },
  },
];

/** Somebody who has cooked with the app for a while, so that a newcomer can look around at once. */
export function addSamplePerson(cloud: Cloud): void {
  // Makes repeated calls harmless: if the account exists, nothing below runs, and records that
  // have been changed or removed since aren't restored.
  if (findByEmail(cloud, email)) return;
  const account = createAccount(cloud, {
    email,
    emailVerified: true,
    displayName: 'Baker, Sam',
    ...newPassword({ email }, 'letscook'),
  });
  // No id is passed to createAccount, so it is known only from here on.
  const user_id = account.id;
  // Owner and creation time for a record of the given age. stamp(3) subtracts 3 * 3,600,000 =
  // 10,800,000 ms from the cloud's clock and writes the result as ISO text in UTC.
  const stamp = (hours: number) => ({
    user_id,
    created_at: new Date(cloud.now() - hours * HOUR_MS).toISOString(),
  });

  takeUserRecord(cloud, account);
  profilesOf(cloud).put(user_id, {
    user_id,
    username: 'sam.cooks',
    bio: 'Sunday roasts and weekday shortcuts.',
    use_default_picture: true,
    profile_default_image_id: 'carrot',
  });
  // At 2000 hours, the appliances were connected long before the oldest cook, which is 400 hours
  // old. Only created_at is taken from the stamp, because an appliance names its user in owner.
  for (const appliance of kitchen) {
    appliancesOf(cloud).put({ ...appliance, owner: user_id, first_connected_at: stamp(2000).created_at });
  }
  // The probes belong to the hub, the second appliance in kitchen. The fallback would apply only
  // if that entry were missing.
  for (const probe of probesIn(hub?.device_id ?? '', 2)) probesOf(cloud).put({ ...probe, owner: user_id });
  // Takes hoursAgo out of the cook, so that the stored entry has dates but no relative age.
  for (const { hoursAgo, ...cook } of cooks) {
    const { created_at } = stamp(hoursAgo);
    // Two cooks of the same age would get the same id, so the ages in cooks must differ.
    const cooking_history_id = `${user_id}-${hoursAgo}`;
    const entry = { ...cook, user_id, created_at, updated_at: created_at, cooking_history_id };
    historyOf(cloud).put(cooking_history_id, { ...entry, cooking_key: undefined });
  }
  // The key joins user and recipe, which gives each pair a single like.
  for (const recipe_id of ['ribeye-steak', 'mushroom-risotto']) {
    likesOf(cloud).put(`${user_id}/${recipe_id}`, { user_id, recipe_id });
  }
  const basket = fillBasket(currentBasketOf(cloud, user_id), ['chickpea-curry', 'rosemary-potatoes']);
  // The spread comes first, so that platform and status replace those of the current basket. The
  // newcomer thus finds an order that is already complete.
  saveBasket(cloud, { ...basket, platform_id: 'instacart', status: 'PURCHASED' });
  // Saved 160 hours ago, ten hours after the rice cook in cooks, with the same cooking method and
  // time.
  favoritesOf(cloud).put(`${user_id}-rice`, {
    ...stamp(160),
    favorite_calculation_id: `${user_id}-rice`,
    name: 'Sunday Rice',
    model_number: 'TP21-6-WIFI',
    data: { icon: 'ico_rice.png', cooking_method: 0, cooking_time: 1320, pres_level: 1, pres_release: 2 },
  });
  noticesOf(cloud).put(`${user_id}-salmon`, {
    ...stamp(3),
    notification_id: `${user_id}-salmon`,
    title: 'Dinner in 25 minutes',
    body: 'Salmon with dill butter, taken out at just the right moment.',
    is_new: true,
    notification_data: { type: 'recipe', recipe_id: 'dill-salmon' },
  });
}
