import { SCREENS } from '@/navigation/screens';
import { lazyScreen } from '../lazyScreen';
import { likelyScreens } from '../likelyScreens';
import { listRoutes } from '../modalRoutes';

export const recipesRoutes = listRoutes([
  {
    name: SCREENS.RECIPES_HOME,
    component: lazyScreen(likelyScreens.recipes),
  },
  {
    name: SCREENS.SHOPPING_LIST,
    component: lazyScreen(async () => (await import('@/recipes/home/ShoppingList')).ShoppingList),
  },
]);
