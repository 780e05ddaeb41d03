/*
 * Checks the overview slice without a store, by passing actions straight to the reducer. One test
 * pins the action types, and the other sends three kinds of request through the same steps: an
 * earlier error, a request, two answers and a failure.
 */
import { expect, test } from 'vitest';
import { overviewActionCreators as actions } from './actions';
import { overviewReducer } from './reducer';

test('the action types don’t change', () => {
  // Compares the whole map, so an added, removed or renamed action fails here too. The types don't
  // follow from the names: `getMoreLikeThisRecipes` ends in RECIPE, but its success has no such
  // word.
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getOverviewRecipe: 'GET_OVERVIEW_RECIPE',
    getOverviewRecipeSuccess: 'GET_OVERVIEW_RECIPE_SUCCESS',
    getOverviewRecipeFailed: 'GET_OVERVIEW_RECIPE_FAILED',
    getMoreLikeThisRecipes: 'GET_MORE_LIKE_THIS_RECIPE',
    getMoreLikeThisRecipesSuccess: 'GET_MORE_LIKE_THIS_SUCCESS',
    getMoreLikeThisRecipesFailed: 'GET_MORE_LIKE_THIS_FAILED',
    getParentRecipes: 'GET_PARENT_RECIPES',
    getParentRecipesSuccess: 'GET_PARENT_RECIPES_SUCCESS',
    getParentRecipesFailed: 'GET_PARENT_RECIPES_FAILED',
    getChildRecipes: 'GET_CHILD_RECIPES',
    getChildRecipesSuccess: 'GET_CHILD_RECIPES_SUCCESS',
    getChildRecipesFailed: 'GET_CHILD_RECIPES_FAILED',
  });
});

test.each([
  [
    'moreLikeThisById',
    'loadingMoreLikeThis',
    actions.getMoreLikeThisRecipes,
    actions.getMoreLikeThisRecipesSuccess,
    actions.getMoreLikeThisRecipesFailed,
    [{ _source: { recipe_id: 'r9' } }],
  ],
  [
    'parentRecipesById',
    'loadingParentRecipe',
    actions.getParentRecipes,
    actions.getParentRecipesSuccess,
    actions.getParentRecipesFailed,
    [{ recipe_id: 'r9' }],
  ],
  [
    'childRecipesById',
    'loadingChildRecipe',
    actions.getChildRecipes,
    actions.getChildRecipesSuccess,
    actions.getChildRecipesFailed,
    [{ recipe_id: 'r9' }],
  ],
] as const)(
  '%s is stored for its recipe, and a failed request doesn’t change it',
  (name, flag, get, success, failed, data) => {
    // The three success creators expect different data, so their union can't be called with `data`
    // directly. The cast lets one test body serve all rows.
    const send = success as (payload: object) => { type: string };
    // Starts with an error from another kind of request, to show that the next request clears it.
    let state = overviewReducer(undefined, actions.getOverviewRecipeFailed('Recipe not found'));
    expect(state.error).toBe('Recipe not found');
    state = overviewReducer(state, get('r1'));
    expect(state).toMatchObject({ [flag]: true, loadingRecipes: false, error: null });
    state = overviewReducer(state, send({ recipeId: 'r1', data }));
    // An empty list is stored as an answer of its own, and r1 keeps its data.
    state = overviewReducer(state, send({ recipeId: 'r2', data: [] }));
    expect(state[name]).toEqual({ r1: data, r2: [] });
    expect(state[flag]).toBe(false);
    // After r3 fails, the state equals the earlier one except for the error: the flag is false
    // again, and r3 has no entry.
    expect(overviewReducer(overviewReducer(state, get('r3')), failed('Offline'))).toEqual({
      ...state,
      error: 'Offline',
    });
  },
);
