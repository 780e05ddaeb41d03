/*
 * Holds the fixed data about appliances: their categories, models, features and alerts, and the
 * commands and settings that guided recipes use. Rows refer to a category through the ids in
 * `categoryIds`, so a changed id carries through to them. Apart from the alerts, whose texts
 * depend on the language and are built on each call, the exports are computed once while the
 * module loads. Tables and helpers therefore have to stand above the exports that use them:
 * `models` calls `modelsOf`, which reads `categories`. The keys of `actions` and `actionValues`
 * have to equal the command and property names written in recipeCommands.ts.
 */
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '../../src/base/catalogue/appliances.ts';
import { NOTIFICATION_CATEGORY_NUM as Alert } from '../../src/base/catalogue/notificationCategories.ts';
import { categoryIds } from '../services/appliances.ts';

/** Appliance categories. Paths that start with "media/" become addresses of the media host. */
export const categories = [
  {
    category_id: categoryIds.cooker,
    short_code: 'SC',
    name: 'Torvel Cooker',
    icon: 'media/ico_category_cooker.png',
    type: 'appliance',
  },
  {
    category_id: categoryIds.thermometer,
    short_code: 'ST',
    name: 'Torvel Quill',
    icon: 'media/ico_category_hub.png',
    type: 'appliance',
  },
  {
    category_id: categoryIds.oven,
    short_code: 'SO',
    name: 'Torvel MiniOven',
    icon: 'media/ico_category_oven.png',
    type: 'appliance',
  },
];

/**
 * Builds one row per model number. Models of a category share its name and one picture, so only
 * `model_number` tells their rows apart. `models` then adds `user_guide` by looking the number up
 * in `userGuides`; a number without an entry there gets undefined instead of an error.
 */
const modelsOf = (category_id: string, models: readonly string[], picture: string) => {
  // The name comes from `categories`, so renaming a category renames its models too. An id that
  // isn't listed there gives undefined, and the rows are still built.
  const name = categories.find((category) => category.category_id === category_id)?.name;
  const icon = `media/${picture}.png`;
  return models.map((model_number) => ({ model_number, category_id, name, icon, type: 'appliance' }));
};

/** User guides by model. Models that share a guide are listed once. */
const userGuides: Readonly<Record<string, string>> = {
  'TP21-6-WIFI': 'media/guides/torvel-cooker.pdf',
  'TV12-1-HUB': 'media/guides/torvel-quill.pdf',
  'TV12-1B-HUB': 'media/guides/torvel-quill.pdf',
  'TV12-1C-HUB': 'media/guides/torvel-quill.pdf',
  TV11: 'media/guides/torvel-minioven.pdf',
};

/** Appliance models. Paths that start with "media/" become addresses of the media host. */
export const models = [
  ...modelsOf(categoryIds.cooker, smartCookerTypes, 'ico_cooker'),
  ...modelsOf(categoryIds.thermometer, thermometerTypes, 'ico_hub'),
  ...modelsOf(categoryIds.oven, smartToafTypes, 'ico_oven'),
].map((model) => ({ ...model, user_guide: userGuides[model.model_number] }));

/**
 * The firmware version holds for the whole call, so features that need another version go into a
 * call of their own. For example, `preheat` is listed with '1.1.0' and becomes a row with
 * `min_app_version` '1.0.0' and `min_fw_version` '1.1.0', while `file_transfer` keeps '1.0.0' for
 * both.
 */
const featuresOf = (category_id: string, names: string[], min_fw_version = '1.0.0') =>
  names.map((name) => ({ name, category_id, min_app_version: '1.0.0', min_fw_version }));

/**
 * A name can occur once per category: `device_sharing` has a row for the cooker, one for the
 * thermometer and one for the oven. Look a feature up by name and category together, since the
 * name alone is ambiguous.
 */
export const featureCompatibilities = [
  ...featuresOf(categoryIds.cooker, [
    'scale_calibration',
    'ferment_target_temp',
    'file_transfer',
    'device_sharing',
    'language_settings',
  ]),
  // Features that cookers only have after a firmware update.
  ...featuresOf(categoryIds.cooker, ['preheat', 'sous_vide'], '1.1.0'),
  ...featuresOf(categoryIds.thermometer, [
    'remove_from_heat_remaining',
    'ambient_alerts',
    'file_transfer',
    'env_specific',
    'device_sharing',
    'session_uuid',
    'probe_limit',
    'skip_wifi',
    'language_settings',
  ]),
  ...featuresOf(categoryIds.oven, ['file_transfer', 'device_sharing', 'language_settings', 'toast_presets']),
];

