/*
 * Defines a request, a success and a failure for four kinds of recipe data, which the reducer
 * registers as groups of three. A success names its recipe, so answers can arrive in any order. A
 * failure carries only a text and can't be traced to a recipe.
 */
import { createAction } from '@reduxjs/toolkit';
import type { Recipe, RecipeHit, RecipeSummary } from '@/state/recipe/types';

/**
 * Payload of a success. The reducer stores `data` under `recipeId`, replacing what it held for
 * that recipe before.
 */
interface Loaded<Data> {
  recipeId: string;
  data: Data;
}

/** The failure's text, if it has one. */
type Message = string | null;

/** The payload of each request is a recipe's id. */
export const overviewActionCreators = {
  getOverviewRecipe: createAction<string>('GET_OVERVIEW_RECIPE'),
  getOverviewRecipeSuccess: createAction<Loaded<Recipe>>('GET_OVERVIEW_RECIPE_SUCCESS'),
  getOverviewRecipeFailed: createAction<Message>('GET_OVERVIEW_RECIPE_FAILED'),
  getMoreLikeThisRecipes: createAction<string>('GET_MORE_LIKE_THIS_RECIPE'),
  getMoreLikeThisRecipesSuccess: createAction<Loaded<RecipeHit[]>>('GET_MORE_LIKE_THIS_SUCCESS'),
  getMoreLikeThisRecipesFailed: createAction<Message>('GET_MORE_LIKE_THIS_FAILED'),
  getParentRecipes: createAction<string>('GET_PARENT_RECIPES'),
  getParentRecipesSuccess: createAction<Loaded<RecipeSummary[]>>('GET_PARENT_RECIPES_SUCCESS'),
  getParentRecipesFailed: createAction<Message>('GET_PARENT_RECIPES_FAILED'),
  getChildRecipes: createAction<string>('GET_CHILD_RECIPES'),
  getChildRecipesSuccess: createAction<Loaded<RecipeSummary[]>>('GET_CHILD_RECIPES_SUCCESS'),
  getChildRecipesFailed: createAction<Message>('GET_CHILD_RECIPES_FAILED'),
};
