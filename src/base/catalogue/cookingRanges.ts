import { COOKING_METHOD } from './cookerCodes';

interface Range {
  min: number;
  max: number;
  /** Step between the values of a picker. */
  granularity: number;
  default: number;
}

interface MethodRange {
  /** In seconds. */
  cookingTime?: Range;
  /** In degrees Fahrenheit. */
  cookingTemp?: Range;
}

const MINUTE = 60;
const HOUR = 60 * MINUTE;

const range = (min: number, max: number, granularity: number, usual: number): Range => ({
  min,
  max,
  granularity,
  default: usual,
});

/** Ranges of the settings, keyed by model number and then by cooking method. */
export const COOKING_METHOD_RANGE: Readonly<
  Record<string, Readonly<Record<number, MethodRange | undefined>> | undefined>
> = {
  'TP21-6-WIFI': {
    [COOKING_METHOD.PRESSURE]: { cookingTime: range(MINUTE, 6 * HOUR, MINUTE, 10 * MINUTE) },
    [COOKING_METHOD.SEAR_SAUTE]: { cookingTime: range(MINUTE, HOUR, MINUTE, 30 * MINUTE) },
    [COOKING_METHOD.STEAM]: { cookingTime: range(MINUTE, HOUR, MINUTE, 10 * MINUTE) },
    [COOKING_METHOD.SLOW_COOK]: { cookingTime: range(30 * MINUTE, 24 * HOUR, 30 * MINUTE, 4 * HOUR) },
    [COOKING_METHOD.SOUS_VIDE]: {
      cookingTime: range(30 * MINUTE, 24 * HOUR, 5 * MINUTE, HOUR),
      cookingTemp: range(104, 194, 1, 135),
    },
    [COOKING_METHOD.KEEP_WARM]: { cookingTime: range(10 * MINUTE, 24 * HOUR, 10 * MINUTE, 10 * HOUR) },
    [COOKING_METHOD.FERMENT]: {
      cookingTime: range(30 * MINUTE, 24 * HOUR, 30 * MINUTE, 8 * HOUR),
      cookingTemp: range(75, 115, 1, 108),
    },
    [COOKING_METHOD.STERILIZE]: { cookingTime: range(MINUTE, 2 * HOUR, MINUTE, 30 * MINUTE) },
  },
};

/** Returns the ranges of a cooker's settings. The default method is pressure cooking. */
export const getCookerRange = (cookingMethod: number = COOKING_METHOD.PRESSURE): MethodRange =>
  COOKING_METHOD_RANGE['TP21-6-WIFI']?.[cookingMethod] ?? {};
