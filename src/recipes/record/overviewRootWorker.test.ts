/*
 * Runs the overview worker in a test store against a simulated cloud, and compares the search
 * requests with the recipes that end up in the state. Holding the responses keeps the first load
 * running while the next action arrives, which is when the worker has to ignore or cancel
 * something.
 */
import { expect, test, vi } from 'vitest';
import { overviewActionCreators as actions } from '@/state/overview/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { recipes } from '../../../simulator/content/recipes';
import { overviewRootWorker } from './overviewRootWorker';

/**
 * Two recipes are needed: an empty id would fail without a request.
 */
const [first = '', second = ''] = recipes.map(({ recipe_id }) => recipe_id);

test.each([
  [
    'a recipe is loaded once, although both the pressed card and its page request it',
    [first, first],
    1,
    first,
  ],
  ['of several requested recipes, only the last one is kept', [first, second], 2, second],
])('%s', async (_name, requestedIds, requests, expectedId) => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [overviewRootWorker],
    state: { Auth: { user: createSession() } },
  });
  const releaseResponses = cloud.switches.hold({ path: '/recipes/search' });
  for (const id of requestedIds) {
    dispatch(actions.getOverviewRecipe(id));
    // Ensures that the next action meets a load whose request has already arrived.
    await vi.waitFor(() => expect(cloud.getRequests('/recipes/search').length).toBeGreaterThan(0));
  }
  await vi.waitFor(() => expect(cloud.getRequests('/recipes/search')).toHaveLength(requests));
  releaseResponses();
  await vi.waitFor(() => expect(getState().Overview.loadingRecipes).toBe(false));
  expect(Object.keys(getState().Overview.recipesById)).toEqual([expectedId]);
  // Counted again after loading has ended, to notice a request that was sent late.
  expect(cloud.getRequests('/recipes/search')).toHaveLength(requests);
});

test('without an id no request is sent, because the service would return any recipe', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [overviewRootWorker],
    state: { Auth: { user: createSession() } },
  });
  dispatch(actions.getOverviewRecipe(''));
  // The error shows that the action has been handled. Before that, an empty list of requests would
  // prove nothing.
  await vi.waitFor(() => expect(getState().Overview.error).toBeTruthy());
  expect(getState().Overview.recipesById).toEqual({});
  expect(cloud.getRequests('/recipes/search')).toEqual([]);
});
