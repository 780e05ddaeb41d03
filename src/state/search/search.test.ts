/*
 * Checks the search reducer by running lists of actions through it and comparing the resulting
 * state. The lists are reduced from undefined, which makes the reducer begin with its initial
 * state, so the tests share no state and need no store. They cover the action types, the history
 * of terms, failures and paging, the settable fields and the request states.
 */
import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { searchActionCreators as actions } from './actions';
import { searchReducer } from './reducer';

test('the action types don’t change', () => {
  // Builds a map from each creator's name to its type. The comparison is exact, so an added or
  // removed action fails the test as well as a changed type. Names and types needn't match:
  // `setSelectedTags` has the type SET_SEARCH_SELECT_TAG.
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getSearchFilters: 'GET_SEARCH_FILTERS',
    getSearchFiltersSuccess: 'GET_SEARCH_FILTERS_SUCCESS',
    getSearchFiltersFailed: 'GET_SEARCH_FILTERS_FAILED',
    getSearchRecipes: 'GET_SEARCH_RECIPES',
    getResultsLoading: 'GET_RESULTS_LOADING',
    getMoreResultsLoading: 'GET_MORE_RESULTS_LOADING',
    getSearchRecipesSuccess: 'GET_SEARCH_RECIPES_SUCCESS',
    getSearchRecipesFailed: 'GET_SEARCH_RECIPES_FAILED',
    getSearchSuggestions: 'GET_SEARCH_SUGGESTIONS',
    getSearchSuggestionsSuccess: 'GET_SEARCH_SUGGESTIONS_SUCCESS',
    getSearchSuggestionsFailed: 'GET_SEARCH_SUGGESTIONS_FAILED',
    getPopularRecipes: 'GET_SEARCH_POPULAR_RECIPES',
    getPopularRecipesSuccess: 'GET_SEARCH_POPULAR_RECIPES_SUCCESS',
    getPopularRecipesFailed: 'GET_SEARCH_POPULAR_RECIPES_FAILED',
    getSearchMoreLikeThisRecipes: 'GET_SEARCH_MORE_LIKE_THIS_RECIPES',
    getSearchMoreLikeThisRecipesSuccess: 'GET_SEARCH_MORE_LIKE_THIS_RECIPES_SUCCESS',
    getSearchMoreLikeThisRecipesFailed: 'GET_SEARCH_MORE_LIKE_THIS_RECIPES_FAILED',
    setShowResult: 'SET_SEARCH_SHOW_RESULT',
    setSelectedTags: 'SET_SEARCH_SELECT_TAG',
    addSearchHistory: 'ADD_SEARCH_HISTORY',
    removeSearchHistory: 'REMOVE_SEARCH_HISTORY',
    clearSearchRecipes: 'CLEAR_SEARCH_RECIPES',
    setSearchText: 'SET_SEARCH_TEXT',
    clearSearchText: 'CLEAR_SEARCH_TEXT',
    setSortBy: 'SET_SORT_BY',
    clearSortBy: 'CLEAR_SORT_BY',
    resetFiltersForCategoryId: 'SEARCH_RESET_FILTERS_BY_CATEGORY_ID',
    sanitizeAppliancesForFilters: 'SEARCH_SANITIZE_APPLIANCES_FOR_FILTERS',
    setSearchState: 'SET_SEARCH_STATE',
  });
});

test('search terms are stored without surrounding spaces and without repeats, the newest first', () => {
  // The explicit undefined matters: without a start value, `reduce` would take the first action as
  // the state.
  const histories = (...sent: { type: string }[]) => sent.reduce(searchReducer, undefined)?.histories;
  const add = actions.addSearchHistory;
  // After "rice" and "beef" the list is beef, rice. The second "rice" moves to the front instead
  // of appearing twice, and the blank and missing terms change nothing.
  expect(histories(add('rice'), add('  beef '), add('rice'), add('   '), add(undefined))).toEqual([
    'rice',
    'beef',
  ]);
  // Six terms exceed the limit of five, so the oldest, "a", drops out.
  expect(histories(...['a', 'b', 'c', 'd', 'e', 'f'].map((term) => add(term)))).toEqual([
    'f',
    'e',
    'd',
    'c',
    'b',
  ]);
  const remove = actions.removeSearchHistory;
  // Removing "soup", which isn't stored, or undefined leaves both terms in place. Only "beef"
  // goes.
  expect(histories(add('rice'), add('beef'), remove('soup'), remove(undefined), remove('beef'))).toEqual([
    'rice',
  ]);
});

