import type { ApolloCache } from '@apollo/client';
import {
  GetRecipeDocument,
  type RatedRecipe,
  type RatingsAggregated,
  type RatingTag,
} from '@/cloud/graphql/documents/ratings';

const TEMPORARY_ID = 'temp_id';

const COUNTS = [
  'one_star_count',
  'two_star_count',
  'three_star_count',
  'four_star_count',
  'five_star_count',
] as const satisfies readonly (keyof RatingsAggregated)[];

export const getStarCounts = (aggregated?: Partial<RatingsAggregated> | null): number[] =>
  COUNTS.map((name) => aggregated?.[name] ?? 0);

interface RatingChange {
  recipeId: string;
  newRating: number;
  /** The user's previous rating in stars. 0 if there was none. */
  prevRating: number;
}

/** Returns the counts after the user has rated a recipe or changed the rating. */
export function getUpdatedAggregatedRatings(
  previous: RatingsAggregated | null | undefined,
  { recipeId, newRating, prevRating }: RatingChange,
): RatingsAggregated {
  const counts = getStarCounts(previous).map((count, index) => {
    const stars = index + 1;
    if (newRating === prevRating) return count;
    if (stars === newRating) return count + 1;
    return stars === prevRating ? Math.max(0, count - 1) : count;
  });
  return {
    __typename: 'RatingsAggregated',
    ratings_aggregated_id: previous?.ratings_aggregated_id ?? TEMPORARY_ID,
    // Identifies the counts in the cache. Without this ID, all recipes that get their first rating would share the same
    // counts.
    recipe_id: recipeId,
    ...Object.fromEntries(COUNTS.map((name, index) => [name, counts[index] ?? 0])),
  } as unknown as RatingsAggregated;
}

/** Returns the response that the service is expected to send for a rating. */
export const getRecipeRatingOptimisticResponse = ({
  rating,
  ratingId = TEMPORARY_ID,
}: {
  rating: number;
  ratingId?: string;
}) => ({ __typename: 'Rating', rating, rating_id: ratingId });

interface Write {
  recipeId: string;
  prevRating: number;
  tags: readonly RatingTag[];
}

/** Writes a rating to the cached recipe. Called with the optimistic response first, and then with the real one. */
export function writeCacheAfterRating(
  cache: ApolloCache,
  answer: { rating?: number; rating_id?: string } | null | undefined,
  { recipeId, prevRating, tags }: Write,
): void {
  const { rating, rating_id } = answer ?? {};
  if (!rating || !rating_id) return;
  const change = { recipeId, newRating: rating, prevRating };
  cache.updateQuery({ query: GetRecipeDocument, variables: { recipe_id: recipeId } }, (data) => {
    // Skip a recipe that isn't cached: it will be loaded with its new rating.
    if (!data?.recipe) return undefined;
    const recipe = {
      ...data.recipe,
      ratings_aggregated: getUpdatedAggregatedRatings(data.recipe.ratings_aggregated, change),
      viewer_rating: {
        __typename: 'Rating',
        rating,
        rating_id,
        tags: tags.map(({ rating_tag_option_id }) => ({ __typename: 'RatingTag', rating_tag_option_id })),
      },
    } as RatedRecipe;
    return { recipe };
  });
}
