import { useEffect } from 'react';
import { loadWithRetry } from '@/base/loadWithRetry';
import { LazySheet } from '@/ui/design/controls/drawer/lazySheet';
import { hasRecipes } from '../availability';
import { preloadScreen } from '../lazyScreen';
import { likelyScreens } from '../likelyScreens';
import { loadSetupCook } from '../setupCook/loadSetupCook';

/** Delay in ms before code is loaded in advance, so that the app can finish starting first. */
const DELAY_MS = 2000;

const preload = (...names: (keyof typeof likelyScreens)[]) =>
  Promise.all(names.map((name) => preloadScreen(likelyScreens[name])));

/** Loads the code that a running cook needs if the network fails, because it can't be loaded then. */
const preloadForOffline = () => [
  preload('thermometerCook'),
  import('@/cooking/setup/EndCookDrawer'),
  import('@/cooking/setup/EndCookModal'),
  import('@/devices/alerts/drawers/DisconnectedDrawer'),
  import('@/devices/alerts/drawers/GlobalErrorDrawer'),
  import('@/ui/shared/dialogs/InfoDrawer'),
];

export async function loadForAllTabs(): Promise<void> {
  const [{ preloadPresets }, { preloadRecipes }] = await Promise.all([
    import('@/cooking/presets/preloadPresets'),
    import('@/recipes/home/preloadRecipes'),
    LazySheet.preload(),
    preloadScreen(loadSetupCook),
    preload('presets', 'recipes'),
    ...preloadForOffline(),
  ]);
  void preloadPresets();
  if (hasRecipes()) preloadRecipes();
}

export const loadForCookControl = () => preload('cooker', 'oven');

/**
 * Loads the most used items of the menu and the help. Also loads the sign-in screen, which must open after a sign-out
 * without a network.
 */
export const loadForMoreTab = () =>
  Promise.all([import('@/account/signIn/SignIn'), preload('help', 'favorites', 'cookingHistory')]);

export const loadForHome = () => preload('stories', 'recipe');

export const loadForRecipes = () =>
  Promise.all([import('@/recipes/home/DeviceToggleModal'), preload('recipeSection', 'recipe', 'comments')]);

/**
 * Loads code in advance that the user is likely to need next. On phones the code is already installed and only has to
 * run.
 */
export function usePreload(load: () => Promise<unknown>): void {
  useEffect(() => {
    const timer = setTimeout(() => void loadWithRetry(load), DELAY_MS);
    return () => clearTimeout(timer);
  }, [load]);
}
