import { useEffect } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { preloadSheet } from '@/ui/design/controls/drawer/DrawerBase';

/** The app comes to rest first. */
const DELAY_MS = 2000;

/** What a cook needs when the network has gone, and with it the way to load anything. */
const loadForTrouble = () => [
  import('@/cooking/thermometer/page/ThermometerActiveCook'),
  import('@/cooking/setup/EndCookDrawer'),
  import('@/cooking/setup/EndCookModal'),
  import('@/devices/alerts/drawers/DisconnectedDrawer'),
  import('@/devices/alerts/drawers/GlobalErrorDrawer'),
  import('@/ui/shared/dialogs/InfoDrawer'),
];

/** What is opened from any tab. */
export async function loadForAllTabs(): Promise<void> {
  const [{ preloadPresets }] = await Promise.all([
    import('@/cooking/presets/preloadPresets'),
    preloadSheet(),
    import('../setupCook/SetupCookModalStack'),
    import('@/cooking/presets/screen/Presets'),
    import('@/recipes/home/RecipesHome'),
    ...loadForTrouble(),
  ]);
  void preloadPresets();
}

/** The card of an appliance leads to its controls. */
export const loadForCookControl = () =>
  Promise.all([import('@/cooking/cooker/control/CookerControl'), import('@/cooking/oven/control/SmartToaf')]);

/** Where the menu leads most often, and to whoever can help. */
export const loadForMore = () =>
  Promise.all([
    import('@/help/home/Help'),
    import('@/favorites/lists/Favorites'),
    import('@/history/lists/CookingHistoryScreen'),
  ]);

/** A card of the feed leads into a story, and that to its recipe. */
export const loadForHome = () =>
  Promise.all([import('@/home/stories/Stories'), import('@/recipes/page/RecipeOverview')]);

/** A section leads to all of its recipes, and any card to one. */
export const loadForRecipes = () =>
  Promise.all([
    import('@/recipes/home/DeviceToggleModal'),
    import('@/recipes/home/SeeAllRecipesHome'),
    import('@/recipes/page/RecipeOverview'),
  ]);

/** Loads what is often opened next before it is, so that nobody waits for it. On phones it is there, and only has to run. */
export function usePreload(load: () => Promise<unknown>): void {
  useEffect(() => {
    const timer = setTimeout(() => void loadPatiently(load), DELAY_MS);
    return () => clearTimeout(timer);
  }, [load]);
}
