import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { RecentlyMadeEntry, RecipesHomeQueryParams, RecipesHomeSection } from './types';

export const recipesHomeActionCreators = {
  /** `hasSections`: whether the sections were already loaded before the tab was opened. */
  fetchScreenData: createAction<{ hasSections: boolean } | undefined>('RECIPES_HOME_FETCH_SCREEN_DATA'),
  /** `true` loads the next page, `false` the first one. */
  getData: createAction<boolean>('RECIPES_HOME_GET_DATA'),
  /** The payload is the whole list, including earlier pages. */
  getDataSuccess: createAction<RecipesHomeSection[]>('RECIPES_HOME_GET_DATA_SUCCESS'),
  getDataFailed: createAction<PromiseError>('RECIPES_HOME_GET_DATA_FAILED'),
  setQueryParams: createAction<RecipesHomeQueryParams>('RECIPES_HOME_SET_QUERY_PARAMS'),
  /** Unlike in `getData`, `true` loads the first page and `false` the next one. */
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