test('a failed page keeps the results, and the next search clears the error when it starts', () => {
  const results = { total: { value: 1 }, hits: [{ _source: { recipe_id: 'r1' } }] };
  const error = Errors.ServerError.promiseError;
  // The first page succeeds before the second one fails, so `loadingSearch` is already false at
  // the failure and the results are kept.
  const failed = [
    actions.getResultsLoading(),
    actions.getSearchRecipesSuccess(results),
    actions.getMoreResultsLoading(),
    actions.getSearchRecipesFailed(error),
  ].reduce(searchReducer, undefined);
  expect(failed).toMatchObject({ results, error, loadingSearch: false, loadingMoreSearch: false });
  // The old results are still there at the start of the next search. Only the error is cleared.
  expect(searchReducer(failed, actions.getResultsLoading())).toMatchObject({ results, error: null });
  // A successful page clears the error, too.
  expect(searchReducer(failed, actions.getSearchRecipesSuccess({}))).toMatchObject({
    results: {},
    error: null,
  });
});

test('text, order and tags can be set one by one or together', () => {
  const selectedTags = [{ section: 'difficulty_levels', tag: 'Easy' }];
  // The combined action in the middle doesn't contain the text, so "rice" from the first action
  // must survive it.
  const set = [
    actions.setSearchText('rice'),
    actions.setSearchState({ selectedTags, sortBy: 'total_likes-desc' }),
    actions.setShowResult(true),
  ].reduce(searchReducer, undefined);
  expect(set).toMatchObject({
    searchText: 'rice',
    selectedTags,
    sortBy: 'total_likes-desc',
    showResult: true,
  });
  // Continues from the filled state, so that each clearing action has something to remove.
  const cleared = [actions.clearSortBy(), actions.clearSearchText(), actions.setSelectedTags([])].reduce(
    searchReducer,
    set,
  );
  expect(cleared).toMatchObject({ searchText: '', selectedTags: [] });
  // `toMatchObject` ignores additional fields, so a leftover order would pass the check above.
  expect(cleared).not.toHaveProperty('sortBy');
});

// Each row holds a field of the state, the action that starts its request and the action that
// completes it. `as const` keeps the field names literal, so that they can index the state.
test.each([
  ['filtersState', actions.getSearchFilters(), actions.getSearchFiltersSuccess([])],
  ['popularRecipesState', actions.getPopularRecipes(6), actions.getPopularRecipesSuccess([])],
  [
    'moreLikeThisRecipesState',
    actions.getSearchMoreLikeThisRecipes({ ids: ['r1'] }),
    actions.getSearchMoreLikeThisRecipesSuccess([]),
  ],
] as const)('%s contains the state of its request', (name, request, success) => {
  // The request action alone puts the field, absent before, into its loading state.
  const loading = searchReducer(undefined, request);
  expect(loading[name]).toEqual({ loading: true, data: null, error: null });
  expect(searchReducer(loading, success)[name]).toEqual({ loading: false, data: [], error: null });
});

test('the last suggestions stay until the next ones arrive', () => {
  const suggestions = [{ _id: 's1', text: 'rice' }];
  const suggested = searchReducer(undefined, actions.getSearchSuggestionsSuccess(suggestions));
  // The reducer has no case for this action, so it returns the very same object. `toBe` checks
  // this identity, which a mere comparison of contents wouldn't.
  expect(searchReducer(suggested, actions.getSearchSuggestions('ri'))).toBe(suggested);
  expect(suggested.suggestionsState?.data).toEqual(suggestions);
});
