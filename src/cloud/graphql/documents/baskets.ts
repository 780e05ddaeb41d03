import type { TypedDocumentNode } from '@apollo/client';
import type { BasketIngredientType, BasketStatus } from '@/cloud/graphql/enums';
import { fragment, query } from './define';

/** Where the ingredients can be bought. */
export interface Platform {
  platform_id: string;
  name: string | null;
  info: { url: string | null; client_id: string | null } | null;
}

export interface BasketIngredient {
  amount: string | null;
  basket_id: string;
  basket_recipe_ingredient_id: string;
  recipe_id: string;
  ingredient: {
    ingredient_id: string;
    name: string | null;
    photo: string | null;
    type: BasketIngredientType | null;
  } | null;
  /** To be bought. */
  selected: boolean | null;
}

export interface BasketRecipe {
  basket_id: string;
  basket_recipe_id: string;
  recipe: {
    recipe_id: string;
    name: string | null;
    description: string | null;
    yield_number: string | null;
    yield_type: string | null;
    cover_photo: string | null;
  } | null;
  yield_id: string | null;
}

export interface Basket {
  basket_id: string;
  /** Of all recipes, in one list. */
  ingredients: BasketIngredient[] | null;
  recipes: BasketRecipe[] | null;
  platform: Platform | null;
  _count: { recipes: number; ingredients: number } | null;
  status: BasketStatus | null;
  updated_at: string | null;
}

export const BasketResponseFragmentDoc = fragment('BasketResponse', 'Basket', [
  'basket_id',
  {
    ingredients: [
      'amount',
      'basket_id',
      'basket_recipe_ingredient_id',
      'recipe_id',
      { ingredient: ['ingredient_id', 'name', 'photo', 'type'] },
      'selected',
    ],
  },
  {
    recipes: [
      'basket_id',
      'basket_recipe_id',
      { recipe: ['recipe_id', 'name', 'description', 'yield_number', 'yield_type', 'cover_photo'] },
      'yield_id',
    ],
  },
  { platform: [{ info: ['url', 'client_id'] }, 'name', 'platform_id'] },
  { _count: ['recipes', 'ingredients'] },
  'status',
  'updated_at',
]);

/** The basket that is being filled; nothing before the first recipe. */
export const CurrentBasketDocument: TypedDocumentNode<
  { currentBasket: Basket | null },
  Record<string, never>
> = query('CurrentBasket', { field: 'currentBasket', select: ['...BasketResponse'] });
