import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { omitUnset } from '@/base/omitUnset';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import type { OvenCookMethod, OvenCookPayload, OvenCookProbe } from '@/cooking/oven/settings/types';

/** An oven's cook as the history or somebody's favourites keep it, with whatever else was kept. */
export interface KeptOvenCook {
  type?: CookingCategory;
  data: {
    cooking_methods?: readonly Partial<OvenCookMethod>[];
    probe?: OvenCookProbe;
    preset?: { path?: string };
  };
}

/** The settings, without what was true of one evening alone. */
const ovenFields = ['cooking_methods', 'keep_warm', 'probe', 'rest_time', 'path', 'name', 'icon'];

/** `probeAddress` is that of the probe by which the oven cooks now. */
export function getOvenStart({ type, data }: KeptOvenCook, probeAddress?: string) {
  const kept: Record<string, unknown> = data;
  // Favourites name no category where it is a preset's, which is 0.
  const isPreset = type === undefined ? !!kept.path : type === COOKING_CATEGORY.PRESET;
  const settings = omitUnset(Object.fromEntries(ovenFields.map((field) => [field, kept[field]])));
  const payload = {
    ...(settings as unknown as Omit<OvenCookPayload, 'type'>),
    type: isPreset ? 'PRESET' : 'MANUAL',
  } satisfies OvenCookPayload;
  return { ...getToafCookingPayload({ payload, probeAddress }) };
}
