/*
 * Exercises the search of the Recipes tab in a browser, from the text field and the filter drawer
 * to the list of results. A test opens the tab with openRecipesTab, then acts through accessible
 * roles and names as a user would. The returned service stands at the other end: setting its total
 * or refusals decides how it answers the searches that follow, so they are set before the action
 * that triggers a search. Its asked list then shows which requests were made, and the store's
 * state shows what was kept.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { searchActionCreators } from '@/state/search/actions';
import { awaitStableValue, nextFrame } from '@/testing/waitUntil';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { openRecipesTab } from './testing';

// Loads these modules before the tests are registered, so that a later dynamic import of them
// resolves from the module cache and doesn't take up a test's waiting time.
await Promise.all([
  import('../home/RecipesHome'),
  import('../home/SeeAllRecipesHome'),
  import('@/ui/design/legacy/drawer/DrawerPanel'),
]);

/**
 * A locator looks its element up again on each use, so it can be shared by the tests and survives
 * rendering.
 */
const field = page.getByRole('textbox', { name: 'Search for a recipe' });
/**
 * With exact, button('rice') doesn't also match 'Remove rice'.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const chip = (name: string) => page.getByRole('checkbox', { name, exact: true });
/**
 * Retries until the text is visible. Because of first(), a text that appears several times is no
 * error.
 */
const see = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible();

/**
 * Returns the nearest element that can scroll, starting with the given one, or the topmost
 * ancestor if none can.
 */
function findScrollParent(element: Element): Element {
  // Both conditions count: a container with overflow "auto" whose content fits can't be scrolled.
  const isScroller =
    element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY);
  return isScroller || !element.parentElement ? element : findScrollParent(element.parentElement);
}

async function submit(text: string) {
  await field.fill(text);
  await userEvent.keyboard('{Enter}');
}

test('a search text can be typed, or picked from suggestions and recent searches', async () => {
  const { service, events } = await openRecipesTab({ histories: ['stew', 'rice'] });
  await field.click();
  await button('Remove rice').click();
  await button('stew').click();
  await see('40 RESULTS');
  await expect.element(field).toHaveValue('stew');

  // Typing alone sends no search, which is why 'pea' is missing from the requests expected below.
  await field.fill('pea');
  await button('pea soup').click();
  await see('40 RESULTS');
  // The focus is on the heading, because the pressed suggestion is gone.
  expect(document.activeElement).toHaveAttribute('role', 'heading');
  // Three results are below RELATED_RECIPES_THRESHOLD (7), so related recipes appear as well.
  service.total = 3;
  await submit(' lentils ');
  await see('3 RESULTS');
  await see('RELATED RECIPES');
  // An entry holds the text, the order or filters, and the offset. Two spaces in a row mean that
  // the middle part is empty. The blanks around 'lentils' were trimmed.
  expect(service.asked).toEqual(['stew  0', 'pea soup  0', 'lentils  0']);
  await button('Erase').click();
  await see('RECENT SEARCHES');
  await expect.element(button('lentils')).toBeVisible();
  expect(button('rice').elements()).toEqual([]);
  expect(events).toContainEqual(
    expect.objectContaining({
      section_name: 'suggestions',
      component_index: 0,
      component_content: 'pea soup',
    }),
  );
});

test('without suggestions, the typed text can be picked, but not a blank', async () => {
  const { dispatch } = await openRecipesTab();
  await field.click();
  // Setting the text and an empty list of suggestions directly in the store makes the state
  // certain, whatever a service would suggest.
  dispatch(searchActionCreators.setSearchText('umami'));
  dispatch(searchActionCreators.getSearchSuggestionsSuccess([]));
  // Also matches a row whose name is blank, so the second check would notice a row offered for '
  // '.
  const getRows = () => page.getByRole('button', { name: /^(umami|\s*)$/ }).elements();
  await expect.poll(getRows).toHaveLength(1);
  dispatch(searchActionCreators.setSearchText(' '));
  await expect.poll(getRows).toEqual([]);
});

test('a search is kept while a notification opens the same tab on top of it', async () => {
  const { getRootScreens } = await openRecipesTab();
  await submit('soup');
  await see('40 RESULTS');
  navigate(SCREENS.HELP);
  navigateToTarget({ name: SCREENS.MAIN, params: { screen: SCREENS.RECIPES } });
  await expect.poll(getRootScreens).toEqual(['Main', 'Help', 'Main']);
  // Both tabs are mounted now, so there are two fields. The last one belongs to the new tab and
  // starts empty.
  await expect.element(field.last()).toHaveValue('');
  goBack();
  await expect.poll(getRootScreens).toEqual(['Main', 'Help']);
  goBack();
  await expect.element(field).toHaveValue('soup');
  await see('40 RESULTS');
});

