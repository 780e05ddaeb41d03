import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { RecentlyMadeEntry, RecipeScreenComponent, RecipesHomeQueryParams } from './types';

export const recipesHomeActionCreators = {
  /** The sections may be there already, as they are loaded before the tab opens. */
  fetchScreenData: createAction<{ hasSections: boolean } | undefined>('RECIPES_HOME_FETCH_SCREEN_DATA'),
  /** True asks for the next page, false for the first. */
  getData: createAction<boolean>('RECIPES_HOME_GET_DATA'),
  /** Takes the whole list, earlier pages included. */
  getDataSuccess: createAction<RecipeScreenComponent[]>('RECIPES_HOME_GET_DATA_SUCCESS'),
  getDataFailed: createAction<PromiseError>('RECIPES_HOME_GET_DATA_FAILED'),
  setQueryParams: createAction<RecipesHomeQueryParams>('RECIPES_HOME_SET_QUERY_PARAMS'),
  /** The other way round than `getData`: true asks for the first page, false for the next. */
  getRecipesHistory: createAction<boolean>('HOME_GET_RECIPES_HISTORY'),
  getRecipesHistoryLoading: createAction('HOME_GET_RECIPES_HISTORY_LOADING'),
  getRecipesHistoryLoadingMore: createAction('HOME_GET_RECIPES_HISTORY_LOADING_MORE'),
  getRecipesHistorySuccess: createAction<{ histories: RecentlyMadeEntry[]; nextCursor?: string | null }>(
    'HOME_GET_RECIPES_HISTORY_SUCCESS',
  ),
  getRecipesHistoryFailed: createAction<string | null>('HOME_GET_RECIPES_HISTORY_FAILED'),
  setCurrentDeviceCategoryId: createAction<string | undefined>('RECIPES_HOME_SET_DEVICE_CATEGORY_ID'),
  setMustAskForCategory: createAction<boolean>('RECIPES_HOME_SET_MUST_ASK_FOR_CATEGORY'),
};
