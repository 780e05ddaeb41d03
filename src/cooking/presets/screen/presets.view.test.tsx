/*
 * Runs the presets screen inside the whole app and goes through it as a user would, with presses,
 * drags, keys and the browser's history. `openPresets` starts the app with the presets above the
 * main screen, and the tests then check the page, the current screen or the actions that were
 * dispatched. The GraphQL link is replaced once for all tests. Levels fade out when they are left,
 * so for a moment two of them can be on the page, and many steps wait or pick the last match for
 * this reason.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { removeStorageItem } from '@/state/access/storage';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { pressTwice } from '@/testing/doublePresses';
import { startMouseDrag } from '@/testing/finger';
import { renderApp } from '@/testing/renderApp';
import { awaitStillPage } from '@/testing/stillPage';
import { enlargeTexts, setTextSize } from '@/testing/textSize';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { salmon } from '../oven/testing';
import { getPresetsState, presetTree } from '../testing';

// Import the screens here, so that the time for this doesn't count towards the tests' timeouts.
await Promise.all([import('@/app/navigation/setupCook/SetupCookModalStack'), import('./Presets')]);

const steakFood = 'root|beef|steak';
/**
 * The past cook in the history is a medium steak. `food_path` is the food in the tree, and `path`
 * leads further down to its results.
 */
const cook = { food_path: steakFood, path: `${steakFood}|Medium|results` };
const nothing = { model_number: null, type: null, created_by: null, updated_at: null, updated_by: null };
/**
 * `data` is a JSON string inside the response, so the preset has to be serialized here.
 */
const history = {
  ...nothing,
  __typename: 'CookingHistory',
  cooking_history_id: 'h1',
  data: JSON.stringify({ preset: cook }),
  created_at: '2026-12-01T12:00:00Z',
};
const cookingHistory = { __typename: 'Histories', after: null, has_more: false, cooking_history: [history] };
// The query for the history is answered at once. Any other query stays pending, so it brings
// neither data nor an error that could disturb a test.
graphqlClient.setLink(
  new ApolloLink(({ operationName }) =>
    operationName === 'GetQuickPicksCookingHistory' ? of({ data: { cookingHistory } }) : NEVER,
  ),
);

const PROMOTION_OFF = 'dontShow.thermometerPresetsToafPromo';
// The last test hides the promotion, and storage outlives a test. Without this step the choice
// could carry over to another test.
beforeEach(() => removeStorageItem(PROMOTION_OFF));

/**
 * A string also matches a part of a longer name. Where several buttons fit, the tests add `last()`
 * or use their own locator.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });

/** Opens a hub's presets in the same way as the Cook Control tab. */
function openPresets({
  state = getPresetsState(),
  ...params
}: {
  state?: object;
  deviceId?: string;
  selectedNodePath?: string;
  cookSettings?: object;
} = {}) {
  // `params` come after the default, so a test can open the presets of another device, such as the
  // oven.
  const target = { screen: SCREENS.PRESETS, params: { deviceId: 'hub', ...params } };
  // "Main" lies below the modal, so there is a screen to return to when the presets are closed.
  return renderApp({ routes: [{ name: 'Main' }, { name: 'SetupCookModal', params: target }], state });
}

