/*
 * Renders the history screens in a real browser and checks what the user sees: paging, deletion,
 * language, loading, damaged records, graphs and repeated cooks. Most tests call `openHistory`
 * with the user's own cooks, then optionally joined cooks and initial state, and use the page
 * through its accessible names. Some outcomes, such as a refused deletion or a failed graph, are
 * dispatched by hand to control their moment. Rendering is asynchronous, so a check that something
 * is absent must follow a wait that proves the screen has got that far.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, of, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { graphqlClient } from '@/cloud/graphql/client';
import { localeService } from '@/platform/locale';
import { historyActionCreators as actions } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import { ClientStatus } from '@/state/wifi/types';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { createCook, openHistory } from './testing';

// Loads both screens before the first test, so that the time for importing them doesn't count
// towards a test's waits.
await Promise.all([import('./lists/CookingHistoryScreen'), import('./detail/CookingHistoryDetail')]);

/**
 * The number becomes both the end of the name and the record's ID, so `broth(25)` is deleted as
 * '25'. `cooking_method` 0 is a real setting, which the page shows as Pressure.
 */
const broth = (number: number) =>
  createCook(
    { type: 2, model_number: 'TP21-6-WIFI', data: { name: `Broth ${number}`, cooking_method: 0 } },
    String(number),
  );
/** Returns the card of a cook, not the button that deletes it. */
const cookOf = (end: string | number) =>
  page.getByRole('button', { name: new RegExp(`^(?!Delete).*${end}$`) });
/**
 * The pattern is anchored at the end, so `card(1)` doesn't match Broth 10 or Broth 21.
 */
const card = (number: number) => cookOf(`Broth ${number}`);

test('the list loads more at its end, and a cook is back if its deletion is refused', async () => {
  await page.viewport(390, 844);
  // 25 cooks are more than one page of 20, so the last five need a second request.
  const own = Array.from({ length: 25 }, (_, index) => broth(index + 1));
  const { service, dispatch, getState } = await openHistory(own);
  await expect.element(card(1)).toBeInTheDocument();
  // There is no such tab, because the user hasn't joined other users' cooks.
  expect(page.getByRole('tab', { name: 'Joined Cooks' }).query()).toBeNull();
  // `asked` holds the cursor of each request. The first page has none, and nothing more may be
  // requested before the user scrolls.
  expect(service.asked).toEqual([undefined]);
  await expect
    .poll(() => {
      // The list renders cards as they come near, so each poll scrolls to the last card that
      // exists until Broth 25 appears.
      const shown = cookOf('Broth \\d+').elements();
      shown.at(-1)?.scrollIntoView();
      return card(25).query();
    })
    .not.toBeNull();
  // The second page starts after cook '20', the last one of the first page, and is requested only
  // once.
  expect(service.asked).toEqual([undefined, '20']);

  // Clicks the DOM element directly, which works wherever the list has scrolled to.
  (page.getByRole('button', { name: /^Delete: .+ Broth 25$/ }).element() as HTMLElement).click();
  await expect.poll(() => card(25).query()).toBeNull();
  // The card is hidden as soon as the deletion is requested, without waiting for the service.
  expect(getState().History.deletedIds).toEqual(['25']);
  // The failure names the ID, which is how the state knows which cook to show again.
  dispatch(actions.deleteHistoryFailed('No', '25'));
  await expect.element(card(25)).toBeInTheDocument();
});

/**
 * Changes the language that the browser reports and lets the app notice it. At the end of the test
 * the real language must be restored before the second check, or the app would stay French for the
 * following tests.
 */
function switchToFrench() {
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  onTestFinished(() => {
    language.mockRestore();
    localeService.checkLanguageChange();
  });
  localeService.checkLanguageChange();
}

test('the list and the page of a cook follow the phone’s language', async () => {
  // The second list holds joined cooks. With at least one, the screen shows tabs instead of only
  // the user's own list.
  await openHistory([broth(1)], [broth(2)]);
  await expect.element(page.getByRole('tab', { name: 'Joined Cooks' })).toBeVisible();
  await card(1).click();
  await expect.element(page.getByText('Mode: Pressure • Progress: 0m')).toBeInTheDocument();
  // Switches while the page is open, so its texts must change without being opened again.
  switchToFrench();
  await expect.element(page.getByText('Mode : Pression • Temps de cuisson : 0m')).toBeInTheDocument();
  // The list stays mounted below the page and has a back button, too. The last one belongs to the
  // page on top.
  await page.getByRole('button', { name: 'Retour' }).last().click();
  await expect.element(page.getByRole('tab', { name: 'Cuissons partagées' })).toBeVisible();
});

/**
 * The wrapper is there but its list is null, which must not be taken for an empty list.
 */
const noList = { __typename: 'CookingHistories', after: null, has_more: false, cooking_history: null };

