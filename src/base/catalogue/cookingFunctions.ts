/*
 * Holds the settings, limits and defaults that each cooking method of the oven offers. Small
 * helpers turn compact rows of numbers into limits, and constants shared by several methods feed
 * one table, `functions`. The exported `cookingFunctions` is built from that table by copying each
 * key into its entry as `cooking_method`, so the two can't disagree. The order of the entries
 * matters, because it is the display order. Several entries point to the same objects, so treat
 * the exported data as read-only.
 */
import type { IconName } from '@/assets/icons/iconList';
import { FtoC } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import {
  CookingMethod,
  FanSpeed,
  RackAccessory,
  RackPosition,
  ReheatPresets,
  ShadeLevel,
  TempLevel,
} from './ovenCodes';

/** Values of a picker: from `min` to `max` in steps of `granularity`. */
export interface Limits {
  min: number;
  max: number;
  /**
   * In the unit of the setting: degrees for temperatures, seconds for times. A cooking time with
   * granularity 60 moves in whole minutes.
   */
  granularity: number;
}
export interface LimitsWithDefault extends Limits {
  default: number;
}

/**
 * Values for each temperature unit. Cooks are stored in Fahrenheit. Celsius has its own steps and defaults. Its limits
 * are the Fahrenheit limits rounded to these steps, so that every possible value is on the Celsius wheel.
 */
type PerUnit<Value> = Readonly<Record<TempUnit, Value>>;

/**
 * The type doesn't force `default` to be one of `options`. The tests check that for fan speed and
 * temperature level.
 */
interface Choice<Value> {
  default: Value;
  options: readonly Value[];
}

interface ProbeSettings {
  target_temp: PerUnit<LimitsWithDefault>;
  /**
   * Has the same range as the target but no default, so code that needs an initial value has to
   * get it elsewhere.
   */
  remove_temp: PerUnit<Limits>;
  /** In seconds. */
  rest_time: Limits;
}

/** Settings of a cooking method. If a setting is undefined, the method doesn't support it. */
export interface CookingFunctionSettings {
  /** Whether the method can be combined with a second one in the same cook. */
  multi_cook_option: boolean;
  /** Undefined if a probe can't control the method. */
  probe_settings?: ProbeSettings;
  rack_position: RackPosition;
  /**
   * Undefined for Keep Warm, which names a rack position but no accessory.
   */
  rack_accessories?: readonly RackAccessory[];
  keep_warm?: { default: boolean };
  /** Whether the method starts automatically as the second function of a cook. */
  auto_start?: { default: boolean };
  /**
   * Methods have either this or `temp_level`, never both. Toast has neither and is set by its
   * shade level instead.
   */
  target_cavity_temp?: PerUnit<LimitsWithDefault>;
  temp_level?: Choice<TempLevel>;
  /** In seconds. */
  cooking_time?: LimitsWithDefault;
  /** Without `options`, the speed is fixed. */
  fan_speed?: { default: FanSpeed; options?: readonly FanSpeed[] };
  shade_level?: Choice<ShadeLevel>;
  is_frozen?: { default: boolean };
  is_bagel?: { default: boolean };
}

/**
 * A ready-made reheating setup for one kind of food. Its temperatures exist in °F only, unlike the
 * settings of a method, so they must be converted for display in Celsius.
 */
export interface ReheatPreset {
  icon: IconName;
  cooking_preset: ReheatPresets;
  /** In °F. */
  target_cavity_temp: number;
  /** In seconds. */
  cooking_time: number;
  fan_speed: FanSpeed;
  rack_position: RackPosition;
  rack_accessories: readonly RackAccessory[];
  /** In °F. */
  probe_target_temp: number;
}

export interface CookingFunction {
  icon: IconName;
  cooking_method: CookingMethod;
  settings: CookingFunctionSettings;
  /**
   * Present only for Reheat.
   */
  presets?: readonly ReheatPreset[];
}

const { FAHRENHEIT, CELSIUS } = TEMP_UNIT;
/**
 * The default comes first, before the range. All four are plain numbers, so the compiler doesn't
 * notice when two are swapped.
 */
type Row = readonly [preset: number, min: number, max: number, granularity: number];

/**
 * For example, [400, 300, 450, 5] gives a picker from 300 to 450 in steps of 5 that starts at 400.
 */
const limits = ([preset, min, max, granularity]: Row): LimitsWithDefault => ({
  default: preset,
  min,
  max,
  granularity,
});
/**
 * The Celsius row is written by hand rather than converted, because its steps differ. For example,
 * 200 °F is 93.3 °C, which becomes 94 on a wheel with steps of 2.
 */
const temperatures = (fahrenheit: Row, celsius: Row) => ({
  [FAHRENHEIT]: limits(fahrenheit),
  [CELSIUS]: limits(celsius),
});

