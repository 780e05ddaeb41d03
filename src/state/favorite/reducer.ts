import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { favoriteActionCreators as actions } from './actions';
import type { FavoriteSliceState } from './types';

const initialState: FavoriteSliceState = {
  favoriteCalculations: [],
  likedRecipes: [],
  likedRecipesCursor: undefined,
  likedRecipesHasMore: false,
  likedRecipesMap: {},
  loadingFavoriteCalculations: false,
  loadingLikedRecipes: false,
  loadingLikedRecipesMore: false,
  hasMoreLikedRecipesFailed: false,
  loadingLikedRecipesMap: false,
  savingAppFave: false,
  deletingAppFave: false,
  error: null,
  favoriteCalculationError: null,
};

/**
 * Returns the list without some items. If nothing is removed, returns the same list, so that its screen doesn't render
 * again.
 */
function without<Item>(list: Item[], isRemoved: (item: Item) => boolean): Item[] {
  return list.some(isRemoved) ? list.filter((item) => !isRemoved(item)) : list;
}

export const favoriteReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getFavoriteCalculations, (state) => {
      state.loadingFavoriteCalculations = true;
      state.error = null;
    })
    .addCase(actions.getFavoriteCalculationsSuccess, (state, { payload }) => {
      state.favoriteCalculations = payload;
      state.loadingFavoriteCalculations = false;
    })
    .addCase(actions.getFavoriteCalculationsFailed, (state, { payload }) => {
      state.loadingFavoriteCalculations = false;
      state.error = payload;
    })

    .addCase(actions.getLikedRecipes, (state) => {
      state.error = null;
    })
    .addCase(actions.getLikedRecipesLoading, (state) => {
      state.loadingLikedRecipes = true;
      state.hasMoreLikedRecipesFailed = false;
    })
    .addCase(actions.getLikedRecipesLoadingMore, (state) => {
      state.loadingLikedRecipesMore = true;
      state.hasMoreLikedRecipesFailed = false;
    })
    .addCase(actions.getLikedRecipesSuccess, (state, { payload }) => {
      state.likedRecipes = payload.data;
      state.likedRecipesCursor = payload.nextCursor;
      state.likedRecipesHasMore = payload.hasMore;
      state.loadingLikedRecipes = false;
      state.loadingLikedRecipesMore = false;
    })
    .addCase(actions.getLikedRecipesFailed, (state, { payload }) => {
      state.hasMoreLikedRecipesFailed = !state.loadingLikedRecipes;
      state.loadingLikedRecipes = false;
      state.loadingLikedRecipesMore = false;
      state.error = payload;
    })

    .addCase(actions.getLikedRecipesMap, (state) => {
      state.loadingLikedRecipesMap = true;
      state.error = null;
    })
    .addCase(actions.getLikedRecipesMapSuccess, (state, { payload }) => {
      state.likedRecipesMap = payload;
      state.loadingLikedRecipesMap = false;
    })
    .addCase(actions.getLikedRecipesMapFailed, (state, { payload }) => {
      state.loadingLikedRecipesMap = false;
      state.error = payload;
    })
    .addCase(actions.addLikedRecipe, (state, { payload: recipeId }) => {
      state.likedRecipesMap[recipeId] = true;
    })
    .addCase(actions.removeLikedRecipe, (state, { payload: recipeId }) => {
      state.likedRecipesMap[recipeId] = false;
      state.likedRecipes = without(state.likedRecipes, (recipe) => recipe.recipe_id === recipeId);
    })

    .addCase(actions.postFavoriteCalculationSuccess, (state, { payload }) => {
      // Remove the new favourite from the list before adding it: the list may have been loaded meanwhile and already
      // contain it.
      const isSame = (one: typeof payload) => one.favorite_calculation_id === payload.favorite_calculation_id;
      state.favoriteCalculations = [payload, ...without(state.favoriteCalculations, isSame)];
      state.savingAppFave = false;
      state.favoriteCalculationError = null;
    })
    .addCase(actions.updateFavoriteCalculationSuccess, (state, { payload: { data } }) => {
      const list = state.favoriteCalculations;
      // Find the favourite by its id. Its index may have changed since the editor was opened.
      const place = list.findIndex((one) => one.favorite_calculation_id === data.favorite_calculation_id);
      if (place >= 0) list[place] = data;
      state.savingAppFave = false;
      state.favoriteCalculationError = null;
    })
    .addCase(actions.deleteFavoriteCalculation, (state) => {
      state.deletingAppFave = true;
      state.favoriteCalculationError = null;
    })
    .addCase(actions.deleteFavoriteCalculationSuccess, (state, { payload: { calculationId } }) => {
      state.favoriteCalculations = without(
        state.favoriteCalculations,
        (one) => one.favorite_calculation_id === calculationId,
      );
      state.deletingAppFave = false;
    })
    .addCase(actions.deleteFavoriteCalculationFailed, (state, { payload }) => {
      state.deletingAppFave = false;
      state.favoriteCalculationError = payload;
    })
    .addCase(actions.clearFaveCalculationError, (state) => {
      state.favoriteCalculationError = null;
    })
    .addMatcher(isAnyOf(actions.postFavoriteCalculation, actions.updateFavoriteCalculation), (state) => {
      state.savingAppFave = true;
      state.favoriteCalculationError = null;
    })
    .addMatcher(
      isAnyOf(actions.postFavoriteCalculationFailed, actions.updateFavoriteCalculationFailed),
      (state, { payload }) => {
        state.savingAppFave = false;
        state.favoriteCalculationError = payload;
      },
    );
});
