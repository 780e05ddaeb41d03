/*
 * Defines the GraphQL operations for shopping baskets, together with the types of their results
 * and variables. Two fragments hold the shared selections: the full basket, returned when recipes
 * are added or removed, and a summary for lists. Each document pairs a hand-written type with a
 * selection of field names, so both must be changed together. In the variables, a type with "!" is
 * required, and one without it may be left out.
 */
import type { TypedDocumentNode } from '@apollo/client';
import type { BasketIngredientType, BasketStatus } from '@/cloud/graphql/enums';
import { fragment, mutation, query } from './define';

/**
 * Adds this module's fragments to the `Fragments` interface by declaration merging. The keys are
 * the names passed to `fragment` and spread as `...BasketResponse` in selections, so a renamed
 * fragment must be changed in all three places.
 */
declare module './selections' {
  interface Fragments {
    BasketResponse: Basket;
    BasketsResponse: BasketSummary;
  }
}

/** Online shop where the ingredients can be bought. */
export interface OnlineShop {
  platform_id: string;
  name: string | null;
  info: { url: string | null; client_id: string | null } | null;
}

/**
 * An ingredient of one recipe in the basket. Two recipes that need the same ingredient can have
 * separate entries, which share the `ingredient_id` but are selected separately.
 */
export interface BasketIngredient {
  amount: string | null;
  basket_id: string;
  /**
   * Identifies this entry when `BasketIngredientUpdateDocument` changes its selection.
   */
  basket_recipe_ingredient_id: string;
  recipe_id: string;
  ingredient: {
    ingredient_id: string;
    name: string | null;
    photo: string | null;
    type: BasketIngredientType | null;
  } | null;
  /** Whether the ingredient should be bought. */
  selected: boolean | null;
}

export interface BasketRecipe {
  basket_id: string;
  /**
   * Identifies the recipe's entry in the basket. `BasketRemoveRecipeDocument` needs this id, not
   * `recipe_id`.
   */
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
  /** Ingredients of all recipes in one list. */
  ingredients: BasketIngredient[] | null;
  recipes: BasketRecipe[] | null;
  platform: OnlineShop | null;
  /**
   * Numbers of entries, also requested in summaries, which don't load the lists themselves.
   */
  _count: { recipes: number; ingredients: number } | null;
  status: BasketStatus | null;
  updated_at: string | null;
}

/**
 * Selects the fields of `Basket`. A field that is added to the interface must also be listed here,
 * because GraphQL only returns what is requested.
 */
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

/** Entry in the list of purchased baskets. */
export type BasketSummary = Pick<Basket, 'basket_id' | 'status' | 'updated_at' | '_count'> & {
  platform: Pick<OnlineShop, 'platform_id' | 'name'> | null;
};

/**
 * Leaves out the ingredients, the recipes and the shop's `info`, so code that receives a summary
 * must load the basket by its id to get them.
 */
export const BasketsResponseFragmentDoc = fragment('BasketsResponse', 'Basket', [
  'basket_id',
  { platform: ['platform_id', 'name'] },
  'status',
  'updated_at',
  { _count: ['recipes', 'ingredients'] },
]);

/**
 * No property can have a value of type `never`, so passing a variable to these queries is a type
 * error.
 */
type NoVariables = Record<string, never>;

/** The basket that is being filled. Null before the first recipe. */
export const CurrentBasketDocument: TypedDocumentNode<{ currentBasket: Basket | null }, NoVariables> = query(
  'CurrentBasket',
  { field: 'currentBasket', select: ['...BasketResponse'] },
);

export const BasketDocument: TypedDocumentNode<{ basket: Basket | null }, { basket_id: string }> = query(
  'Basket',
  { variables: { basket_id: 'ID!' }, field: 'basket', select: ['...BasketResponse'] },
);

/**
 * Requests even less than a summary: only the id, the status and the shop's id, without counts or
 * the time of the last change.
 */
export const BasketsDocument: TypedDocumentNode<
  {
    baskets:
      | (Pick<Basket, 'basket_id' | 'status'> & { platform: Pick<OnlineShop, 'platform_id'> | null })[]
      | null;
  },
  NoVariables
