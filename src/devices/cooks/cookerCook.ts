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
  FeatureCompatibilityNameEnum,
  type FeatureQuestion,
  isFeatureSupported,
} from '@/base/catalogue/features';
import { omitUnset } from '@/base/omitUnset';
import { randomNumber, randomText, randomUuid } from '@/base/randomIds';
import { convertIosSmartPunctuation } from '@/base/text';
import type { CookerSettings, CookState, DeviceRecord } from '@/state/device/types';

interface MethodCook {
  /** The cooker shows and keeps both. */
  name: string;
  icon: string;
  /** The settings that the method has beside its time. */
  fields: readonly (keyof CookState)[];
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
/** What screens show for a setting that nobody has touched, where that isn't 0. */
const untouched: CookState = { pres_release: PRESSURE_RELEASE.NATURAL };
const manual: MethodCook = { name: 'Manual', icon: '', fields: [] };

/** What the cooker calls a cook that was set up by hand, whatever language its people speak. */
export const getCookerCookName = (cookingMethod: number): string | undefined => methods[cookingMethod]?.name;

/** A cook that somebody set up by hand, as the cooker takes it. `command` is also the id of the request. */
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

const methodDefaults: Readonly<Record<number, CookState | undefined>> = {
  [COOKING_METHOD.PRESSURE]: { ...highPressure, keep_warm: ON, delay_time: 0 },
  [COOKING_METHOD.SEAR_SAUTE]: { temp_level: FOUR_LEVEL.MEDIUM_LOW, keep_warm: OFF, delay_time: 0 },
  [COOKING_METHOD.STEAM]: { keep_warm: OFF, delay_time: 0 },
  [COOKING_METHOD.SLOW_COOK]: { temp_level: TWO_LEVEL.HIGH, keep_warm: ON, delay_time: 0 },
  [COOKING_METHOD.FERMENT]: { delay_time: 0 },
  [COOKING_METHOD.KEEP_WARM]: { delay_time: 0 },
  [COOKING_METHOD.SOUS_VIDE]: { delay_time: 0 },
  [COOKING_METHOD.STERILIZE]: { ...highPressure, keep_warm: OFF, delay_time: 0 },
};

/** The settings after somebody picked another method; what the method doesn't set stays. */
export const getSmartCookerDefaultState = ({
  cookingMethod,
  state,
}: {
  cookingMethod: number;
  state: CookState;
}): CookState => ({ ...state, cooking_method: cookingMethod, ...methodDefaults[cookingMethod] });

const keptSettings: Record<Exclude<keyof CookerSettings, 'category'> | 'description', true> = {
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

/** What the history or the favourites keep of a cook, without what only the app shows: a cooker refuses a cook with that. */
export const pickCookerSettings = (kept: object): Record<string, unknown> =>
  omitUnset(Object.fromEntries(Object.entries(kept).filter(([name]) => name in keptSettings)));

export interface Preheated {
  preheat_enabled?: number;
  preheat_time?: number;
  cooking_time?: number;
}

/** The appliance and the app, whose versions decide what it can do. */
type FeatureFacts = Omit<FeatureQuestion, 'feature'>;

/** A cooker that can't heat up by itself first takes that time as a part of the cook. */
export function handlePreheat<Value extends Preheated>(value: Value, appliance: FeatureFacts): Value {
  const { preheat_enabled, preheat_time = 0, cooking_time = 0 } = value;
  const feature = FeatureCompatibilityNameEnum.Preheat;
  if (!preheat_enabled || isFeatureSupported({ feature, ...appliance })) return value;
  // A caller that gets this value, from a cooker's favourites for instance, may do the same again.
  return { ...value, cooking_time: cooking_time + preheat_time, preheat_time: 0 };
}

export const isFavoritesFull = (device: Pick<DeviceRecord, 'favorites'> | undefined): boolean =>
  Array.isArray(device?.favorites) && device.favorites.length >= FAVORITES_LIMIT;

/** A saved cook as a cooker takes it among its favourites. */
export function getFavoriteSendData(favorite: Record<string, unknown>, appliance: FeatureFacts) {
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
