import { createAction } from '@reduxjs/toolkit';
import type { RecipeSummary } from '@/state/recipe/types';
import type { FavoriteCalculation, FavoriteCalculationBody } from './types';

/** The failure's text, if it has one. */
type Message = string | null;

interface LikeChange {
  recipeId: string;
  like: boolean;
  /** Whether to change only the app's state, because the cloud already has the change. */
  localOnly?: boolean;
  /**
   * Whether the recipe came from the GraphQL service. The change is then sent there instead of to the recipes service.
   */
  byGraphql?: boolean;
}

export const favoriteActionCreators = {
  getFavoriteCalculations: createAction('GET_FAVORITE_CALCULATIONS'),
  getFavoriteCalculationsSuccess: createAction<FavoriteCalculation[]>('GET_FAVORITE_CALCULATIONS_SUCCESS'),
  getFavoriteCalculationsFailed: createAction<Message>('GET_FAVORITE_CALCULATIONS_FAILED'),
  /** `true` loads the first page, `false` the next one. */
  getLikedRecipes: createAction<boolean>('GET_LIKED_RECIPES'),
  getLikedRecipesLoading: createAction('GET_LIKED_RECIPES_LOADING'),
  getLikedRecipesLoadingMore: createAction('GET_LIKED_RECIPES_LOADING_MORE'),
  /** `data` is the whole list, including earlier pages. */
  getLikedRecipesSuccess: createAction<{ data: RecipeSummary[]; nextCursor?: string; hasMore: boolean }>(
    'GET_LIKED_RECIPES_SUCCESS',
  ),
  getLikedRecipesFailed: createAction<Message>('GET_LIKED_RECIPES_FAILED'),
  getLikedRecipesMap: createAction('GET_LIKED_RECIPES_MAP'),
  getLikedRecipesMapSuccess: createAction<Record<string, boolean>>('GET_LIKED_RECIPES_MAP_SUCCESS'),
  getLikedRecipesMapFailed: createAction<Message>('GET_LIKED_RECIPES_MAP_FAILED'),
  postFavoriteCalculation: createAction<FavoriteCalculationBody>('POST_FAVORITE_CALCULATION'),
  postFavoriteCalculationSuccess: createAction<FavoriteCalculation>('POST_FAVORITE_CALCULATION_SUCCESS'),
  postFavoriteCalculationFailed: createAction<Message>('POST_FAVORITE_CALCULATION_FAILED'),
  updateFavoriteCalculation: createAction<{
    calculationId: string;
    favoriteCalculationBody: FavoriteCalculationBody;
    index: number;
  }>('UPDATE_FAVORITE_CALCULATION'),
  updateFavoriteCalculationSuccess: createAction<{ index: number; data: FavoriteCalculation }>(
    'UPDATE_FAVORITE_CALCULATION_SUCCESS',
  ),
  updateFavoriteCalculationFailed: createAction<Message>('UPDATE_FAVORITE_CALCULATION_FAILED'),
  deleteFavoriteCalculation: createAction<{ calculationId: string }>('DELETE_FAVORITE_CALCULATION'),
  deleteFavoriteCalculationSuccess: createAction<{ calculationId: string }>(
    'DELETE_FAVORITE_CALCULATION_SUCCESS',
  ),
  deleteFavoriteCalculationFailed: createAction<Message>('DELETE_FAVORITE_CALCULATION_FAILED'),
  likeUnlikeRecipe: createAction<LikeChange>('LIKE_UNLIKE_RECIPE'),
  addLikedRecipe: createAction<string>('ADD_LIKED_RECIPE'),
  removeLikedRecipe: createAction<string>('REMOVE_LIKED_RECIPE'),
  clearFaveCalculationError: createAction('CLEAR_FAVORITE_ERROR'),
};
