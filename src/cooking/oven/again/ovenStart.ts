import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import { omitUnset } from '@/base/omitUnset';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import { addMissingTemps } from '@/cooking/oven/settings/probeSettings';
import type { OvenCookMethod, OvenCookPayload, OvenCookProbe } from '@/cooking/oven/settings/types';
import { adjustRemovalTemp } from '@/devices/cooks/adjustRemovalTemp';

/** An oven's cook as stored in the history or the favourites. It may have further fields. */
export interface StoredOvenCook {
  type?: CookingCategory;
  data: {
    cooking_methods?: readonly Partial<OvenCookMethod>[];
    probe?: OvenCookProbe;
    preset?: { path?: string };
  };
}

/**
 * Returns the cook with another target temperature. The temperature at which the food comes off the heat moves by the
 * same difference.
 */
export function withProbeTarget({ data, ...cook }: StoredOvenCook, newTarget: number): StoredOvenCook {
  const { probe, cooking_methods: methods } = data;
  const { target_temp: target = newTarget, remove_temp: removal } = probe ?? {};
  const moved = adjustRemovalTemp({ target, newTarget, removal, isAdjusted: true }) ?? newTarget;
  const remove_temp = Math.max(range.min, moved);
  // Remove a transition temperature that isn't below the removal temperature. Otherwise the food would be done before
  // the second cooking function begins.
  const fit = ({ transition_temp: transition, ...method }: Partial<OvenCookMethod>) =>
    transition && transition < remove_temp ? { ...method, transition_temp: transition } : method;
  return {
    ...cook,
    data: addMissingTemps({
      ...data,
      probe: { ...probe, target_temp: newTarget, remove_temp },
      cooking_methods: methods?.map(fit),
    }),
  };
}

/** Fields that a repeated cook keeps. Others apply only to the earlier cook. */
const ovenFields = ['cooking_methods', 'keep_warm', 'probe', 'rest_time', 'path', 'name', 'icon'];

/** Returns the payload that repeats a cook. `probeAddress` is the probe to use this time. */
export function getRepeatedCookPayload({ type, data }: StoredOvenCook, probeAddress?: string) {
  const storedSettings: Record<string, unknown> = { ...addMissingTemps(data) };
  // Presets have type 0, which favourites don't store. If the type is missing, a stored path means that the cook used a
  // preset.
  const isPreset = type === undefined ? !!storedSettings.path : type === COOKING_CATEGORY.PRESET;
  const settings = omitUnset(Object.fromEntries(ovenFields.map((field) => [field, storedSettings[field]])));
  const payload = {
    ...(settings as unknown as Omit<OvenCookPayload, 'type'>),
    type: isPreset ? 'PRESET' : 'MANUAL',
  } satisfies OvenCookPayload;
  return { ...getToafCookingPayload({ payload, probeAddress }) };
}
