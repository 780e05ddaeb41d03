import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import { omitUnset } from '@/base/omitUnset';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import { readProbeSettings } from '@/cooking/oven/settings/probeSettings';
import type { OvenCookMethod, OvenCookPayload, OvenCookProbe } from '@/cooking/oven/settings/types';
import { adjustRemoval } from '@/devices/cooks/adjustRemoval';

/** An oven's cook as the history or somebody's favourites keep it, with whatever else was kept. */
export interface KeptOvenCook {
  type?: CookingCategory;
  data: {
    cooking_methods?: readonly Partial<OvenCookMethod>[];
    probe?: OvenCookProbe;
    preset?: { path?: string };
  };
}

/** The cook with another target. The food comes off the heat as many degrees before it as it did. */
export function withProbeTarget({ data, ...cook }: KeptOvenCook, newTarget: number): KeptOvenCook {
  const { probe, cooking_methods: methods } = data;
  const { target_temp: target = newTarget, remove_temp: removal } = probe ?? {};
  const moved = adjustRemoval({ target, newTarget, removal, isAdjusted: true }) ?? newTarget;
  const remove_temp = Math.max(range.min, moved);
  // The second function would have nothing left to do.
  const fit = ({ transition_temp: transition, ...method }: Partial<OvenCookMethod>) =>
    transition && transition < remove_temp ? { ...method, transition_temp: transition } : method;
  return {
    ...cook,
    data: readProbeSettings({
      ...data,
      probe: { ...probe, target_temp: newTarget, remove_temp },
      cooking_methods: methods?.map(fit),
    }),
  };
}

/** The settings, without what was true of one evening alone. */
const ovenFields = ['cooking_methods', 'keep_warm', 'probe', 'rest_time', 'path', 'name', 'icon'];

/** `probeAddress` is that of the probe by which the oven cooks now. */
export function getOvenStart({ type, data }: KeptOvenCook, probeAddress?: string) {
  const kept: Record<string, unknown> = { ...readProbeSettings(data) };
  // Favourites name no category where it is a preset's, which is 0.
  const isPreset = type === undefined ? !!kept.path : type === COOKING_CATEGORY.PRESET;
  const settings = omitUnset(Object.fromEntries(ovenFields.map((field) => [field, kept[field]])));
  const payload = {
    ...(settings as unknown as Omit<OvenCookPayload, 'type'>),
    type: isPreset ? 'PRESET' : 'MANUAL',
  } satisfies OvenCookPayload;
  return { ...getToafCookingPayload({ payload, probeAddress }) };
}
