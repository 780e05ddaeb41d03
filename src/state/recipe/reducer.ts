import { createReducer } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import { recipeActionCreators as actions } from './actions';

export interface RecipeSliceState {
  /** Number of users who like each recipe, keyed by recipe id. */
  recipeLikes: Record<string, number>;
  loadingRecipes: boolean;
  error: PromiseError | null;
}

const initialState: RecipeSliceState = { recipeLikes: {}, loadingRecipes: false, error: null };

export const recipeReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getRecipeLikes, (state) => {
      state.loadingRecipes = true;
    })
    .addCase(actions.getRecipeLikesSuccess, (state, { payload }) => {
      state.recipeLikes = payload;
      state.loadingRecipes = false;
    })
    .addCase(actions.getRecipeLikesFailed, (state, { payload }) => {
      state.error = payload;
      state.loadingRecipes = false;
    })
    .addCase(actions.updateRecipelikes, (state, { payload }) => {
      state.recipeLikes[payload.recipeId] = payload.likes;
    });
});
