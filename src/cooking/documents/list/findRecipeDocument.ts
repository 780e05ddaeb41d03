import type { RouteParams } from '@/navigation/navigateAction';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { readRecipe } from '@/state/guidedCookingV2/readRecipe';
import { selectCustomRecipes, selectCustomRecipesWithIds } from '@/state/guidedCookingV2/selectors';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { RootState } from '@/state/slices';
import { sampleRecipes } from '../samples/sampleRecipes';

/** The document of a recipe that was begun, as the list offers it. */
function findRecipeDocument(state: RootState, recipeKey: string | undefined): object | undefined {
  const documents = selectCustomRecipes(state);
  const own = selectCustomRecipesWithIds(state).map(
    ({ recipeId, recipe }) => documents[recipeId]?.recipe ?? recipe,
  );
  return [...own, ...sampleRecipes].find((recipe) => getRecipeKey(readRecipe(recipe)) === recipeKey);
}

/** Where a recipe document is followed, as `navigate` takes it. A person who has deleted it meanwhile finds the others. */
export function findDocumentPage(recipeKey: string | undefined): [ScreenName, RouteParams?] {
  const recipe = findRecipeDocument(getStore().getState(), recipeKey);
  return recipe ? [SCREENS.GUIDED_COOKING_V2, { recipe }] : [SCREENS.GUIDED_COOKING_V2_RECIPE_LIST];
}
