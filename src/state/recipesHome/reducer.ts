import { createReducer } from '@reduxjs/toolkit';
import { recipesHomeActionCreators as actions } from './actions';
import type { RecipesHomeSliceState } from './types';

const initialState: RecipesHomeSliceState = {
  data: [],
  queryParams: {},
  loading: false,
  error: undefined,
  recentlyMade: { histories: [], historyCursor: null, loadingHistory: false, loadingMore: false },
  currentDeviceCategoryId: undefined,
};

export const recipesHomeReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getData, (state) => {
      state.loading = true;
      state.error = undefined;
    })
    .addCase(actions.getDataSuccess, (state, { payload }) => {
      state.data = payload;
      state.loading = false;
    })
    .addCase(actions.getDataFailed, (state, { payload }) => {
      state.data = [];
      state.loading = false;
      state.error = payload;
    })
    .addCase(actions.setQueryParams, (state, { payload }) => {
      state.queryParams = payload;
      state.loading = false;
    })
    .addCase(actions.getRecipesHistoryLoading, (state) => {
      state.recentlyMade.loadingHistory = true;
      state.recentlyMade.error = undefined;
    })
    .addCase(actions.getRecipesHistoryLoadingMore, (state) => {
      state.recentlyMade.loadingMore = true;
      state.recentlyMade.error = undefined;
    })
    .addCase(actions.getRecipesHistorySuccess, ({ recentlyMade }, { payload }) => {
      recentlyMade.histories = payload.histories;
      recentlyMade.historyCursor = payload.nextCursor;
      recentlyMade.loadingHistory = false;
      recentlyMade.loadingMore = false;
    })
    .addCase(actions.getRecipesHistoryFailed, ({ recentlyMade }, { payload }) => {
      recentlyMade.loadingHistory = false;
      recentlyMade.loadingMore = false;
      recentlyMade.error = payload;
    })
    .addCase(actions.setCurrentDeviceCategoryId, (state, { payload }) => {
      state.currentDeviceCategoryId = payload;
    })
    .addCase(actions.setMustAskForCategory, (state, { payload }) => {
      state.mustAskForCategory = payload;
    });
});
