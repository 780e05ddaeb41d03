/*
 * Turns the settings of a cook into what the screen shows: translated names, temperatures as text
 * in the user's unit, and fan icons. `formatCookingSettingsValues` formats each cooking function
 * with `formatCookingMethodValues` and adds the probe's temperatures. What a function supports,
 * and the steps to which its temperatures are rounded, come from `getCookingFunctionSettings`.
 */
import { fanSpeedIcons } from '@/base/catalogue/cookingFunctions';
import type { FanSpeed, TempLevel } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { getCookingFunctionSettings } from './cookingFunctionSettings';
import { withRemovalTemp } from './probeSettings';
import type { ChosenCookSettings, ChosenMethod } from './types';

export interface OvenCookMethodDisplayValues {
  name: string;
  targetCavityTemp?: string;
  /** Key of the text in `common:tempLevel`. */
  tempLevel?: TempLevel;
  /**
   * `key` is the speed itself, where 0 means that the fan is off.
   */
  fanSpeed?: { key: FanSpeed; icon: (typeof fanSpeedIcons)[FanSpeed] };
  transitionTemp?: string;
}

export interface OvenCookDisplayValues {
  cookingMethods: OvenCookMethodDisplayValues[];
  probe?: { targetTemp: string; removeTemp: string };
}

/**
 * `cooking_method` is `unknown` so that a function missing from the catalogue can be passed too.
 * Its temperature is then formatted without a rounding step.
 */
interface Heat {
  cooking_method?: unknown;
  /** In °F. */
  target_cavity_temp?: number;
}

/**
 * Returns the oven's target temperature as text, rounded to the steps of its picker. Undefined for a cooking function
 * without a temperature.
 */
export function formatCavityTemp(
  method: Heat | undefined,
  tempUnit: TempUnit = TEMP_UNIT.FAHRENHEIT,
): string | undefined {
  const temp = method?.target_cavity_temp;
  const roundBy = getCookingFunctionSettings(method)?.target_cavity_temp?.[tempUnit].granularity;
  // A temperature of 0 counts as none, just like undefined.
  return temp ? formatTemperature({ temp, tempUnit, roundBy }) : undefined;
}

interface MethodParams {
  cookingMethod: ChosenMethod;
  tempUnit: TempUnit;
}

/** Returns the settings of one cooking function as texts. Settings that it doesn't support are omitted. */
export function formatCookingMethodValues({ cookingMethod, tempUnit }: MethodParams) {
  const { cooking_method, temp_level, fan_speed, transition_temp } = cookingMethod;
  const settings = getCookingFunctionSettings(cookingMethod);
  const values: OvenCookMethodDisplayValues = { name: i18n.t(`ovenMethod.${cooking_method}`) };
  const targetCavityTemp = formatCavityTemp(cookingMethod, tempUnit);
  if (targetCavityTemp) values.targetCavityTemp = targetCavityTemp;
  // Compared with undefined, because 0 is a valid level that a truthiness check would drop.
  if (temp_level !== undefined) values.tempLevel = temp_level;
  // The fan speed needs support from the catalogue as well: a broil with `fan_speed: 1` shows
  // none.
  if (settings?.fan_speed && fan_speed !== undefined) {
    values.fanSpeed = { key: fan_speed, icon: fanSpeedIcons[fan_speed] };
  }
  if (transition_temp) values.transitionTemp = formatTemperature({ temp: transition_temp, tempUnit });
  return values;
}

interface SettingsParams {
  cookSettings: ChosenCookSettings;
  tempUnit: TempUnit;
}

export function formatCookingSettingsValues({
  cookSettings,
  tempUnit,
}: SettingsParams): OvenCookDisplayValues {
  const { cooking_methods: methods } = cookSettings;
  const cookingMethods = methods.map((cookingMethod) =>
    formatCookingMethodValues({ cookingMethod, tempUnit }),
  );
  if (!cookSettings.probe) return { cookingMethods };
  // Fills in a missing removal temperature, so both texts can be shown.
  const probe = withRemovalTemp(cookSettings.probe);
  // The last cooking function determines the probe's rounding steps, just as it determines the
  // probe's defaults.
  const limits = getCookingFunctionSettings(methods.at(-1))?.probe_settings;
  const format = (name: 'target_temp' | 'remove_temp') =>
    formatTemperature({ temp: probe[name] ?? 0, tempUnit, roundBy: limits?.[name][tempUnit].granularity });
  return { cookingMethods, probe: { targetTemp: format('target_temp'), removeTemp: format('remove_temp') } };
}
