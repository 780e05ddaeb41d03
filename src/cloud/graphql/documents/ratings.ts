/*
 * Loads a recipe with its ratings, and adds or changes the signed-in user's own rating. The rating
 * fragments are nested: the bare rating, then the rating with its tags, then both this and the
 * star counts as part of a recipe. Before a rating can be saved, the tag options and the recipe
 * supply the ids that the input needs. Both mutations answer with the bare rating alone.
 */
import type { TypedDocumentNode } from '@apollo/client';
import { createLazyQueryHook, createMutationHook, createQueryHook } from '@/cloud/graphql/hooks';
import { fragment, mutation, query } from './define';
import './profiles';
import type { ProfileRecipe } from './profileTypes';

declare module './selections' {
  interface Fragments {
    ViewerRatingData: Rating;
    RatingTag: RatingTag;
    ViewerRating: ViewerRating;
    RatingsAggregated: RatingsAggregated;
    /**
     * Has just the two rating fields and no `recipe_id`, so a query that spreads this fragment
     * selects the id itself, as `GetRecipe` does.
     */
    RecipeRatings: Pick<RatedRecipe, 'viewer_rating' | 'ratings_aggregated'>;
  }
}

export interface RatingTag {
  rating_tag_option_id: string;
}

interface Rating {
  /** Number of stars. */
  rating: number;
  rating_id: string;
}

/** The signed-in user's own rating. */
export interface ViewerRating extends Rating {
  tags: RatingTag[] | null;
}

/**
 * Has neither a total nor an average; a view derives them from the counts. One rating of three
 * stars and three of five stars make 4 ratings and (3 + 15) / 4 = 4.5 stars. Each count can be
 * null and needs a fallback before adding.
 */
export interface RatingsAggregated {
  one_star_count: number | null;
  two_star_count: number | null;
  three_star_count: number | null;
  four_star_count: number | null;
  five_star_count: number | null;
  ratings_aggregated_id: string;
  recipe_id: string;
}

export interface RatedRecipe {
  recipe_id: string;
  name: string | null;
  viewer_rating: ViewerRating | null;
  ratings_aggregated: RatingsAggregated | null;
  /** The first profile is the author's. */
  profiles: ProfileRecipe[] | null;
}

/**
 * An option also passes as a `RatingTag`, since it has the id. GraphQL refuses input fields that
 * the input type doesn't declare, so copy just `rating_tag_option_id` into a `RatingInput`.
 */
interface RatingTagOption extends RatingTag {
  /** Number of stars for which users can choose the tag. */
  rating: number;
  tag: {
    feature: string | null;
    name: string | null;
    show_filter: boolean | null;
    tag_id: string;
    type: string | null;
  } | null;
}

interface RatingInput {
  rating: number;
  /** Only set for a new rating. */
  recipe_id?: string;
  /**
   * Required even without tags; send an empty list then.
   */
  tags: RatingTag[];
}

export const ViewerRatingDataFragmentDoc = fragment('ViewerRatingData', 'Rating', ['rating', 'rating_id']);

export const RatingTagFragmentDoc = fragment('RatingTag', 'RatingTag', ['rating_tag_option_id']);

/**
 * Builds on the bare rating, so a field added to `ViewerRatingData` is loaded here too.
 */
export const ViewerRatingFragmentDoc = fragment('ViewerRating', 'Rating', [
  '...ViewerRatingData',
  { tags: ['...RatingTag'] },
]);

export const RatingsAggregatedFragmentDoc = fragment('RatingsAggregated', 'RatingsAggregated', [
  'one_star_count',
  'two_star_count',
  'three_star_count',
  'four_star_count',
  'five_star_count',
  'ratings_aggregated_id',
  'recipe_id',
]);

export const RecipeRatingsFragmentDoc = fragment('RecipeRatings', 'Recipe', [
  { viewer_rating: ['...ViewerRating'] },
  { ratings_aggregated: ['...RatingsAggregated'] },
]);

/**
 * Uses the same root field as `GetHomeRecipe` but selects ratings instead of pictures and likes.
 * `viewer_rating` can be null, and then there is no `rating_id` to update.
 */
export const GetRecipeDocument: TypedDocumentNode<{ recipe: RatedRecipe | null }, { recipe_id: string }> =
  query('GetRecipe', {
    variables: { recipe_id: 'ID!' },
    field: 'recipe',
    select: ['recipe_id', 'name', '...RecipeRatings', { profiles: ['...ProfileRecipe'] }],
  });
export const useGetRecipeQuery = createQueryHook(GetRecipeDocument);
export const useGetRecipeLazyQuery = createLazyQueryHook(GetRecipeDocument);

/** Loads the kinds of appliances that recipes use, such as grills and ovens. */
export const GetAppliancesDocument: TypedDocumentNode<
  { appliances: { appliance_id: string; name: string | null }[] | null },
  Record<string, never>
> = query('GetAppliances', { field: 'appliances', select: ['appliance_id', 'name'] });
export const useGetAppliancesQuery = createQueryHook(GetAppliancesDocument);
export const useGetAppliancesLazyQuery = createLazyQueryHook(GetAppliancesDocument);

/**
 * Returns the options for all numbers of stars in one list. The caller filters them: for a rating
 * of 2 stars, those whose `rating` is 2.
 */
export const GetRatingTagOptionsDocument: TypedDocumentNode<
  { ratingTagOptions: RatingTagOption[] | null },
  Record<string, never>
> = query('GetRatingTagOptions', {
  field: 'ratingTagOptions',
  select: ['rating', 'rating_tag_option_id', { tag: ['feature', 'name', 'show_filter', 'tag_id', 'type'] }],
});
export const useGetRatingTagOptionsQuery = createQueryHook(GetRatingTagOptionsDocument);
export const useGetRatingTagOptionsLazyQuery = createLazyQueryHook(GetRatingTagOptionsDocument);

/**
 * The rating to change is named by `rating_id`, outside the input. The answer contains neither
 * tags nor star counts, so these need another request to be current.
 */
export const UpdateRatingDocument: TypedDocumentNode<
  { ratingUpdate: Rating | null },
  { rating: RatingInput; rating_id: string }
> = mutation('UpdateRating', {
  variables: { rating: 'RatingInput!', rating_id: 'ID!' },
  field: 'ratingUpdate',
  select: ['rating', 'rating_id'],
});
export const useUpdateRatingMutation = createMutationHook(UpdateRatingDocument);

/**
 * The input must contain `recipe_id` here. It is optional in `RatingInput` because updates share
 * the type, so the compiler doesn't ask for it. Keep the `rating_id` of the answer: a later change
 * goes through `UpdateRating`, which requires it.
 */
export const AddRatingDocument: TypedDocumentNode<{ ratingAdd: Rating | null }, { rating: RatingInput }> =
  mutation('AddRating', {
    variables: { rating: 'RatingInput!' },
    field: 'ratingAdd',
    select: ['rating', 'rating_id'],
  });
export const useAddRatingMutation = createMutationHook(AddRatingDocument);
