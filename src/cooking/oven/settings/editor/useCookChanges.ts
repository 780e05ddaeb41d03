import { useEffect, useEffectEvent } from 'react';
import { FIRST_FUNCTION_OFFSET } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { omitUnset } from '@/base/omitUnset';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { adjustRemovalTemp } from '@/devices/cooks/adjustRemovalTemp';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCookingFunctionSettings } from '../cookingFunctionSettings';
import type { CookSettingsChange, OnSettingsChange, OvenCookProbe, OvenCookSettings } from '../types';

interface Options {
  cookSettings: OvenCookSettings;
  hasProbe: boolean;
  isRunning: boolean;
  onSettingsChange: OnSettingsChange;
}

/**
 * Returns the probe's settings with the removal temperature lowered to the target. Undefined if the removal temperature
 * isn't above the target.
 */
const getAligned = ({ remove_temp = 0, target_temp = 0 }: OvenCookProbe): OvenCookProbe | undefined =>
  remove_temp > target_temp ? { remove_temp: target_temp, target_temp } : undefined;

/**
 * Returns the lowest removal temperature that the user can set. It is above the transition temperature, so that the
 * second cooking function begins before the food is done.
 */
function getLeastRemoval(methods: OvenCookSettings['cooking_methods']): number {
  const { probe_settings } = getCookingFunctionSettings(methods.at(-1)) ?? {};
  const least = probe_settings?.remove_temp[TEMP_UNIT.FAHRENHEIT].min ?? 0;
  const transition = methods.length > 1 ? methods[0]?.transition_temp : undefined;
  return transition ? Math.max(least, transition + 1) : least;
}

/**
 * Returns callbacks that change the whole cook, one of its two cooking functions, or the temperatures of its probe.
 * They keep the temperatures in a valid order.
 */
export function useCookChanges({ cookSettings, hasProbe, isRunning, onSettingsChange }: Options) {
  const { cooking_methods: methods, probe } = cookSettings;
  const changeCook = useStableCallback((updates: CookSettingsChange['updates']) =>
    onSettingsChange({ updates }),
  );
  const changeMethod = useStableCallback((id: string, updates: CookSettingsChange['updates']) => {
    // Find the cooking function by its id: it may be moved or removed while a drawer is open.
    const actionIndex = methods.findIndex(({ method_id }) => method_id === id);
    if (actionIndex >= 0) onSettingsChange({ updates, actionIndex });
  });

  const changeProbe = useStableCallback((updates: OvenCookProbe) => {
    const { target_temp: newTarget } = updates;
    const { target_temp: target, remove_temp: removal } = probe ?? {};
    if (!newTarget || !target || !removal) {
      // Send both temperatures together. If another phone changes the target at the same time, the last pair then
      // applies.
      const pair = isRunning ? omitUnset({ target_temp: target, ...updates }) : updates;
      changeCook({ probe: getAligned({ ...probe, ...updates }) ?? pair });
      return;
    }
    // Before a cook, a removal temperature below the target is the user's choice. Don't move it with the target.
    const isAdjusted = isRunning || removal === target;
    const moved = adjustRemovalTemp({ target, newTarget, removal, isAdjusted });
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
    // Set the transition temperature if it is missing, or isn't below the removal temperature. Otherwise the food would
    // be done before the second cooking function begins.
    if (first && second && target && removal && !(transition && transition < removal)) {
      const usual = target - FIRST_FUNCTION_OFFSET;
      changeMethod(first.method_id, {
        transition_temp: usual < removal ? usual : removal - FIRST_FUNCTION_OFFSET,
      });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever one of these values changes
  useEffect(() => align(), [isChecked, target, removal, transition, !!second]);

  return { changeCook, changeMethod, changeProbe };
}