test('pages load as the user scrolls, a failed one is repeated, and none follows the last', async () => {
  const { service, getState } = await openRecipesTab();
  await submit('soup');
  await see('Recipe 1');
  const countResults = () => getState().Search.results.hits?.length;
  /** Scrolls from the top to the current end of the list, so that the end comes into view again. */
  async function scrollToEnd() {
    const list = findScrollParent(
      page
        .getByText(/^Recipe \d+$/)
        .first()
        .element(),
    );
    // Going back to the top and waiting two frames lets the list notice that its end has left the
    // view. Staying at the end might not count as reaching it again.
    list.scrollTop = 0;
    await nextFrame();
    await nextFrame();
    list.scrollTop = list.scrollHeight;
  }
  // Scroll repeatedly, because the last rows are only rendered while the list scrolls there.
  const scrollUntil = (isReached: () => void) =>
    vi.waitFor(async () => {
      await scrollToEnd();
      isReached();
    });
  // Refuses one request, which is the one for the second page because the first page is already
  // there.
  service.refusals = 1;
  await scrollUntil(() => expect(service.asked).toHaveLength(2));
  await see('Something went wrong. Please try again!');
  // The failure leaves the first page in place.
  expect(countResults()).toBe(15);
  // The 40 recipes come in pages of 15, so the count goes from 15 to 30 and then to 40 with a last
  // page of 10.
  for (const count of [30, 40]) await scrollUntil(() => expect(countResults()).toBe(count));
  await scrollToEnd();
  // Waits until the number of requests has settled. Otherwise an unwanted fourth page could be
  // requested after the check.
  await awaitStableValue(() => service.asked.length);
  expect(service.asked).toEqual(['soup  0', 'soup  15', 'soup  15', 'soup  30']);
});

test('tags filter the results, even in the open drawer, and removing the last one ends the search', async () => {
  const { service, getState } = await openRecipesTab();
  await button('Filters').click();
  await expect.element(button('Select Tags')).toBeDisabled();
  // Selecting a chip starts the search that gives the button its number, so the total has to be
  // set first.
  service.total = 1;
  await chip('Easy').click();
  await expect.element(button('View 1 Result')).toBeEnabled();
  service.total = 12;
  await chip('Advanced').click();
  await button('View 12 Results').click();
  await see('12 RESULTS');
  await expect.element(chip('Easy')).not.toBeInTheDocument();
  // The text is empty, and the values of one section are joined in the order of selection.
  expect(service.asked.at(-1)).toBe(' Easy,Advanced 0');

  service.total = 0;
  await button('Easy, remove').click();
  await see('SORRY, NO RESULTS WERE FOUND');
  await see('• Use fewer filters');
  await see('Recipe 6');
  // With neither text nor tags left, the state goes back to having no search instead of searching
  // for everything.
  await button('Advanced, remove').click();
  await expect.element(chip('Advanced')).not.toBeChecked();
  expect(getState().Search).toMatchObject({ showResult: false, results: {}, loadingSearch: false });
});

test('removing the thermometer filter also removes the one for what the food is cooked in', async () => {
  // The tag holds the id of the category, while the button below shows its name, 'Quill'.
  const quill = { section: 'device_category_id', tag: 'quill' };
  const grill = { section: 'appliances', tag: 'Grill' };
  const easy = { section: 'difficulty_levels', tag: 'Easy' };
  const { getState } = await openRecipesTab({ selectedTags: [quill, grill, easy] });
  await submit('soup');
  await see('40 RESULTS');
  await button('Quill, remove').click();
  await expect.element(button('Grill, remove')).not.toBeInTheDocument();
  expect(getState().Search.selectedTags).toEqual([easy]);
});

test('clearing the filters of a section shows all its recipes again', async () => {
  const { service, getState } = await openRecipesTab();
  navigate(SCREENS.SEE_ALL_HOME, { title: 'Everything' });
  await expect.element(page.getByRole('heading', { name: 'Everything' })).toBeVisible();
  // The tab underneath stays mounted and has a 'Filters' button too, so the last one is pressed.
  await button('Filters').last().click();
  service.total = 3;
  await chip('Easy').click();
  await expect.element(button('View 3 Results')).toBeEnabled();
  // Unlike on the tab, clearing here has to load the section's unfiltered recipes, so a new total
  // must arrive.
  service.total = 40;
  await button('Clear All').click();
  await expect.poll(() => getState().Search.results.total?.value).toBe(40);
});

test('choosing another order starts a new search, choosing the current one doesn’t', async () => {
  const { service } = await openRecipesTab();
  await submit('soup');
  await button('Sort By: Relevance').click();
  await button('apply').click();
  // Opening the choice again shows that applying the unchanged order kept 'Relevance'.
  await button('Sort By: Relevance').click();
  const wheel = page.getByRole('slider', { name: 'Sort by' });
  await expect.element(wheel).toHaveAttribute('aria-valuetext', 'Relevance');
  (wheel.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  await button('apply').click();
  await expect.element(button('Sort By: Easy to Hard')).toBeVisible();
  // Only two requests: the submitted text and the new order. Applying 'Relevance' again added
  // none.
  expect(service.asked).toEqual(['soup  0', 'soup difficulty_level_number-asc 0']);
});
