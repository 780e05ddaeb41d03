/*
 * Opens a recipe's page in tests, with an in-memory GraphQL service in place of the network.
 * `openRecipe` clears the client's cache, lets `startService` install a link that answers
 * operations from local variables, and renders the app with the recipe already in its state. The
 * returned `service` stays live: tests set its flags to refuse or hold back answers, call
 * `release` to let a held answer through, and read `sent` to check what the app changed.
 */
import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';
import { BasketStatus } from '@/cloud/graphql/enums';
import { createDonenessCommand, createRecipe } from '@/cooking/guided/testing';
import type { Recipe } from '@/state/recipe/types';
import { renderApp } from '@/testing/renderApp';
import { toSvg } from '../../scripts/pictures/kit/drawing.ts';
import { drawings } from '../../simulator/content/pictures/drawings.ts';

const draw = (id: string) => {
  // An id without a drawing gives `undefined`, so the recipe then has no cover photo.
  const drawing = drawings[id];
  return drawing && `data:image/svg+xml,${encodeURIComponent(toSvg(drawing))}`;
};

/** Returns a recipe with everything that its page can show. */
export function createFullRecipe(id = 'chocolate-chip-cookies'): Recipe {
  const recipe = createRecipe(id);
  const [first, ...others] = recipe.steps;
  // Only the first step gets the doneness command. A recipe without steps stays without them.
  const steps = first ? [{ ...first, actions: [createDonenessCommand('Rare', 'Medium')] }, ...others] : [];
  return {
    ...recipe,
    steps,
    sections: recipe.sections.map((section) => ({
      ...section,
      name: 'Mix and Bake',
      steps_ids: steps.map(({ step_id }) => step_id),
    })),
    cover_photo: draw(id),
    description: 'Crisp at the edge and soft in the middle. '.repeat(4),
    difficulty_level: 'advanced',
    active_time: 1500,
    total_time: 5400,
    yield_number: '1',
    yield_fraction: '1/2',
    yield_type: 'cups',
    diets: ['Vegetarian', 'Gluten Free'].map((name) => ({
      tag_id: name,
      diet_id: name,
      type: 'diet',
      name,
      show_filter: 1,
    })),
    tools: ['Parchment paper', 'Bowl'].map((name) => ({ tool_id: name, name })),
  };
}

/**
 * Pairs of a star rating and a tag that belongs to it. The text also serves as the tag's id, so it
 * must be unique.
 */
const TAGS = [
  [4, 'Tasty'],
  [5, 'Delicious'],
  [5, 'Easy to Follow'],
] as const;

/**
 * A change as the app sent it: the name of the GraphQL operation and its variables.
 */
interface Sent {
  name: string;
  // biome-ignore lint/suspicious/noExplicitAny: each operation has its own variables
  variables: any;
}

