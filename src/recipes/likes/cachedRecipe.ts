import type { InMemoryCache } from '@apollo/client';

interface Change {
  recipeId: string;
  liked: boolean;
  /** From the stored number to the new one. */
  count: (stored: number) => number;
}

/**
 * Tells the views that read a recipe from the GraphQL cache whether the person likes it now, and how many people do. A recipe
 * that isn't there stays away.
 */
export function modifyCachedRecipe(cache: InMemoryCache, { recipeId, liked, count }: Change): void {
  cache.modify({
    id: cache.identify({ __typename: 'Recipe', recipe_id: recipeId }),
    fields: {
      total_likes: (stored: number | null) => count(stored ?? 0),
      liked: () => liked,
    },
  });
}

/** How many people like a recipe that the GraphQL service has sent. */
export function readCachedLikes(cache: InMemoryCache, recipeId: string): number | null | undefined {
  let likes: number | null | undefined;
  cache.modify({
    id: cache.identify({ __typename: 'Recipe', recipe_id: recipeId }),
    fields: {
      total_likes(stored: number | null) {
        likes = stored;
        return stored;
      },
    },
  });
  return likes;
}
