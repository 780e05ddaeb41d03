import { useEffect, useEffectEvent } from 'react';
import type { ChosenCookSettings } from '@/cooking/oven/settings/types';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { CalculatorNodes } from '@/state/calculator/types';
import { getToafResults } from '../presetResults';

/** Settings of a stopped cook that was started with a preset. */
export type StoppedCookSettings = ChosenCookSettings & { path: string };

interface Params {
  deviceId: string;
  probeAddress?: string;
  cookSettings?: StoppedCookSettings;
}

const nameMethods = (methods: readonly { cooking_method: string }[] = []) =>
  methods.map(({ cooking_method }) => cooking_method).join();

/**
 * Opens the screen for a manual cook if a stopped cook can't be set up with its preset. The preset may belong to a hub
 * or no longer exist, or the user may have removed one of its cooking functions.
 */
export function useManualSetupFallback(params: Params, nodes: CalculatorNodes): void {
  const { replace } = useAppNavigation();
  const check = useEffectEvent(() => {
    if (!params.cookSettings) return;
    const { path, cooking_methods: methods } = params.cookSettings;
    const preset = getToafResults(nodes[path]).cook_settings;
    if (nameMethods(preset.cooking_methods) === nameMethods(methods)) return;
    replace(SCREENS.OVEN_MANUAL, { ...params, cookingMethod: methods[0]?.cooking_method });
  });
  const isLoaded = !!nodes.root;
  // Check this only once. Later the user may choose another preset.
  useEffect(() => {
    if (isLoaded) check();
  }, [isLoaded]);
}
