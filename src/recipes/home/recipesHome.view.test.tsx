/*
 * Tests the Recipes tab and the pages it opens by rendering the app in a browser. Most tests start
 * with `openTab`, which fills the store, waits for the tab's own request and then supplies the
 * sections by hand. Tests click, type or navigate like a user, or dispatch the outcome of a
 * request themselves. They check what is visible, the state of the store and the list of recorded
 * actions. The gallery at the end reuses the same helpers to open its views.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { createRecipe } from '@/cooking/guided/testing';
import { goBack, navigate, resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { recipesHomeActionCreators as home } from '@/state/recipesHome/actions';
import type { RecipesHomeSection } from '@/state/recipesHome/types';
import { searchActionCreators as search } from '@/state/search/actions';
import { preloadDialogs } from '@/testing/DialogStage';
import { showFrenchOnAllScreens, testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { nextFrame } from '@/testing/waitUntil';
import { createFullRecipe } from '../testing';

// Loads the code of the pages and the dialog in advance, so that no test has to wait for it.
await Promise.all([
  import('./RecipesHome'),
  import('./SeeAllRecipesHome'),
  import('./SeeAllRecentlyMade'),
  preloadDialogs('DeviceToggleModal'),
]);

showFrenchOnAllScreens();

// Sets the same window size for each test, because it decides how many rows fit and how far a list
// can scroll.
beforeEach(() => page.viewport(390, 900));

/**
 * Takes only the photo from the full recipe and leaves the rest as `createRecipe` makes it.
 */
const recipes = ['beef-stew', 'ribeye-steak', 'dill-salmon'].map((id) => ({
  ...createRecipe(id),
  cover_photo: createFullRecipe(id).cover_photo,
  total_time: 5400,
}));
const icon = recipes[0]?.cover_photo;
/** Returns the sections of the tab: one for each way to show recipes, all with the same recipes. */
const writeSections = (data = recipes) =>
  [
    {
      title: 'New Recipes',
      component: 'carousel',
      filters: { sort_by: 'updated_at-desc', meals: ['Dinner'] },
      options: { show_see_all: true },
      data,
    },
    {
      title: 'Recently Made',
      component: 'scrolling',
      options: { show_see_all: true, is_history: true },
      data,
    },
    { title: 'Nothing for You', component: 'scrolling', options: { show_see_all: true }, data: [] },
    { title: 'From a Later Service', component: 'puzzle', data },
    {
      title: 'Cravings',
      component: 'icon_list',
      filters: { meals: 'Dinner' },
      data: [
        {
          filter_preset_id: 'fish',
          title: 'Fish',
          asset: icon,
          filters: { meals: 'Lunch', tags: 'Seafood' },
        },
        { filter_preset_id: 'bare', title: 'Bare', filters: {} },
      ],
    },
    {
      title: 'Found',
      component: 'scrolling',
      options: { from_search: true },
      data: data.map((_source) => ({ _source })),
    },
  ] as unknown as RecipesHomeSection[];

/**
 * The category ID equals the short code here, so `ST` works as either one.
 */
const categories = Object.fromEntries(
  [
    ['SC', 'Torvel Cooker'],
    ['ST', 'Torvel Quill'],
    ['SO', 'Torvel MiniOven'],
  ].map(([short_code = '', name]) => [short_code, { category_id: short_code, short_code, name, icon }]),
);

/** Opens the tab and loads its sections. With an empty `currentDeviceCategoryId`, no appliance has been chosen yet. */
async function openTab(currentDeviceCategoryId = 'ST', sections = writeSections(), uniqueDevices = {}) {
  // The user is signed in and online from the start, so the tab can request its sections as soon
  // as it opens.
  const app = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'Recipes' } }],
    state: {
      Auth: { user: { user_id: 'ann' } },
      Network: { netInfo: { isInternetReachable: true } },
      Device: { categories, uniqueDevices },
      RecipesHome: { currentDeviceCategoryId },
    },
  });
  const count = (type: string) => app.actions.filter((action) => action.type === type).length;
  // Opening the tab must request the sections exactly once. Tests that expect a count of 2 build
  // on this first request.
  await vi.waitFor(() => expect(count(home.fetchScreenData.type)).toBe(1));
  app.dispatch(home.getData(false));
  await expect.element(page.getByRole('heading', { name: 'Recipes' })).toBeVisible();
  // Puts the sections into the store directly, so the tests don't depend on an answer from a
  // service.
  app.dispatch(home.getDataSuccess(sections));
  await expect.element(page.getByText('RECENTLY MADE')).toBeVisible();
  return {
    ...app,
    count,
    // Returns the latest action of a type, because an earlier step may have dispatched the same
    // type.
    last: (type: string) => app.actions.findLast((action) => action.type === type),
  };
}

