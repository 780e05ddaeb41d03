import type { FavoriteSliceState } from './types';

interface FavoriteState {
  Favorite: FavoriteSliceState;
}

const field =
  <Name extends keyof FavoriteSliceState>(name: Name) =>
  ({ Favorite }: FavoriteState): FavoriteSliceState[Name] =>
    Favorite[name];

export const favoriteCalculationsSelector = field('favoriteCalculations');
export const likedRecipesMapSelector = field('likedRecipesMap');
export const savingAppFaveSelector = field('savingAppFave');
export const likedRecipesCursorSelector = field('likedRecipesCursor');
export const likesRecipesSelector = field('likedRecipes');
