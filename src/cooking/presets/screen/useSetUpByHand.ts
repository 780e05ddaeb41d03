import { useEffect, useEffectEvent } from 'react';
import type { ChosenCookSettings } from '@/cooking/oven/settings/types';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { CalculatorNodes } from '@/state/calculator/types';
import { getToafResults } from '../presetResults';

/** Of a preset's cook that was stopped. */
export type StoppedCookSettings = ChosenCookSettings & { path: string };

interface Params {
  deviceId: string;
  probeAddress?: string;
  cookSettings?: StoppedCookSettings;
}

const nameMethods = (methods: readonly { cooking_method: string }[] = []) =>
  methods.map(({ cooking_method }) => cooking_method).join();

/**
 * Leads on to the set-up by hand where the preset of a stopped cook can't have its settings: the oven's presets may not have it,
 * as it was one of a hub's or is gone, or somebody had taken a function out of the cook.
 */
export function useSetUpByHand(params: Params, nodes: CalculatorNodes): void {
  const { replace } = useAppNavigation();
  const check = useEffectEvent(() => {
    if (!params.cookSettings) return;
    const { path, cooking_methods: methods } = params.cookSettings;
    const preset = getToafResults(nodes[path]).cook_settings;
    if (nameMethods(preset.cooking_methods) === nameMethods(methods)) return;
    replace(SCREENS.OVEN_MANUAL, { ...params, cookingMethod: methods[0]?.cooking_method });
  });
  const isThere = !!nodes.root;
  // Once: later somebody chooses here.
  useEffect(() => {
    if (isThere) check();
  }, [isThere]);
}
