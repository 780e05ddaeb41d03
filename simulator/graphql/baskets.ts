/*
 * Lets callers read and change their own shopping baskets through GraphQL. Resolvers look a basket
 * up among those of the caller's account, and the mutations hand a changed copy to `saveBasket`.
 * Stored baskets refer to platforms and recipes by id, so whole baskets pass through `show` before
 * they are returned. A purchased basket can still be read, but the mutations don't change it.
 */
import type { Cloud } from '../cloud.ts';
import {
  addRecipesToBasket,
  type Basket,
  basketsOf,
  currentBasketOf,
  platforms,
  saveBasket,
} from '../services/baskets.ts';
import { recipeOf } from './recipes.ts';
import { type RequestContext, type SchemaPart, throwGraphqlError } from './schemaPart.ts';

/**
 * Adds what the schema has but the stored basket lacks: the platform and recipes behind the ids,
 * the basket's id on its lines, and the counts. `platform` is undefined if no platform has the
 * stored id.
 */
function show(cloud: Cloud, basket: Basket) {
  const { basket_id, ingredients, recipes, platform_id } = basket;
  return {
    ...basket,
    platform: platforms.find((platform) => platform.platform_id === platform_id),
    ingredients: ingredients.map((line) => ({ ...line, basket_id })),
    recipes: recipes.map(({ basket_recipe_id, recipe_id }) => ({
      basket_id,
      basket_recipe_id,
      recipe: recipeOf(cloud, recipe_id),
    })),
    _count: { recipes: recipes.length, ingredients: ingredients.length },
  };
}

/** Returns a basket of the caller. An empty id stands for the current one. */
function findBasket({ cloud, caller }: RequestContext, basketId: string): Basket {
  // This also covers a missing id, because `basket_id` is optional when recipes are added.
  if (!basketId) return currentBasketOf(cloud, caller.account.id);
  // Searches only the caller's baskets, so the id of somebody else's basket gives the same error
  // as an unknown one.
  const found = basketsOf(cloud, caller.account.id).find(({ basket_id }) => basket_id === basketId);
  return found ?? throwGraphqlError('There is no such basket');
}

/** Refuses changes of baskets that were already bought. */
function findOpenBasket(context: RequestContext, basketId: string): Basket {
  const basket = findBasket(context, basketId);
  // Only `PURCHASED` is refused. An `INACTIVE` basket can be changed, and even made `ACTIVE` again
  // by `basketUpdate`.
  return basket.status === 'PURCHASED' ? throwGraphqlError('This basket was bought already') : basket;
}

/**
 * A missing or empty id passes, since the platform is optional in both inputs. Call this before
 * saving, so that a refused request leaves the basket as it was.
 */
function checkPlatform(platformId: string | undefined) {
  const isKnown = !platformId || platforms.some(({ platform_id }) => platform_id === platformId);
  if (!isKnown) throwGraphqlError('There is no such platform');
}

