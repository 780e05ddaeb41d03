import type { RouteParams } from '@/navigation/navigateAction';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { selectCustomRecipes, selectCustomRecipesWithIds } from '@/state/guidedCookingV2/selectors';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { RootState } from '@/state/slices';
import { sampleRecipes } from '../samples/sampleRecipes';

/** Returns the document of a started recipe. Undefined if the user has deleted it. */
function findRecipeDocument(state: RootState, recipeKey: string | undefined): object | undefined {
  const documents = selectCustomRecipes(state);
  const own = selectCustomRecipesWithIds(state).map(
    ({ recipeId, recipe }) => documents[recipeId]?.recipe ?? recipe,
  );
  return [...own, ...sampleRecipes].find((recipe) => getRecipeKey(normalizeRecipe(recipe)) === recipeKey);
}

/**
 * Returns the arguments for `navigate` that open a recipe document. If it was deleted, they open the list of documents.
 */
export function getDocumentRoute(recipeKey: string | undefined): [ScreenName, RouteParams?] {
  const recipe = findRecipeDocument(getStore().getState(), recipeKey);
  return recipe ? [SCREENS.GUIDED_COOKING_V2, { recipe }] : [SCREENS.GUIDED_COOKING_V2_RECIPE_LIST];
}
