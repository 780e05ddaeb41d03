import { useEffect, useEffectEvent } from 'react';
import { FIRST_FUNCTION_OFFSET } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { omitUnset } from '@/base/omitUnset';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { adjustRemoval } from '@/devices/cooks/adjustRemoval';
import { useStable } from '@/ui/shared/useStable';
import { getFunctionSettings } from '../functionSettings';
import type { CookSettingsChange, OnSettingsChange, OvenCookProbe, OvenCookSettings } from '../types';

interface Options {
  cookSettings: OvenCookSettings;
  hasProbe: boolean;
  isRunning: boolean;
  onSettingsChange: OnSettingsChange;
}

/** Food isn't taken off the heat after it is done. */
const getAligned = ({ remove_temp = 0, target_temp = 0 }: OvenCookProbe): OvenCookProbe | undefined =>
  remove_temp > target_temp ? { remove_temp: target_temp, target_temp } : undefined;

/** The second of two functions has something to do before the food comes off the heat. */
function getLeastRemoval(methods: OvenCookSettings['cooking_methods']): number {
  const { probe_settings } = getFunctionSettings(methods.at(-1)) ?? {};
  const least = probe_settings?.remove_temp[TEMP_UNIT.FAHRENHEIT].min ?? 0;
  const transition = methods.length > 1 ? methods[0]?.transition_temp : undefined;
  return transition ? Math.max(least, transition + 1) : least;
}

/** Changes a cook, one of its functions or its probe's temperatures, and keeps these in an order that makes sense. */
export function useCookChanges({ cookSettings, hasProbe, isRunning, onSettingsChange }: Options) {
  const { cooking_methods: methods, probe } = cookSettings;
  const changeCook = useStable((updates: CookSettingsChange['updates']) => onSettingsChange({ updates }));
  /** By its id: a drawer may stay open while a function goes or changes its place. */
  const changeMethod = useStable((id: string, updates: CookSettingsChange['updates']) => {
    const actionIndex = methods.findIndex(({ method_id }) => method_id === id);
    if (actionIndex >= 0) onSettingsChange({ updates, actionIndex });
  });

  const changeProbe = useStable((updates: OvenCookProbe) => {
    const { target_temp: newTarget } = updates;
    const { target_temp: target, remove_temp: removal } = probe ?? {};
    if (!newTarget || !target || !removal) {
      // Another phone may change the target at the same moment: both go together, and the last pair holds.
      const pair = isRunning ? omitUnset({ target_temp: target, ...updates }) : updates;
      changeCook({ probe: getAligned({ ...probe, ...updates }) ?? pair });
      return;
    }
    // Before a cook a removal of its own stays where somebody has put it.
    const isAdjusted = isRunning || removal === target;
    const moved = adjustRemoval({ target, newTarget, removal, isAdjusted });
    const remove_temp = moved && Math.min(newTarget, Math.max(moved, getLeastRemoval(methods)));
    changeCook({ probe: { target_temp: newTarget, ...omitUnset({ remove_temp }) } });
  });

  const target = probe?.target_temp;
  const removal = getRemovalTemp({ removal: probe?.remove_temp, target });
  const [first, second] = methods;
  const transition = first?.transition_temp;
  const isChecked = hasProbe && !isRunning;
  const align = useEffectEvent(() => {
    if (!isChecked) return;
    const aligned = probe && getAligned(probe);
    if (aligned) changeCook({ probe: aligned });
    // Where the food comes off the heat there would be nothing left to do for the second function.
    if (first && second && target && removal && !(transition && transition < removal)) {
      const usual = target - FIRST_FUNCTION_OFFSET;
      changeMethod(first.method_id, {
        transition_temp: usual < removal ? usual : removal - FIRST_FUNCTION_OFFSET,
      });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever one of them changes
  useEffect(() => align(), [isChecked, target, removal, transition, !!second]);

  return { changeCook, changeMethod, changeProbe };
}
