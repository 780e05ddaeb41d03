/*
 * Tests the loading of the Recipes tab against a simulated cloud, without any user interface.
 * `open` connects a signed-in user, a store and the tab's saga. The tests then dispatch actions,
 * wait for the store to change, and compare both the state and the queries that reached the cloud.
 * Switches in the cloud make requests fail or hold their answers back, which fixes the order of
 * events. The last tests call the functions for filter tags and appliance categories directly.
 */
import { expect, test, vi } from 'vitest';
import { authActionCreators } from '@/state/auth/actions';
import { recipesHomeActionCreators as actions } from '@/state/recipesHome/actions';
import type { RecipesHomeSliceState } from '@/state/recipesHome/types';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { historyOf } from '../../../simulator/services/userActivity';
import { joinFilterTags } from '../search/filterTags';
import { listToggleCategories } from './deviceCategories';
import { recipesHomeSaga } from './recipesHomeSaga';

const SCREEN = '/recipes/dynamic-recipes-screen';
const RECENTLY_MADE = '/users/recently-made';

/**
 * Gives each test its own cloud and store. The appliance is already chosen, so that sections can
 * be requested at once.
 */
async function open(categoryId = '3') {
  const { cloud, user, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [recipesHomeSaga],
    state: {
      Auth: { user: createSession() },
      RecipesHome: { currentDeviceCategoryId: categoryId },
    },
  });
  const home = (): RecipesHomeSliceState => getState().RecipesHome;
  // Turns each query into a plain object, so that a parameter that wasn't sent is missing from it.
  const listQueries = (path: string) =>
    cloud.getRequests(path).map(({ query }) => Object.fromEntries(new URLSearchParams(query)));
  return {
    cloud,
    user,
    dispatch,
    home,
    listQueries,
    /** Requests a page and waits for the outcome. Returns the titles of all sections. */
    async load(isNext: boolean) {
      dispatch(actions.getData(isNext));
      // Relies on `loading` being set by the time `dispatch` returns. Otherwise, this would pass
      // before the request has even begun.
      await vi.waitFor(() => expect(home().loading).toBe(false));
      return home().data.map(({ title }) => title);
    },
  };
}

test('all pages belong to the same listing, for the chosen appliance', async () => {
  const { load, listQueries } = await open();
  const first = await load(false);
  await load(true);
  const all = await load(true);
  // New pages are appended: the first four titles stay in place, and no title occurs twice.
  expect(all.slice(0, 4)).toEqual(first);
  expect(new Set(all).size).toBe(all.length);

  const requests = listQueries(SCREEN);
  expect(requests.map(({ offset }) => offset)).toEqual(['0', '4', '8']);
  // All three requests carry one timestamp, which ties the pages to the same listing.
  expect(new Set(requests.map(({ timestamp }) => timestamp)).size).toBe(1);
  expect(requests[2]).toMatchObject({ limit: '4', device_category_id: '3' });
});

test('recipes for all appliances are requested without a filter', async () => {
  const { load, listQueries, dispatch, home } = await open('all-recipes');
  await load(false);
  dispatch(actions.getRecipesHistory(true));
  await vi.waitFor(() => expect(home().recentlyMade.loadingHistory).toBe(false));
  // Checks for the key itself, because the parameter must be left out, not sent with an empty
  // value.
  expect(
    [...listQueries(SCREEN), ...listQueries(RECENTLY_MADE)].map((query) => 'device_category_id' in query),
  ).toEqual([false, false]);
});

test('a failed page removes no sections, except those for another appliance', async () => {
  const { cloud, load, listQueries, home, dispatch } = await open('all-recipes');
  const failNextRequest = () => cloud.switches.add({ path: SCREEN, status: 400, times: 1 });
  const first = await load(false);
  failNextRequest();
  expect(await load(true)).toEqual(first);
  expect(home().error).toBeTruthy();
  const both = await load(true);
  expect(both.length).toBeGreaterThan(first.length);

  // Eight sections are loaded by now, so starting over requests all eight at once (`0,8`). A
  // failure keeps the old ones, and the next page then starts at 8.
  failNextRequest();
  expect(await load(false)).toEqual(both);
  expect(await load(false)).toEqual(both);
  expect((await load(true)).length).toBeGreaterThan(both.length);
  expect(listQueries(SCREEN).map(({ offset, limit }) => [offset, limit].join())).toEqual([
    '0,4',
    '4,4',
    '4,4',
    '0,8',
    '0,8',
    '8,4',
  ]);

  // The sections in the store belong to the previous appliance, so they mustn't remain even though
  // their replacement fails to load.
  dispatch(actions.setCurrentDeviceCategoryId('3'));
  failNextRequest();
  expect(await load(false)).toEqual([]);
});

