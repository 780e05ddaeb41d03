import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { addToLimitedList, RECENT_SEARCH_LIMIT } from '@/state/cookControl/lists';
import { searchActionCreators as actions } from './actions';
import type { SearchSliceState } from './types';

const initialState: SearchSliceState = {
  histories: [],
  selectedTags: [],
  results: {},
  loadingSearch: false,
  loadingMoreSearch: false,
  showResult: false,
  error: null,
  searchText: '',
};

export const searchReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getResultsLoading, (state) => {
      state.loadingSearch = true;
      // It tells of another search, whose results nobody waits for any more.
      state.error = null;
    })
    .addCase(actions.getMoreResultsLoading, (state) => {
      state.loadingMoreSearch = true;
      state.error = null;
    })
    .addCase(actions.getSearchRecipesSuccess, (state, { payload }) => {
      state.results = payload;
      state.loadingSearch = false;
      state.loadingMoreSearch = false;
      state.error = null;
    })
    .addCase(actions.getSearchRecipesFailed, (state, { payload }) => {
      // The results in the state were found by another search.
      if (state.loadingSearch) state.results = {};
      state.loadingSearch = false;
      state.loadingMoreSearch = false;
      state.error = payload;
    })
    .addCase(actions.clearSearchRecipes, (state) => {
      state.results = {};
    })
    .addCase(actions.setShowResult, (state, { payload }) => {
      state.showResult = payload;
    })
    .addCase(actions.setSelectedTags, (state, { payload }) => {
      state.selectedTags = payload;
    })
    .addCase(actions.addSearchHistory, (state, { payload }) => {
      const value = payload?.trim();
      if (!value) return;
      state.histories = addToLimitedList({
        list: state.histories,
        value,
        limit: RECENT_SEARCH_LIMIT.RECIPES,
      });
    })
    .addCase(actions.removeSearchHistory, (state, { payload = '' }) => {
      if (!state.histories.includes(payload)) return;
      state.histories = state.histories.filter((term) => term !== payload);
    })
    .addCase(actions.setSearchText, (state, { payload }) => {
      state.searchText = payload;
    })
    .addCase(actions.clearSearchText, (state) => {
      state.searchText = '';
      // The suggestions were for that text: the next one must not begin with them.
      delete state.suggestionsState;
    })
    .addCase(actions.setSortBy, (state, { payload }) => {
      state.sortBy = payload;
    })
    .addCase(actions.clearSortBy, (state) => {
      delete state.sortBy;
    })
    .addCase(actions.setSearchState, (state, { payload }) => {
      Object.assign(state, payload);
    });
  addRequestCases(builder, 'filtersState', {
    loading: actions.getSearchFilters,
    success: actions.getSearchFiltersSuccess,
    failed: actions.getSearchFiltersFailed,
  });
  // Suggestions arrive while the person types: the last ones stay until the next are there.
  addRequestCases(builder, 'suggestionsState', {
    success: actions.getSearchSuggestionsSuccess,
    failed: actions.getSearchSuggestionsFailed,
  });
  addRequestCases(builder, 'popularRecipesState', {
    loading: actions.getPopularRecipes,
    success: actions.getPopularRecipesSuccess,
    failed: actions.getPopularRecipesFailed,
  });
  addRequestCases(builder, 'moreLikeThisRecipesState', {
    loading: actions.getSearchMoreLikeThisRecipes,
    success: actions.getSearchMoreLikeThisRecipesSuccess,
    failed: actions.getSearchMoreLikeThisRecipesFailed,
  });
});