export const baskets: SchemaPart = {
  types: `
    type PlatformInfo { url: String client_id: String }
    type Platform { platform_id: ID! name: String info: PlatformInfo }
    enum BasketStatus { ACTIVE INACTIVE PURCHASED }
    type Ingredient { ingredient_id: ID! name: String photo: String type: String }
    type BasketIngredient {
      amount: String
      basket_id: ID!
      basket_recipe_ingredient_id: ID!
      recipe_id: ID!
      ingredient: Ingredient
      selected: Boolean
    }
    type BasketRecipe { basket_id: ID! basket_recipe_id: ID! recipe: Recipe yield_id: ID }
    type BasketCount { recipes: Int! ingredients: Int! }
    type Basket {
      basket_id: ID!
      ingredients: [BasketIngredient!]
      recipes: [BasketRecipe!]
      platform: Platform
      _count: BasketCount
      status: BasketStatus
      updated_at: String
    }

    type BasketCartLink { link: String }

    input BasketIngredientInput { selected: Boolean! }
    input BasketRecipeInput { recipe_id: ID! }
    input BasketAddRecipesInput {
      basket_id: ID
      platform_id: ID
      recipes: [BasketRecipeInput!]!
      status: BasketStatus
    }
    input BasketInput { status: BasketStatus platform_id: ID }

    extend type Query {
      currentBasket: Basket
      basket(basket_id: ID!): Basket
      baskets: [Basket!]!
      purchasedBaskets(limit: Int, cursor: String): [Basket!]!
      platforms: [Platform!]!
      basketCartLink(basket_id: ID!): BasketCartLink
    }
    extend type Mutation {
      basketIngredientUpdate(
        basket_ingredient: BasketIngredientInput!
        basket_recipe_ingredient_id: ID!
      ): BasketIngredient
      basketAddRecipes(basket: BasketAddRecipesInput!): Basket
      basketUpdate(basket_id: ID!, basket: BasketInput!): Basket
      basketRemoveRecipe(basket_recipe_id: ID!): Basket
      basketRemoveAllRecipes(basket_id: ID!): Basket
    }`,

  fields: {
    currentBasket: (_args: unknown, context) => show(context.cloud, findBasket(context, '')),
    basket: ({ basket_id }, context) => show(context.cloud, findBasket(context, basket_id)),
    baskets: (_args: unknown, { cloud, caller }) =>
      basketsOf(cloud, caller.account.id).map((basket) => show(cloud, basket)),
    // Reverses the stored order, so that the basket added to the list last comes first.
    purchasedBaskets({ limit, cursor }, { cloud, caller }) {
      const bought = basketsOf(cloud, caller.account.id)
        .filter(({ status }) => status === 'PURCHASED')
        .toReversed();
      // The cursor is the id of the last basket that the client already has. If that is at index
      // 19, the next page starts at 20. An unknown cursor gives -1 + 1 = 0, which is the first
      // page again. Without a limit, a page has up to 20 baskets.
      const start = cursor ? bought.findIndex(({ basket_id }) => basket_id === cursor) + 1 : 0;
      return bought.slice(start, start + (limit ?? 20)).map((basket) => show(cloud, basket));
    },
    platforms: () => platforms,
    basketCartLink({ basket_id }, context) {
      const basket = findOpenBasket(context, basket_id);
      // A basket may have ingredients and still be refused here, if all of them are deselected.
      if (!basket.ingredients.some(({ selected }) => selected)) throwGraphqlError('There is nothing to buy');
      return { link: `${context.cloud.url}/grocer/${basket.basket_id}` };
    },

    basketIngredientUpdate({ basket_ingredient, basket_recipe_ingredient_id: id }, context) {
      // The mutation gets no basket id, so it only reaches lines of the current basket. A line of
      // another basket counts as missing.
      const basket = findOpenBasket(context, '');
      const line = basket.ingredients.find((one) => one.basket_recipe_ingredient_id === id);
      if (!line) return throwGraphqlError('There is no such ingredient in the basket');
      const changed = { ...line, ...basket_ingredient };
      // Compares by identity, so `line` must be the object found in this same list. The other
      // lines and their order stay the same.
      const ingredients = basket.ingredients.map((one) => (one === line ? changed : one));
      return { ...changed, basket_id: saveBasket(context.cloud, { ...basket, ingredients }).basket_id };
    },
    basketAddRecipes({ basket: { basket_id, platform_id, recipes, status } }, context) {
      checkPlatform(platform_id);
      // An old basket can't be changed any more. If its recipes are ordered again, add them to the current basket.
      const requestedBasket = findBasket(context, basket_id);
      const open = requestedBasket.status === 'PURCHASED' ? findBasket(context, '') : requestedBasket;
      const filled = addRecipesToBasket(
        open,
        recipes.map(({ recipe_id }: { recipe_id: string }) => recipe_id),
      );
      // Null and missing values keep what the basket had, so null can't remove the platform. These
      // changes are spread last below, so they win over the members of `filled`.
      const changes = { status: status ?? open.status, platform_id: platform_id ?? open.platform_id };
      return show(context.cloud, saveBasket(context.cloud, { ...filled, ...changes }));
    },
    basketUpdate({ basket_id, basket: { status, platform_id } }, context) {
      checkPlatform(platform_id);
      const basket = findOpenBasket(context, basket_id);
      // Once the status is `PURCHASED`, `findOpenBasket` refuses later updates of this basket, so
      // this can't be undone here.
      const changes = { status: status ?? basket.status, platform_id: platform_id ?? basket.platform_id };
      return show(context.cloud, saveBasket(context.cloud, { ...basket, ...changes }));
    },
    basketRemoveRecipe({ basket_recipe_id: id }, context) {
      const basket = findOpenBasket(context, '');
      const removed = basket.recipes.find(({ basket_recipe_id }) => basket_recipe_id === id);
      if (!removed) return throwGraphqlError('There is no such recipe in the basket');
      // Ingredients know their recipe by `recipe_id`, not by `basket_recipe_id`. They must go
      // together with the recipe, as selected lines left behind would still allow a cart link.
      const others = {
        recipes: basket.recipes.filter((recipe) => recipe !== removed),
        ingredients: basket.ingredients.filter(({ recipe_id }) => recipe_id !== removed.recipe_id),
      };
      return show(context.cloud, saveBasket(context.cloud, { ...basket, ...others }));
    },
    basketRemoveAllRecipes({ basket_id }, context) {
      const basket = findOpenBasket(context, basket_id);
      // Empties the basket but keeps its id, status and platform.
      return show(context.cloud, saveBasket(context.cloud, { ...basket, recipes: [], ingredients: [] }));
    },
  },
};
