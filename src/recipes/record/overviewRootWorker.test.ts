import { expect, test, vi } from 'vitest';
import { overviewActionCreators as actions } from '@/state/overview/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { recipes } from '../../../simulator/content/recipes';
import { overviewRootWorker } from './overviewRootWorker';

const [first = '', second = ''] = recipes.map(({ recipe_id }) => recipe_id);

test.each([
  [
    'a recipe is fetched once, though the pressed card and the page both ask for it',
    [first, first],
    1,
    first,
  ],
  ['of several recipes only the last one is kept', [first, second], 2, second],
])('%s', async (_name, asked, requests, kept) => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [overviewRootWorker],
    state: { Auth: { user: createSession() } },
  });
  const letGo = cloud.switches.hold({ path: '/recipes/search' });
  for (const id of asked) {
    dispatch(actions.getOverviewRecipe(id));
    await vi.waitFor(() => expect(cloud.seen('/recipes/search').length).toBeGreaterThan(0));
  }
  await vi.waitFor(() => expect(cloud.seen('/recipes/search')).toHaveLength(requests));
  letGo();
  await vi.waitFor(() => expect(getState().Overview.loadingRecipes).toBe(false));
  expect(Object.keys(getState().Overview.recipesById)).toEqual([kept]);
  expect(cloud.seen('/recipes/search')).toHaveLength(requests);
});

test('without an id no recipe is opened, as the service would choose one', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [overviewRootWorker],
    state: { Auth: { user: createSession() } },
  });
  dispatch(actions.getOverviewRecipe(''));
  await vi.waitFor(() => expect(getState().Overview.error).toBeTruthy());
  expect(getState().Overview.recipesById).toEqual({});
  expect(cloud.seen('/recipes/search')).toEqual([]);
});