test.each([
  ['a failure', throwError(() => new TypeError('Failed to fetch'))],
  ['a response without a list', of({ data: { cookingHistory: noList } })],
])('a list that is loading again after %s isn’t shown as empty', async (_, firstResponse) => {
  // Removes lists that earlier tests left in the cache, as they would be shown instead of the
  // loading state.
  await graphqlClient.clearStore();
  let requestCount = 0;
  // Only requests for the user's own list are counted, but until the second of them every
  // operation gets `firstResponse`.
  graphqlClient.setLink(
    new ApolloLink(({ operationName }) => {
      if (operationName === 'GetCookingHistory') requestCount += 1;
      // Leave the second request without a response.
      return requestCount > 1 ? NEVER : firstResponse;
    }),
  );
  await renderApp({ routes: [{ name: 'Main' }, { name: 'CookingHistory' }] });
  // The app sends the second request by itself after a while, hence the long timeout. From then on
  // the list is loading for good, so the check below can't come too early.
  await expect.poll(() => requestCount, { timeout: 30_000 }).toBe(2);
  expect(page.getByText(/make history/).query()).toBeNull();
});

test('a cook opens with its settings, and can’t be repeated if its record is damaged', async () => {
  // The JSON breaks off in the middle of the name, so neither name nor settings can be read. The
  // card falls back to the title 'Manual'.
  const chili = createCook(
    { type: 2, model_number: 'TP21-6-WIFI', data: '{"name":"Chi', hoursAgo: 2 },
    'cut',
  );
  // This record is readable but lacks `cooking_method`, so there is nothing to repeat. `broth(1)`
  // has the value 0, which must count as set.
  const nothingSet = { type: 2, model_number: 'TP21-6-WIFI', data: { name: 'Chowder' }, hoursAgo: 3 };
  const { getScreen } = await openHistory([broth(1), chili, createCook(nothingSet, 'bare')]);
  await card(1).click();
  await vi.waitFor(() => expect(getScreen()).toBe('CookingHistoryDetail'));
  // A locator searches anew at each use, so it also finds the button on the pages opened later.
  const again = page.getByRole('button', { name: 'Make it again' });
  await expect.element(again).toBeEnabled();
  await expect.element(page.getByText('Mode: Pressure • Progress: 0m')).toBeInTheDocument();
  for (const name of ['Manual', 'Chowder']) {
    await page.getByRole('button', { name: 'Back' }).last().click();
    await cookOf(name).click();
    await vi.waitFor(() => expect(getScreen()).toBe('CookingHistoryDetail'));
    await expect.element(again).toBeDisabled();
  }
});

test('a graph that failed to load can be loaded again, and isn’t reported as unavailable', async () => {
  const data = { name: 'Brisket', session_id: 'S1' };
  const app = await openHistory([createCook({ type: 2, model_number: 'TV12-4D-HUB', data })]);
  await cookOf('Brisket').click();
  // Counts the dispatched actions. The test supplies the failures itself through `fail`, with the
  // session ID of the opened cook.
  const requests = () => app.actions.filter(processActionCreators.getGraphData.match).length;
  await expect.poll(requests).toBe(1);
  const fail = (code: string) =>
    app.dispatch(
      processActionCreators.getGraphDataFailed({ sessionId: 'S1', error: { code, message: 'No' } }),
    );
  fail('server-error');
  const again = page.getByRole('button', { name: 'Try Again' });
  const missing = page.getByText(/session data are not available/);
  await expect.element(again).toBeVisible();
  // A server error says nothing about whether data exist, so only the retry may be offered.
  expect(missing.query()).toBeNull();
  await again.click();
  await expect.poll(requests).toBe(2);
  // This error means that nothing was measured.
  fail('app/invalid-response');
  await expect.element(missing).toBeVisible();
});

test('analytics learn that a cook is repeated, even if it continues with the steps of its preset', async () => {
  const { getEvents } = recordAnalytics();
  const model_number = 'TP21-6-WIFI';
  // `result_node_id` points to the calculator node 'rice' in the initial state below, which makes
  // this a cook with a preset.
  const data = { name: 'Rice', cooking_method: 0, result_node_id: 'rice' };
  const device = { model_number, device_name: 'Big Pot' };
  // A connected pot of the cook's model, which can then be chosen by its name.
  const pot = { device_id: 'pot', category_id: '2', is_wifi_required: true, is_wifi_connected: 1, device };
  await openHistory([createCook({ type: COOKING_CATEGORY.CALCULATOR, model_number, data })], [], {
    Calculator: { calculatorNodes: { rice: { node_id: 'rice', data: { results: { name: 'Rice' } } } } },
    Device: { uniqueDevices: { pot } },
    Wifi: { clientStatus: ClientStatus.CONNECTED },
  });
  await cookOf('Rice').click();
  await page.getByRole('button', { name: 'Make it again' }).click();
  await page.getByRole('radio', { name: /Big Pot/ }).click();
  await page.getByRole('button', { name: 'Next' }).click();
  // Other clicks may be recorded as well, so it is enough that one event names this button.
  await expect
    .poll(() => getEvents('general.click'))
    .toContainEqual(expect.objectContaining({ component_name: 'make_it_again_button' }));
});
