/*
 * Keeps recipe data for the overview in four records keyed by recipe id, with a loading flag for
 * each kind of data and one error for all. `addRequest` registers the same three cases for each
 * kind: a request raises the flag and clears the error, a success stores the data, and a failure
 * stores its text and leaves the record as it was.
 */
import { type ActionCreatorWithPayload, createReducer } from '@reduxjs/toolkit';
import type { Recipe, RecipeHit, RecipeSummary } from '@/state/recipe/types';
import { overviewActionCreators as actions } from './actions';

interface Records {
  recipesById: Record<string, Recipe>;
  moreLikeThisById: Record<string, RecipeHit[]>;
  /** For each recipe, the recipes that use it. Keyed by recipe id. */
  parentRecipesById: Record<string, RecipeSummary[]>;
  /** For each recipe, the recipes that it uses. Keyed by recipe id. */
  childRecipesById: Record<string, RecipeSummary[]>;
}

/**
 * A flag belongs to a kind of request, not to a recipe, so it can't tell which recipe is loading.
 */
interface Loading {
  loadingRecipes: boolean;
  loadingMoreLikeThis: boolean;
  loadingParentRecipe: boolean;
  loadingChildRecipe: boolean;
}

export interface OverviewSliceState extends Records, Loading {
  /** Text of the latest error of any request in this slice. */
  error: string | null;
}

const initialState: OverviewSliceState = {
  recipesById: {},
  moreLikeThisById: {},
  parentRecipesById: {},
  childRecipesById: {},
  loadingRecipes: false,
  loadingMoreLikeThis: false,
  loadingParentRecipe: false,
  loadingChildRecipe: false,
  error: null,
};

/**
 * Ties a success action to its record's value type, so that `addRequest` doesn't compile if, say,
 * recipe hits are paired with `parentRecipesById`.
 */
type Success<Data> = ActionCreatorWithPayload<{ recipeId: string; data: Data }>;

export const overviewReducer = createReducer(initialState, (builder) => {
  // Call this once for each group of actions, because Redux Toolkit throws when an action type
  // gets a second case. `Name` links the record to the data that its success action must carry.
  function addRequest<Name extends keyof Records>(
    name: Name,
    loading: keyof Loading,
    request: ActionCreatorWithPayload<string>,
    success: Success<Records[Name][string]>,
    failed: ActionCreatorWithPayload<string | null>,
  ) {
    builder
      .addCase(request, (state) => {
        state[loading] = true;
        // The error is shared, so a request for child recipes also clears the error of a failed
        // request for parent recipes.
        state.error = null;
      })
      .addCase(success, (state, { payload: { recipeId = '', data } }) => ({
        ...state,
        [name]: { ...state[name], [recipeId]: data ?? {} },
        [loading]: false,
      }))
      .addCase(failed, (state, { payload }) => {
        // The failed action has no recipe id, so only the flag and the error can change here. Data
        // from an earlier success stays available.
        state[loading] = false;
        state.error = payload;
      });
  }

  addRequest(
    'recipesById',
    'loadingRecipes',
    actions.getOverviewRecipe,
    actions.getOverviewRecipeSuccess,
    actions.getOverviewRecipeFailed,
  );
  addRequest(
    'moreLikeThisById',
    'loadingMoreLikeThis',
    actions.getMoreLikeThisRecipes,
    actions.getMoreLikeThisRecipesSuccess,
    actions.getMoreLikeThisRecipesFailed,
  );
  addRequest(
    'parentRecipesById',
    'loadingParentRecipe',
    actions.getParentRecipes,
    actions.getParentRecipesSuccess,
    actions.getParentRecipesFailed,
  );
  addRequest(
    'childRecipesById',
    'loadingChildRecipe',
    actions.getChildRecipes,
    actions.getChildRecipesSuccess,
    actions.getChildRecipesFailed,
  );
});
