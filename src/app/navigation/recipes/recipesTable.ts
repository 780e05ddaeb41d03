/*
 * Lists the two screens of the recipes tab; the home screen takes its loader from `likelyScreens`,
 * the shopping list has its own.
 */
import { SCREENS } from '@/navigation/screens';
import { defineRoutes } from '../defineRoutes';
import { lazyScreen } from '../lazyScreen';
import { likelyScreens } from '../likelyScreens';

export const recipesRoutes = defineRoutes([
  {
    name: SCREENS.RECIPES_HOME,
    component: lazyScreen(likelyScreens.recipes),
  },
  {
    name: SCREENS.SHOPPING_LIST,
    component: lazyScreen(async () => (await import('@/recipes/home/ShoppingList')).ShoppingList),
  },
]);
