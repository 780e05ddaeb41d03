import { useGetRecipeQuery } from '@/cloud/graphql/documents/ratings';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { getStarCounts } from '../ratings/ratingCache';

/** Who wrote a recipe, and what people think of it. */
export function useRatedRecipe(recipeId: string) {
  const query = useNoNullQuery(useGetRecipeQuery, { variables: { recipe_id: recipeId } });
  useQueryFailure(query);
  const { recipe } = query.data;
  return {
    author: recipe?.profiles?.[0]?.profile,
    own: recipe?.viewer_rating,
    /** Nothing before the service has said whether there are any ratings. */
    counts: recipe && getStarCounts(recipe.ratings_aggregated),
  };
}
