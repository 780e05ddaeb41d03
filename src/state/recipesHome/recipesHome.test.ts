import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { recipesHomeActionCreators as actions } from './actions';
import { recipesHomeReducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    fetchScreenData: 'RECIPES_HOME_FETCH_SCREEN_DATA',
    getData: 'RECIPES_HOME_GET_DATA',
    getDataSuccess: 'RECIPES_HOME_GET_DATA_SUCCESS',
    getDataFailed: 'RECIPES_HOME_GET_DATA_FAILED',
    setQueryParams: 'RECIPES_HOME_SET_QUERY_PARAMS',
    getRecipesHistory: 'HOME_GET_RECIPES_HISTORY',
    getRecipesHistoryLoading: 'HOME_GET_RECIPES_HISTORY_LOADING',
    getRecipesHistoryLoadingMore: 'HOME_GET_RECIPES_HISTORY_LOADING_MORE',
    getRecipesHistorySuccess: 'HOME_GET_RECIPES_HISTORY_SUCCESS',
    getRecipesHistoryFailed: 'HOME_GET_RECIPES_HISTORY_FAILED',
    setCurrentDeviceCategoryId: 'RECIPES_HOME_SET_DEVICE_CATEGORY_ID',
    setMustAskForCategory: 'RECIPES_HOME_SET_MUST_ASK_FOR_CATEGORY',
  });
});

test('if a page fails, the tab becomes empty, and the parameters for the next page are kept', () => {
  const error = Errors.ServerError.promiseError;
  const failed = [
    actions.getData(false),
    actions.setQueryParams({ offset: 4, timestamp: '2024-05-01T10:00:00.000Z' }),
    actions.getDataSuccess([{ component: 'carousel' }]),
    actions.getData(true),
    actions.getDataFailed(error),
  ].reduce(recipesHomeReducer, undefined);
  expect(failed).toMatchObject({ data: [], loading: false, error, queryParams: { offset: 4 } });
  expect(recipesHomeReducer(failed, actions.getData(false))).toMatchObject({
    loading: true,
    error: undefined,
  });
});

test('if a page of recently made recipes fails, the spinner stops and the list is kept', () => {
  const histories = [{ data: { recipe_id: 'r1' } }];
  const state = [
    actions.getRecipesHistoryLoading(),
    actions.getRecipesHistorySuccess({ histories, nextCursor: 'next' }),
    actions.getRecipesHistoryLoadingMore(),
    actions.getRecipesHistoryFailed('Offline'),
  ].reduce(recipesHomeReducer, undefined);
  expect(state?.recentlyMade).toEqual({
    histories,
    historyCursor: 'next',
    loadingHistory: false,
    loadingMore: false,
    error: 'Offline',
  });
});

test('the chosen appliance category can be cleared', () => {
  const chosen = recipesHomeReducer(undefined, actions.setCurrentDeviceCategoryId('3'));
  expect(chosen.currentDeviceCategoryId).toBe('3');
  const cleared = recipesHomeReducer(chosen, actions.setCurrentDeviceCategoryId(undefined));
  expect(cleared.currentDeviceCategoryId).toBeUndefined();
});
