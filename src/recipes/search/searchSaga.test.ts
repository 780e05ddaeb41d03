/*
 * Runs searchSaga in a test store against a cloud simulated in the same process, without any user
 * interface. A test gets its store and cloud from openSearch, dispatches actions, lets fake time
 * pass and then compares the state with the requests that the cloud received. Time only moves
 * through pass, so delays, overlapping responses and cancelled searches happen in a fixed order.
 * Switches added to the cloud delay or fail a limited number of requests to a path, and have to be
 * added before the action that sends them.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { config } from '@/base/config';
import { searchActionCreators as actions } from '@/state/search/actions';
import { filteredFilterDataSelector } from '@/state/search/selectors';
import type { SearchFilterTag, SearchSliceState } from '@/state/search/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { startCloudInProcess } from '../../../simulator/inProcess';
import { categoryIds } from '../../../simulator/services/appliances';
import { searchSaga } from './searchSaga';

const { cooker: COOKER, thermometer: THERMOMETER, oven: OVEN } = categoryIds;
/**
 * Holds just the two fields that the appliance filter reads. The category with the code 'SO' is
 * the one it leaves out.
 */
const categories = {
  [COOKER]: { category_id: COOKER, short_code: 'SC' },
  [THERMOMETER]: { category_id: THERMOMETER, short_code: 'ST' },
  [OVEN]: { category_id: OVEN, short_code: 'SO' },
};

async function openSearch(Search: Partial<SearchSliceState> = {}) {
  // Replaced before the cloud and the store start, so that timers they set wait for pass. Timers
  // not listed, such as setImmediate, stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const { cloud, fetch, waitUntilIdle, close } = await startCloudInProcess({
    database: ':memory:',
    // One step of pass is as long as this latency, so pass(50) leaves ample time for a response.
    latencyMs: () => 10,
  });
  vi.stubGlobal('fetch', fetch);
  const address = config.PRISMA_ENDPOINT;
  // {service} has no dollar sign and isn't filled in here: it stays in the address as a
  // placeholder.
  config.PRISMA_ENDPOINT = `${cloud.url}/{service}`;
  // Also runs after a failed test. The config object and the globals are shared by the tests of
  // this file, so a changed endpoint or a stubbed fetch would leak into the next one.
  onTestFinished(async () => {
    config.PRISMA_ENDPOINT = address;
    await close();
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });
  const { dispatch, getState } = startTestStore<typeof slices>({
    families: [searchSaga],
    state: { Device: { categories }, Search },
  });
  const read = () => getState().Search;
  // Number of searches that takeNewQueries has already returned.
  let known = 0;
  return {
    cloud,
    dispatch,
    getState,
    read,
    names: () => read().results.hits?.map(({ _source }) => _source.name) ?? [],
    /** Returns the given query parameters of all searches since the last call. */
    takeNewQueries(...keys: string[]) {
      // The comparison keeps out longer paths such as /recipes/search-suggest.
      const seen = cloud.getRequests('/recipes/search').filter(({ path }) => path === '/recipes/search');
      const fresh = seen.slice(known).map(({ query }) => new URLSearchParams(query));
      known = seen.length;
      // A parameter that wasn't sent gives null, an empty one gives ''. Without keys, a search
      // still gives an empty array, so [] as the whole result means that no search was sent.
      return fresh.map((query) => keys.map((key) => query.get(key)));
    },
    // Advances in steps of 10 ms and lets the cloud become idle after each, so that work started
    // by one timer can finish before the next is due. Times are rounded up: 25 ms takes three
    // steps.
    async pass(ms: number) {
      for (let passed = 0; passed < ms; passed += 10) {
        await vi.advanceTimersByTimeAsync(10);
        await waitUntilIdle();
      }
    },
  };
}

const tag = (section: string, value: string): SearchFilterTag => ({ section, tag: value });
const easy = tag('difficulty_levels', 'Easy');
const advanced = tag('difficulty_levels', 'Advanced');
const thermometer = tag('device_category_id', THERMOMETER);
const inTheOven = tag('appliances', 'Oven');
/**
 * Serves as query parameters and as the expected order of the groups on screen, so the order
 * matters.
 */
const filterGroups = ['difficulty_levels', 'conveniences', 'diets', 'tags', 'meals', 'cuisines', 'occasions'];

