import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES } from '@/state/guidedCooking/model';
import { isRecipeActiveSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { Recipe } from '@/state/recipe/types';

interface Start {
  /** From 0; without it the recipe opens where it stands. */
  stepIndex?: number;
  /** Somebody wants to begin at that step. */
  jumpStart?: boolean;
}

/** Leads through a recipe step by step, and begins it unless somebody is at it already. */
export function openGuidedCooking(recipe: Recipe, { stepIndex, jumpStart }: Start = {}): void {
  const { dispatch, getState } = getStore();
  const { recipe_id: recipeId, name, device_used, steps, sections, ingredients, devices } = recipe;
  if (!steps?.length || !sections?.length || !ingredients?.length) {
    const code = GUIDED_COOKING_FAILURE_CODES.GC_LOAD_ERROR;
    dispatch(globalErrorActionCreators.processErrorMessage({ code }));
    logEvent('gc.error.set', { session_id: '', recipe_id: recipeId, error_code: code });
    return;
  }
  if (!isRecipeActiveSelector(getState(), { recipeId })) {
    const deviceTypes = devices.flatMap(({ model_number }) => model_number ?? []);
    const session = { recipeId, deviceTypes, numberOfSteps: steps.length };
    dispatch(guidedCookingActions.createGuidedSession(session));
  }
  navigate(SCREENS.GUIDED_COOKING, {
    recipe,
    jumpStart,
    stepIndex: stepIndex ?? progressIndexSelector(getState(), { recipeId }),
    analytics: { screen_content: name, screen_content_id: recipeId, model_number: device_used },
  });
}
