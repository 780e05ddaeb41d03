import { FIRST_FUNCTION_OFFSET } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import type { OvenCookMethod, OvenCookProbe } from './types';

/** Returns the probe's settings. If the removal temperature is missing or 0, it is set to the target. */
export const withRemovalTemp = (probe: OvenCookProbe): OvenCookProbe => ({
  ...probe,
  remove_temp: getRemovalTemp({ removal: probe.remove_temp, target: probe.target_temp }),
});

interface StoredSettings {
  cooking_methods?: readonly Partial<OvenCookMethod>[];
  probe?: OvenCookProbe;
}

/**
 * Adds the temperatures that presets, records and ovens may omit from a cook's settings. If a cook with a probe has two
 * cooking functions, the oven refuses it unless the first one has a transition temperature.
 */
export function addMissingTemps<Settings extends StoredSettings>(settings: Settings): Settings {
  const { cooking_methods: methods = [] } = settings;
  const probe = settings.probe && withRemovalTemp(settings.probe);
  if (!probe?.remove_temp) return settings;
  const transition_temp = probe.remove_temp - FIRST_FUNCTION_OFFSET;
  const isEndless = (method: Partial<OvenCookMethod>, index: number) =>
    index < methods.length - 1 && !method.transition_temp;
  return {
    ...settings,
    probe,
    cooking_methods: methods.map((method, index) =>
      isEndless(method, index) ? { ...method, transition_temp } : method,
    ),
  };
}