const button = (name: string | RegExp) => page.getByRole('button', { name });
/** The Back button, in French because the gallery sets the language for the whole file. */
const back = button('Retour');

// The first two users own nothing or only an oven, which can't be chosen. The third one also owns
// an appliance of category 3, whose short code is `ST`.
test.each([
  ['all recipes if they have no appliance', {}, 'all-recipes'],
  ['all recipes if their appliance can’t be chosen', { oven: { category_id: '4' } }, 'all-recipes'],
  ['recipes for one of their appliances', { oven: { category_id: '4' }, hub: { category_id: '3' } }, 'ST'],
])('a new user sees %s', async (_, devices, categoryId) => {
  // The empty string stays as it is, since a default value only replaces `undefined`. That is why
  // `undefined` selects the usual sections here.
  const { getState } = await openTab('', undefined, devices);
  expect(getState().RecipesHome.currentDeviceCategoryId).toBe(categoryId);
});

test('a new user is asked for an appliance', async () => {
  const { getState, count } = await openTab('');
  const chosen = () => getState().RecipesHome.currentDeviceCategoryId;
  await expect.element(page.getByRole('heading', { name: 'Recipes for your appliance' })).toBeVisible();
  const options = page.getByRole('radio');
  // The oven is among the categories in the store but mustn't be offered.
  await expect
    .poll(() => options.elements().map(({ textContent }) => textContent))
    .toEqual(['Torvel Cooker', 'Torvel Quill', 'All Recipes']);
  await options.nth(1).click();
  // The first request came from opening the tab, and the second one follows from the choice.
  await vi.waitFor(() => expect(count(home.fetchScreenData.type)).toBe(2));
  expect(chosen()).toBe('ST');
  await expect.poll(() => options.elements()).toHaveLength(0);
  await expect.element(button('Appliance: Torvel Quill')).toBeVisible();
});

test('preloaded sections are shown at once and aren’t requested again', async () => {
  // Doesn't use `openTab`, which dispatches `getData` itself and would spoil the last check.
  const { actions } = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'Recipes' } }],
    state: {
      Auth: { user: { user_id: 'ann' } },
      Network: { netInfo: { isInternetReachable: true } },
      Device: { categories },
      RecipesHome: { currentDeviceCategoryId: 'ST', data: writeSections() },
    },
  });
  await expect.element(page.getByText('RECENTLY MADE')).toBeVisible();
  // Wait until the tab has handled its opening. Before that, the check for a missing action would
  // pass without proving anything.
  await vi.waitFor(() =>
    expect(actions).toContainEqual(expect.objectContaining({ type: home.fetchScreenData.type })),
  );
  expect(actions).not.toContainEqual(home.getData(false));
});

test('the dialog for choosing an appliance closes when the user leaves the tab', async () => {
  await openTab('');
  const choice = page.getByRole('radio', { name: 'Torvel Quill' });
  await expect.element(choice).toBeVisible();
  // Moves to another tab without a choice, so the dialog can't have closed because of an answer.
  navigate('Main', { screen: 'More' });
  await expect.element(choice).not.toBeInTheDocument();
});

test('after a failure, the sections are requested again when the user returns to the tab', async () => {
  const { dispatch, count } = await openTab();
  navigate('Main', { screen: 'More' });
  navigate('Main', { screen: 'Recipes' });
  await nextFrame();
  // The sections are loaded and recent, so returning to the tab requests nothing.
  expect(count(home.fetchScreenData.type)).toBe(1);

  dispatch(home.getDataFailed({ code: 'ServerError', message: 'No' }));
  await expect.element(page.getByTestId('PageError')).toBeVisible();
  navigate('Main', { screen: 'More' });
  // Wait until the tab is really hidden. Otherwise, both navigations could merge into one and the
  // tab wouldn't notice a return.
  await expect.element(page.getByTestId('PageError')).not.toBeVisible();
  navigate('Main', { screen: 'Recipes' });
  await vi.waitFor(() => expect(count(home.fetchScreenData.type)).toBe(2));
});

test('after a failed update, the sections are requested again on the next return', async () => {
  const { dispatch, count } = await openTab();
  // Only `Date` is replaced. Timers and frames keep running, which rendering and `nextFrame` need.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Waits a frame after each step, so that the app renders both the departure and the return.
  const leaveAndReturn = async () => {
    navigate('Main', { screen: 'More' });
    await nextFrame();
    navigate('Main', { screen: 'Recipes' });
    await nextFrame();
  };
  // Moves the clock on by an hour, after which a return requests the sections again. The replaced
  // clock then stands still, so no more time passes before the third request.
  vi.setSystemTime(Date.now() + 3600_000);
  dispatch(home.getData(false));
  await leaveAndReturn();
  expect(count(home.fetchScreenData.type)).toBe(2);
  dispatch(home.getDataFailed({ code: 'ServerError', message: 'No' }));
  dispatch(home.getDataSuccess(writeSections()));
  await leaveAndReturn();
  expect(count(home.fetchScreenData.type)).toBe(3);
});

