import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { recipesRoutes } from './recipesTable';

/** The content of the Recipes tab. */
export const RecipesStack = ({ route }: Pick<TabStackProps, 'route'>) => (
  <TabStack route={route} screens={recipesRoutes} />
);
