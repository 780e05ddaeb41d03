import { smartCookerTypes, smartToafTypes, thermometerTypes } from '../../src/base/catalogue/appliances.ts';
import { categoryIds } from '../services/appliances.ts';

export const categories = [
  { category_id: categoryIds.cooker, short_code: 'SC', name: 'Torvel Cooker', type: 'appliance' },
  { category_id: categoryIds.thermometer, short_code: 'ST', name: 'Torvel Quill', type: 'appliance' },
  { category_id: categoryIds.oven, short_code: 'SO', name: 'Torvel MiniOven', type: 'appliance' },
];

const modelsOf = (category_id: string, models: readonly string[]) =>
  models.map((model_number) => ({ model_number, category_id, type: 'appliance' }));

export const models = [
  ...modelsOf(categoryIds.cooker, smartCookerTypes),
  ...modelsOf(categoryIds.thermometer, thermometerTypes),
  ...modelsOf(categoryIds.oven, smartToafTypes),
];

const featuresOf = (category_id: string, names: string[]) =>
  names.map((name) => ({ name, category_id, min_app_version: '1.0.0', min_fw_version: '1.0.0' }));

export const featureCompatibilities = [
  ...featuresOf(categoryIds.cooker, [
    'scale_calibration',
    'preheat',
    'ferment_target_temp',
    'sous_vide',
    'file_transfer',
    'device_sharing',
    'language_settings',
  ]),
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

/** What a thermometer's alert says, in the order of the alert's numbers. */
const alerts = [
  ['remove_food_temp', 'Remove from heat', 'Retirer du feu'],
  ['flip_food_temp', 'Flip food', 'Retourner les aliments'],
  ['transfer_oven_temp', 'Transfer to oven', 'Transférer au four'],
  ['transfer_food_temp', 'Move to indirect heat', 'Passer à la chaleur indirecte'],
  ['transfer_food_time', 'Transfer food', 'Transférer les aliments'],
  ['wrap_food_temp', 'Wrap food in foil', 'Emballer dans du papier d’aluminium'],
  ['remove_foil_temp', 'Remove foil', 'Retirer le papier d’aluminium'],
  ['rotate_pan_temp', 'Rotate the pan', 'Tourner le plat'],
  ['brush_sauce_temp', 'Brush with sauce', 'Badigeonner de sauce'],
  ['cover_lid_time', 'Cover pan', 'Couvrir le plat'],
  ['check_food_temp', 'Adjust the temperature', 'Régler la température'],
  ['remove_food_time', 'Resting complete', 'Repos terminé'],
  ['check_food_time', 'Ambient temperature rises', 'Hausse de la température ambiante'],
  ['top_food_temp', 'Ambient temperature drops', 'Baisse de la température ambiante'],
] as const;

export const listNotificationCategories = (isFrench: boolean) =>
  alerts.map(([notification_category_text, english, french], index) => ({
    notification_category: index,
    notification_category_text,
    display_text: isFrench ? french : english,
    description: isFrench ? french : english,
    category_id: categoryIds.thermometer,
    reminder_time: 60,
    audio_clips: ['probe_{probe_number}', notification_category_text],
  }));

/** What a step of a guided recipe can tell an appliance to do, and the values that come with it. */
export const actions = [
  { command: 'start_cooking_func', title: 'Start cooking' },
  { command: 'end_cooking_func', title: 'Stop cooking' },
  { command: 'set_doneness', title: 'Choose the doneness' },
  { command: 'start_timer', title: 'Start a timer' },
  { command: 'start_cooking_timer', title: 'Start the cooking time' },
];

export const actionValues = [
  { code: 'target_temp', title: 'Target temperature', unit: 'F' },
  { code: 'cooking_time', title: 'Cooking time', unit: 's' },
  { code: 'doneness', title: 'Doneness' },
];