test('two steaks are set up one after another, and going back from the results starts over', async () => {
  const { getState } = await openPresets();
  await button('Beef').click();
  // Choosing a food turns the rating prompt off. The end of this test checks that closing the
  // presets turns it on again.
  expect(getState().AppRating.shouldIgnoreRating).toBe(true);
  // Two buttons have this name, because the quick picks of the first level are still fading out.
  await button('Steak').last().click();
  // The count starts at 1, so one press gives two steaks and the question "Steak 1 of 2".
  await button('More').click();
  await button('Next').click();
  await expect.element(page.getByText('Steak 1 of 2')).toBeVisible();
  await page.getByText('Rare').click();
  await button('Next').click();
  await expect.element(page.getByText('Steak 2 of 2')).toBeVisible();
  await page.getByText('Medium').click();
  await button('Next').click();

  await page.getByRole('button', { name: 'Steak', expanded: false }).click();
  await expect.element(page.getByText('Multiple Doneness')).toBeInViewport();
  await userEvent.keyboard('{Escape}');
  // Wait until nothing covers the page any more.
  const inMiddle = () => document.elementFromPoint(window.innerWidth / 2, window.innerHeight / 2);
  // Looks at the topmost element in the middle of the window. As long as it lies inside something
  // labelled "Close", that layer would catch the drag. If there is no element at all, the value is
  // undefined and not null, so the wait goes on.
  await vi.waitFor(() => expect(inMiddle()?.closest('[aria-label="Close"]')).toBeNull());
  // The drag goes back from the results. It moves in steps, so that the page can be checked
  // halfway: at 90 the first question must not be there yet, and it appears only once the finger
  // has been lifted.
  const drag = await startMouseDrag(document.body);
  await drag.moveTo(20);
  await drag.moveTo(90);
  await expect.element(page.getByText('Steak 1 of 2')).not.toBeInTheDocument();
  await drag.moveTo(120);
  await drag.moveTo(180);
  await drag.lift();
  await expect.element(page.getByText('Steak 1 of 2')).toBeVisible();
  // From the first steak, going back leads to the list of beef, not to the second steak.
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Roast')).toBeVisible();
  await button('Close').click();
  await vi.waitFor(() => expect(getState().AppRating.shouldIgnoreRating).toBe(false));
});

// The preset has two cooking functions. A count of 2 keeps both, so the names match and the
// presets stay open. A count of 1 drops one, so the manual screen replaces them. The last path
// isn't among the nodes built below, so there is no preset to compare with.
test.each([
  ['with its preset', salmon.path, 2, 'Presets'],
  ['manually, without the function that was removed', salmon.path, 1, 'OvenManual'],
  ['manually if the oven has no such preset', 'root|salmon|oven|results', 2, 'OvenManual'],
])('a stopped cook is set up again %s', async (_, path, count, screen) => {
  const { path: leaf = '', data } = salmon;
  // Builds a small tree of three levels: the root, the food and the salmon's results. The food is
  // a copy of the salmon without its type and data, so that it isn't taken for a result itself.
  const food = { ...salmon, path: 'root|Salmon', node_type: undefined, data: undefined, children: [leaf] };
  const root = { ...food, path: 'root', children: [food.path] };
  const nodes = { root, [food.path]: food, [leaf]: { ...salmon, node_type: 'external' } };
  const state = getPresetsState();
  const methods = data?.results?.cook_settings?.cooking_methods as { cooking_method: string }[];
  // Keeps the names of the functions and drops their settings, since the names decide whether the
  // preset still fits.
  const cooking_methods = methods.slice(0, count).map(({ cooking_method }) => ({ cooking_method }));
  // `Calculator` is replaced as a whole, so the oven's nodes are the only presets in this state.
  const { getScreen } = await openPresets({
    state: { ...state, Calculator: { calculatorNodesByPath: { 4: nodes } } },
    deviceId: 'oven',
    cookSettings: { path, cooking_methods },
  });
  // Both screens have this button. Waiting for it gives a replacement of the screen time to happen
  // before the name is read.
  await expect.element(button('Start')).toBeVisible();
  expect(getScreen()).toBe(screen);
});

test('with the keyboard, the focus moves to the next level, and back to the last one', async () => {
  await openPresets();
  // Focuses the button and presses Enter instead of clicking, so that the focus is where a
  // keyboard user would have it.
  const press = async (name: string) => {
    ((await button(name).findElement()) as HTMLElement).focus();
    await userEvent.keyboard('{Enter}');
  };
  await press('Beef');
  await expect.element(button('Roast')).toBeVisible();
  // The last level, which had the focus, is still fading out.
  await userEvent.tab();
  expect(document.activeElement?.textContent).toBe('Beef');
  await userEvent.keyboard('{Escape}');
  // The level that was left has to be gone first. Otherwise Tab could still land on one of its
  // buttons.
  await expect.element(button('Roast')).not.toBeInTheDocument();
  await userEvent.tab();
  // "Steak" is the first quick pick.
  expect(document.activeElement?.textContent).toBe('Steak');
});

