import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { escapeHtml, HttpError, type HttpRequest, type HttpResponse } from '../frame/http.ts';
import { page } from '../frame/page.ts';
import { findRecipe } from './recipes.ts';

/** Grocery shops for the ingredients. */
export const platforms = ['Instacart', 'Walmart'].map((name) => ({
  platform_id: name.toLowerCase(),
  name,
  info: { url: `https://${name.toLowerCase()}.example`, client_id: 'torvel' },
}));

/** An ingredient in a basket. */
interface Line {
  basket_recipe_ingredient_id: string;
  recipe_id: string;
  amount: string;
  /** Whether the ingredient is to be bought. */
  selected: boolean;
  ingredient: { ingredient_id: string; name: string; type: 'MAIN' | 'PANTRY' };
}

export interface Basket {
  basket_id: string;
  user_id: string;
  status: 'ACTIVE' | 'INACTIVE' | 'PURCHASED';
  platform_id?: string;
  updated_at: string;
  ingredients: Line[];
  recipes: { basket_recipe_id: string; recipe_id: string }[];
}

const recordsOf = (cloud: Cloud) => cloud.store.records<Basket>('baskets');

export const basketsOf = (cloud: Cloud, userId: string) =>
  recordsOf(cloud)
    .all()
    .filter(({ user_id }) => user_id === userId);

export const saveBasket = (cloud: Cloud, basket: Basket) =>
  recordsOf(cloud).put(basket.basket_id, { ...basket, updated_at: new Date(cloud.now()).toISOString() });

/** Returns the basket that the user is filling. It is created if there is none. */
export const currentBasketOf = (cloud: Cloud, userId: string): Basket =>
  basketsOf(cloud, userId).find(({ status }) => status !== 'PURCHASED') ??
  saveBasket(cloud, {
    basket_id: randomUUID(),
    user_id: userId,
    status: 'ACTIVE',
    updated_at: '',
    ingredients: [],
    recipes: [],
  });

/** Adds the ingredients of recipes to a basket. Recipes that are already in the basket stay unchanged. */
export function addRecipesToBasket(basket: Basket, recipeIds: string[]): Basket {
  const added = [...new Set(recipeIds)].filter(
    (id) => !basket.recipes.some(({ recipe_id }) => recipe_id === id),
  );
  const lines = added.flatMap((recipe_id) =>
    findRecipe(recipe_id).ingredients.map(({ amount, fraction, unit, ingredient, is_main }) => ({
      basket_recipe_ingredient_id: randomUUID(),
      recipe_id,
      amount: [amount, fraction, unit?.abbreviation ?? unit?.name].filter(Boolean).join(' '),
      selected: true,
      ingredient: {
        ingredient_id: ingredient.ingredient_id,
        name: ingredient.name,
        type: is_main ? ('MAIN' as const) : ('PANTRY' as const),
      },
    })),
  );
  const recipes = added.map((recipe_id) => ({ basket_recipe_id: randomUUID(), recipe_id }));
  return {
    ...basket,
    recipes: [...basket.recipes, ...recipes],
    ingredients: [...basket.ingredients, ...lines],
  };
}

/** The grocer's page with the selected ingredients of a basket. Anybody with its address can open it. */
export function answerGrocer(_request: HttpRequest, path: string, cloud: Cloud): HttpResponse {
  const basket = recordsOf(cloud).get(path.slice(1));
  if (!basket) throw new HttpError(404, 'NotFound');
  const lines = basket.ingredients
    .filter(({ selected }) => selected)
    .map(({ amount, ingredient }) => `<li>${escapeHtml(`${amount} ${ingredient.name}`.trim())}</li>`);
  const name = platforms.find(({ platform_id }) => platform_id === basket.platform_id)?.name;
  return page(`Your order at ${name ?? 'the grocer'}`, `<ul>${lines.join('')}</ul>`);
}
