import {
  COOKING_METHOD,
  FAVORITES_LIMIT,
  FOUR_LEVEL,
  ON_OFF_LEVEL,
  PRESSURE_RELEASE,
  TWO_LEVEL,
} from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import {
  type FeatureCheck,
  FeatureCompatibilityNameEnum,
  isFeatureSupported,
} from '@/base/catalogue/features';
import { omitUnset } from '@/base/omitUnset';
import { randomNumber, randomText, randomUuid } from '@/base/randomIds';
import { convertIosSmartPunctuation } from '@/base/text';
import type { CookerCookSettings, CookerState, DeviceRecord } from '@/state/device/types';

interface MethodCook {
  /** Name and icon that the cooker shows and stores. */
  name: string;
  icon: string;
  /** The method's settings besides its time. */
  fields: readonly (keyof CookerState)[];
}

const methods: Readonly<Record<number, MethodCook | undefined>> = {
  [COOKING_METHOD.PRESSURE]: {
    name: 'Pressure',
    icon: 'ico_Pressure_01.png',
    fields: ['delay_time', 'keep_warm', 'pres_level', 'pres_release'],
  },
  [COOKING_METHOD.SEAR_SAUTE]: {
    name: 'Sear Saute',
    icon: 'ico_SearSaute_01.png',
    fields: ['keep_warm', 'temp_level', 'preheat_enabled', 'preheat_time'],
  },
  [COOKING_METHOD.STEAM]: { name: 'Steam', icon: 'ico_Steam_01.png', fields: ['delay_time', 'keep_warm'] },
  [COOKING_METHOD.SLOW_COOK]: {
    name: 'Slow Cook',
    icon: 'ico_SlowCook_01.png',
    fields: ['delay_time', 'keep_warm', 'temp_level'],
  },
  [COOKING_METHOD.SOUS_VIDE]: {
    name: 'Sous Vide',
    icon: 'ico_SousVide_01.png',
    fields: ['delay_time', 'target_temp'],
  },
  [COOKING_METHOD.KEEP_WARM]: { name: 'Keep Warm', icon: 'ico_KeepWarm_01.png', fields: [] },
  [COOKING_METHOD.FERMENT]: { name: 'Ferment', icon: 'ico_Ferment_01.png', fields: ['target_temp'] },
  [COOKING_METHOD.STERILIZE]: { name: 'Sanitize', icon: 'ico_Sterilize_01.png', fields: ['delay_time'] },
};
/** Defaults that differ from 0, for settings that the user hasn't changed. */
const untouched: CookerState = { pres_release: PRESSURE_RELEASE.NATURAL };
const manual: MethodCook = { name: 'Manual', icon: '', fields: [] };

/** Returns the name under which a cooker stores a manual cook. It is the same in all languages. */
export const getCookerCookName = (cookingMethod: number): string | undefined => methods[cookingMethod]?.name;

/**
 * Returns a manual cook in the cooker's format. Its field `command` is a random number that also identifies the
 * request.
 */
export function getSmartCookerCookPayload({
  device,
  isSessionUUIDSupported,
}: {
  device: Pick<DeviceRecord, 'state'>;
  isSessionUUIDSupported: boolean;
}) {
  const { state = {} } = device;
  const cooking_method = Number(state.cooking_method ?? COOKING_METHOD.PRESSURE);
  const { name, icon, fields } = methods[cooking_method] ?? manual;
  return {
    category: COOKING_CATEGORY.MANUAL,
    session_id: isSessionUUIDSupported ? randomUuid() : randomNumber(),
    id: randomText(10),
    command: randomNumber(),
    cooking_method,
    name,
    icon,
    cooking_time: state.cooking_time ?? 0,
    ...Object.fromEntries(fields.map((field) => [field, state[field] ?? untouched[field] ?? 0])),
  };
}

const { OFF, ON } = ON_OFF_LEVEL;
const highPressure = { pres_level: TWO_LEVEL.HIGH, pres_release: PRESSURE_RELEASE.QUICK };

const methodDefaults: Readonly<Record<number, CookerState | undefined>> = {
  [COOKING_METHOD.PRESSURE]: { ...highPressure, keep_warm: ON, delay_time: 0 },
  [COOKING_METHOD.SEAR_SAUTE]: { temp_level: FOUR_LEVEL.MEDIUM_LOW, keep_warm: OFF, delay_time: 0 },
  [COOKING_METHOD.STEAM]: { keep_warm: OFF, delay_time: 0 },
  [COOKING_METHOD.SLOW_COOK]: { temp_level: TWO_LEVEL.HIGH, keep_warm: ON, delay_time: 0 },
  [COOKING_METHOD.FERMENT]: { delay_time: 0 },
  [COOKING_METHOD.KEEP_WARM]: { delay_time: 0 },
  [COOKING_METHOD.SOUS_VIDE]: { delay_time: 0 },
  [COOKING_METHOD.STERILIZE]: { ...highPressure, keep_warm: OFF, delay_time: 0 },
};

/** Returns the settings after the user has chosen another method. Settings without a default for this method stay. */
export const getSmartCookerDefaultState = ({
  cookingMethod,
  state,
}: {
  cookingMethod: number;
  state: CookerState;
}): CookerState => ({ ...state, cooking_method: cookingMethod, ...methodDefaults[cookingMethod] });

const cookerSettingNames: Record<Exclude<keyof CookerCookSettings, 'category'> | 'description', true> = {
  name: true,
  icon: true,
  description: true,
  cooking_method: true,
  target_temp: true,
  cooking_time: true,
  delay_time: true,
  pres_level: true,
  pres_release: true,
  temp_level: true,
  keep_warm: true,
  preheat_enabled: true,
  preheat_time: true,
  post_sear: true,
};

/**
 * Returns the cooker's settings from a cook in the history or the favourites. A cooker refuses cooks with fields that
 * only the app uses.
 */
export const pickCookerSettings = (settings: object): Record<string, unknown> =>
  omitUnset(Object.fromEntries(Object.entries(settings).filter(([name]) => name in cookerSettingNames)));

export interface PreheatSettings {
  preheat_enabled?: number;
  preheat_time?: number;
  cooking_time?: number;
}

/** Data about the appliance and the app. Their versions decide which features are available. */
type FeatureContext = Omit<FeatureCheck, 'feature'>;

/** Adds the preheating time to the cooking time if the cooker can't preheat by itself. */
export function handlePreheat<Value extends PreheatSettings>(value: Value, appliance: FeatureContext): Value {
  const { preheat_enabled, preheat_time = 0, cooking_time = 0 } = value;
  const feature = FeatureCompatibilityNameEnum.Preheat;
  if (!preheat_enabled || isFeatureSupported({ feature, ...appliance })) return value;
  // `preheat_time` becomes 0, so that a second call doesn't add the time again.
  return { ...value, cooking_time: cooking_time + preheat_time, preheat_time: 0 };
}

export const isFavoritesFull = (device: Pick<DeviceRecord, 'favorites'> | undefined): boolean =>
  Array.isArray(device?.favorites) && device.favorites.length >= FAVORITES_LIMIT;

/** Returns a saved cook in the format of a cooker's favourites. */
export function getFavoriteSendData(favorite: Record<string, unknown>, appliance: FeatureContext) {
  const { pres_build_time, ...settings } = favorite;
  return {
    favorites: [
      {
        ...handlePreheat<Record<string, unknown>>(settings, appliance),
        id: randomText(20),
        name: convertIosSmartPunctuation(String(favorite.name ?? '')),
        category: COOKING_CATEGORY.FAVORITE,
      },
    ],
  };
}
