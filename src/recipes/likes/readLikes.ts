import type { RootState } from '@/state/slices';

type LikesState = Pick<RootState, 'Favorite' | 'Recipe'>;

/**
 * Returns true if the user likes a recipe, and false if the user has removed the like. Undefined if the app knows of
 * neither.
 */
export const isRecipeLiked = ({ Favorite }: LikesState, recipeId: string): boolean | undefined =>
  Favorite.likedRecipesMap[recipeId];

/**
 * Returns the number of users who like a recipe. Undefined until the counts have loaded.
 * `serviceCount` is the count that came with the recipe. It is used if the list of counts lacks the recipe.
 */
export function countLikes(
  { Recipe: { recipeLikes } }: LikesState,
  recipeId: string,
  serviceCount?: number | null,
): number | undefined {
  return recipeLikes[recipeId] ?? serviceCount ?? (Object.keys(recipeLikes).length > 0 ? 0 : undefined);
}
