/*
 * Builds past cooks as plain data: the sample user's own, a friend's, and a saved calculation. An
 * entry holds its age in hours instead of a date, and addSampleUser in sampleUser.ts turns that
 * age into timestamps and into the entry's id when it stores the cook. Guided cooks get their data
 * from follow, which copies details out of the recipe list, and alert settings come from rule. The
 * appliance fields are spread in from sampleKitchen.ts, so a cook refers to the same device id as
 * the appliance itself.
 */
import { COOKING_CATEGORY } from '../../src/base/catalogue/cookingCategory.ts';
import { NOTIFICATION_CATEGORY_NUM as COOKING_ALERT } from '../../src/base/catalogue/notificationCategories.ts';
import { PRESET_VERSION } from './presets/trees.ts';
import { recipes } from './recipes.ts';
import { cooker, hub, oven } from './sampleKitchen.ts';

/** The history entry of a cook that followed a recipe. */
function follow(recipeId: string, appliance: typeof cooker) {
  // An id that isn't in the recipe list doesn't throw. The fields read from the recipe then become
  // undefined, while session_id is still built from the argument, so a change of a recipe's id
  // must be repeated in the calls below.
  const recipe = recipes.find(({ recipe_id }) => recipe_id === recipeId);
  // The spread supplies device_id and device_name. The later appliance field is something else: it
  // comes from the recipe and doesn't replace the spread values. The session id depends on the
  // recipe alone, so follow('beef-stew', cooker) gives 'sample-beef-stew', and a second cook of
  // the same recipe would get the same session id.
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
    // Address at the maker's real storage. Unlike an address of the simulator, it doesn't depend on the port.
    cover_photo: `https://torvel-recipes.s3.amazonaws.com/${recipe?.recipe_id}.jpg`,
  };
}

/**
 * Builds one alert setting. Its id is derived from the category, so ids within a list differ only
 * as long as no category occurs twice in it; the roast's three cooking-state rules have three
 * different ones. The fields are spread last and would therefore replace an id or category of the
 * same name.
 */
const rule = (notification_category: number, fields: object) => ({
  notification_id: `rule-${notification_category}`,
  notification_category,
  ...fields,
});

/**
 * A history entry before it has an owner, a date and an id, which addCook in sampleUser.ts adds.
 */
interface SampleCook {
  /**
   * Age at the time when the user is added. It also becomes part of the entry's id, so no two
   * cooks, including the friend's, may have the same value. The oldest roast gets 181 * 24 + 5 =
   * 4349, which is past 180 days (4320 hours); the next gets 3605 and is within them.
   */
  hoursAgo: number;
  /**
   * One of the values of COOKING_CATEGORY.
   */
  type: number;
  /**
   * Empty for the guided cooks, whose appliance can be told only from the device fields in data.
   */
  model_number: string;
  /**
   * A string is stored as it stands, without being parsed, which lets the list contain an entry
   * with incomplete JSON.
   */
  data: Record<string, unknown> | string;
}

/** Past cooks, the newest last. */
export const sampleCooks: SampleCook[] = [
  // Cooks before and after the limit of 180 days, after which the cloud deletes their measurements.
  ...[181, 150, 149].map((daysAgo) => ({
    hoursAgo: daysAgo * 24 + 5,
    type: COOKING_CATEGORY.MANUAL,
    model_number: 'TV12-4D-HUB',
    data: {
      ...hub,
      session_id: `sample-roast-${daysAgo}`,
      name: 'Roast Beef',
      description: 'Medium',
      probe_address: 'c0:ff:ee:00:01:01',
      target_temp: 145,
      cooking_state_notifications: [
        rule(COOKING_ALERT.FLIP_FOOD, { condition: { internal_temp: { gte: 96 } }, trigger_start: 10 }),
        rule(COOKING_ALERT.REMOVE_FROM_HEAT, { condition: { internal_temp: { gte: 140 } } }),
        rule(COOKING_ALERT.REST_TIME_COMPLETE, { trigger_start: 6, timer: 600 }),
      ],
      session_notifications: [rule(COOKING_ALERT.AMBIENT_RISE, { condition: { ambient_temp: { gt: 350 } } })],
    },
  })),
  {
    hoursAgo: 1200,
    type: COOKING_CATEGORY.MANUAL,
    model_number: 'TP21-6-WIFI',
    // An entry that was cut off, as by early versions of the app.
    data: '{"name":"Chili sin car',
  },
  {
    hoursAgo: 700,
    type: COOKING_CATEGORY.MANUAL,
    model_number: 'TV11',
    data: {
      ...oven,
      session_id: 'sample-chicken',
      type: 'MANUAL',
      keep_warm: true,
      cooking_methods: [
        {
          method_id: 'first',
          cooking_method: 'METHOD_ROAST',
          cooking_time: 1800,
          target_cavity_temp: 400,
          fan_speed: 1,
          rack_position: 'bottom',
        },
        {
          method_id: 'second',
          cooking_method: 'METHOD_AIR_FRY',
          cooking_time: 300,
          target_cavity_temp: 425,
          fan_speed: 3,
          rack_position: 'bottom',
          auto_start: true,
        },
      ],
    },
  },
  {
    hoursAgo: 500,
    type: COOKING_CATEGORY.MANUAL,
    model_number: 'TP21-6-WIFI',
    data: {
      ...cooker,
      session_id: 4711,
      name: 'Sunday Broth',
      cooking_method: 0,
      cooking_time: 5400,
      delay_time: 7200,
      pres_level: 1,
      pres_release: 2,
      keep_warm: 1,
    },
  },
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
      type: 'PRESET',
      path: 'root|pizza_baking|pizza|fresh|results',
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

/** A friend's cook in which the sample user has taken part. */
export const friendsCook: SampleCook = {
  hoursAgo: 98,
  type: COOKING_CATEGORY.MANUAL,
  model_number: 'TV12-4D-HUB',
  data: {
    device_name: "Nora's Smoker",
    session_id: 'sample-brisket',
    name: 'Brisket',
    probe_nickname: 'Big One',
    target_temp: 203,
    cooking_state_notifications: [
      rule(COOKING_ALERT.REMOVE_FROM_HEAT, {
        condition: { internal_temp: { gte: 203 } },
        trigger_start: 10,
      }),
    ],
  },
};

/**
 * Has no age or owner, because addSampleUser adds both. It uses the same cooking method and time
 * as the 'sample-rice' cook above, so change the two together if they are to keep matching.
 */
export const sampleFavourite = {
  name: 'Sunday Rice',
  model_number: 'TP21-6-WIFI',
  data: { icon: 'ico_rice.png', cooking_method: 0, cooking_time: 1320, pres_level: 1, pres_release: 2 },
};
