import type { RootState } from '@/state/slices';

type LikesState = Pick<RootState, 'Favorite' | 'Recipe'>;

/** Whether the person likes a recipe, as far as the phone knows: it knows of those that they like or liked. */
export const findLike = ({ Favorite }: LikesState, recipeId: string): boolean | undefined =>
  Favorite.likedRecipesMap[recipeId];

/**
 * How many people like a recipe; nothing before the numbers are there. The list of them may lack a recipe of which `told`, what
 * came with the recipe itself, knows better.
 */
export function countLikes(
  { Recipe: { recipeLikes } }: LikesState,
  recipeId: string,
  told?: number | null,
): number | undefined {
  return recipeLikes[recipeId] ?? told ?? (Object.keys(recipeLikes).length > 0 ? 0 : undefined);
}
