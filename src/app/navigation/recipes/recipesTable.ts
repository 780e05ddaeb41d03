import { SCREENS } from '@/navigation/screens';
import { lazyScreen } from '../lazyScreen';
import type { ModalRoute } from '../modalRoutes';

export const recipesRoutes: readonly ModalRoute[] = [
  {
    name: SCREENS.RECIPES_HOME,
    component: lazyScreen(async () => (await import('@/recipes/home/RecipesHome')).RecipesHome),
  },
  {
    name: SCREENS.SHOPPING_LIST,
    component: lazyScreen(async () => (await import('@/recipes/home/ShoppingList')).ShoppingList),
  },
];
