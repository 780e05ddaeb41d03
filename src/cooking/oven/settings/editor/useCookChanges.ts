import { useEffect, useEffectEvent } from 'react';
import { FIRST_FUNCTION_OFFSET } from '@/base/catalogue/cookingFunctions';
import { useStable } from '@/ui/shared/useStable';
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
    const { target_temp } = updates;
    // Nobody wanted the food off the heat before it is done. It would end at the former target, out of sight.
    const follows = target_temp !== undefined && probe?.remove_temp === probe?.target_temp;
    // A running cook is told only what follows from a press. What the oven reports may be somebody else's wish.
    const aligned = isRunning ? getAligned({ ...probe, ...updates }) : undefined;
    changeCook({ probe: follows ? { target_temp, remove_temp: target_temp } : (aligned ?? updates) });
  });

  const target = probe?.target_temp;
  const [first, second] = methods;
  const transition = first?.transition_temp;
  const isChecked = hasProbe && !isRunning;
  const align = useEffectEvent(() => {
    if (!isChecked) return;
    const aligned = probe && getAligned(probe);
    if (aligned) changeCook({ probe: aligned });
    // At the target's own temperature there would be nothing left to do for the second function.
    if (first && second && target && !(transition && transition < target)) {
      changeMethod(first.method_id, { transition_temp: target - FIRST_FUNCTION_OFFSET });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever one of them changes
  useEffect(() => align(), [isChecked, target, probe?.remove_temp, transition, !!second]);

  return { changeCook, changeMethod, changeProbe };
}
