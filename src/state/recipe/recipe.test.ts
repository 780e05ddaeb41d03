import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { recipeActionCreators as actions } from './actions';
import { recipeReducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getRecipeLikes: 'GET_RECIPE_LIKES',
    getRecipeLikesSuccess: 'GET_RECIPE_LIKES_SUCCESS',
    getRecipeLikesFailed: 'GET_RECIPE_LIKES_FAILED',
    updateRecipelikes: 'UPDATE_RECIPE_LIKES',
  });
});

test('a like changes the count at once, until all counts are loaded again', () => {
  const liked = [
    actions.getRecipeLikesSuccess({ r1: 4, r2: 7 }),
    actions.updateRecipelikes({ recipeId: 'r1', likes: 5 }),
  ].reduce(recipeReducer, undefined);
  expect(liked?.recipeLikes).toEqual({ r1: 5, r2: 7 });
  expect(recipeReducer(liked, actions.getRecipeLikesSuccess({ r1: 4 })).recipeLikes).toEqual({ r1: 4 });
});

test.each([
  ['success', actions.getRecipeLikesSuccess({})],
  ['failure', actions.getRecipeLikesFailed(Errors.ServerError.promiseError)],
])('loading the counts ends with a %s', (_outcome, outcome) => {
  const loading = recipeReducer(undefined, actions.getRecipeLikes());
  expect(loading.loadingRecipes).toBe(true);
  expect(recipeReducer(loading, outcome).loadingRecipes).toBe(false);
});
