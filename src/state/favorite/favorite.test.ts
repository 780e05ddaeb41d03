import { expect, test } from 'vitest';
import { favoriteActionCreators as actions } from './actions';
import { favoriteReducer } from './reducer';

const favorite = (id: string, name = id) => ({
  favorite_calculation_id: id,
  name,
  model_number: 'TV11',
  data: {},
});

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getFavoriteCalculations: 'GET_FAVORITE_CALCULATIONS',
    getFavoriteCalculationsSuccess: 'GET_FAVORITE_CALCULATIONS_SUCCESS',
    getFavoriteCalculationsFailed: 'GET_FAVORITE_CALCULATIONS_FAILED',
    getLikedRecipes: 'GET_LIKED_RECIPES',
    getLikedRecipesLoading: 'GET_LIKED_RECIPES_LOADING',
    getLikedRecipesLoadingMore: 'GET_LIKED_RECIPES_LOADING_MORE',
    getLikedRecipesSuccess: 'GET_LIKED_RECIPES_SUCCESS',
    getLikedRecipesFailed: 'GET_LIKED_RECIPES_FAILED',
    getLikedRecipesMap: 'GET_LIKED_RECIPES_MAP',
    getLikedRecipesMapSuccess: 'GET_LIKED_RECIPES_MAP_SUCCESS',
    getLikedRecipesMapFailed: 'GET_LIKED_RECIPES_MAP_FAILED',
    postFavoriteCalculation: 'POST_FAVORITE_CALCULATION',
    postFavoriteCalculationSuccess: 'POST_FAVORITE_CALCULATION_SUCCESS',
    postFavoriteCalculationFailed: 'POST_FAVORITE_CALCULATION_FAILED',
    updateFavoriteCalculation: 'UPDATE_FAVORITE_CALCULATION',
    updateFavoriteCalculationSuccess: 'UPDATE_FAVORITE_CALCULATION_SUCCESS',
    updateFavoriteCalculationFailed: 'UPDATE_FAVORITE_CALCULATION_FAILED',
    deleteFavoriteCalculation: 'DELETE_FAVORITE_CALCULATION',
    deleteFavoriteCalculationSuccess: 'DELETE_FAVORITE_CALCULATION_SUCCESS',
    deleteFavoriteCalculationFailed: 'DELETE_FAVORITE_CALCULATION_FAILED',
    likeUnlikeRecipe: 'LIKE_UNLIKE_RECIPE',
    addLikedRecipe: 'ADD_LIKED_RECIPE',
    removeLikedRecipe: 'REMOVE_LIKED_RECIPE',
    clearFaveCalculationError: 'CLEAR_FAVORITE_ERROR',
  });
});

test('favourites are added in front, changed in place and deleted by id', () => {
  const names = (state: ReturnType<typeof favoriteReducer>) =>
    state.favoriteCalculations.map(({ name }) => name);
  const loaded = favoriteReducer(
    undefined,
    actions.getFavoriteCalculationsSuccess([favorite('a'), favorite('b')]),
  );
  const changed = favoriteReducer(
    loaded,
    actions.updateFavoriteCalculationSuccess({ index: 0, data: favorite('a', 'new a') }),
  );
  expect(names(changed)).toEqual(['new a', 'b']);

  const added = favoriteReducer(changed, actions.postFavoriteCalculationSuccess(favorite('c')));
  expect(names(added)).toEqual(['c', 'new a', 'b']);
  const deleted = favoriteReducer(added, actions.deleteFavoriteCalculationSuccess({ calculationId: 'b' }));
  expect(names(deleted)).toEqual(['c', 'new a']);
});

test.each([
  ['another one was saved in the meantime', 0, 'b', ['a', 'new']],
  ['it was deleted in the meantime', 0, 'x', ['a', 'b']],
])('a change only affects its own favourite, even if %s', (_case, index, id, expected) => {
  const state = [
    actions.getFavoriteCalculationsSuccess([favorite('a'), favorite('b')]),
    actions.updateFavoriteCalculationSuccess({ index, data: favorite(id, 'new') }),
  ].reduce(favoriteReducer, undefined);
  expect(state?.favoriteCalculations.map(({ name }) => name)).toEqual(expected);
});

test('saving and deleting have their own loading state and error, separate from those of the lists', () => {
  const body = { name: 'Roast', model_number: 'TV11', data: {} };
  const step = (state: ReturnType<typeof favoriteReducer> | undefined, action: { type: string }) => {
    const next = favoriteReducer(state, action);
    const { savingAppFave, deletingAppFave, favoriteCalculationError } = next;
    return { next, seen: [savingAppFave, deletingAppFave, favoriteCalculationError] };
  };
  let { next, seen } = step(undefined, actions.postFavoriteCalculation(body));
  expect(seen).toEqual([true, false, null]);
  ({ next, seen } = step(next, actions.postFavoriteCalculationFailed('No room')));
  expect(seen).toEqual([false, false, 'No room']);
  ({ next, seen } = step(next, actions.deleteFavoriteCalculation({ calculationId: 'a' })));
  expect(seen).toEqual([false, true, null]);
  ({ next, seen } = step(next, actions.deleteFavoriteCalculationFailed('Gone')));
  expect(seen).toEqual([false, false, 'Gone']);
  expect(step(next, actions.clearFaveCalculationError()).seen).toEqual([false, false, null]);
  expect(next.error).toBeNull();
});

test('an unliked recipe leaves the list and counts as unliked until the map is loaded again', () => {
  const loaded = [
    actions.getLikedRecipesLoadingMore(),
    actions.getLikedRecipesSuccess({
      data: [{ recipe_id: 'r1' }, { recipe_id: 'r2' }],
      nextCursor: 'next',
      hasMore: true,
    }),
    actions.addLikedRecipe('r1'),
  ].reduce(favoriteReducer, undefined);
  expect(loaded).toMatchObject({
    likedRecipesCursor: 'next',
    likedRecipesHasMore: true,
    loadingLikedRecipesMore: false,
  });

  const unliked = favoriteReducer(loaded, actions.removeLikedRecipe('r1'));
  expect(unliked.likedRecipes).toEqual([{ recipe_id: 'r2' }]);
  const other = favoriteReducer(unliked, actions.removeLikedRecipe('r9'));
  expect(other.likedRecipesMap).toEqual({ r1: false, r9: false });
  expect(other.likedRecipes).toBe(unliked.likedRecipes);
  const map = favoriteReducer(other, actions.getLikedRecipesMapSuccess({ r2: true })).likedRecipesMap;
  expect(map).toEqual({ r2: true });
});