test('requesting the first page cancels the current request and ignores one for the next page', async () => {
  const { cloud, load, listQueries, dispatch, home } = await open();
  const first = await load(false);
  // Holds the answers for the next page and for the new first page, so that both requests are
  // still open when the later actions arrive.
  const answer = cloud.switches.hold({ path: SCREEN, times: 2 });
  dispatch(actions.getData(true));
  // Requests sent at the same time can arrive in any order.
  await vi.waitFor(() => expect(listQueries(SCREEN)).toHaveLength(2));
  dispatch(actions.setCurrentDeviceCategoryId('2'));
  dispatch(actions.getData(false));
  dispatch(actions.getData(true));
  await vi.waitFor(() => expect(listQueries(SCREEN)).toHaveLength(3));
  // Only three requests were sent: the second `getData(true)` added none. The held next page
  // mustn't add its sections either, so one page remains.
  answer();
  await vi.waitFor(() => expect(home().loading).toBe(false));
  expect(home().data).toHaveLength(first.length);
  expect(listQueries(SCREEN).at(-1)).toMatchObject({ offset: '0', device_category_id: '2' });
});

test('recently made recipes load in pages of 20, newest first, and stay if a page fails', async () => {
  const { cloud, user, dispatch, home, listQueries } = await open();
  // The recipes are stored in ascending order, so `recipe-25` is the newest and must come first.
  for (let cook = 1; cook <= 25; cook++) {
    historyOf(cloud).put(`cook-${cook}`, {
      cooking_history_id: `cook-${cook}`,
      user_id: user.user_id,
      type: 3,
      model_number: 'TV12-4D-HUB',
      created_at: '',
      updated_at: '',
      cooking_key: undefined,
      data: { recipe_id: `recipe-${cook}`, devices: [{ category_id: '3' }] },
    });
  }
  const ids = () => home().recentlyMade.histories.map(({ data }) => data.recipe_id);
  dispatch(actions.getRecipesHistory(true));
  await vi.waitFor(() => expect(ids()).toHaveLength(20));

  cloud.switches.add({ path: RECENTLY_MADE, status: 400, times: 1 });
  dispatch(actions.getRecipesHistory(false));
  await vi.waitFor(() => expect(home().recentlyMade.error).toBeTruthy());
  expect(ids()).toHaveLength(20);

  // Dispatched twice to show that a page that is already loading isn't requested again.
  dispatch(actions.getRecipesHistory(false));
  dispatch(actions.getRecipesHistory(false));
  await vi.waitFor(() => expect(ids()).toHaveLength(25));
  expect([ids()[0], ids()[24]]).toEqual(['recipe-25', 'recipe-1']);
  expect(home().recentlyMade.historyCursor).toBeUndefined();
  // The failed page leaves the cursor where it was, so the retry asks for the entries after 20
  // once more.
  expect(listQueries(RECENTLY_MADE).map(({ limit, after }) => [limit, after])).toEqual([
    ['20', undefined],
    ['20', '20'],
    ['20', '20'],
  ]);
});

test('a page that arrives after the user has signed out is ignored', async () => {
  const { cloud, dispatch, home, listQueries } = await open();
  const answer = cloud.switches.hold({ path: SCREEN });
  dispatch(actions.getData(false));
  await vi.waitFor(() => expect(listQueries(SCREEN)).toHaveLength(1));
  dispatch(authActionCreators.signOutUserSuccess());
  answer();
  // There is no change in the store to wait for. A further round trip to the cloud gives the
  // released answer time to arrive before the check.
  await fetch(`${cloud.url}/help`);
  expect(home().data).toEqual([]);
});

const cooker = { section: 'device_category_id', tag: '2' };
const easy = { section: 'difficulty_levels', tag: 'Easy' };

// Each row holds the test's name, the choice passed to `joinFilterTags`, and the expected tags in
// their order.
test.each([
  [
    'each value of a filter becomes a tag',
    { customFilters: { diets: ['Vegan', 'Keto'], meals: undefined } },
    [
      { section: 'diets', tag: 'Vegan' },
      { section: 'diets', tag: 'Keto' },
    ],
  ],
  [
    'the tab’s appliance comes before the selected tags',
    { appliance: '2', selectedSearchTags: [easy] },
    [cooker, easy],
  ],
  ['no tag is added twice', { appliance: '2', selectedSearchTags: [cooker, easy] }, [cooker, easy]],
  [
    'an appliance that is selected in the search replaces the tab’s appliance',
    { appliance: '3', selectedSearchTags: [easy, cooker], searchTagsOverrideAppliance: true },
    [easy, cooker],
  ],
])('%s', (_name, choice, tags) => {
  expect(joinFilterTags(choice)).toEqual(tags);
});

test('appliances are listed in a fixed order, followed by all recipes', () => {
  // The oven is put first on purpose, to show that the result doesn't follow the order of the
  // input.
  const categories = Object.fromEntries(
    ['SO', 'SC', 'ST'].map((short_code) => [`id-${short_code}`, { category_id: short_code, short_code }]),
  );
  const ids = (hasOven: boolean) =>
    listToggleCategories(categories, hasOven).map(({ category_id }) => category_id);
  expect(ids(true)).toEqual(['SC', 'ST', 'SO', 'all-recipes']);
  expect(ids(false)).toEqual(['SC', 'ST', 'all-recipes']);
  // Without any categories, "All Recipes" still remains.
  expect(listToggleCategories({}, true)).toHaveLength(1);
});