test('the browser’s back button closes the search, goes up a level, and then leaves', async () => {
  const { getScreen } = await renderApp({ routes: [{ name: 'Main' }], state: getPresetsState() });
  // Tells the entries of the browser's history apart by the ID in their state.
  const getEntry = () => window.history.state?.id;
  // The ID is written after the app has rendered. Reading it earlier would give undefined as the
  // first entry.
  await vi.waitFor(() => expect(getEntry()).toBeDefined());
  const first = getEntry();
  navigate('SetupCookModal', { screen: SCREENS.PRESETS, params: { deviceId: 'hub' } });
  await vi.waitFor(() => expect(getEntry()).not.toBe(first));
  const presets = getEntry();
  // Going back is asynchronous. The listener is added before the call, and the promise resolves
  // once the browser has changed the entry.
  const goBack = () =>
    new Promise((resolve) => {
      window.addEventListener('popstate', resolve, { once: true });
      window.history.back();
    });

  await button('Beef').click();
  await expect.element(button('Roast')).toBeVisible();
  await button('Search').click();
  // The first step back closes the search and shows the beef level again, the second goes up to
  // the first level. After both, the current entry must be that of the presets again, so that the
  // next step back still reaches the app.
  for (const next of ['Roast', 'Salmon']) {
    await goBack();
    await expect.element(button(next)).toBeVisible();
    await vi.waitFor(() => expect(getEntry()).toBe(presets));
  }
  await goBack();
  await vi.waitFor(() => expect(getScreen()).toBe('Main'));
});

test('a double press skips no food and starts no cook, and opening the search keeps the choices', async () => {
  // Opens the beef level directly. `seen` collects the dispatched actions for the check at the
  // end.
  const { actions: seen } = await openPresets({ selectedNodePath: 'root|beef' });
  await button('Steak').click();
  await button('More').click();
  await button('More').click();
  // Two presses on "More" gave three steaks. If the second press on "Next" counted, the page would
  // already show "Steak 2 of 3".
  await pressTwice(button('Next').last());
  await expect.element(page.getByText('Steak 1 of 3')).toBeVisible();
  await pressTwice(button('Next').last());
  await expect.element(page.getByText('Steak 2 of 3')).toBeVisible();
  await expect.element(button(/Probe 2/)).toBeVisible();

  // The search is closed in two ways, with Escape and with "Cancel", and both must come back to
  // the second steak and its probe.
  await button('Search').click();
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('Steak 2 of 3')).toBeVisible();
  // The search fades out. Without this wait, the next step could find the old "Cancel" button.
  await expect.element(button('Cancel')).not.toBeInTheDocument();
  await button('Search').click();
  await button('Cancel').click();
  await expect.element(button(/Probe 2/)).toBeVisible();
  await button('Next').last().click();
  await expect.element(page.getByText('Steak 3 of 3')).toBeVisible();
  // This is the last question, so the second press falls into the change to the results, where
  // cooks can be started.
  await pressTwice(button('Next').last());
  await expect.element(button('Start All Sessions')).toBeEnabled();
  // Checked after the start button is enabled, when a press that got through would have had its
  // effect.
  expect(seen.map(({ type }) => type)).not.toContain('DEVICE_START_COOK_PROMISE');
});

// "Roast" is another food of the beef level. Seeing it shows that the quick pick opened that list
// and not just the question about the steak.
test('a quick pick opens the level on which its food is listed', async () => {
  await openPresets();
  await expect.element(page.getByText('Quick Picks')).toBeVisible();
  await button('Steak').click();
  await expect.element(button('Roast')).toBeVisible();
  await expect.element(page.getByText('How many?')).toBeVisible();
});

