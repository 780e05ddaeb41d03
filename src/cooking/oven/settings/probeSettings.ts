import { FIRST_FUNCTION_OFFSET } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import type { OvenCookMethod, OvenCookProbe } from './types';

/** Food without a removal of its own, or with 0, comes off the heat at its target. */
export const readProbe = (probe: OvenCookProbe): OvenCookProbe => ({
  ...probe,
  remove_temp: getRemovalTemp({ removal: probe.remove_temp, target: probe.target_temp }),
});

interface Kept {
  cooking_methods?: readonly Partial<OvenCookMethod>[];
  probe?: OvenCookProbe;
}

/**
 * The settings of an oven's cook as a preset, a record or the oven itself has them, with the temperatures that these may leave out. An oven
 * refuses a cook whose first function has no end.
 */
export function readProbeSettings<Settings extends Kept>(settings: Settings): Settings {
  const { cooking_methods: methods = [] } = settings;
  const probe = settings.probe && readProbe(settings.probe);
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
