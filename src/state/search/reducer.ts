/*
 * Keeps the state of the recipe search: the text, tags and order that the user has set, the
 * results, and the requests around them. A search runs from a loading action to a success or a
 * failure, and two separate flags tell a new search from the loading of a further page. Which flag
 * is set when a request fails decides whether the old results survive. Filters, suggestions,
 * popular recipes and similar recipes each have a request state of their own, handled by shared
 * cases.
 */
import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { addToLimitedList, RECENT_SEARCH_LIMIT } from '@/state/cookControl/lists';
import { searchActionCreators as actions } from './actions';
import type { SearchSliceState } from './types';

/**
 * The optional fields, `sortBy` and the four request states, are absent until an action sets them,
 * so readers must allow for undefined.
 */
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

/**
 * The cases change an Immer draft, so assigning to or deleting from `state` doesn't touch the
 * previous state. Redux Toolkit throws if an action type gets two cases.
 */
export const searchReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getResultsLoading, (state) => {
      // The earlier results stay in place while the new search runs. They are replaced on success
      // and removed on failure.
      state.loadingSearch = true;
      state.error = null;
    })
    .addCase(actions.getMoreResultsLoading, (state) => {
      state.loadingMoreSearch = true;
      state.error = null;
    })
    .addCase(actions.getSearchRecipesSuccess, (state, { payload }) => {
      // Replaces the results instead of appending to them, so the payload for a later page must
      // already contain the hits of the earlier pages.
      state.results = payload;
      state.loadingSearch = false;
      state.loadingMoreSearch = false;
      state.error = null;
    })
    .addCase(actions.getSearchRecipesFailed, (state, { payload }) => {
      // If a new search fails, remove the results, which belong to an earlier search.
      if (state.loadingSearch) state.results = {};
      // Must come after the check above, which needs the flag to tell a failed search from a
      // failed page.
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
      // Trimming comes before the comparison with stored terms, so "  beef " and "beef" count as
      // one term. A missing text or one of spaces only ends here.
      const value = payload?.trim();
      if (!value) return;
      state.histories = addToLimitedList({
        list: state.histories,
        value,
        limit: RECENT_SEARCH_LIMIT.RECIPES,
      });
    })
    .addCase(actions.removeSearchHistory, (state, { payload = '' }) => {
      // The payload must equal the stored term exactly, as it isn't trimmed. For an unknown term
      // the early return keeps the same state object, whereas `filter` would always create a new
      // list and make views render again.
      if (!state.histories.includes(payload)) return;
      state.histories = state.histories.filter((term) => term !== payload);
    })
    .addCase(actions.setSearchText, (state, { payload }) => {
      state.searchText = payload;
    })
    .addCase(actions.clearSearchText, (state) => {
      // Setting the text to '' with `setSearchText` would keep the suggestions, so the two actions
      // aren't interchangeable.
      state.searchText = '';
      // Remove the suggestions for the cleared text. Otherwise they would appear when the user begins to type the next
      // text.
      delete state.suggestionsState;
    })
    .addCase(actions.setSortBy, (state, { payload }) => {
      state.sortBy = payload;
    })
    .addCase(actions.clearSortBy, (state) => {
      // Deletes the field instead of storing a value, which returns it to its initial, absent
      // state.
      delete state.sortBy;
    })
    .addCase(actions.setSearchState, (state, { payload }) => {
      // A shallow merge: fields missing from the payload keep their values, and a given list such
      // as `selectedTags` replaces the old one completely.
      Object.assign(state, payload);
    });
  // The action that asks for the filters also marks them as loading, so no separate loading action
  // is needed.
  addRequestCases(builder, 'filtersState', {
    loading: actions.getSearchFilters,
    success: actions.getSearchFiltersSuccess,
    failed: actions.getSearchFiltersFailed,
  });
  // These requests have no loading phase, so that the last suggestions stay until the next ones arrive.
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