test('a new user who starts with a search is asked for an appliance after it', async () => {
  const { dispatch, getState } = await openTab();
  const heading = (name: string) => page.getByRole('heading', { name, exact: true });
  await page.getByRole('textbox').click();
  await expect.element(heading('Recipes Search')).toBeVisible();
  // Set while the search is open, so that the question is due when the user comes back to the tab.
  dispatch(home.setMustAskForCategory(true));
  // Leaves an error in the store, so that the last check can show that closing the search removes
  // it.
  dispatch(search.getSearchRecipesFailed({ code: 'ServerError', message: 'No' }));

  // Record all focus changes, because the dialog takes the focus soon afterwards.
  const focused: unknown[] = [];
  const note = ({ target }: FocusEvent) => focused.push((target as Element).textContent);
  document.addEventListener('focusin', note);
  onTestFinished(() => document.removeEventListener('focusin', note));
  await userEvent.keyboard('{Escape}');
  // The heading of the tab must receive the focus before the dialog takes it. The record proves
  // this even if the moment has already passed.
  await expect.poll(() => focused).toContain('Recipes');
  const options = page.getByRole('radio');
  await options.last().click();
  await expect.poll(() => options.elements()).toHaveLength(0);
  // After the dialog has closed, the focus returns to the heading.
  await expect.element(heading('Recipes')).toHaveFocus();
  expect(getState().Search.error).toBeNull();
});

test('a section and an icon open lists with their own filters', async () => {
  // Six sections are supplied but only four have headings below: the one without recipes and the
  // one with the unknown component `puzzle` are left out.
  const { last, getScreen } = await openTab();
  // Wait for all headings, because a list renders its last rows slightly later than its first ones.
  await expect
    .poll(() =>
      page
        .getByRole('heading')
        .elements()
        .map(({ textContent }) => textContent),
    )
    .toEqual(['Recipes', 'NEW RECIPES', 'RECENTLY MADE', 'CRAVINGS', 'FOUND']);
  // The first link belongs to "New Recipes", whose `sort_by` and `meals` must both reach the
  // search.
  await page.getByText('See all').first().click();
  await vi.waitFor(() =>
    expect(last(search.setSearchState.type)).toMatchObject({
      payload: { selectedTags: [{ section: 'meals', tag: 'Dinner' }], sortBy: 'updated_at-desc' },
    }),
  );
  await back.click();
  await button('Fish').click();
  // The section and the icon both filter by `meals`. The section's `Dinner` wins over the icon's
  // `Lunch`, and the icon adds `Seafood`. "Cravings" has no order of its own, so the previous one
  // must be gone.
  await vi.waitFor(() =>
    expect(last(search.setSearchState.type)).toMatchObject({
      payload: {
        selectedTags: [
          { section: 'meals', tag: 'Dinner' },
          { section: 'tags', tag: 'Seafood' },
        ],
        sortBy: undefined,
      },
    }),
  );
  await back.click();
  // The last link belongs to "Recently Made". Being a history, it opens its own page and loads
  // that list from the start instead of searching.
  await page.getByText('See all').last().click();
  await vi.waitFor(() => expect(last(home.getRecipesHistory.type)).toMatchObject({ payload: true }));
  expect(getScreen()).toBe('SeeRecentlyMade');
});

test('leaving a section before the code of its page has loaded clears the search', async () => {
  // The substitute renders nothing and has no effects, so it can neither start nor clear the
  // search. Both must happen without the help of the page.
  const replaced = replaceScreens({ [SCREENS.SEE_ALL_HOME]: () => null });
  // Puts the real page back, because later tests open it.
  onTestFinished(() => void replaceScreens(replaced));
  const { getScreen, getState } = await openTab();
  await page.getByText('See all').first().click();
  await expect.poll(getScreen).toBe('SeeAllHome');
  expect(getState().Search).toMatchObject({ selectedTags: [{ tag: 'Dinner' }], sortBy: 'updated_at-desc' });
  goBack();
  await expect.poll(() => getState().Search.selectedTags).toEqual([]);
  expect(getState().Search.sortBy).toBeUndefined();
});