/**
 * The record type demands an entry for every value of `Alert`, so a code added there fails the
 * type check until it gets a name and texts here. The name also serves as the name of an audio
 * clip, so it isn't free text.
 */
const thermometerAlerts: Record<
  (typeof Alert)[keyof typeof Alert],
  [name: string, english: string, french: string]
> = {
  [Alert.REMOVE_FROM_HEAT]: ['remove_from_heat', 'Remove from heat', 'Retirer du feu'],
  [Alert.FLIP_FOOD]: ['flip_food', 'Flip food', 'Retourner les aliments'],
  [Alert.TRANSFER_FOOD_TO_OVEN]: ['transfer_to_oven', 'Transfer to oven', 'Transférer au four'],
  [Alert.TRANSFER_FOOD_TO_INDIRECT_HEAT]: [
    'move_to_indirect_heat',
    'Move to indirect heat',
    'Passer à la chaleur indirecte',
  ],
  [Alert.TRANSFER_FOOD]: ['transfer_food', 'Transfer food', 'Transférer les aliments'],
  [Alert.WRAP_FOOD_IN_FOIL]: ['wrap_in_foil', 'Wrap food in foil', 'Emballer dans du papier d’aluminium'],
  [Alert.REMOVE_FOIL_FROM_FOOD]: ['remove_foil', 'Remove foil', 'Retirer le papier d’aluminium'],
  [Alert.ROTATE_PAN]: ['rotate_pan', 'Rotate the pan', 'Tourner le plat'],
  [Alert.BRUSH_FOOD_WITH_SAUCE]: ['brush_with_sauce', 'Brush with sauce', 'Badigeonner de sauce'],
  [Alert.COVER_PAN]: ['cover_pan', 'Cover pan', 'Couvrir le plat'],
  [Alert.ADJUST_COOKING_TEMPERATURE]: [
    'adjust_temperature',
    'Adjust the temperature',
    'Régler la température',
  ],
  [Alert.REST_TIME_COMPLETE]: ['rest_complete', 'Resting complete', 'Repos terminé'],
  [Alert.AMBIENT_RISE]: ['ambient_rise', 'Ambient temperature rises', 'Hausse de la température ambiante'],
  [Alert.AMBIENT_DROP]: ['ambient_drop', 'Ambient temperature drops', 'Baisse de la température ambiante'],
};

/** An oven's alerts: name, code for an alert by time, code for one by the food's temperature, and texts. */
const ovenAlerts = [
  ['insert_food', 15, 32, 'insert your food', 'mettez les aliments au four'],
  ['change_rack', 16, 33, 'change the rack position', 'changez la grille de position'],
  ['check_food', 17, 34, 'check your food', 'vérifiez les aliments'],
  ['remove_food', 18, 35, 'remove your food', 'retirez les aliments'],
  ['brush_food', 19, 36, 'brush your food', 'badigeonnez les aliments'],
  ['top_food', 20, 37, 'top your food', 'garnissez les aliments'],
  ['transfer_food', 21, 38, 'transfer your food', 'transférez les aliments'],
  ['flip_food', 22, 39, 'flip your food', 'retournez les aliments'],
  ['transfer_oven', 23, 40, 'transfer your food to the oven', 'transférez les aliments au four'],
  ['wrap_food', 24, 41, 'wrap your food in foil', 'emballez les aliments dans du papier d’aluminium'],
  ['remove_foil', 25, 42, 'remove the foil', 'retirez le papier d’aluminium'],
  ['rotate_tray', 26, 43, 'rotate the tray', 'tournez la plaque'],
  ['shake_food', 27, undefined, 'shake your food', 'secouez les aliments'],
  ['baste_food', 28, 44, 'baste your food', 'arrosez les aliments'],
  ['rotate_pan', 29, 45, 'rotate the pan', 'tournez le plat'],
  ['cover_foil', 30, 46, 'cover your food with foil', 'couvrez les aliments de papier d’aluminium'],
  ['cover_lid', 31, undefined, 'cover your food with a lid', 'couvrez les aliments d’un couvercle'],
  ['brush_sauce', 48, 47, 'brush your food with sauce', 'badigeonnez les aliments de sauce'],
] as const;

/**
 * Returns the alerts of thermometers and ovens in one flat list, with texts in French or, for any
 * other language, in English. Both kinds get the same fields, so a caller tells them apart by
 * `category_id`. The list is built anew on each call, so callers may change their copy.
 */
