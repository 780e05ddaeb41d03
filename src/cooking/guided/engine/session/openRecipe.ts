import { call, select } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { isRouteCurrent, navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { guidedRequests as requests } from '@/state/guidedCooking/actions';
import {
  foregroundRecipeIdSelector,
  isRecipeActiveSelector,
  progressIndexSelector,
  recipeSelector,
} from '@/state/guidedCooking/selectors';
import { GuidedCookingError, served, serveLatest } from '../serve';

/** Returns the screen for a recipe: the current step if the recipe is active, else its overview. */
function* findRoute(recipeId: string, showSnackBar: boolean | undefined) {
  const target = { recipeId };
  const recipe = yield* select(recipeSelector, target);
  const analytics = {
    screen_content: recipe?.name,
    screen_content_id: recipeId,
    model_number: recipe?.device_used,
  };
  if (recipe && (yield* select(isRecipeActiveSelector, target))) {
    const stepIndex = yield* select(progressIndexSelector, target);
    return { screen: SCREENS.GUIDED_COOKING, params: { recipe, stepIndex, analytics } };
  }
  return { screen: SCREENS.RECIPE_OVERVIEW, params: { recipeId, showSnackBar, analytics } };
}

const pushRecipe = served(requests.pushRecipe, function* ({ recipeId = '', showSnackBar }) {
  const isOpen = (yield* select(foregroundRecipeIdSelector)) === recipeId;
  // Fail only if the recipe's page is in front. If other screens cover it, navigating brings it back.
  if (isOpen && isRouteCurrent({ name: SCREENS.GUIDED_COOKING })) {
    throw new GuidedCookingError({
      message: 'Recipe already on foreground',
      translationKey: 'errors:guidedCooking.recipeAlreadyOnForeground',
    });
  }
  try {
    const { screen, params } = yield* findRoute(recipeId, showSnackBar);
    yield* call(navigate, screen, params);
  } catch (error) {
    workerLog.error('pushRecipe error:', error);
    throw new GuidedCookingError({
      message: 'Failed to push recipe',
      translationKey: 'errors:guidedCooking.failedToPushRecipe',
    });
  }
});

const pushContactUs = served(requests.pushContactUs, function* () {
  yield* call(navigate, SCREENS.WRITE_US);
});

/** Opens recipes and the support form from anywhere in the app. */
export function* openRecipeSaga() {
  yield* serveLatest(pushRecipe);
  yield* serveLatest(pushContactUs);
}