test('a list loads page by page, retries after a failure, and clears the search when it closes', async () => {
  const { actions, dispatch, getState } = await openTab();
  // Leaves a result of an earlier search in the store, which the list mustn't treat as its own.
  dispatch(search.getSearchRecipesSuccess({ hits: [{ _source: createRecipe('ribeye-steak') }] }));
  await page.getByText('See all').first().click();
  // Collects the start of each requested page in order, so one comparison shows both missing and
  // repeated requests.
  const listRequestedOffsets = () =>
    actions.flatMap((action) => (search.getSearchRecipes.match(action) ? [action.payload.from] : []));
  await vi.waitFor(() => expect(listRequestedOffsets()).toEqual([0]));

  const hits = (length: number) =>
    Array.from({ length }, (_, index) => ({
      _source: { ...createRecipe('beef-stew'), recipe_id: `${index}` },
    }));
  // Stores all results up to `length`, not only the new page. The total of 40 tells the list when
  // to stop.
  const store = (length: number) =>
    dispatch(search.getSearchRecipesSuccess({ total: { value: 40 }, hits: hits(length) }));
  /** Scrolls the visible list to its start or end. */
  const scrollTo = (place: 'start' | 'end') => {
    // Looks for a box that scrolls and is displayed, because pages below the current one can
    // remain in the document.
    for (const box of document.querySelectorAll('div')) {
      if (getComputedStyle(box).overflowY === 'auto' && box.offsetParent) {
        box.scrollTop = place === 'end' ? box.scrollHeight : 0;
      }
    }
  };
  // Scrolls until the expected number of requests is reached, going back to the start so that each
  // round reaches the end anew. If a request never comes, the test runs into its time limit.
  async function readOn(expected: (number | undefined)[]) {
    while (listRequestedOffsets().length < expected.length) {
      scrollTo('start');
      await nextFrame();
      scrollTo('end');
      await nextFrame();
    }
    expect(listRequestedOffsets()).toEqual(expected);
  }
  dispatch(search.getSearchRecipesFailed({ code: 'ServerError', message: 'No' }));
  // The error fills the page only while there are no recipes, so this also shows that the earlier
  // result is gone.
  await expect.element(page.getByTestId('PageError')).toBeVisible();
  store(15);
  await readOn([0, 15]);
  dispatch(search.getMoreResultsLoading());
  dispatch(search.getSearchRecipesFailed({ code: 'ServerError', message: 'No' }));
  // The failed page added nothing, so the list still holds 15 recipes and asks for the same start
  // again.
  await readOn([0, 15, 15]);
  store(30);
  await readOn([0, 15, 15, 30]);
  // All 40 recipes are loaded now. The last check confirms that no request for a start of 40 was
  // sent.
  store(40);

  // Changes the value from its default, so that the check below can tell whether closing resets
  // it.
  dispatch(search.setShowResult(true));
  await back.click();
  await vi.waitFor(() =>
    expect(getState().Search).toMatchObject({ results: {}, selectedTags: [], showResult: false }),
  );
  expect(getState().Search).not.toHaveProperty('sortBy');
  expect(listRequestedOffsets()).toEqual([0, 15, 15, 30]);
});

test('a search starts with the tab’s appliance, and the back button ends it', async () => {
  const { getState } = await openTab();
  await page.getByRole('textbox').click();
  await expect.element(page.getByRole('heading', { name: 'Recipes Search' })).toBeVisible();
  // The tab bar is hidden during a search and must come back after it.
  expect(page.getByRole('tab').elements()).toHaveLength(0);
  expect(getState().Search.selectedTags).toEqual([{ section: 'device_category_id', tag: 'ST' }]);
  await page.getByRole('textbox').fill('stew');

  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('RECENTLY MADE')).toBeVisible();
  await expect.element(page.getByRole('tab').first()).toBeVisible();
  // What an empty search looks like. It is used both to check that a search has ended and to wait
  // for one to begin.
  const nothing = { searchText: '', selectedTags: [], showResult: false };
  expect(getState().Search).toMatchObject(nothing);

  // Sign the user out during a search. This also clears the search.
  await page.getByRole('textbox').fill('stew');
  // Wait until the text has reached the store. Otherwise, the final check could pass before there
  // was anything to clear.
  await vi.waitFor(() => expect(getState().Search).not.toMatchObject(nothing));
  // Replaces all screens at once, so the search ends without its back button being used.
  resetRoot({ index: 0, routes: [{ name: 'Intro' }] });
  await vi.waitFor(() => expect(getState().Search).toMatchObject(nothing));
});

testGallery({
  name: 'recipesHome',
  views: {
    // Show only one recipe. With a second one, the row would extend beyond the window.
    tab: () => openTab('ST', writeSections(recipes.slice(0, 1))),
    // Starts directly on the nested route and needs no sections.
    shoppingList: () =>
      renderApp({
        routes: [{ name: 'Main', params: { screen: 'Recipes', params: { screen: 'ShoppingList' } } }],
        state: { Auth: { user: { user_id: 'ann' } } },
      }),
    chooser: async () => {
      await openTab();
      await button('Appliance: Torvel Quill').click();
      // The last option is visible once the dialog is open, so the view isn't captured too early.
      await expect.element(page.getByRole('radio').last()).toBeVisible();
    },
  },
});