export function listNotificationCategories(isFrench: boolean) {
  // Object keys are strings at runtime, so the code is turned back into a number. The braces in
  // 'probe_{probe_number}' belong to a plain string, not a template: the placeholder goes out as
  // it stands, followed by the clip that names the alert.
  const thermometer = Object.entries(thermometerAlerts).map(([number, [name, english, french]]) => ({
    notification_category: Number(number),
    notification_category_text: name,
    display_text: isFrench ? french : english,
    description: isFrench ? french : english,
    category_id: categoryIds.thermometer,
    reminder_time: 60,
    audio_clips: ['probe_{probe_number}', name],
  }));
  // Turns a row into one alert per kind of trigger. 'remove_food' gives `remove_food_time` with
  // code 18 and `remove_food_temp` with code 35. The suffix also keeps names apart from the
  // thermometer's, which has a `remove_foil` and a `rotate_pan` of its own.
  const oven = ovenAlerts.flatMap(([name, timeNumber, tempNumber, english, french]) => {
    const description = isFrench ? french : english;
    // The table's texts start in lower case. Only the display text gets a capital, as in 'Flip
    // your food', while `description` keeps 'flip your food'.
    const display_text = description.charAt(0).toUpperCase() + description.slice(1);
    // The keys `time` and `temp` become the suffixes of the names. 'shake_food' and 'cover_lid'
    // have no code for a temperature; without the filter they would yield a second alert whose
    // code is undefined.
    return Object.entries({ time: timeNumber, temp: tempNumber })
      .filter(([, notification_category]) => notification_category !== undefined)
      .map(([kind, notification_category]) => ({
        notification_category,
        notification_category_text: `${name}_${kind}`,
        display_text,
        description,
        category_id: categoryIds.oven,
        reminder_time: 60,
        audio_clips: [`${name}_${kind}`],
      }));
  });
  // Thermometer alerts come first, in ascending order of their codes, because objects list integer
  // keys that way. Oven alerts follow in the order of their table, time before temperature.
  return [...thermometer, ...oven];
}

/** Commands that guided recipes can send to an appliance. */
export const actions = Object.entries({
  mc_pc: 'Pressure cook',
  mc_sear_saute: 'Sear or sauté',
  mc_slow: 'Slow cook',
  mc_ferment: 'Ferment',
  mc_steam: 'Steam',
  mc_keep_warm: 'Keep warm',
  stop_device: 'Stop the cooker',
  execute_timer: 'Start a timer',
  record_probe_data: 'Read the probe',
  set_doneness: 'Choose the doneness',
  th_start_session: 'Watch the food',
  set_cooking_state_notification: 'Call at a temperature of the food',
  set_session_notification_ambient: 'Call when the heat changes',
  set_session_notification_resting_time: 'Call when the food has rested',
  start_cooking_func: 'Start cooking',
  end_cooking_func: 'Stop cooking',
  start_timer: 'Start a timer',
  start_cooking_timer: 'Start the cooking time',
}).map(([command, title]) => ({ command, title }));

/** Settings of the commands in `actions`. */
export const actionValues = Object.entries({
  cooking_method: ['Cooking method'],
  cooking_time: ['Cooking time', 's'],
  temp_level: ['Heat'],
  preheat_enabled: ['Preheat'],
  pres_level: ['Pressure'],
  pres_release: ['Pressure release'],
  estimated_build_pressure_time: ['Time to build pressure', 's'],
  keep_warm: ['Keep warm'],
  timer_nr: ['Timer', 's'],
  inTextTimerIndex: ['Place of the timer in the text'],
  probe_data: ['Readings'],
  doneness_list: ['Doneness'],
  notification_category: ['Alert'],
  description: ['Text'],
  image: ['Picture'],
  condition: ['Condition'],
  estimated_time: ['Estimated time', 's'],
  percent: ['Mark on the dial', '%'],
  min_ambient_temp: ['Lowest heat', 'F'],
  max_ambient_temp: ['Highest heat', 'F'],
  timer: ['Resting time', 's'],
  cooking_func_id: ['Cook'],
  target_cavity_temp: ['Oven temperature', 'F'],
  fan_speed: ['Fan speed'],
  rack_position: ['Rack position'],
  timer_id: ['Timer'],
  duration: ['Duration', 's'],
  adjustable_time: ['Step of a change', 's'],
  timer_properties: ['Kind of timer'],
}).map(([code, [title, unit]]) => ({ code, title, unit }));
