import { readRecipe } from '@/state/guidedCookingV2/readRecipe';
import { selectCustomRecipes, selectCustomRecipesWithIds } from '@/state/guidedCookingV2/selectors';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { RootState } from '@/state/slices';
import { sampleRecipes } from '../samples/sampleRecipes';

/** The document of a recipe that was begun, as the list offers it. */
export function findRecipeDocument(state: RootState, recipeKey: string | undefined): object | undefined {
  const documents = selectCustomRecipes(state);
  const own = selectCustomRecipesWithIds(state).map(
    ({ recipeId, recipe }) => documents[recipeId]?.recipe ?? recipe,
  );
  return [...own, ...sampleRecipes].find((recipe) => getRecipeKey(readRecipe(recipe)) === recipeKey);
}
