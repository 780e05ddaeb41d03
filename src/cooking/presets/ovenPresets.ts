import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import { addMissingTemps } from '@/cooking/oven/settings/probeSettings';
import type { OvenCookMethod, OvenCookSettings } from '@/cooking/oven/settings/types';
import type { ToafPresetMethod, ToafPresetSettings } from '@/state/calculator/types';

/**
 * Converts a preset's settings to those of an oven's cook. Each call creates new ids, so a view should convert a preset
 * only once.
 */
export function convertToafPresetSettings(settings: ToafPresetSettings = {}): OvenCookSettings {
  const { cooking_methods: methods = [], keep_warm, rest_time, temp_based } = settings;
  const target_temp = temp_based?.target_temp;
  const convert = (method: ToafPresetMethod, index: number): OvenCookMethod => {
    const { cooking_time, adaptive_cooking_times, adjust_in_seconds, heater_profile, setting } =
      method.time_based ?? {};
    const isFollowed = index < methods.length - 1;
    return {
      method_id: randomUuid(),
      cooking_method: method.cooking_method,
      ...omitUnset({
        cooking_time,
        auto_start: method.auto_start,
        adaptive_cooking_times,
        adjust_in_seconds,
        heater_profile,
        setting,
        target_cavity_temp: method.target_cavity_temp,
        temp_level: method.temp_level,
        fan_speed: method.fan_speed,
        rack_accessories: method.rack_accessories,
        rack_position: method.rack_position,
      }),
      ...(target_temp && isFollowed && { transition_temp: method.temp_based?.remove_temp }),
    };
  };
  const sum = methods.reduce(
    (seconds, method) => seconds + (method.temp_based?.estimated_cooking_time ?? 0),
    0,
  );
  return addMissingTemps({
    cooking_methods: methods.map(convert),
    keep_warm,
    ...(target_temp && {
      probe: {
        target_temp,
        remove_temp: methods.at(-1)?.temp_based?.remove_temp,
        estimated_cooking_time: sum,
      },
    }),
    ...(rest_time && { rest_time }),
  });
}

/** Removes the oven's permission to adapt the cooking time if the user has changed the preset's time or temperature. */
export function handleAdaptiveCookingTimes(
  originalCookingMethods: readonly OvenCookMethod[],
  cookingMethods: readonly OvenCookMethod[],
): readonly OvenCookMethod[] {
  const [original] = originalCookingMethods;
  const [first, ...others] = cookingMethods;
  if (!first?.adaptive_cooking_times) return cookingMethods;
  const isUnchanged =
    first.cooking_time === original?.cooking_time &&
    first.target_cavity_temp === original?.target_cavity_temp;
  if (isUnchanged) return cookingMethods;
  const { adaptive_cooking_times: _, ...changed } = first;
  return [changed, ...others];
}