/**
 * Only the default target differs between methods. It must lie between 75 and 210 °F, or 24 and 99
 * °C. The rest time runs from 1 minute to 359 minutes, which is 5 hours 59 minutes.
 */
const probe = (fahrenheit: number, celsius: number): ProbeSettings => ({
  target_temp: temperatures([fahrenheit, 75, 210, 1], [celsius, 24, 99, 1]),
  remove_temp: {
    [FAHRENHEIT]: { min: 75, max: 210, granularity: 1 },
    [CELSIUS]: { min: 24, max: 99, granularity: 1 },
  },
  rest_time: { min: 60, max: 21_540, granularity: 60 },
});
/**
 * One object shared by all methods that use it. A change to it, or to `ovenHeat` or `highHeat`
 * below, reaches each of them.
 */
const standardProbe = probe(145, 62);

const { Off, Low, Med, High } = FanSpeed;
const anySpeed = [Off, Low, Med, High];
/**
 * Used for `keep_warm`, `is_frozen` and `is_bagel` alike. Replace the reference in an entry to
 * change one default; editing this object would change them all.
 */
const off = { default: false };
const on = { default: true };
/**
 * For methods that are set by level instead of degrees. Only the two outer levels are offered.
 */
const highHeat = { default: TempLevel.High, options: [TempLevel.Low, TempLevel.High] };
/**
 * Bake and Roast share this range. They differ only in icon and default fan speed.
 */
const ovenHeat = temperatures([350, 200, 500, 5], [176, 94, 260, 2]);
const { Bottom, Middle, Top } = RackPosition;

/**
 * Columns are icon, preset, cavity temperature in °F, time in seconds, fan speed, rack position
 * and accessory. `as const` keeps each row a tuple, so that every column has its own type when it
 * is destructured. The values fit the limits of Reheat: pizza, for example, takes 540 seconds, or
 * 9 minutes, at 400 °F, which is the highest temperature Reheat allows. Every preset has the same
 * probe target, 165 °F.
 */
const reheatPresets: readonly ReheatPreset[] = (
  [
    ['friedFood', ReheatPresets.FriedFoods, 375, 900, High, Middle, RackAccessory.AirFryBasket],
    ['chickenLeg', ReheatPresets.BakedDishes, 350, 1200, Low, Middle, RackAccessory.SheetTray],
    ['bakedGoods', ReheatPresets.BakedGoods, 325, 300, Low, Middle, RackAccessory.WireRack],
    ['meat', ReheatPresets.RoastedMeats, 350, 2700, Med, Bottom, RackAccessory.SheetTray],
    ['mixedVegetables', ReheatPresets.RoastedVegetables, 400, 720, Med, Middle, RackAccessory.SheetTray],
    ['pizza', ReheatPresets.Pizza, 400, 540, Low, Middle, RackAccessory.WireRack],
    ['sandwich', ReheatPresets.Sandwiches, 350, 300, Med, Middle, RackAccessory.SheetTray],
  ] as const
).map(([icon, cooking_preset, target_cavity_temp, cooking_time, fan_speed, rack_position, accessory]) => ({
  icon,
  cooking_preset,
  target_cavity_temp,
  cooking_time,
  fan_speed,
  rack_position,
  rack_accessories: [accessory],
  probe_target_temp: 165,
}));

/**
 * The Record type demands an entry for every cooking method, so a new method doesn't compile until
 * it is described here. It doesn't enforce the order, which the tests compare with
 * `CookingMethod`. Leave out the key of an unsupported setting. Most maximum times end one minute
 * before a full hour: 14,340 seconds, for example, is 3 hours 59 minutes.
 */
