import type { ActionCreatorWithPayload } from '@reduxjs/toolkit';
import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { userIdSelector } from '@/state/auth/selectors';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { recipeActionCreators } from '@/state/recipe/actions';
import { recipesHomeActionCreators as actions } from '@/state/recipesHome/actions';
import { getDeviceCategoryIdQueryParam } from '@/state/recipesHome/deviceCategory';
import {
  currentDeviceCategoryIdSelector,
  getHistoryCursorSelector,
  getRecipesHistorySelector,
  queryParamsSelector,
  recipesHomeDataSelector,
} from '@/state/recipesHome/selectors';
import { searchActionCreators } from '@/state/search/actions';

const SECTIONS_PER_PAGE = 4;
const HISTORY_PAGE_SIZE = 20;
const POPULAR_RECIPES = 6;

function* getCategoryFilter() {
  return getDeviceCategoryIdQueryParam(yield* select(currentDeviceCategoryIdSelector));
}

function* fetchScreenData({ payload }: ReturnType<typeof actions.fetchScreenData>): SagaGenerator<void> {
  yield* put(favoriteActionCreators.getLikedRecipesMap());
  yield* put(recipeActionCreators.getRecipeLikes());
  if (!payload?.hasSections) yield* put(actions.getData(false));
  yield* put(searchActionCreators.getSearchFilters());
  yield* put(searchActionCreators.getPopularRecipes(POPULAR_RECIPES));
}

function* getData(isNextPage: boolean): SagaGenerator<void> {
  const categoryId = yield* getCategoryFilter();
  const last = yield* select(queryParamsSelector);
  const all = yield* select(recipesHomeDataSelector);
  // Keep the current sections only if they are for the chosen appliance.
  const shown = last.categoryId === categoryId ? all : [];
  // Without sections, load the first page even if the next one was requested.
  const isNext = isNextPage && shown.length > 0;
  const { offset = 0, limit = SECTIONS_PER_PAGE, timestamp } = last;
  try {
    const userId = yield* select(userIdSelector);
    const { data = [], ...queryParams } = yield* fetchApi({
      ...RECIPES_SERVICE,
      functionName: 'getDynamicRecipesScreen',
      functionParams: [
        // When reloading, request as many sections as are shown, so that the scroll position stays valid.
        isNext ? SECTIONS_PER_PAGE : Math.max(SECTIONS_PER_PAGE, shown.length),
        isNext ? offset + limit : 0,
        (isNext && timestamp) || new Date().toISOString(),
        categoryId,
      ],
    });
    if ((yield* select(userIdSelector)) !== userId) return;
    yield* put(actions.setQueryParams({ ...queryParams, categoryId }));
    yield* put(actions.getDataSuccess(isNext ? [...shown, ...data] : data));
  } catch (error) {
    workerLog.error('getData:', error);
    yield* put(actions.getDataFailed(getPromiseError(error)));
    // `getDataFailed` has removed the sections. Restore them, so that a weak connection doesn't empty the tab.
    if (shown.length > 0) yield* put(actions.getDataSuccess(shown));
  }
}

function* getRecipesHistory(isNext: boolean): SagaGenerator<void> {
  try {
    yield* put(isNext ? actions.getRecipesHistoryLoadingMore() : actions.getRecipesHistoryLoading());
    const userId = yield* select(userIdSelector);
    const cursor = yield* select(getHistoryCursorSelector);
    const { data = [], paging } = yield* fetchApi({
      ...USERS_SERVICE,
      functionName: 'getRecentlyMade',
      functionParams: [HISTORY_PAGE_SIZE, isNext ? (cursor ?? '') : undefined, yield* getCategoryFilter()],
    });
    if ((yield* select(userIdSelector)) !== userId) return;
    const shown = isNext ? yield* select(getRecipesHistorySelector) : [];
    yield* put(
      actions.getRecipesHistorySuccess({
        histories: [...shown, ...data],
        nextCursor: paging?.cursors?.after,
      }),
    );
  } catch (error) {
    const { message } = getPromiseError(error);
    workerLog.error('errorMsg:', message);
    yield* put(actions.getRecipesHistoryFailed(message || null));
  }
}

/**
 * Loads one page at a time. A request for the first page cancels the current one. A request for the next page is
 * ignored while another one is running.
 */
function* watchPageRequests(
  request: ActionCreatorWithPayload<boolean>,
  loadPage: (isNext: boolean) => SagaGenerator<void>,
  nextPage: boolean,
): SagaGenerator<void> {
  let running: Task | undefined;
  while (true) {
    const { payload } = yield* take(request);
    const isNext = payload === nextPage;
    if (isNext && running?.isRunning()) continue;
    if (running) yield* cancel(running);
    running = yield* fork(loadPage, isNext);
  }
}

/** Loads the Recipes tab and the list of recently made recipes. */
export function* recipesHomeSaga() {
  yield* takeEvery(actions.fetchScreenData, fetchScreenData);
  yield* fork(watchPageRequests, actions.getData, getData, true);
  yield* fork(watchPageRequests, actions.getRecipesHistory, getRecipesHistory, false);
}
