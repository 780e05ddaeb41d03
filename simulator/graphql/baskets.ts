import type { Cloud } from '../cloud.ts';
import { type Context, type Domain, refuse } from './domain.ts';

/** One line of a basket's list. */
interface Line {
  basket_recipe_ingredient_id: string;
  recipe_id: string;
  amount: string;
  selected: boolean;
  ingredient: { ingredient_id: string; name: string; photo?: string; type: 'MAIN' | 'PANTRY' };
}

interface Basket {
  basket_id: string;
  user_id: string;
  status: 'ACTIVE' | 'INACTIVE' | 'PURCHASED';
  updated_at: string;
  ingredients: Line[];
  recipes: { basket_recipe_id: string; yield_id?: string; recipe: { recipe_id: string; name: string } }[];
}

const basketsOf = (cloud: Cloud) => cloud.store.records<Basket>('baskets');

function show(basket: Basket) {
  const { basket_id, ingredients, recipes } = basket;
  return {
    ...basket,
    ingredients: ingredients.map((line) => ({ ...line, basket_id })),
    recipes: recipes.map((recipe) => ({ ...recipe, basket_id })),
    _count: { recipes: recipes.length, ingredients: ingredients.length },
  };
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
    extend type Recipe { description: String yield_number: String yield_type: String }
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

    extend type Query {
      currentBasket: Basket
      basketCartLink(basket_id: ID!): BasketCartLink
    }`,

  fields: {
    currentBasket(_args: unknown, { cloud, caller }: Context) {
      const own = basketsOf(cloud)
        .all()
        .find(({ user_id, status }) => user_id === caller.account.id && status !== 'PURCHASED');
      return own ? show(own) : null;
    },
    basketCartLink({ basket_id }, { cloud, caller }) {
      const basket = basketsOf(cloud).get(basket_id);
      if (basket?.user_id !== caller.account.id) return refuse('There is no such basket');
      // The grocer's own page; here it is the maker's list of products.
      return { link: `${cloud.url}/products?basket=${basket_id}` };
    },
  },
};
