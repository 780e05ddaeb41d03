import { useEffect } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { LateSheet } from '@/ui/design/controls/drawer/lateSheet';
import { hasRecipes } from '../availability';
import { preloadScreen } from '../lazyScreen';
import { likelyScreens } from '../likelyScreens';
import { loadSetupCook } from '../setupCook/loadSetupCook';

/** The app comes to rest first. */
const DELAY_MS = 2000;

const preload = (...names: (keyof typeof likelyScreens)[]) =>
  Promise.all(names.map((name) => preloadScreen(likelyScreens[name])));

/** What a cook needs when the network has gone, and with it the way to load anything. */
const loadForTrouble = () => [
  preload('thermometerCook'),
  import('@/cooking/setup/EndCookDrawer'),
  import('@/cooking/setup/EndCookModal'),
  import('@/devices/alerts/drawers/DisconnectedDrawer'),
  import('@/devices/alerts/drawers/GlobalErrorDrawer'),
  import('@/ui/shared/dialogs/InfoDrawer'),
];

/** What is opened from any tab. */
export async function loadForAllTabs(): Promise<void> {
  const [{ preloadPresets }, { preloadRecipes }] = await Promise.all([
    import('@/cooking/presets/preloadPresets'),
    import('@/recipes/home/preloadRecipes'),
    LateSheet.preload(),
    preloadScreen(loadSetupCook),
    preload('presets', 'recipes'),
    ...loadForTrouble(),
  ]);
  void preloadPresets();
  if (hasRecipes()) preloadRecipes();
}

/** The card of an appliance leads to its controls. */
export const loadForCookControl = () => preload('cooker', 'oven');

/** Where the menu leads most often, and to the people who can help. A sign-out leads to the log-in also without a network. */
export const loadForMore = () =>
  Promise.all([import('@/account/signIn/SignIn'), preload('help', 'favorites', 'cookingHistory')]);

/** A card of the feed leads into a story, and that to its recipe. */
export const loadForHome = () => preload('stories', 'recipe');

/** A section leads to all of its recipes, any card to one, and that to what people say about it. */
export const loadForRecipes = () =>
  Promise.all([import('@/recipes/home/DeviceToggleModal'), preload('recipeSection', 'recipe', 'comments')]);

/** Loads what is often opened next before it is, so that nobody waits for it. On phones it is there, and only has to run. */
export function usePreload(load: () => Promise<unknown>): void {
  useEffect(() => {
    const timer = setTimeout(() => void loadPatiently(load), DELAY_MS);
    return () => clearTimeout(timer);
  }, [load]);
}
