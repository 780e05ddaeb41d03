/*
 * Runs the preset search in a browser against a real store, from typing to pressing a result. The
 * view's callbacks are mocks, so each test plays the server itself: it fills in the field, then
 * dispatches the success or failure action that a request would have caused. What the view shows
 * therefore depends on the order of typing, answer and Enter. Analytics are recorded too, because
 * an event must be logged once per finished search and not for each typed text.
 */
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { getPromiseError } from '@/base/errors';
import { calculatorActionCreators } from '@/state/calculator/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { PresetSearchView } from './PresetSearchView';

/**
 * Builds a hit as the server sends it. Only the first "Rib" in the name is marked, so "Ribeye"
 * becomes "<em>Rib</em>eye". Ancestors get no highlight and are shown unsplit.
 */
const hit = (name: string, ...ancestors: string[]) => ({
  _id: name,
  _source: {
    node_id: name,
    path: `root|${name}`,
    name,
    ancestors: ancestors.map((ancestor) => ({ node_id: ancestor, name: ancestor })),
  },
  highlight: { name: [name.replace('Rib', '<em>Rib</em>')] },
});

function openSearch(searchHistories: Record<string, string[]> = {}) {
  const { logEvent } = recordAnalytics();
  // Reduces each event to its name and number of results. Events without that parameter, such as
  // clicks, give undefined in second place.
  const getEvents = () =>
    logEvent.mock.calls.map(([name, parameters]) => [name, parameters?.number_of_results]);
  const app = startTestStore({ state: { Calculator: { searchHistories } } });
  const callbacks = { onSearch: vi.fn(), closeSearch: vi.fn(), onResultPress: vi.fn() };
  renderView(
    <Provider store={app.store}>
      <PresetSearchView deviceCategoryId="3" modelNumber="TV12" {...callbacks} />
    </Provider>,
  );
  return { ...app, ...callbacks, getEvents };
}

/**
 * A locator looks up its element anew at each use, so one constant can serve all tests although
 * each renders its own view.
 */
const field = page.getByRole('textbox', { name: 'Search' });
const answer = calculatorActionCreators.getCalculatorSearchSuccess;

test('a result shows the choices that lead to it, and closes the search when it is pressed', async () => {
  const app = openSearch();
  await expect.element(page.getByText(/Try searching for the food/)).toBeVisible();
  await field.fill('Rib');
  expect(app.onSearch).toHaveBeenLastCalledWith('Rib');
  app.dispatch(answer({ hits: { hits: [hit('Ribeye', 'Beef', 'Steak')] } }));
  const row = page.getByRole('button', { name: /Ribeye/ });
  // The icons between the names add no text, so the names follow each other directly.
  await expect.element(row).toHaveTextContent('BeefSteakRibeye');
  await row.click();
  expect(app.onResultPress).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ path: 'root|Ribeye' }));
  expect(app.closeSearch).toHaveBeenCalledOnce();
  // Enter was never pressed here. Pressing a result also counts as finishing the search, and its
  // event comes after the click.
  expect(app.getEvents()).toEqual([
    ['general.click', undefined],
    ['times_temps.search', 1],
  ]);
});

test('an empty result is only shown when the user has finished typing, with a suggestion', async () => {
  const app = openSearch();
  await field.fill('Chiken');
  app.dispatch(answer({ hits: { hits: [] }, suggest_options: [{ text: 'chicken' }] }));
  // The answer is already in the store, but the user may still be typing, so the message has to
  // wait for Enter.
  expect(page.getByText(/no results/).elements()).toEqual([]);
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Sorry, no results were found')).toBeVisible();
  expect(app.getEvents()).toEqual([['times_temps.search', 0]]);
  await page.getByRole('button', { name: 'chicken' }).click();
  expect(app.onSearch).toHaveBeenLastCalledWith('chicken');
  await expect.element(field).toHaveValue('chicken');
});

test('an empty result for the last text isn’t shown while the search for the next one is running', async () => {
  const app = openSearch();
  await field.fill('Xyz');
  app.dispatch(answer({ hits: { hits: [] } }));
  await field.fill('Rib');
  await userEvent.keyboard('{Enter}');
  // The store got an empty answer for "Xyz", and Enter was pressed, yet neither may be taken as
  // the outcome for "Rib".
  expect(page.getByText(/no results/).elements()).toEqual([]);
  app.dispatch(answer({ hits: { hits: [hit('Ribeye', 'Beef')] } }));
  await expect.element(page.getByRole('button', { name: /Ribeye/ })).toBeVisible();
  // Enter came before the answer, and no result was pressed, so nothing has been logged.
  expect(app.getEvents()).toEqual([]);
});

test('a failed search isn’t shown as an empty result, and can be retried', async () => {
  const app = openSearch();
  await field.fill('Rib');
  app.dispatch(
    calculatorActionCreators.getCalculatorSearchFailed(getPromiseError(new Error('No connection'))),
  );
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('alert')).toBeVisible();
  expect(page.getByText(/no results/).elements()).toEqual([]);
  // Typing has already called the mock with "Rib". Clearing it makes the next check count only the
  // retry.
  app.onSearch.mockClear();
  await page.getByRole('button', { name: 'Try Again' }).click();
  expect(app.onSearch).toHaveBeenCalledExactlyOnceWith('Rib');
});

test('recent searches can be repeated, removed one by one, or all cleared', async () => {
  // Histories are kept by device category. The view is opened for category 3, so "toast" in
  // category 4 must survive Clear All.
  const app = openSearch({ 3: ['salmon', 'ribs', 'stew'], 4: ['toast'] });
  await page.getByRole('button', { name: 'Remove salmon' }).click();
  await expect.element(page.getByText('salmon')).not.toBeInTheDocument();
  // Without an exact match the name would also fit the button "Remove ribs".
  await page.getByRole('button', { name: 'ribs', exact: true }).click();
  await expect.element(field).toHaveValue('ribs');
  await page.getByRole('button', { name: 'Erase' }).click();
  // Removing an entry and erasing the field must not start a search. Only the press on "ribs"
  // does.
  expect(app.onSearch.mock.calls).toEqual([['ribs']]);
  await page.getByRole('button', { name: 'Clear All' }).click();
  await expect.element(page.getByText(/Try searching/)).toBeVisible();
  expect(app.getState().Calculator.searchHistories).toEqual({ 3: [], 4: ['toast'] });
});
