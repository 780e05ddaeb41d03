import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';

/** Settings of a cooker's cook that are logged when the cook starts. */
export const smartCookerParamKeys = [
  'target_temp',
  'cooking_time',
  'keep_warm',
  'pres_level',
  'pres_release',
  'delay_time',
  'temp_level',
] as const;

interface SettingsPayload {
  mute?: unknown;
  volume?: number;
  device_name?: string;
  temp_unit?: number;
  weight_unit?: number;
  brightness?: number;
  [setting: string]: unknown;
}

export function getDeviceSettingsTypeValue(payload: SettingsPayload) {
  if ('mute' in payload) return { type: 'mute', value: payload.mute || false };
  if ('volume' in payload) return { type: 'volume', value: payload.volume || -1 };
  if ('device_name' in payload) return { type: 'name', value: payload.device_name ?? '' };
  if ('temp_unit' in payload) return { type: 'temp_unit', value: payload.temp_unit === 0 ? 'F' : 'C' };
  if ('weight_unit' in payload)
    return { type: 'weight_unit', value: payload.weight_unit === 0 ? 'oz' : 'gr' };
  if ('brightness' in payload) return { type: 'brightness', value: payload.brightness ?? 0 };
  return undefined;
}

const COOKER_SETTINGS = [
  'keep_warm',
  'pres_level',
  'cooking_time',
  'pres_release',
  'cooking_method',
  'temp_level',
  'preheat_enabled',
  'target_temp',
  'delay_time',
];
const THERMOMETER_SETTINGS = ['remove_temp', 'target_temp', 'rest_time', 'doneness'];

interface FavoriteSettings {
  notifications?: readonly { notification_category?: number }[];
  [setting: string]: unknown;
}

/** Returns the settings of a saved cook that are logged for this kind of appliance. */
export function getQuickSetConfigFromFavorites(favorite: FavoriteSettings, modelNumber = '') {
  const pick = (names: readonly string[]) =>
    Object.fromEntries(
      names.filter((name) => favorite[name] !== undefined).map((name) => [name, favorite[name]]),
    );
  if (smartCookerTypes.includes(modelNumber)) return pick(COOKER_SETTINGS);
  if (!thermometerTypes.includes(modelNumber)) return undefined;
  const rules = favorite.notifications ?? [];
  const has_flip = rules.some((rule) => rule.notification_category === NOTIFICATION_CATEGORY_NUM.FLIP_FOOD);
  return { ...pick(THERMOMETER_SETTINGS), has_flip };
}