test('only the latest search and its pages count, even if older responses arrive later', async () => {
  const { cloud, dispatch, read, names, takeNewQueries, pass } = await openSearch();
  cloud.recipeCount = 40;
  dispatch(actions.getSearchRecipes({}));
  await pass(50);
  expect(names()).toHaveLength(15);

  // Applies to the next two searches, the page from 15 and 'chi'. 'roast chicken' is the third and
  // is answered at normal speed, long before them.
  cloud.switches.add({ path: '/recipes/search', delayMs: 500, times: 2 });
  dispatch(actions.getSearchRecipes({ from: 15 }));
  await pass(20);
  dispatch(actions.getSearchRecipes({ searchText: 'chi' }));
  // The first page of this search hasn't arrived yet, so a request for the next one is ignored.
  dispatch(actions.getSearchRecipes({ from: 15 }));
  await pass(20);
  dispatch(actions.getSearchRecipes({ searchText: 'roast chicken' }));
  await pass(100);
  const found = names();
  expect(found[0]).toBe('Roast Chicken with Lemon');
  // There is only one request from 15. The second, dispatched while 'chi' was loading, never
  // reached the service.
  expect(takeNewQueries('search_text', 'from')).toEqual([
    ['', '0'],
    ['', '15'],
    ['chi', '0'],
    ['roast chicken', '0'],
  ]);
  // The delayed responses would have been due by now, and they must not replace the newer results.
  await pass(1000);
  expect(names()).toEqual(found);
  expect(read()).toMatchObject({ loadingSearch: false, loadingMoreSearch: false });

  cloud.switches.add({ path: '/recipes/search-suggest', delayMs: 500, times: 1 });
  dispatch(actions.getSearchSuggestions('ch'));
  await pass(20);
  dispatch(actions.getSearchSuggestions('salm'));
  await pass(1000);
  expect(read().suggestionsState?.data?.map(({ text }) => text)).toContain('Salmon with Dill Butter');

  // Clearing the text while a request is under way also drops its suggestions.
  dispatch(actions.getSearchSuggestions('be'));
  dispatch(actions.clearSearchText());
  await pass(100);
  expect(read().suggestionsState?.data).toBeUndefined();
});

test('pages follow each other, and a failed one is requested again', async () => {
  const { cloud, dispatch, read, names, takeNewQueries, pass } = await openSearch();
  cloud.recipeCount = 40;
  // The offset is the number of recipes held, so after a failure the same page is asked for again.
  const next = () => dispatch(actions.getSearchRecipes({ from: names().length }));
  next();
  await pass(50);
  cloud.switches.add({ path: '/recipes/search', status: 400, message: 'Not now', times: 1 });
  next();
  await pass(50);
  expect(read().error?.message).toBe('Not now');
  expect(names()).toHaveLength(15);
  // Both calls ask for offset 15, because nothing has arrived in between. Only one request may
  // result, or recipes would be added twice.
  next();
  next();
  await pass(50);
  next();
  await pass(50);
  // The set ignores repeated names, so 40 means that the three pages didn't overlap.
  expect(new Set(names()).size).toBe(40);
  expect(read()).toMatchObject({ results: { total: { value: 40 } }, error: null });
  expect(takeNewQueries('from')).toEqual([['0'], ['15'], ['15'], ['30']]);
});

test('a failed search doesn’t keep the results of the previous one', async () => {
  const { cloud, dispatch, names, pass } = await openSearch();
  dispatch(actions.getSearchRecipes({ searchText: 'chicken' }));
  await pass(50);
  expect(names()).not.toEqual([]);
  cloud.switches.add({ path: '/recipes/search', status: 400, times: 1 });
  dispatch(actions.getSearchRecipes({ searchText: 'salmon' }));
  await pass(50);
  expect(names()).toEqual([]);
});

test('selecting tags starts a search, and removing all of them cancels it', async () => {
  const { dispatch, read, names, takeNewQueries, pass } = await openSearch({ searchText: 'chicken' });
  // No search is dispatched here: changing the tags starts one, with the text that is already in
  // the state.
  dispatch(actions.setSelectedTags([thermometer, easy, inTheOven]));
  await pass(50);
  expect(names()).toEqual(['Roast Chicken with Lemon']);
  const keys = ['search_text', 'difficulty_levels', 'device_category_id', 'appliances'];
  expect(takeNewQueries(...keys)).toEqual([['chicken', 'Easy', THERMOMETER, 'Oven']]);

  // The oven tag is still selected but isn't sent, because it only applies together with the
  // thermometer.
  dispatch(actions.setSelectedTags([easy, inTheOven, advanced]));
  await pass(50);
  expect(takeNewQueries(...keys)).toEqual([['chicken', 'Easy,Advanced', null, null]]);

  // The three actions follow each other without a pause. searchRecipes waits for a promise before
  // it sends anything, so the search started by the first one can still be cancelled without a
  // request.
  dispatch(actions.setSelectedTags([easy]));
  dispatch(actions.setSelectedTags([]));
  dispatch(actions.clearSearchRecipes());
  expect(read().loadingSearch).toBe(false);
  await pass(50);
  expect([takeNewQueries(), names()]).toEqual([[], []]);
});

