import { useGetRecipeQuery } from '@/cloud/graphql/documents/ratings';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { getStarCounts } from '../ratings/ratingCache';

/** Who wrote a recipe, and what people think of it. */
export function useRatedRecipe(recipeId: string) {
  const query = useNoNullQuery(useGetRecipeQuery, { variables: { recipe_id: recipeId } });
  useQueryFailure(query);
  const { profiles, viewer_rating: own, ratings_aggregated } = query.data.recipe ?? {};
  return { author: profiles?.[0]?.profile, own, counts: getStarCounts(ratings_aggregated) };
}
