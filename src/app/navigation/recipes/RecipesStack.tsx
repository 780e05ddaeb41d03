import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForRecipes, usePreload } from '../tabs/usePreload';
import { recipesRoutes } from './recipesTable';

/** The content of the Recipes tab. */
export function RecipesStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForRecipes);
  return <TabStack route={route} screens={recipesRoutes} />;
}
