import type { InMemoryCache } from '@apollo/client';

interface Change {
  recipeId: string;
  liked: boolean;
  /** Returns the new number of likes, given the stored number. */
  count: (stored: number) => number;
}

/**
 * Updates a recipe's likes in the GraphQL cache, and with it all views that read the recipe there. Doesn't add a recipe
 * that isn't in the cache.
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

/** Returns a recipe's number of likes from the GraphQL cache. Undefined if the recipe isn't there. */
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
