import {
  type CookingFunctionSettings,
  cookingFunctions,
  type ReheatPreset,
} from '@/base/catalogue/cookingFunctions';
import { CookingMethod, ReheatPresets } from '@/base/catalogue/ovenCodes';
import { mergeFields } from '@/base/mergeFields';
import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import { CtoF } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import type { LastCookingSettings } from '@/state/cookControl/slice';
import { withRemovalTemp } from './probeSettings';
import type { ChosenCookSettings, ChosenMethod, OvenCookMethod, OvenCookSettings } from './types';

type PerUnit = Readonly<Record<TempUnit, { default: number }>>;

/** Returns the default temperature in °F. For users of Celsius, it is a round number of °C. */
function getUnitDefault(limits: PerUnit | undefined, tempUnit: TempUnit): number {
  const preset = limits?.[tempUnit].default ?? 0;
  return tempUnit === TEMP_UNIT.CELSIUS ? CtoF(preset) : preset;
}

interface MethodParams {
  method: ChosenMethod;
  /** The settings that the cooking function supports. */
  settings: CookingFunctionSettings;
  tempUnit: TempUnit;
  methodsLength: number;
  methodIndex: number;
}

/** Returns a cooking function with a value for each setting that it supports. */
export function getDefaultMethodValues({
  method,
  settings,
  tempUnit,
  methodsLength,
  methodIndex,
}: MethodParams): OvenCookMethod {
  const isReheat = method.cooking_method === CookingMethod.Reheat;
  const hasNext = methodIndex < methodsLength - 1;
  const { target_cavity_temp, probe_settings } = settings;
  const fallback: Partial<OvenCookMethod> = {
    cooking_preset: isReheat ? ReheatPresets.CustomReheat : undefined,
    cooking_time: settings.cooking_time?.default,
    target_cavity_temp: target_cavity_temp && getUnitDefault(target_cavity_temp, tempUnit),
    temp_level: settings.temp_level?.default,
    fan_speed: settings.fan_speed?.default,
    shade_level: settings.shade_level?.default,
    is_frozen: settings.is_frozen?.default,
    is_bagel: settings.is_bagel?.default,
    rack_position: settings.rack_position,
    rack_accessories: settings.rack_accessories,
    transition_temp:
      probe_settings && hasNext ? getUnitDefault(probe_settings.target_temp, tempUnit) : undefined,
    auto_start: methodIndex > 0 ? settings.auto_start?.default : undefined,
  };
  const values = omitUnset(fallback);
  const names = Object.keys(values) as (keyof OvenCookMethod)[];
  return {
    method_id: method.method_id ?? randomUuid(),
    cooking_method: method.cooking_method,
    ...values,
    ...omitUnset(Object.fromEntries(names.map((name) => [name, method[name]]))),
  };
}

interface DefaultsParams {
  cookSettings: ChosenCookSettings;
  tempUnit: TempUnit;
}

/** Adds defaults for what the user hasn't chosen. Chosen values stay unchanged, even outside the limits. */
export function getDefaultCookSettings({ cookSettings, tempUnit }: DefaultsParams): OvenCookSettings {
  const { cooking_methods: methods, keep_warm, probe, rest_time } = cookSettings;
  const last = methods.at(-1);
  const { keep_warm: keepWarm, probe_settings } =
    (last && cookingFunctions[last.cooking_method].settings) ?? {};
  const target_temp = probe?.target_temp ?? getUnitDefault(probe_settings?.target_temp, tempUnit);
  return {
    cooking_methods: methods.map((method, methodIndex) =>
      getDefaultMethodValues({
        method,
        settings: cookingFunctions[method.cooking_method].settings,
        tempUnit,
        methodsLength: methods.length,
        methodIndex,
      }),
    ),
    ...omitUnset({ keep_warm: keep_warm ?? keepWarm?.default }),
    ...(probe_settings && {
      probe: withRemovalTemp({ target_temp, remove_temp: probe?.remove_temp }),
      ...omitUnset({ rest_time }),
    }),
  };
}

interface CookSettingsParams extends DefaultsParams {
  /** The settings with which each cooking function was last started on this oven. */
  previousCookingSettings: Readonly<Record<string, LastCookingSettings>> | undefined;
}

/** Returns the user's choices. Missing ones come from the last cook, then from the defaults. */
export function getCookSettings({
  cookSettings,
  previousCookingSettings,
  tempUnit,
}: CookSettingsParams): OvenCookSettings {
  const { cooking_methods: methods } = cookSettings;
  /** Returns the settings of the last cook, but not its preset, which belonged to that cook's food. */
  function getPrevious(method?: ChosenMethod): LastCookingSettings {
    const { cooking_preset: _, ...settings } =
      previousCookingSettings?.[String(method?.cooking_method)] ?? {};
    return settings;
  }
  return getDefaultCookSettings({
    cookSettings: {
      ...cookSettings,
      keep_warm: cookSettings.keep_warm ?? getPrevious(methods.at(-1)).keep_warm,
      // The user's choices override the settings of the last cook.
      cooking_methods: methods.map((method) => mergeFields(getPrevious(method), method) as ChosenMethod),
    },
    tempUnit,
  });
}

interface ReheatParams {
  cookSettings: ChosenCookSettings;
  preset: ReheatPreset | undefined;
  hasProbe: boolean;
}

/** Returns a cook's settings with the values of a reheat preset, which replace all values of the cooking function. */
export function getReheatPresetSettings({
  cookSettings,
  preset,
  hasProbe,
}: ReheatParams): ChosenCookSettings {
  if (!preset) return cookSettings;
  const { icon: _, probe_target_temp: target, ...settings } = preset;
  return {
    ...cookSettings,
    keep_warm: !!cookSettings.keep_warm,
    cooking_methods: [{ cooking_method: CookingMethod.Reheat, ...settings }],
    ...(hasProbe && { probe: { target_temp: target, remove_temp: target } }),
  };
}