test('the service receives each filter under the name of its group', async () => {
  const { dispatch, takeNewQueries, pass } = await openSearch();
  // Each group gets a value of its own. fetchPage passes the filters by position, so two swapped
  // ones would show up here.
  dispatch(actions.setSelectedTags(filterGroups.map((group) => tag(group, `value of ${group}`))));
  await pass(50);
  expect(takeNewQueries(...filterGroups)).toEqual([filterGroups.map((group) => `value of ${group}`)]);
});

test('choosing another appliance on the tab replaces the appliance filter, in one search', async () => {
  const { dispatch, read, takeNewQueries, pass } = await openSearch({
    selectedTags: [easy, thermometer, inTheOven],
  });
  const change = async (categoryId: string) => {
    dispatch(actions.resetFiltersForCategoryId({ categoryId }));
    await pass(50);
    return read().selectedTags;
  };
  // The appliance tag is replaced, and what the food is cooked in goes with the thermometer. The
  // skill level stays.
  expect(await change(COOKER)).toEqual([easy, tag('device_category_id', COOKER)]);
  expect(await change('all-recipes')).toEqual([easy]);
  // The thermometer gets no filter of its own when chosen on the tab, so the tags are the same as
  // for 'all-recipes'.
  expect(await change(THERMOMETER)).toEqual([easy]);
  // One query per change, even though a change can start several searches at once.
  expect(takeNewQueries('device_category_id')).toEqual([[COOKER], [null], [null]]);
});

test('related recipes are only requested if there are few results', async () => {
  const { cloud, dispatch, read, names, pass } = await openSearch();
  const related = () => cloud.getRequests('/recipes/more-like-this').length;
  // The numbers are running totals. 'salmon' finds a few recipes and adds a request, 'unicorn'
  // finds none and the empty text finds too many, so the total stays at 1.
  for (const [searchText, requests] of [
    ['salmon', 1],
    ['unicorn', 1],
    ['', 1],
  ] as const) {
    dispatch(actions.getSearchRecipes({ searchText }));
    await pass(50);
    expect(related()).toBe(requests);
  }
  expect(names().length).toBeGreaterThan(6);
  expect(read().moreLikeThisRecipesState?.data?.length).toBeGreaterThan(0);
});

test('results are shown when they arrive or take long, but not while the user is typing', async () => {
  const { cloud, dispatch, read, pass } = await openSearch();
  // The text has to be in the state as well, because results are only shown if it equals the text
  // that was searched for.
  function submit(searchText: string) {
    dispatch(actions.setShowResult(false));
    dispatch(actions.setSearchText(searchText));
    dispatch(actions.getSearchRecipes({ searchText, showResult: true }));
  }
  submit('chicken');
  expect(read().showResult).toBe(false);
  await pass(50);
  expect(read().showResult).toBe(true);

  // The response takes far longer than SHOW_AFTER_MS (200), so after 300 ms the page is open while
  // the search is still loading.
  cloud.switches.add({ path: '/recipes/search', delayMs: 5000, times: 1 });
  submit('beef');
  await pass(300);
  expect(read()).toMatchObject({ showResult: true, loadingSearch: true });

  submit('sal');
  // The search for 'sal' finishes, but the text is now 'salm', so neither the timer nor the
  // response opens the page.
  dispatch(actions.setSearchText('salm'));
  await pass(500);
  expect(read()).toMatchObject({ showResult: false, loadingSearch: false });

  // A failure opens the page too, because that is where the error is shown.
  cloud.switches.add({ path: '/recipes/search', status: 400, message: 'Not now', times: 1 });
  submit('rice');
  await pass(50);
  expect(read()).toMatchObject({ showResult: true, error: { message: 'Not now' } });
});

test('filters come from the service, and cooking appliances are only offered for thermometers', async () => {
  const { dispatch, getState, read, pass } = await openSearch();
  dispatch(actions.getSearchFilters());
  dispatch(actions.getPopularRecipes(6));
  await pass(50);
  const shown = () => filteredFilterDataSelector(getState()).map(({ key }) => key);
  // The oven is missing, and the others are sorted by the number in their id.
  expect(read().filtersState?.data?.[0]?.tags).toEqual([{ name: COOKER }, { name: THERMOMETER }]);
  expect(shown()).toEqual(['device_category_id', ...filterGroups]);
  dispatch(actions.setSelectedTags([thermometer]));
  // The 'appliances' group is loaded in both cases. Selecting the thermometer only makes the
  // selector let it through.
  expect(shown()).toEqual(['device_category_id', 'appliances', ...filterGroups]);
  expect(read().popularRecipesState?.data).toHaveLength(6);
});
