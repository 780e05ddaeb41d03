import type { Cloud } from '../cloud.ts';
import {
  type Basket,
  basketsOf,
  currentBasketOf,
  fillBasket,
  platforms,
  saveBasket,
} from '../services/baskets.ts';
import { type Context, type Domain, refuse } from './domain.ts';
import { recipeOf } from './recipes.ts';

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

/** One of the caller's baskets; an empty id means the one that is being filled. */
function findBasket({ cloud, caller }: Context, basketId: string): Basket {
  if (!basketId) return currentBasketOf(cloud, caller.account.id);
  const found = basketsOf(cloud, caller.account.id).find(({ basket_id }) => basket_id === basketId);
  return found ?? refuse('There is no such basket');
}

/** What was bought stays as it was. */
function findOpenBasket(context: Context, basketId: string): Basket {
  const basket = findBasket(context, basketId);
  return basket.status === 'PURCHASED' ? refuse('This basket was bought already') : basket;
}

function checkPlatform(platformId: string | undefined) {
  const isKnown = !platformId || platforms.some(({ platform_id }) => platform_id === platformId);
  if (!isKnown) refuse('There is no such platform');
}

export const baskets: Domain = {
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
    purchasedBaskets({ limit, cursor }, { cloud, caller }) {
      const bought = basketsOf(cloud, caller.account.id)
        .filter(({ status }) => status === 'PURCHASED')
        .toReversed();
      const start = cursor ? bought.findIndex(({ basket_id }) => basket_id === cursor) + 1 : 0;
      return bought.slice(start, start + (limit ?? 20)).map((basket) => show(cloud, basket));
    },
    platforms: () => platforms,
    basketCartLink({ basket_id }, context) {
      const basket = findOpenBasket(context, basket_id);
      if (!basket.ingredients.some(({ selected }) => selected)) refuse('There is nothing to buy');
      return { link: `${context.cloud.url}/grocer/${basket.basket_id}` };
    },

    basketIngredientUpdate({ basket_ingredient, basket_recipe_ingredient_id: id }, context) {
      const basket = findOpenBasket(context, '');
      const line = basket.ingredients.find((one) => one.basket_recipe_ingredient_id === id);
      if (!line) return refuse('There is no such ingredient in the basket');
      const changed = { ...line, ...basket_ingredient };
      const ingredients = basket.ingredients.map((one) => (one === line ? changed : one));
      return { ...changed, basket_id: saveBasket(context.cloud, { ...basket, ingredients }).basket_id };
    },
    basketAddRecipes({ basket: { basket_id, platform_id, recipes, status } }, context) {
      checkPlatform(platform_id);
      // A person who orders again what was in an old basket puts it into the new one.
      const asked = findBasket(context, basket_id);
      const open = asked.status === 'PURCHASED' ? findBasket(context, '') : asked;
      const filled = fillBasket(
        open,
        recipes.map(({ recipe_id }: { recipe_id: string }) => recipe_id),
      );
      const changes = { status: status ?? open.status, platform_id: platform_id ?? open.platform_id };
      return show(context.cloud, saveBasket(context.cloud, { ...filled, ...changes }));
    },
    basketUpdate({ basket_id, basket: { status, platform_id } }, context) {
      checkPlatform(platform_id);
      const basket = findOpenBasket(context, basket_id);
      const changes = { status: status ?? basket.status, platform_id: platform_id ?? basket.platform_id };
      return show(context.cloud, saveBasket(context.cloud, { ...basket, ...changes }));
    },
    basketRemoveRecipe({ basket_recipe_id: id }, context) {
      const basket = findOpenBasket(context, '');
      const removed = basket.recipes.find(({ basket_recipe_id }) => basket_recipe_id === id);
      if (!removed) return refuse('There is no such recipe in the basket');
      const others = {
        recipes: basket.recipes.filter((recipe) => recipe !== removed),
        ingredients: basket.ingredients.filter(({ recipe_id }) => recipe_id !== removed.recipe_id),
      };
      return show(context.cloud, saveBasket(context.cloud, { ...basket, ...others }));
    },
    basketRemoveAllRecipes({ basket_id }, context) {
      const basket = findOpenBasket(context, basket_id);
      return show(context.cloud, saveBasket(context.cloud, { ...basket, recipes: [], ingredients: [] }));
    },
  },
};