test('even with large texts, the last food can be seen above the question “How many?”', async () => {
  await page.viewport(360, 480);
  // Registered right after the change, so the usual size comes back even if the test fails.
  onTestFinished(() => page.viewport(390, 844));
  setTextSize(2);
  await openPresets();
  await button('Steak').click();
  const question = page.getByText('How many?');
  await expect.element(question).toBeVisible();
  await awaitStillPage();
  enlargeTexts(2);
  const last = button('Roast').element();
  // Scrolls everything around the last food to its end, whichever ancestor it is that scrolls. The
  // browser limits the value for those that can't.
  for (let view = last.parentElement; view; view = view.parentElement) view.scrollTop = view.scrollHeight;
  await awaitStillPage();
  // The food must end above the place where the question begins, so a partial overlap fails as
  // well.
  expect(last.getBoundingClientRect().bottom).toBeLessThan(question.element().getBoundingClientRect().top);
});

test('the user can retry if the presets couldn’t be loaded', async () => {
  // Without stored nodes, the screen has to load them when it opens.
  const { dispatch, actions: seen } = await openPresets({ state: getPresetsState({ nodes: {} }) });
  const getLoads = () => seen.filter(({ type }) => type === 'GET_CALCULATOR_DATA');
  await vi.waitFor(() => expect(getLoads()).toHaveLength(1));
  const error = { code: 'offline', message: 'No network' };
  // The test plays the part of the request: it dispatches the failure here and the loaded nodes
  // further down.
  dispatch(actions.getCalculatorDataFailed(error, { deviceCategoryId: '3' }));
  await button('Try Again').click();
  // One load from opening the screen and one from the retry.
  expect(getLoads()).toHaveLength(2);
  dispatch(actions.getCalculatorNodesByPathSuccess({ deviceCategoryId: '3', nodes: presetTree }));
  await expect.element(button('Salmon')).toBeVisible();
  await expect.element(button('Try Again')).not.toBeInTheDocument();
});

test('stored presets that are shown are only updated after the user has left the screen', async () => {
  const state = getPresetsState();
  // The presets are stored, but their last load failed, so there is a reason to load them again.
  const load = { loading: false, error: { code: 'offline', message: 'No network' } };
  const { actions: seen } = await openPresets({
    state: { ...state, Calculator: { ...state.Calculator, categoryLoads: { 3: load } } },
  });
  await button('Beef').click();
  // Waits for the next level, so that a load started by opening the screen or by the press would
  // already be among the actions.
  await expect.element(button('Roast')).toBeVisible();
  const getLoads = () => seen.filter(({ type }) => type === 'GET_CALCULATOR_DATA');
  expect(getLoads()).toEqual([]);
  await button('Close').click();
  await vi.waitFor(() => expect(getLoads()).toHaveLength(1));
});

test('a food from the hub’s presets can be cooked in the user’s oven', async () => {
  await openPresets({ selectedNodePath: 'root|salmon' });
  await button(/MiniOven/).click();
  // The oven is offline, so the app doesn't select it automatically.
  await button(/Big Oven/).click();
  await expect.element(page.getByRole('heading', { name: 'Baked Salmon' })).toBeVisible();
  // Going back from the oven's preset returns to the salmon in the hub's presets, where "Grill" is
  // another choice.
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Grill')).toBeVisible();
});

test('a user without an oven sees information about it, until the user hides it', async () => {
  const state = getPresetsState();
  // Keeps the hub and leaves out all other devices, so the user has no oven.
  const { hub } = state.Device.uniqueDevices;
  await openPresets({
    selectedNodePath: 'root|salmon',
    state: { ...state, Device: { ...state.Device, uniqueDevices: { hub } } },
  });
  await button(/Cook with the.*MiniOven/).click();
  await expect.element(page.getByText(/Know exactly when your food's ready/)).toBeVisible();
  // Ticking the box is what hides the information for good. Closing the dialog then brings the
  // presets back, where the button is gone but the other choices remain.
  await page.getByRole('checkbox').click();
  dialogs.hideAll();
  await expect.element(button(/MiniOven/)).not.toBeInTheDocument();
  await expect.element(button('Grill')).toBeVisible();
});
