/*
 * Renders the recipes tab as a `TabStack` over `recipesRoutes` and hands `loadForRecipes` to the
 * preload hook.
 */
import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForRecipes, usePreload } from '../tabs/usePreload';
import { recipesRoutes } from './recipesTable';

export function RecipesStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForRecipes);
  return <TabStack route={route} screens={recipesRoutes} />;
}
