/*
 * Drives the recipe page in a browser and checks what the user sees, which screen opens and what
 * is dispatched or sent. The tests begin with `openRecipe`, which opens the page and returns
 * handles such as `dispatch`, `actions` and `getScreen`. They then press buttons by their
 * accessible names and wait for the result. Other recipes are put straight into the store with
 * `getOverviewRecipeSuccess`, as if a response had arrived. The GraphQL client and the timers are
 * shared by the tests, so a test that changes them registers the way back with `onTestFinished`.
 */
import { ApolloLink } from '@apollo/client';
import { throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { getCurrentRoute, navigate } from '@/navigation/navigationService';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { networkActionCreators } from '@/state/network/actions';
import { overviewActionCreators as overview } from '@/state/overview/actions';
import { holdTimers } from '@/testing/holdTimers';
import { createSilentSound } from '@/testing/silentSound';
import { nextFrame } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { createFullRecipe, openRecipe } from '../testing';

// Load the code in advance, because loading it in a test could exceed the time limits.
await Promise.all([
  import('./RecipeOverview'),
  import('./PrepIngredient'),
  import('@/ui/shared/video/LegacyVideo'),
]);

/**
 * `exact` compares the whole name including its case, so 'Start' doesn't find "START GUIDED
 * COOKING". It has no effect on a regular expression. The result is a locator, which searches
 * again at every use, so it can be kept while the page changes.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * `first` is needed because a text may occur several times, and a locator with several matches is
 * an error.
 */
const see = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible();

test('the button for the whole description is only shown if the description is cut off', async () => {
  const { dispatch } = await openRecipe();
  const more = button('Read More');
  await more.click();
  await expect.element(more).not.toBeInTheDocument();

  // Stores the recipe before opening its page, so that the page finds it and has no reason to
  // request it.
  const show = (recipe_id: string, description: string) => {
    const data = { ...createFullRecipe(), recipe_id, description };
    dispatch(overview.getOverviewRecipeSuccess({ recipeId: recipe_id, data }));
    navigate('RecipeOverview', { recipeId: recipe_id });
  };
  // 9 × 19 = 171 characters, which is too long for the shortened description.
  show('long', 'Crisp at the edge. '.repeat(9));
  await expect.element(more).toBeVisible();
  // The id stays the same, so the text of a known recipe shrinks to 18 characters. The button must
  // follow the new text, not the earlier measurement.
  show('long', 'Crisp at the edge.');
  await expect.element(more).not.toBeInTheDocument();
});

test('a press on the stars scrolls to the ratings, even if they aren’t rendered yet', async () => {
  // Comes before `openRecipe`, so that it is already in force when the page renders. The function
  // it returns runs when the test ends, even if the test fails.
  onTestFinished(holdTimers(400));
  await openRecipe();
  // Matches the name with ratings as well as without them.
  await button(/Ratings$|^No ratings/).click();
  await expect.element(page.getByRole('heading', { name: 'RATINGS' })).toBeInViewport();
});

test('a press on a step starts the cook at that step, and only once', async () => {
  const { actions, getScreen } = await openRecipe();
  const { steps } = createFullRecipe();
  await page.getByRole('tab', { name: 'INSTRUCTIONS' }).click();
  await button(/^Step 6/).click();
  await vi.waitFor(() => expect(getScreen()).toBe('GuidedCooking'));
  // Steps are numbered from 1 and indexes start at 0, so "Step 6" gives 6 - 1 = 5.
  expect(getCurrentRoute()?.params).toMatchObject({ stepIndex: 5, jumpStart: true });
  // `toMatchObject` also compares the length of an array, so a second session would fail here.
  // `numberOfSteps` counts the whole recipe, not the steps that remain after the sixth.
  expect(actions.filter(guidedCookingActions.createGuidedSession.match)).toMatchObject([
    { payload: { recipeId: 'chocolate-chip-cookies', deviceTypes: ['TV11'], numberOfSteps: steps.length } },
  ]);
});

test('a playing video doesn’t restart when the phone leaves the Wi-Fi, and pauses when another page opens', async () => {
  // The app inserts the resolution after the last slash. Behind the "#" it doesn't change the file's address.
  const recipe = { ...createFullRecipe(), cover_video: `${createSilentSound(60)}#/` };
  // Start on Wi-Fi, so that the later change to a mobile connection is a real change.
  const { dispatch } = await openRecipe({
    recipe,
    state: { Network: { netInfo: { type: 'wifi' } as never } },
  });
  await button('Play').click();
  const video = document.querySelector('video') as HTMLVideoElement;
  await expect.poll(() => video.paused).toBe(false);
  dispatch(networkActionCreators.setNetInfo({ type: 'cellular', isInternetReachable: true } as never));
  // Give the page two frames to react to the new connection. Without them, the check could pass
  // before anything had a chance to change.
  await nextFrame();
  await nextFrame();
  // A browser loads a video from the start when its `src` is set, so the address shows whether
  // playback could go on.
  expect(video.src).toContain('720');
  navigate('Basket');
  await expect.poll(() => video.paused).toBe(true);
});

test('cooking from the start begins with the ingredients, and going back leads to the recipe', async () => {
  const { getScreen, getRootScreens } = await openRecipe();
  await button('START GUIDED COOKING').click();
  await expect.element(page.getByRole('checkbox', { name: /flour/ })).toBeVisible();
  await button('DONE PREPPING').click();
  await vi.waitFor(() => expect(getScreen()).toBe('GuidedCooking'));
  // The list of ingredients is missing here although it was just open: the steps took its place,
  // so going back skips it.
  expect(getRootScreens()).toEqual(['Main', 'RecipeOverview', 'GuidedCooking']);
  // `jumpStart` is what differs from a press on a step, which passes true.
  expect(getCurrentRoute()?.params).toMatchObject({ stepIndex: 0, jumpStart: false });
});

test('while a recipe is ending, only the buttons on its own page are busy', async () => {
  const { dispatch } = await openRecipe();
  const start = button('START GUIDED COOKING');
  // Another recipe is ending. The button is then disabled, but it shows no progress, because its
  // own recipe isn't the one that is ending.
  dispatch(guidedCookingActions.deleteGuidedSession({ recipeId: 'stew' }));
  await expect.element(start).toBeDisabled();
  await expect.element(start).not.toHaveAttribute('aria-busy', 'true');
  dispatch(guidedCookingActions.deleteGuidedSession({ recipeId: 'chocolate-chip-cookies' }));
  await expect.element(start).toHaveAttribute('aria-busy', 'true');
  // Scroll down, so that the small button appears.
  await button(/Ratings$|^No ratings/).click();
  await expect.element(button('Start')).toHaveAttribute('aria-busy', 'true');
});

// An empty list means that the settings are loaded and contain no shop. `undefined` means that
// they aren't loaded, and then the user must not be asked for a shop. The first two columns only
// complete the title.
test.each([
  ['the choice of a shop', 'there is none', [], 'SelectShoppingPlatform'],
  ['the basket, not the choice of a shop,', 'nobody knows yet whether there is one', undefined, 'Basket'],
])('with a first recipe, the basket button opens %s if %s', async (_, _why, settings, screen) => {
  const { service, getScreen } = await openRecipe();
  // Set the user after the page has opened. The effect in `useRecipeBasket` that requests missing
  // settings doesn't depend on them, so it doesn't run again because of this change.
  getStore().dispatch(authActionCreators.setUser({ settings }));
  const count = createFullRecipe().ingredients.length;
  await button(`Add (${count}) to basket`).click();
  // This name appears once the recipe is in the basket, so the locator waits for that. The second
  // press then opens the basket instead of adding the recipe again.
  await button(`Edit basket (${count})`).click();
  // `toEqual` on the whole list also proves that the second press sent nothing.
  expect(service.sent).toEqual([
    {
      name: 'BasketAddRecipes',
      variables: {
        basket: {
          basket_id: 'current',
          platform_id: 'instacart',
          recipes: [{ recipe_id: 'chocolate-chip-cookies' }],
          status: 'ACTIVE',
        },
      },
    },
  ]);
  // `openBasket` hides the message about the added recipe before it navigates.
  expect(toasts.getShown()).toBeUndefined();
  expect(getScreen()).toBe(screen);
});

test('ingredients that were removed from the shopping list return when it is opened again', async () => {
  await openRecipe();
  const openList = async () => {
    await button('More').click();
    await button('Share Ingredients').click();
    await expect.element(button('Share Ingredients (6)')).toBeVisible();
  };
  await openList();
  const remove = button('Delete: flour');
  // Reach the button with the keyboard, which works without a swipe.
  (remove.element() as HTMLElement).focus();
  await remove.click();
  await expect.element(button('Share Ingredients (5)')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  // Wait until the dialog is gone. Otherwise, `openList` could still find the old one.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // This call is the actual check, because `openList` expects all 6 ingredients.
  await openList();
});

test('comments that couldn’t be loaded are requested again', async () => {
  const { dispatch } = await openRecipe();
  const { link } = graphqlClient;
  // The client outlives the test, so the working link must return even if an expectation fails.
  onTestFinished(() => graphqlClient.setLink(link));
  const failingLink = new ApolloLink(() => throwError(() => new Error('Out of order')));
  const isCommentsQuery = ({ operationName = '' }) => operationName === 'GetRecipeOverviewComments';
  // Only the query for comments fails. Other requests still take the working link, so the rest of
  // the page loads normally.
  graphqlClient.setLink(ApolloLink.split(isCommentsQuery, failingLink, link));
  // A second recipe is needed, because the page of the first one was opened while the link still
  // worked.
  const data = { ...createFullRecipe(), recipe_id: 'stew' };
  dispatch(overview.getOverviewRecipeSuccess({ recipeId: 'stew', data }));
  navigate('RecipeOverview', { recipeId: 'stew' });
  await expect.element(button('Try Again')).toBeVisible();
  // Look up the element before the link is repaired. The press can then follow without any waiting
  // in which an automatic retry could come first.
  const retry = button('Try Again').element() as HTMLElement;
  graphqlClient.setLink(link);
  // Press at once, because the page also retries automatically.
  retry.click();
  await expect.element(button('Try Again')).not.toBeInTheDocument();
});

test('each recipe has its own page, which retries when the phone is online again', async () => {
  const { actions, dispatch } = await openRecipe();
  await see('Chocolate Chip Cookies');
  navigate('RecipeOverview', { recipeId: 'soup' });
  // A function, because `actions` grows during the test and must be filtered anew for each check.
  const listRequestedIds = () =>
    actions.filter(overview.getOverviewRecipe.match).map(({ payload }) => payload);
  // The exact list shows that the first recipe, which was already loaded, wasn't requested.
  await vi.waitFor(() => expect(listRequestedIds()).toEqual(['soup']));
  await expect.element(page.getByRole('heading', { name: 'Recipe', exact: true })).toBeInTheDocument();
  const setOnline = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));

  // Go offline before the failure, so that `setOnline(true)` is a change that can trigger the
  // retry.
  setOnline(false);
  dispatch(overview.getOverviewRecipeFailed('Offline'));
  await expect.element(page.getByTestId('PageError')).toBeVisible();
  // Count from here, so that the checks below don't depend on how many requests came before.
  const requestCount = listRequestedIds().length;
  setOnline(true);
  await vi.waitFor(() => expect(listRequestedIds()).toHaveLength(requestCount + 1));
  dispatch(overview.getOverviewRecipeFailed('Refused'));
  await button('Try Again').click();
  // One request came from the return of the connection and one from the press, so a further
  // automatic one would fail here.
  expect(listRequestedIds()).toHaveLength(requestCount + 2);
  // The button stays visible until a response arrives.
  await expect.element(button('Try Again')).toHaveAttribute('aria-busy', 'true');
  const data = { ...createFullRecipe(), recipe_id: 'soup', name: 'Soup of the Day' };
  dispatch(overview.getOverviewRecipeSuccess({ recipeId: 'soup', data }));
  await see('Soup of the Day');
  await expect.element(page.getByTestId('PageError')).not.toBeInTheDocument();
});