const functions: Readonly<Record<CookingMethod, Omit<CookingFunction, 'cooking_method'>>> = {
  [CookingMethod.AirFry]: {
    icon: 'airFry',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Middle,
      rack_accessories: [RackAccessory.AirFryBasket],
      keep_warm: off,
      auto_start: on,
      target_cavity_temp: temperatures([400, 300, 450, 5], [204, 148, 232, 2]),
      cooking_time: limits([900, 60, 3540, 60]),
      fan_speed: { default: High },
    },
  },
  [CookingMethod.Bake]: {
    icon: 'bake',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Middle,
      rack_accessories: [RackAccessory.SheetTray],
      keep_warm: off,
      auto_start: on,
      target_cavity_temp: ovenHeat,
      cooking_time: limits([1800, 60, 14_340, 60]),
      fan_speed: { default: Low, options: anySpeed },
    },
  },
  [CookingMethod.Roast]: {
    icon: 'roast',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Middle,
      rack_accessories: [RackAccessory.SheetTray],
      keep_warm: off,
      auto_start: on,
      target_cavity_temp: ovenHeat,
      cooking_time: limits([1800, 60, 14_340, 60]),
      fan_speed: { default: Med, options: anySpeed },
    },
  },
  [CookingMethod.Broil]: {
    icon: 'broil',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Top,
      rack_accessories: [RackAccessory.SheetTray],
      keep_warm: off,
      auto_start: on,
      temp_level: highHeat,
      cooking_time: limits([900, 60, 1800, 60]),
    },
  },
  [CookingMethod.AirBroil]: {
    icon: 'airBroil',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Top,
      rack_accessories: [RackAccessory.SheetTray],
      keep_warm: off,
      auto_start: on,
      temp_level: highHeat,
      cooking_time: limits([900, 60, 1800, 60]),
      fan_speed: { default: High, options: [Low, Med, High] },
    },
  },
  [CookingMethod.Toast]: {
    icon: 'toast',
    settings: {
      multi_cook_option: false,
      rack_position: Middle,
      rack_accessories: [RackAccessory.WireRack],
      auto_start: on,
      shade_level: { default: ShadeLevel.Third, options: Object.values(ShadeLevel) },
      is_frozen: off,
      is_bagel: off,
    },
  },
  [CookingMethod.Dehydrate]: {
    icon: 'dehydrate',
    settings: {
      multi_cook_option: false,
      rack_position: Middle,
      rack_accessories: [RackAccessory.DehydrateRack],
      auto_start: on,
      target_cavity_temp: temperatures([130, 95, 165, 5], [54, 36, 74, 2]),
      cooking_time: limits([43_200, 60, 259_140, 300]),
      fan_speed: { default: Low, options: [Low, Med] },
    },
  },
  [CookingMethod.Proof]: {
    icon: 'proofing',
    settings: {
      multi_cook_option: true,
      rack_position: Middle,
      rack_accessories: [RackAccessory.SheetTray],
      auto_start: on,
      target_cavity_temp: temperatures([90, 70, 130, 5], [32, 22, 54, 2]),
      cooking_time: limits([7200, 60, 14_340, 60]),
    },
  },
  [CookingMethod.Reheat]: {
    icon: 'reheat',
    settings: {
      multi_cook_option: false,
      probe_settings: probe(165, FtoC(165)),
      rack_position: Middle,
      rack_accessories: [RackAccessory.GlideRail],
      keep_warm: off,
      target_cavity_temp: temperatures([350, 200, 400, 5], [176, 94, 204, 2]),
      cooking_time: limits([900, 60, 7140, 60]),
      fan_speed: { default: Low, options: anySpeed },
    },
    presets: reheatPresets,
  },
  [CookingMethod.KeepWarm]: {
    icon: 'keepWarm',
    settings: {
      multi_cook_option: false,
      probe_settings: probe(155, 68),
      rack_position: Middle,
      auto_start: on,
      target_cavity_temp: temperatures([155, 110, 200, 5], [62, 44, 94, 2]),
      cooking_time: limits([7200, 60, 14_340, 60]),
      fan_speed: { default: Low, options: anySpeed },
    },
  },
  [CookingMethod.SlowCook]: {
    icon: 'slowCook',
    settings: {
      multi_cook_option: true,
      probe_settings: standardProbe,
      rack_position: Bottom,
      rack_accessories: [RackAccessory.GlideRail],
      keep_warm: off,
      auto_start: on,
      temp_level: highHeat,
      cooking_time: limits([43_200, 60, 86_340, 60]),
      fan_speed: { default: Low, options: [Off, Low] },
    },
  },
};

/** The oven's functions, keyed by cooking method, in display order. */
export const cookingFunctions = Object.fromEntries(
  Object.entries(functions).map(([cooking_method, entry]) => [cooking_method, { cooking_method, ...entry }]),
) as Readonly<Record<CookingMethod, CookingFunction>>;

/** Methods for which the oven preheats before the food goes in. */
export const PREHEAT_COOKING_METHODS: readonly unknown[] = [
  CookingMethod.AirFry,
  CookingMethod.Bake,
  CookingMethod.Roast,
];

/** The oven switches from the first to the second function when the probe is this many °F below its target. */
export const FIRST_FUNCTION_OFFSET = 20;

/** Seconds that one press of a button adds to the time of a running toast, or subtracts from it. */
export const TOAST_ADJUST_SECOND = 15;

/**
 * Off and High share one icon and differ only in color, so a view that ignores `color` shows them
 * alike. `satisfies` requires an entry for every speed but keeps the exact names as types.
 */
export const fanSpeedIcons = {
  [Off]: { name: 'fanSpeed', color: 'textDisabled' },
  [Low]: { name: 'fanLow' },
  [Med]: { name: 'fanMed' },
  [High]: { name: 'fanSpeed', color: 'textPrimary' },
} as const satisfies Readonly<Record<FanSpeed, { name: IconName; color?: string }>>;
