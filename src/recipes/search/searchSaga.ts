/*
 * Listens for search actions, sends the matching requests through sagas and dispatches a success
 * or failure action with the outcome. `searchSaga` connects the actions to their workers and
 * creates one `running` record, which `getSearchRecipes` and `setSelectedTags` share so that a
 * change of tags can stop a search. Workers also trigger each other through actions: resetting or
 * sanitizing the filters dispatches `setSelectedTags`, whose worker then starts a search or
 * cancels the current one.
 */
import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { categoriesSelector } from '@/state/device/baseSelectors';
import { searchActionCreators as actions } from '@/state/search/actions';
import {
  filtersResetForCategoryIdSelector,
  filtersSanitizedForAppliancesSelector,
} from '@/state/search/selectors';
import { convertToLegacySearchFilters, getDeviceCategoryFilterGroup } from './filterGroups';
import { fetchPage, POPULAR_FIRST, searchMoreRecipes, searchRecipes } from './runSearch';

function* getSearchFilters() {
  try {
    const appliances = getDeviceCategoryFilterGroup(yield* select(categoriesSelector));
    // The two requests run one after the other. If either fails, the `catch` reports the failure,
    // so the filters arrive complete or not at all.
    const tags = yield* fetchApi({ ...RECIPES_SERVICE, functionName: 'getTags', functionParams: [true] });
    const cookWith = yield* fetchApi({ ...RECIPES_SERVICE, functionName: 'getAppliances' });
    yield* put(
      actions.getSearchFiltersSuccess([appliances, ...convertToLegacySearchFilters(tags, cookWith)]),
    );
  } catch (error) {
    yield* put(actions.getSearchFiltersFailed(getPromiseError(error)));
  }
}

function* getSearchSuggestions(
  action: ReturnType<typeof actions.getSearchSuggestions | typeof actions.clearSearchText>,
) {
  // Stop here if the text was cleared. `takeLatest` has already cancelled the current request for suggestions.
  if (!actions.getSearchSuggestions.match(action)) return;
  try {
    const { suggest } = yield* fetchApi({
      ...RECIPES_SERVICE,
      functionName: 'getSearchSuggest',
      functionParams: [action.payload],
    });
    // Only the first group of suggestions is used. A response without any counts as success with
    // an empty list.
    yield* put(actions.getSearchSuggestionsSuccess(suggest?.['tag-suggestions']?.[0]?.options ?? []));
  } catch (error) {
    yield* put(actions.getSearchSuggestionsFailed(getPromiseError(error)));
  }
}

function* getPopularRecipes({ payload: size }: ReturnType<typeof actions.getPopularRecipes>) {
  try {
    const { hits = [] } = yield* fetchPage({ text: '', sortBy: POPULAR_FIRST, filters: {} }, size);
    yield* put(actions.getPopularRecipesSuccess(hits));
  } catch (error) {
    yield* put(actions.getPopularRecipesFailed(getPromiseError(error)));
  }
}

function* getSearchMoreLikeThisRecipes({
  payload: { ids },
}: ReturnType<typeof actions.getSearchMoreLikeThisRecipes>) {
  try {
    const functionName = 'getMoreLikeThisRecipes';
    // The ids travel as one parameter: `['a', 'b']` becomes `'a,b'`.
    const { hits } = yield* fetchApi({ ...RECIPES_SERVICE, functionName, functionParams: [ids.join(',')] });
    yield* put(actions.getSearchMoreLikeThisRecipesSuccess(hits?.hits ?? []));
  } catch (error) {
    yield* put(actions.getSearchMoreLikeThisRecipesFailed(getPromiseError(error)));
  }
}

/** The current search, for the first page or a further one. */
interface Running {
  /**
   * Stays set after the task has ended, so check `isRunning()` to find out whether a search is in
   * progress.
   */
  search?: Task;
}

function* getSearchRecipes(
  running: Running,
  { payload }: ReturnType<typeof actions.getSearchRecipes>,
): SagaGenerator<void> {
  // `from` is the offset of the page. Without it, or with 0, the request starts a new search.
  if (payload.from) {
    // Ignore requests for a further page during a search, because the results are about to change.
    if (!running.search?.isRunning()) running.search = yield* fork(searchMoreRecipes, payload);
    return;
  }
  // Stop the older search first, or its late results could replace the newer ones. Cancelling a
  // finished task does nothing, so no check is needed.
  if (running.search) yield* cancel(running.search);
  // `fork` returns the task at once, which lets later actions cancel the search while it is still
  // running.
  running.search = yield* fork(searchRecipes, payload);
}

function* setSelectedTags(
  running: Running,
  { payload: tags }: ReturnType<typeof actions.setSelectedTags>,
): SagaGenerator<void> {
  if (tags.length > 0) {
    // The payload has no `from`, so this starts at the first page and replaces a running search.
    yield* put(actions.getSearchRecipes({}));
  } else if (running.search?.isRunning()) {
    // Cancel the current search: it used the removed tags, so its results aren't needed.
    yield* cancel(running.search);
    // Cancelling skips the remaining steps of the search, so the loading flags are cleared here.
    yield* put(actions.setSearchState({ loadingSearch: false, loadingMoreSearch: false }));
  }
}

function* resetFiltersForCategoryId({
  payload: { categoryId: deviceCategoryId },
}: ReturnType<typeof actions.resetFiltersForCategoryId>) {
  const tags = yield* select(filtersResetForCategoryIdSelector, { deviceCategoryId });
  // Store the reset tags before sanitizing, because the sanitizing worker selects its tags from
  // the state.
  yield* put(actions.setSelectedTags(tags));
  yield* put(actions.sanitizeAppliancesForFilters());
  // Needed for an empty list of tags, for which `setSelectedTags` starts no search. If tags are
  // left, this request replaces the search that they started.
  yield* put(actions.getSearchRecipes({}));
}

function* sanitizeAppliancesForFilters() {
  yield* put(actions.setSelectedTags(yield* select(filtersSanitizedForAppliancesSelector)));
}

/**
 * Searches for recipes. Also loads filters, suggestions, popular and related recipes. Of each kind, only the latest
 * request counts.
 */
export function* searchSaga() {
  const running: Running = {};
  yield* takeLatest(actions.getSearchFilters, getSearchFilters);
  // `takeLatest` would be wrong here: it would cancel the previous worker together with its forked
  // search, even when the new action only asks for a further page that is then ignored.
  yield* takeEvery(actions.getSearchRecipes, getSearchRecipes, running);
  yield* takeLatest([actions.getSearchSuggestions, actions.clearSearchText], getSearchSuggestions);
  yield* takeLatest(actions.getPopularRecipes, getPopularRecipes);
  yield* takeLatest(actions.getSearchMoreLikeThisRecipes, getSearchMoreLikeThisRecipes);
  yield* takeEvery(actions.setSelectedTags, setSelectedTags, running);
  yield* takeLatest(actions.resetFiltersForCategoryId, resetFiltersForCategoryId);
  yield* takeLatest(actions.sanitizeAppliancesForFilters, sanitizeAppliancesForFilters);
}
