import type { InMemoryCache } from '@apollo/client';

interface Change {
  recipeId: string;
  /** Left out, the stored number stays. */
  totalLikes?: number;
  liked?: boolean;
}

/** Tells the views that read a recipe from the GraphQL cache who likes it now. A recipe that isn't there stays away. */
export function modifyCachedRecipe(cache: InMemoryCache, { recipeId, totalLikes, liked }: Change): void {
  cache.modify({
    id: cache.identify({ __typename: 'Recipe', recipe_id: recipeId }),
    fields: {
      total_likes: (stored: unknown) => totalLikes ?? stored,
      liked: (stored: unknown) => liked ?? stored,
    },
  });
}
