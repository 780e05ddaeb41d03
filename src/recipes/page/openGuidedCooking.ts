import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { createIngredientSectionList } from '@/state/guidedCooking/ingredients';
import { GUIDED_COOKING_FAILURE_CODES } from '@/state/guidedCooking/model';
import {
  connectedDeviceSelector,
  isRecipeActiveSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { overviewActionCreators } from '@/state/overview/actions';
import { getRecipeModelNumbers } from '@/state/recipe/models';
import type { Recipe } from '@/state/recipe/types';

interface Start {
  /** Index of the step to open, from 0. By default, the recipe continues where the user left it. */
  stepIndex?: number;
  /** Whether the user wants to start cooking at that step. */
  jumpStart?: boolean;
  /** Function that opens the screen. By default, the current screen stays open below it. */
  open?: typeof navigate;
}

/** Returns the recipe's data for analytics. */
const describeRecipe = ({ name = '', recipe_id, device_used = '' }: Partial<Recipe>) => ({
  screen_content: name,
  screen_content_id: recipe_id,
  model_number: device_used,
});

/** Opens the steps of a recipe. Starts a session, unless the recipe already has one. */
export function openGuidedCooking(
  recipe: Recipe,
  { stepIndex, jumpStart = false, open = navigate }: Start = {},
): void {
  const { dispatch, getState } = getStore();
  const { recipe_id: recipeId, steps, sections, ingredients } = recipe;
  if (!steps?.length || !sections?.length || !ingredients?.length) {
    const code = GUIDED_COOKING_FAILURE_CODES.GC_LOAD_ERROR;
    if (recipeId) dispatch(overviewActionCreators.getOverviewRecipe(recipeId));
    dispatch(globalErrorActionCreators.processErrorMessage({ code }));
    logEvent('gc.error.set', { session_id: '', recipe_id: recipeId ?? '', error_code: code });
    return;
  }
  if (!isRecipeActiveSelector(getState(), { recipeId })) {
    const session = { recipeId, deviceTypes: getRecipeModelNumbers(recipe), numberOfSteps: steps.length };
    dispatch(guidedCookingActions.createGuidedSession(session));
  }
  open(SCREENS.GUIDED_COOKING, {
    recipe,
    jumpStart,
    stepIndex: stepIndex ?? progressIndexSelector(getState(), { recipeId }),
    analytics: describeRecipe(recipe),
  });
}

/**
 * Continues the recipe if an appliance is already cooking it. Otherwise, it opens the list of ingredients to prepare.
 */
export function startOrResumeRecipe(recipe: Recipe): void {
  const state = getStore().getState();
  const { recipe_id: recipeId, ingredient_sections, ingredients } = recipe;
  if (isRecipeActiveSelector(state, { recipeId }) && connectedDeviceSelector(state, { recipeId })) {
    openGuidedCooking(recipe);
    return;
  }
  navigate(SCREENS.PREP_INGREDIENT, {
    ingredientsSections: createIngredientSectionList(ingredient_sections, ingredients),
    recipe,
    hasPrecooked: recipe.has_precooked_ingredients,
    analytics: describeRecipe(recipe),
  });
}
