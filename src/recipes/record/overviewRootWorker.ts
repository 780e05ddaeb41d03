import type { ActionCreatorWithPayload } from '@reduxjs/toolkit';
import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, take, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { overviewActionCreators as actions } from '@/state/overview/actions';
import type { RecipeSummary } from '@/state/recipe/types';
import { processRecipeData } from './addAlertSteps';
import { extractRecipeFromSearchResponse } from './convertRecipe';

function* fetchRecipe(recipeId: string) {
  // Don't send a request without an id, because the service would return any recipe.
  if (!recipeId) throw new Error('No recipe was asked for');
  const response = yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: 'searchRecipes',
    functionParams: [recipeId],
  });
  workerLog.info('getOverviewRecipe searchResponse', response);
  const recipe = extractRecipeFromSearchResponse(response);
  if (!recipe) throw new Error('Recipe not found');
  const data = processRecipeData(recipe, Date.now());
  workerLog.info('getOverviewRecipe resultPayload', { data, recipeId });
  return data;
}

function* fetchSimilar(recipeId: string) {
  const functionName = 'getMoreLikeThisRecipes';
  const response = yield* fetchApi({ ...RECIPES_SERVICE, functionName, functionParams: [recipeId] });
  return response.hits?.hits ?? [];
}

function* fetchParents(recipeId: string) {
  const functionName = 'getRecipesSourceRecipes';
  const links = yield* fetchApi({ ...RECIPES_SERVICE, functionName, functionParams: [recipeId] });
  return links.map(({ source_recipe }) => source_recipe ?? ({} as RecipeSummary));
}

function* fetchChildren(recipeId: string) {
  const functionName = 'getRecipesLinkedRecipes';
  const links = yield* fetchApi({ ...RECIPES_SERVICE, functionName, functionParams: [recipeId] });
  return links.map(({ linked_recipe }) => linked_recipe ?? ({} as RecipeSummary));
}

/**
 * Returns a saga that loads data for a recipe and stores it under the recipe's id. If loading fails, the saga reports
 * the failure.
 */
const createLoader = <Data>(
  load: (recipeId: string) => SagaGenerator<Data>,
  success: ActionCreatorWithPayload<{ recipeId: string; data: Data }>,
  failed: ActionCreatorWithPayload<string | null>,
) =>
  function* ({ payload: recipeId }: { payload: string }) {
    try {
      yield* put(success({ recipeId, data: yield* load(recipeId) }));
    } catch (error) {
      workerLog.error(`${failed.type}:`, error);
      yield* put(failed(getPromiseError(error).message || null));
    }
  };

const loadAndStoreRecipe = createLoader(
  fetchRecipe,
  actions.getOverviewRecipeSuccess,
  actions.getOverviewRecipeFailed,
);

/**
 * Loads only the recipe that was requested last. Ignores a second request for the same recipe, because both a pressed
 * card and the page that it opens send one.
 */
function* watchRecipeRequests(): SagaGenerator<void> {
  let requestedId: string | undefined;
  let running: Task | undefined;
  while (true) {
    const request = yield* take(actions.getOverviewRecipe);
    if (running?.isRunning()) {
      if (request.payload === requestedId) continue;
      yield* cancel(running);
    }
    requestedId = request.payload;
    running = yield* fork(loadAndStoreRecipe, request);
  }
}

/** Loads a recipe and the recipes that are related to it. */
export function* overviewRootWorker() {
  yield* fork(watchRecipeRequests);
  yield* takeEvery(
    actions.getMoreLikeThisRecipes,
    createLoader(fetchSimilar, actions.getMoreLikeThisRecipesSuccess, actions.getMoreLikeThisRecipesFailed),
  );
  yield* takeEvery(
    actions.getParentRecipes,
    createLoader(fetchParents, actions.getParentRecipesSuccess, actions.getParentRecipesFailed),
  );
  yield* takeEvery(
    actions.getChildRecipes,
    createLoader(fetchChildren, actions.getChildRecipesSuccess, actions.getChildRecipesFailed),
  );
}
