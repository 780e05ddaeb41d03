/*
 * Serves recipes with their likes and ratings, and lets callers like and rate them. Other schema
 * parts use recipeOf to turn a recipe's id into an answer, so the fields that depend on the caller
 * are resolved there for all of them. Ratings are stored records, at most one for each user and
 * recipe, and their totals are counted on every read and added to those of the sample content.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { earlierRatings, ratingTagOptions } from '../content/ratings.ts';
import { cookingAppliances } from '../content/recipes.ts';
import { changeLike, findRecipe, isLiked, serializeRecipe } from '../services/recipes.ts';
import { type RequestContext, type SchemaPart, throwGraphqlError } from './schemaPart.ts';

interface RatingRecord {
  rating_id: string;
  user_id: string;
  recipe_id: string;
  rating: number;
  tags: { rating_tag_option_id: string }[];
  created_at: string;
}

/**
 * Used for both adding and changing. Only ratingAdd reads the recipe's id, since a stored rating
 * keeps its recipe.
 */
interface RatingInput {
  rating: number;
  recipe_id?: string;
  tags?: { rating_tag_option_id: string }[];
}

export const ratingsOf = (cloud: Cloud) => cloud.store.records<RatingRecord>('ratings');

/**
 * One match is enough, because ratingAdd refuses a second rating by the same user. Undefined means
 * not rated yet, which viewer_rating shows as null.
 */
export const findRating = (cloud: Cloud, userId: string, recipeId: string) =>
  ratingsOf(cloud)
    .all()
    .find(({ user_id, recipe_id }) => user_id === userId && recipe_id === recipeId);

/** Number of ratings for each number of stars. Null if there are none. */
function countRatings(cloud: Cloud, recipeId: string) {
  const ratings = ratingsOf(cloud)
    .all()
    .filter(({ recipe_id }) => recipe_id === recipeId);
  // Index 0 holds one star, index 4 five stars. If the sample has [0, 0, 2, 1, 4] and one user
  // gives five stars, the result is [0, 0, 2, 1, 5]. A recipe without sample ratings starts from
  // zeros.
  const counts = [1, 2, 3, 4, 5].map(
    (stars, index) =>
      (earlierRatings[recipeId]?.[index] ?? 0) + ratings.filter(({ rating }) => rating === stars).length,
  );
  if (counts.every((count) => count === 0)) return null;
  const [one_star_count, two_star_count, three_star_count, four_star_count, five_star_count] = counts;
  return {
    ratings_aggregated_id: `${recipeId}-ratings`,
    recipe_id: recipeId,
    ...{ one_star_count, two_star_count, three_star_count, four_star_count, five_star_count },
  };
}

/** A recipe in the format of the schema. Fields that depend on the caller are functions. */
export const recipeOf = (cloud: Cloud, recipeId: string) => ({
  ...serializeRecipe(cloud, findRecipe(recipeId)),
  tags: serializeRecipe(cloud, findRecipe(recipeId)).tags?.map(({ tag }) => tag),
  // GraphQL calls such functions with the field's arguments and the request's context. That is how
  // the caller gets here without being passed to recipeOf.
  liked: (_args: unknown, { caller }: RequestContext) => isLiked(cloud, caller.account.id, recipeId),
  viewer_rating: (_args: unknown, { caller }: RequestContext) =>
    findRating(cloud, caller.account.id, recipeId),
  // Counted only when a query selects it, as this goes through all stored ratings.
  ratings_aggregated: () => countRatings(cloud, recipeId),
});

/**
 * Throws before anything is stored, as both mutations call it while they put the record together.
 */
function checkRating({ rating, tags = [] }: RatingInput) {
  if (rating < 1 || rating > 5) throwGraphqlError('A rating must have one to five stars');
  for (const { rating_tag_option_id: id } of tags) {
    const option = ratingTagOptions.find((one) => one.rating_tag_option_id === id);
    // Each remark belongs to one number of stars, so a remark for one star can't go with a rating
    // of 5. An unknown id finds no option and fails here too.
    if (option?.rating !== rating) throwGraphqlError(`The remark "${id}" is not for ${rating} stars`);
  }
  // Only these two fields are returned, so a recipe_id in the input can't overwrite the stored
  // one. Tags that are left out become an empty list, which clears the earlier remarks on an
  // update.
  return { rating, tags };
}

export const recipes: SchemaPart = {
  types: `
    type Rating { rating_id: ID! rating: Float tags: [RatingTag!] recipe: Recipe }
    type Tag { tag_id: ID! name: String type: String feature: String show_filter: Boolean }
    type RatingTagOption { rating: Int! rating_tag_option_id: ID! tag: Tag }
    type RatingTag { rating_tag_option_id: ID! }
    type RatingsAggregated {
      ratings_aggregated_id: ID!
      recipe_id: ID!
      one_star_count: Int!
      two_star_count: Int!
      three_star_count: Int!
      four_star_count: Int!
      five_star_count: Int!
    }
    type Appliance { appliance_id: ID! name: String }
    extend type Recipe {
      description: String
      yield_number: String
      yield_type: String
      total_likes: Int
      liked: Boolean
      viewer_rating: Rating
      ratings_aggregated: RatingsAggregated
    }
    input RatingTagInput { rating_tag_option_id: ID! }
    input RatingInput { rating: Int! recipe_id: ID tags: [RatingTagInput!] }

    extend type Query {
      recipe(recipe_id: ID!): Recipe
      appliances: [Appliance!]!
      ratingTagOptions: [RatingTagOption!]!
    }
    extend type Mutation {
      recipeLikedUpdate(liked: Boolean!, recipe_id: ID!): Recipe
      ratingAdd(rating: RatingInput!): Rating
      ratingUpdate(rating: RatingInput!, rating_id: ID!): Rating
    }`,

  fields: {
    recipe: ({ recipe_id }, { cloud }) => recipeOf(cloud, recipe_id),
    appliances: () => cookingAppliances,
    ratingTagOptions: () => ratingTagOptions,

    recipeLikedUpdate({ liked, recipe_id }, { cloud, caller }) {
      // The like is changed before the recipe is put together, so that the answer has the new
      // total.
      changeLike(cloud, caller.account.id, recipe_id, liked);
      return recipeOf(cloud, recipe_id);
    },
    ratingAdd({ rating }: { rating: RatingInput }, { cloud, caller }) {
      // The id is taken from the recipe that was found, not from the input.
      const { recipe_id } = findRecipe(rating.recipe_id ?? '');
      const user_id = caller.account.id;
      // This check keeps the rule of one rating for each user and recipe. Without it, countRatings
      // would count the same user twice.
      if (findRating(cloud, user_id, recipe_id)) throwGraphqlError('You have rated this recipe already');
      const rating_id = randomUUID();
      const created_at = new Date(cloud.now()).toISOString();
      const known = { rating_id, user_id, recipe_id, created_at };
      return ratingsOf(cloud).put(rating_id, { ...known, ...checkRating(rating) });
    },
    ratingUpdate({ rating, rating_id }, { cloud, caller }) {
      const own = ratingsOf(cloud).get(rating_id);
      // An unknown id leaves own undefined, which never equals the caller's id, so missing and
      // foreign ratings get the same answer.
      if (own?.user_id !== caller.account.id) return throwGraphqlError('There is no such rating');
      // The stored record comes first and the checked input second. Stars and remarks change,
      // while the id, user, recipe and creation time stay. The same key is used again, so
      // countRatings still finds one record.
      return ratingsOf(cloud).put(rating_id, { ...own, ...checkRating(rating) });
    },
  },
};