/** Starts a fake in-memory server that stores one rating and one basket. */
function startService(
  recipe: Recipe,
  { counts, lateRating = 0, isWithoutTags = false }: Pick<Start, 'counts' | 'lateRating' | 'isWithoutTags'>,
) {
  const service = {
    /** Changes that the app has sent. */
    sent: [] as Sent[],
    isRefusing: false,
    /** Sends the response that is being held back. */
    release: undefined as (() => void) | undefined,
    holdsAnswers: false,
    holdsRecipe: lateRating > 0,
    // Changes the stored rating without adding to `sent`, as if the user had rated on another
    // device. The app finds out when it next requests `GetRecipe`.
    rateElsewhere(rating: number, tags: string[] = []) {
      own.rating = rating;
      own.tags = tags.map((rating_tag_option_id) => ({ __typename: 'RatingTag', rating_tag_option_id }));
    },
  };
  const { recipe_id, name } = recipe;
  // A rating of 0 means that the user hasn't rated the recipe.
  const own = { rating: lateRating, tags: [] as object[] };
  let isInBasket = false;

  const aggregate = () => {
    // `counts` excludes the user's own rating, which is added here. With counts of 0, 0, 0, 2, 5
    // and an own rating of 4, the result is 0, 0, 0, 3, 5.
    const all = [1, 2, 3, 4, 5].map((stars, index) => (counts?.[index] ?? 0) + Number(own.rating === stars));
    // Without a single rating there is no aggregate, rather than one full of zeros.
    if (all.every((count) => count === 0)) return null;
    const [one_star_count, two_star_count, three_star_count, four_star_count, five_star_count] = all;
    const ids = { __typename: 'RatingsAggregated', ratings_aggregated_id: 'all', recipe_id };
    return {
      ...ids,
      ...{ one_star_count, two_star_count, three_star_count, four_star_count, five_star_count },
    };
  };
  const rating = () => ({ __typename: 'Rating', rating_id: 'own', rating: own.rating });
  // The basket is either empty or holds this one recipe with all its ingredients ticked.
  const basket = () => ({
    __typename: 'Basket',
    basket_id: 'current',
    status: BasketStatus.Active,
    platform: null,
    updated_at: null,
    _count: null,
    recipes: isInBasket
      ? [
          {
            __typename: 'BasketRecipe',
            basket_id: 'current',
            basket_recipe_id: 'line',
            yield_id: null,
            recipe: {
              __typename: 'Recipe',
              recipe_id,
              name,
              description: null,
              yield_number: null,
              yield_type: null,
              cover_photo: null,
            },
          },
        ]
      : [],
    ingredients: isInBasket
      ? recipe.ingredients.map(({ ingredient_id }) => ({
          __typename: 'BasketIngredient',
          amount: null,
          basket_id: 'current',
          basket_recipe_ingredient_id: ingredient_id,
          recipe_id,
          ingredient: null,
          selected: true,
        }))
      : [],
  });
  // Merges the change into the stored rating, so fields that the app leaves out keep their values.
  const rate = (change: Partial<typeof own>) => {
    Object.assign(own, change);
    return rating();
  };

  // These are functions so that each answer reflects the rating and the basket at the moment when
  // it is sent.
  const responses: Record<string, (variables: Sent['variables']) => object> = {
    GetRecipe: () => ({
      recipe: {
        __typename: 'Recipe',
        recipe_id,
        name,
        viewer_rating: own.rating ? { ...rating(), tags: own.tags } : null,
        ratings_aggregated: aggregate(),
        profiles: [
          {
            __typename: 'ProfileRecipe',
            profile_recipe_id: 'author',
            profile: {
              __typename: 'Profile',
              user_id: 'chef',
              username: 'Torvel Kitchen',
              display_picture: null,
            },
          },
        ],
      },
    }),
    GetRatingTagOptions: () => ({
      ratingTagOptions: TAGS.map(([stars, text]) => ({
        __typename: 'RatingTagOption',
        rating: stars,
        rating_tag_option_id: text,
        tag: { __typename: 'Tag', feature: null, name: text, show_filter: null, tag_id: text, type: null },
      })),
    }),
    AddRating: (variables) => ({ ratingAdd: rate(variables.rating) }),
    UpdateRating: (variables) => ({ ratingUpdate: rate(variables.rating) }),
    CurrentBasket: () => ({ currentBasket: basket() }),
    Platforms: () => ({
      platforms: ['Walmart', 'Instacart'].map((shop) => ({
        __typename: 'Platform',
        platform_id: shop.toLowerCase(),
        name: shop,
        info: null,
      })),
    }),
    // The variables are ignored: whatever the app adds, the basket then contains the recipe of
    // this service.
    BasketAddRecipes() {
      isInBasket = true;
      return { basketAddRecipes: basket() };
    },
  };
  // Recognizes changes by the start of their name. `BasketAddRecipes` is a change, whereas
  // `CurrentBasket` is a query because "Basket" isn't at its start.
  const isChange = (operation: string) => /^(Add|Update|Basket)/.test(operation);

  // The client is shared, so this link stays in place until another one is set.
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          // Evaluates the flags when it runs. For a held request, `isRefusing` therefore counts as
          // it is at the time of `release`, not of the request.
          const answer = () => {
            // The service accepts one rating per user. Once it exists, the app has to send
            // `UpdateRating`.
            const isSecondRating = operationName === 'AddRating' && own.rating > 0;
            const isRefused = isChange(operationName)
              ? service.isRefusing
              : isWithoutTags && operationName === 'GetRatingTagOptions';
            if (isSecondRating || isRefused) {
              observer.error(new Error('Refused'));
              return;
            }
            observer.next({ data: responses[operationName]?.(variables) as Record<string, unknown> });
            observer.complete();
          };
          // Recorded before the answer, so `sent` also contains changes that are held back or
          // refused.
          if (isChange(operationName)) service.sent.push({ name: operationName, variables });
          // Changes and the recipe query are held back by separate flags. `holdsRecipe` stays on
          // after a release, so a repeated `GetRecipe` is held as well until the test turns it
          // off.
          const isDelayed = isChange(operationName)
            ? service.holdsAnswers
            : service.holdsRecipe && operationName === 'GetRecipe';
          // There is room for one held answer, and a further one takes its place. Release the
          // first before causing the next.
          if (isDelayed) service.release = answer;
          else answer();
        }),
    ),
  );
  return service;
}

/**
 * Options for `openRecipe`. Those about ratings and tags are passed on to `startService`.
 */
interface Start {
  recipe?: Recipe;
  /** Number of earlier ratings with one star, with two stars and so on. */
  counts?: readonly number[] | null;
  /** The user's own rating. The service holds it back until the test calls `release`. */
  lateRating?: number;
  /** Whether requests for the rating tags fail. */
  isWithoutTags?: boolean;
  /**
   * Slices given here replace the default slices below as a whole. A test that passes `Overview`
   * must therefore include the recipe itself.
   */
  state?: Parameters<typeof renderApp>[0]['state'];
}

/** Opens a recipe's page with a service that knows the recipe. */
export async function openRecipe({
  recipe = createFullRecipe(),
  counts = null,
  lateRating,
  isWithoutTags,
  state,
}: Start = {}) {
  // Drops results that an earlier test left in the shared client, which could otherwise be shown
  // instead of this service's answers.
  await graphqlClient.clearStore();
  const service = startService(recipe, { counts, lateRating, isWithoutTags });
  const { recipe_id: recipeId } = recipe;
  // Used both as similar recipes and as parent recipes.
  const related = ['beef-stew', 'roast-chicken'].map((id) => ({
    ...createRecipe(id),
    cover_photo: draw(id),
    total_time: 5400,
    appliance: { name: 'Grill' },
  }));
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'RecipeOverview', params: { recipeId } }],
    state: {
      Auth: { user: { user_id: 'ann' } },
      Overview: {
        recipesById: { [recipeId]: recipe },
        moreLikeThisById: { [recipeId]: related.map((_source) => ({ _source })) },
        parentRecipesById: { [recipeId]: related },
        childRecipesById: { [recipeId]: [] },
      },
      Recipe: { recipeLikes: { [recipeId]: 1250, 'beef-stew': 3 } },
      ...state,
    },
  });
  return { ...app, service };
}