> = query('Baskets', { field: 'baskets', select: ['basket_id', { platform: ['platform_id'] }, 'status'] });

/** Loads the purchased baskets after the basket `cursor`, newest first. */
export const PurchasedBasketsDocument: TypedDocumentNode<
  { purchasedBaskets: BasketSummary[] | null },
  { limit?: number; cursor?: string }
> = query('PurchasedBaskets', {
  variables: { limit: 'Int', cursor: 'String' },
  field: 'purchasedBaskets',
  select: ['...BasketsResponse'],
});

export const PlatformsDocument: TypedDocumentNode<{ platforms: OnlineShop[] | null }, NoVariables> = query(
  'Platforms',
  { field: 'platforms', select: ['platform_id', 'name', { info: ['url', 'client_id'] }] },
);

/**
 * Changes whether one ingredient is selected. The ids and the new value are returned, but not the
 * rest of the basket.
 */
export const BasketIngredientUpdateDocument: TypedDocumentNode<
  {
    basketIngredientUpdate: Pick<
      BasketIngredient,
      'basket_id' | 'basket_recipe_ingredient_id' | 'selected'
    > | null;
  },
  { basket_ingredient: { selected: boolean }; basket_recipe_ingredient_id: string }
> = mutation('BasketIngredientUpdate', {
  variables: { basket_ingredient: 'BasketIngredientInput!', basket_recipe_ingredient_id: 'ID!' },
  field: 'basketIngredientUpdate',
  select: ['basket_id', 'basket_recipe_ingredient_id', 'selected'],
});

/** An empty `basket_id`, or that of a purchased basket, refers to the basket that is being filled. */
export interface BasketAddRecipesInput {
  basket_id: string;
  platform_id: string;
  recipes: { recipe_id: string }[];
  status: BasketStatus;
}

/**
 * Returns the whole basket, so the caller gets the new lists and counts, and also the id if it
 * passed an empty one.
 */
export const BasketAddRecipesDocument: TypedDocumentNode<
  { basketAddRecipes: Basket | null },
  { basket: BasketAddRecipesInput }
> = mutation('BasketAddRecipes', {
  variables: { basket: 'BasketAddRecipesInput!' },
  field: 'basketAddRecipes',
  select: ['...BasketResponse'],
});

/** Each call changes either the status or the shop. */
export type BasketInput = { status: BasketStatus } | { platform_id: string };

/**
 * Returns only the id and the status. After a change of shop, the response therefore doesn't
 * contain the new `platform`.
 */
export const BasketUpdateDocument: TypedDocumentNode<
  { basketUpdate: Pick<Basket, 'basket_id' | 'status'> | null },
  { basket_id: string; basket: BasketInput }
> = mutation('BasketUpdate', {
  variables: { basket_id: 'ID!', basket: 'BasketInput!' },
  field: 'basketUpdate',
  select: ['basket_id', 'status'],
});

/**
 * Removes one recipe by its entry id. No basket id is needed, and the response has the whole
 * basket as it is afterwards.
 */
export const BasketRemoveRecipeDocument: TypedDocumentNode<
  { basketRemoveRecipe: Basket | null },
  { basket_recipe_id: string }
> = mutation('BasketRemoveRecipe', {
  variables: { basket_recipe_id: 'ID!' },
  field: 'basketRemoveRecipe',
  select: ['...BasketResponse'],
});

/**
 * Takes the id of the basket, unlike the removal of a single recipe. The response again has the
 * whole basket, or null.
 */
export const BasketRemoveAllRecipesDocument: TypedDocumentNode<
  { basketRemoveAllRecipes: Basket | null },
  { basket_id: string }
> = mutation('BasketRemoveAllRecipes', {
  variables: { basket_id: 'ID!' },
  field: 'basketRemoveAllRecipes',
  select: ['...BasketResponse'],
});

/** Loads the link that fills the basket at the shop. */
export const GetBasketCartLinkDocument: TypedDocumentNode<
  { basketCartLink: { link: string | null } | null },
  { basket_id: string }
> = query('GetBasketCartLink', {
  variables: { basket_id: 'ID!' },
  field: 'basketCartLink',
  select: ['link'],
});
