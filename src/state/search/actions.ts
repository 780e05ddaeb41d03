import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { RecipeHit } from '@/state/recipe/types';
import type {
  FoundRecipes,
  SearchFilterGroup,
  SearchFilterTag,
  SearchRecipesPayload,
  SearchSliceState,
  SearchSuggestion,
} from './types';

export const searchActionCreators = {
  getSearchFilters: createAction('GET_SEARCH_FILTERS'),
  getSearchFiltersSuccess: createAction<SearchFilterGroup[]>('GET_SEARCH_FILTERS_SUCCESS'),
  getSearchFiltersFailed: createAction<PromiseError>('GET_SEARCH_FILTERS_FAILED'),
  /** If the payload lacks the search text, the order or the tags, the values in the state are used. */
  getSearchRecipes: createAction<SearchRecipesPayload>('GET_SEARCH_RECIPES'),
  getResultsLoading: createAction('GET_RESULTS_LOADING'),
  getMoreResultsLoading: createAction('GET_MORE_RESULTS_LOADING'),
  getSearchRecipesSuccess: createAction<FoundRecipes>('GET_SEARCH_RECIPES_SUCCESS'),
  getSearchRecipesFailed: createAction<PromiseError>('GET_SEARCH_RECIPES_FAILED'),
  getSearchSuggestions: createAction<string>('GET_SEARCH_SUGGESTIONS'),
  getSearchSuggestionsSuccess: createAction<SearchSuggestion[]>('GET_SEARCH_SUGGESTIONS_SUCCESS'),
  getSearchSuggestionsFailed: createAction<PromiseError>('GET_SEARCH_SUGGESTIONS_FAILED'),
  /** The payload is the number of recipes to load. */
  getPopularRecipes: createAction<number>('GET_SEARCH_POPULAR_RECIPES'),
  getPopularRecipesSuccess: createAction<RecipeHit[]>('GET_SEARCH_POPULAR_RECIPES_SUCCESS'),
  getPopularRecipesFailed: createAction<PromiseError>('GET_SEARCH_POPULAR_RECIPES_FAILED'),
  getSearchMoreLikeThisRecipes: createAction<{ ids: string[] }>('GET_SEARCH_MORE_LIKE_THIS_RECIPES'),
  getSearchMoreLikeThisRecipesSuccess: createAction<RecipeHit[]>('GET_SEARCH_MORE_LIKE_THIS_RECIPES_SUCCESS'),
  getSearchMoreLikeThisRecipesFailed: createAction<PromiseError>('GET_SEARCH_MORE_LIKE_THIS_RECIPES_FAILED'),
  setShowResult: createAction<boolean>('SET_SEARCH_SHOW_RESULT'),
  setSelectedTags: createAction<SearchFilterTag[]>('SET_SEARCH_SELECT_TAG'),
  addSearchHistory: createAction<string | undefined>('ADD_SEARCH_HISTORY'),
  removeSearchHistory: createAction<string | undefined>('REMOVE_SEARCH_HISTORY'),
  clearSearchRecipes: createAction('CLEAR_SEARCH_RECIPES'),
  setSearchText: createAction<string>('SET_SEARCH_TEXT'),
  clearSearchText: createAction('CLEAR_SEARCH_TEXT'),
  setSortBy: createAction<string>('SET_SORT_BY'),
  clearSortBy: createAction('CLEAR_SORT_BY'),
  resetFiltersForCategoryId: createAction<{ categoryId: string }>('SEARCH_RESET_FILTERS_BY_CATEGORY_ID'),
  sanitizeAppliancesForFilters: createAction('SEARCH_SANITIZE_APPLIANCES_FOR_FILTERS'),
  setSearchState: createAction<Partial<SearchSliceState>>('SET_SEARCH_STATE'),
};
