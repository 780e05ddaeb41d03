import { defineRoutes } from '@/app/navigation/defineRoutes';
import { lazyScreen } from '@/app/navigation/lazyScreen';
import { likelyScreens } from '@/app/navigation/likelyScreens';
import { SCREENS } from '@/navigation/screens';

/** Loads the first screen for signed-in users. Called while the splash screen still shows. */
export const loadCookControl = async () =>
  (await import('@/cookControl/home/CookControlMain')).CookControlMain;

export const cookControlRoutes = defineRoutes([
  {
    name: SCREENS.COOK_CONTROL_MAIN,
    component: lazyScreen(loadCookControl),
  },
  {
    name: SCREENS.COOKER_CONTROL,
    component: lazyScreen(likelyScreens.cooker),
  },
  {
    name: SCREENS.OVEN_CONTROL,
    component: lazyScreen(likelyScreens.oven),
  },
]);
