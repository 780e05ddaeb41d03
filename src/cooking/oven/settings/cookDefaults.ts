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
import { readProbe } from './probeSettings';
import type { ChosenCookSettings, ChosenMethod, OvenCookMethod, OvenCookSettings } from './types';

type PerUnit = Readonly<Record<TempUnit, { default: number }>>;

/** People who read Celsius start at round degrees of their own. */
function getUnitDefault(limits: PerUnit | undefined, tempUnit: TempUnit): number {
  const preset = limits?.[tempUnit].default ?? 0;
  return tempUnit === TEMP_UNIT.CELSIUS ? CtoF(preset) : preset;
}

interface MethodQuestion {
  method: ChosenMethod;
  /** What the function has, from its row of the table. */
  settings: CookingFunctionSettings;
  tempUnit: TempUnit;
  methodsLength: number;
  methodIndex: number;
}

/** A function with every setting that it has. */
export function getDefaultMethodValues({
  method,
  settings,
  tempUnit,
  methodsLength,
  methodIndex,
}: MethodQuestion): OvenCookMethod {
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

interface DefaultsQuestion {
  cookSettings: ChosenCookSettings;
  tempUnit: TempUnit;
}

/** Fills in what nobody chose; what is given stays as it is, also outside of the limits. */
export function getDefaultCookSettings({ cookSettings, tempUnit }: DefaultsQuestion): OvenCookSettings {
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
      probe: readProbe({ target_temp, remove_temp: probe?.remove_temp }),
      ...omitUnset({ rest_time }),
    }),
  };
}

interface CookSettingsQuestion extends DefaultsQuestion {
  /** What each function was last started with on this oven. */
  previousCookingSettings: Readonly<Record<string, LastCookingSettings>> | undefined;
}

/** What the person chose, then what they chose the last time, then what the table says. */
export function getCookSettings({
  cookSettings,
  previousCookingSettings,
  tempUnit,
}: CookSettingsQuestion): OvenCookSettings {
  const { cooking_methods: methods } = cookSettings;
  /** The preset that its values came from named one cook's food, and not the next one's. */
  function getPrevious(method?: ChosenMethod): LastCookingSettings {
    const { cooking_preset: _, ...settings } =
      previousCookingSettings?.[String(method?.cooking_method)] ?? {};
    return settings;
  }
  return getDefaultCookSettings({
    cookSettings: {
      ...cookSettings,
      keep_warm: cookSettings.keep_warm ?? getPrevious(methods.at(-1)).keep_warm,
      // The names and types of the method are in the method itself, which lies over the stored fields.
      cooking_methods: methods.map((method) => mergeFields(getPrevious(method), method) as ChosenMethod),
    },
    tempUnit,
  });
}

interface ReheatQuestion {
  cookSettings: ChosenCookSettings;
  preset: ReheatPreset | undefined;
  hasProbe: boolean;
}

/** One press sets a whole reheat. */
export function getReheatPresetSettings({
  cookSettings,
  preset,
  hasProbe,
}: ReheatQuestion): ChosenCookSettings {
  if (!preset) return cookSettings;
  const { icon: _, probe_target_temp: target, ...settings } = preset;
  return {
    ...cookSettings,
    keep_warm: !!cookSettings.keep_warm,
    cooking_methods: [{ cooking_method: CookingMethod.Reheat, ...settings }],
    ...(hasProbe && { probe: { target_temp: target, remove_temp: target } }),
  };
}
