import { useGetRecipeQuery } from '@/cloud/graphql/documents/ratings';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useRefetchOnline } from '@/cloud/graphql/useRefetchOnline';
import { getStarCounts } from '../ratings/ratingCache';

/** Who wrote a recipe, and what people think of it. */
export function useRatedRecipe(recipeId: string) {
  const { data, error, refetch } = useNoNullQuery(useGetRecipeQuery, { variables: { recipe_id: recipeId } });
  useRefetchOnline(Boolean(error), refetch);
  const { profiles, viewer_rating: own, ratings_aggregated } = data.recipe ?? {};
  return { author: profiles?.[0]?.profile, own, counts: getStarCounts(ratings_aggregated) };
}
