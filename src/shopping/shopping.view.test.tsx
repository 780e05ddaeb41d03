/*
 * Runs the shopping screens in a browser against the simulated service that `openShopping`
 * returns, and checks both what the user sees and what the service received. The tests steer the
 * service through its fields: `late` collects functions that release held responses, `isSilent`
 * stalls the network, and `failing` or `refusing` names a request that goes wrong. `answered` and
 * `sent` then show what got through. Timers are held where a test must act during an announcement
 * or a wait. Most expectations poll, because screens and requests settle asynchronously.
 */
import { Linking } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import { shareSheet } from '@/platform/share';
import { authActionCreators } from '@/state/auth/actions';
import { holdTimers } from '@/testing/holdTimers';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { awaitStableValue } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { openShopping } from './testing';

// Load the code in advance, because loading it in a test could exceed the time limits.
await Promise.all([
  import('./basket/Basket'),
  import('./platform/SelectShoppingPlatform'),
  import('./history/BasketHistory'),
  import('./history/BasketHistoryDetail'),
  import('./changes/sendBasketChanges'),
]);

/**
 * Replaced so that the tests can count the calls without leaving the page.
 */
const openURL = vi.spyOn(Linking, 'openURL');
const shareText = vi.spyOn(shareSheet, 'shareText');

// The spies are shared by all tests here. Without the reset, counts would include calls of earlier
// tests, and the rejection that one test sets up for `openURL` would reach the next ones.
beforeEach(() => {
  openURL.mockReset().mockResolvedValue(undefined);
  shareText.mockReset().mockResolvedValue(undefined);
});

/**
 * Locators search the page anew at each use, so these helpers and the constants below can be
 * created before a screen is open.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });
const text = (content: string | RegExp) => page.getByText(content);
const item = (name: string) => page.getByRole('checkbox', { name });
const shopButton = button('shop with Walmart');
const question = text(/^Did you purchase the items in your basket/);
const notice = page.getByRole('heading', { name: 'YOU ARE LEAVING Torvel' });

/**
 * Presses the button that opens the shop, and stops the clock during the announcement. Returns a function that lets the
 * announcement end.
 */
async function goToShop() {
  await expect.element(shopButton).toBeEnabled();
  // The timers are held before the click, so that the announcement can't run out before the test
  // has seen it.
  const release = holdTimers(3000);
  await shopButton.click();
  await expect.element(notice).toBeVisible();
  return release;
}

test('ticked ingredients are counted and shared, and a removed recipe disappears', async () => {
  await openShopping();
  // Soup has three ingredients and the roast one. Removing the roast leaves 4 - 1 = 3 items, and
  // unticking Pepper leaves 2.
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
  await button('Remove: Sunday Roast with Rosemary Potatoes').click();
  await expect.element(text('1 RECIPE, 3 ITEMS')).toBeVisible();
  await button('Details: Soup').click();
  await item('Pepper').click();
  await expect.element(item('Pepper')).not.toBeChecked();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();

  await button('More').click();
  await button('Share Ingredient List').click();
  await expect.poll(() => shareText.mock.calls).toHaveLength(1);
  // Pepper and the removed recipe are missing. Carrot has an amount and Salt has none, hence the
  // different lines. The spaces and empty lines are part of the expected text.
  const message = 'Torvel Shopping List\n\n\n- Soup -\n \n•  2  -  Carrot\n•  Salt\n';
  expect(shareText).toHaveBeenCalledWith(expect.objectContaining({ message }));
});

test('if another phone changes the ticks, this phone shows the change', async () => {
  const { service, getScreen, getState } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  await item('Salt').click();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  // Waits until no tick is pending on this phone, so that the next change starts from a state that
  // the service knows.
  await expect.poll(() => getState().Shopping.ticks).toEqual({});
  // Plays the other phone, which ticks all the ingredients again, Salt included.
  const ingredients = service.current.ingredients.map((line) => ({ ...line, selected: true }));
  service.current = { ...service.current, ingredients };
  await item('Carrot').click();
  // The number stays at 2, but for another reason: before, Carrot and Pepper were ticked, and now
  // Salt and Pepper are. The check of Salt below tells the two apart.
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await expect.element(item('Salt')).toBeChecked();
  expect(getScreen()).toBe('Basket');
});

test('two quick ticks both count, even if the basket is loaded late after the first one', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  const heldResponses: (() => void)[] = [];
  service.late.currentBasket = heldResponses;
  await item('Salt').click();
  // The basket that is loaded after the first tick is now on its way, and stays held while the
  // second ingredient is pressed.
  await expect.poll(() => heldResponses).toHaveLength(1);
  await item('Carrot').click();
  await expect.element(item('Carrot')).not.toBeChecked();
  // Releases the reload after the first change, then the one after the second. Both times 3 - 2 =
  // 1 item must remain. If the first response could bring Carrot back, the text would say 2 items.
  for (const count of [1, 2]) {
    await expect.poll(() => heldResponses).toHaveLength(count);
    heldResponses.at(-1)?.();
    await expect.element(text('1 RECIPE, 1 ITEM')).toBeVisible();
  }
  await expect.element(item('Salt')).not.toBeChecked();
  await expect.element(item('Carrot')).not.toBeChecked();
  // Pepper alone is still selected, so the service has received both changes and not just the last
  // one.
  expect(service.current.ingredients.filter(({ selected }) => selected)).toHaveLength(1);
});

test('the user’s changes stay visible, even if the response to an earlier request contains the old basket', async () => {
  const { service, getScreen, getState } = await openShopping();
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
  // Leaving and reopening the basket causes a new request, whose response is held until the user
  // has made changes.
  goBack();
  await expect.poll(getScreen).not.toBe('Basket');
  const heldResponses: (() => void)[] = [];
  service.late.currentBasket = heldResponses;
  navigate('Basket');
  await expect.poll(() => heldResponses).toHaveLength(1);
  // Let the service respond to all further requests immediately.
  service.late = {};
  await button('Remove: Sunday Roast with Rosemary Potatoes').click();
  await button('Details: Soup').click();
  await item('Salt').click();
  await expect.poll(() => getState().Shopping).toMatchObject({ ticks: {}, removed: {} });
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  // Releases the response to the request that was made before the changes.
  heldResponses[0]?.();
  // Nothing visible should change, so there is no new element to wait for. Waiting until the
  // number of unticked boxes is stable gives the late response time to do harm before the checks.
  await awaitStableValue(() => document.querySelectorAll('[aria-checked=false]').length);
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await expect.element(item('Salt')).not.toBeChecked();
});

test('changes on a stalled network survive a restart, and are sent before the shop opens', async () => {
  const before = await openShopping();
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
  // From here on no request is answered, so the next changes are visible only because the phone
  // keeps them itself.
  before.service.isSilent = true;
  await button('Remove: Sunday Roast with Rosemary Potatoes').click();
  await button('Details: Soup').click();
  await item('Pepper').click();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();

  before.close();
  // Copies what the first app kept, so that the second one starts with its own state, as after a
  // restart. The service is silent at first there too, which means the reduced numbers must come
  // from the stored changes.
  const stored = structuredClone(before.getState().Shopping);
  const { service } = await openShopping({ stored, isSilent: true });
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await button('Details: Soup').click();
  await expect.element(item('Pepper')).not.toBeChecked();

  service.isSilent = false;
  // `goToShop` returns the function that ends the announcement, and the second pair of parentheses
  // calls it at once.
  (await goToShop())();
  await expect.poll(() => openURL.mock.calls).toHaveLength(1);
  // Keeps just the requests answered before the link to the shop was created. The order of the two
  // changes among themselves doesn't matter.
  const earlierRequests = service.answered.slice(0, service.answered.indexOf('basketCartLink'));
  expect(earlierRequests).toEqual(expect.arrayContaining(['basketIngredientUpdate', 'basketRemoveRecipe']));
  expect(service.current.recipes).toHaveLength(1);
});

test('the link to the shop includes changes that the user makes while the link is created', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  const links: (() => void)[] = [];
  service.late.basketCartLink = links;
  const endNotice = holdTimers(3000);
  await shopButton.click();
  // The first link is requested but held, so the next tick changes the basket while the link is
  // being created.
  await expect.poll(() => links).toHaveLength(1);
  await item('Salt').click();
  await expect.poll(() => service.answered).toContain('basketIngredientUpdate');
  links[0]?.();
  // The first link doesn't contain the change, so the app must discard it and request a second
  // one, without announcing the shop yet.
  await expect.poll(() => links).toHaveLength(2);
  await expect.element(notice).not.toBeInTheDocument();

  // Unticks the remaining two ingredients while the second link is held, which makes that link
  // outdated as well.
  for (const name of ['Carrot', 'Pepper']) await item(name).click();
  links[1]?.();
  await expect.poll(() => links).toHaveLength(3);
  links[2]?.();
  // No ingredient is ticked any more, so the shop must not open.
  await expect.element(shopButton).toBeDisabled();
  // Lets the held timers run before the check, so that an opening that was wrongly started would
  // show up.
  endNotice();
  expect(openURL).not.toHaveBeenCalled();
});

test('a user who returns from the shop to a stalled network sees the basket', async () => {
  const { service } = await openShopping({ status: 'INACTIVE', recipes: ['soup'] });
  await expect.element(question).toBeVisible();
  // The service falls silent only after the question is visible, so it is the answer that gets
  // stuck.
  service.isSilent = true;
  const release = holdTimers(3000);
  await button('No, keep items in basket').click();
  await expect.element(button('Details: Soup')).not.toBeInTheDocument();
  // The basket stays hidden until the held timers run. The app therefore stops waiting for the
  // service after a time, instead of hiding the basket for good.
  release();
  await expect.element(button('Details: Soup')).toBeVisible();
});

test('if the service refuses a tick, the app removes it and shows an error', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  service.refusing = 'basketIngredientUpdate';
  await item('Salt').click();
  await expect.poll(() => toasts.getShown()?.text1).toBe("Couldn't update your basket");
  // Salt was ticked before, so undoing the refused change ticks it again.
  await expect.element(item('Salt')).toBeChecked();
});

test('if the service refuses an answer about the purchase, the app shows the changes of another phone', async () => {
  const { service } = await openShopping({ status: 'INACTIVE' });
  await expect.element(question).toBeVisible();
  // Another phone has finished this basket and a new, empty one has taken its place. The question
  // on this phone is still about the former basket.
  service.current = { ...service.current, basket_id: 'next', status: 'ACTIVE', recipes: [], ingredients: [] };
  await button('No, keep items in basket').click();
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(text(/already$/)).not.toBeInTheDocument();
  expect(service.sent).toEqual([]);
});

// Each row holds the answer, the shops and statuses that the service receives in order, and the
// logged clicks. The first shop is sent because the basket starts with another one than the button
// names. Both buttons also close the drawer, which logs a second click, while Escape only closes
// it and logs one.
test.each([
  [
    'yes, empty the basket',
    ['walmart', 'INACTIVE', 'PURCHASED', 'walmart'],
    ['confirm_basket_purchase', 'confirm_did_not_purchase'],
  ],
  [
    'No, keep items in basket',
    ['walmart', 'INACTIVE', 'ACTIVE'],
    ['confirm_did_not_purchase', 'confirm_did_not_purchase'],
  ],
  ['Escape', ['walmart', 'INACTIVE', 'ACTIVE'], ['confirm_did_not_purchase']],
])(
  'after a visit to the shop, the answer "%s" is sent once, and closing the drawer is only logged',
  async (answer, sent, logged) => {
    // Recording starts before the app opens, so that no click is missed.
    const { getEvents } = recordAnalytics();
    const { service } = await openShopping({ platformId: 'instacart' });
    const endNotice = await goToShop();
    // The shop must not open before the announcement has ended.
    expect(openURL).not.toHaveBeenCalled();
    endNotice();
    await expect.element(question).toBeVisible();
    expect(openURL).toHaveBeenCalledExactlyOnceWith('https://shop.example/cart');
    await expect.element(notice).not.toBeInTheDocument();

    // Presses Escape as long as the question is visible, and returns the question or null. Polling
    // it repeats the key until the drawer reacts.
    const closeByKey = async () => {
      // The drawer ignores the key until it has opened.
      if (question.query()) await userEvent.keyboard('{Escape}');
      return question.query();
    };
    if (answer === 'Escape') await expect.poll(closeByKey).toBeNull();
    else await button(answer).click();
    await expect.element(question).not.toBeInTheDocument();
    await expect.poll(() => service.sent).toEqual(sent);
    // Other clicks are logged on the way to the shop, so only the names that belong to the
    // question are compared.
    const names = getEvents('general.click').map((event) => String(event?.component_name));
    expect(names.filter((name) => name.startsWith('confirm'))).toEqual(logged);
  },
);

test('an answer that can’t be sent shows an error, and is sent when the internet is back', async () => {
  const { service, setOnline } = await openShopping({ status: 'INACTIVE' });
  // Makes one request fail. Nothing resets the field, yet the later attempt succeeds.
  service.failing = 'basketUpdate';
  await button('yes, empty the basket').click();
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  expect(service.sent).toEqual([]);
  setOnline(false);
  await expect.element(text(/^No internet connection found/)).toBeVisible();
  // Coming back online is enough to send the answer again: the test presses no button after the
  // failure.
  setOnline(true);
  await expect.poll(() => service.sent).toEqual(['PURCHASED', 'walmart']);
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(question).not.toBeInTheDocument();
});

test('if the shop can’t be opened, its web address can be copied', async () => {
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  // Overrides the successful result from `beforeEach`, as on a phone where nothing can open the
  // address.
  openURL.mockRejectedValue(new Error('Nothing opens it'));
  const { service } = await openShopping();
  (await goToShop())();
  await button(/Copy Link/).click();
  await expect.element(text('Copied')).toBeVisible();
  expect(writeText).toHaveBeenCalledWith('https://shop.example/cart');
  await expect.element(notice).not.toBeInTheDocument();
  // The user never got to the shop, so the basket must not become inactive and no question may
  // follow.
  expect(service.sent).toEqual([]);
});

test('going back during the announcement of the shop keeps the user in the app', async () => {
  const { service } = await openShopping();
  const endNotice = await goToShop();
  await userEvent.keyboard('{Escape}');
  await expect.element(notice).not.toBeInTheDocument();
  // The announcement was closed before its time was up. Ending the timers now shows that closing
  // it also cancelled the opening.
  endNotice();
  await expect.element(shopButton).toBeEnabled();
  expect(openURL).not.toHaveBeenCalled();
  expect(service.sent).toEqual([]);
});

test('the basket is emptied after a confirmation, and a failure shows an error', async () => {
  const { service } = await openShopping();
  // Opens the menu, chooses the action and confirms it. The test needs these steps twice, first
  // with a failure and then without.
  const emptyBasket = async () => {
    await button('More').click();
    await button('Empty Basket').click();
    await button('Empty').click();
  };
  await expect.element(shopButton).toBeEnabled();
  service.failing = 'basketRemoveAllRecipes';
  await emptyBasket();
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  // The confirmation is still open after the failure, and has to be closed before the menu can be
  // used again.
  await button('Cancel').click();
  await emptyBasket();
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(button('go to recipes')).toBeVisible();
});

test('the chosen shop is saved, and "Back" then returns to the page where the shopping started', async () => {
  // Without a preferred shop and without one on the basket nothing is chosen, so "Select" starts
  // disabled.
  const options = { preferredId: '', platformId: '', screen: 'SelectShoppingPlatform' } as const;
  const { service, actions, getScreen, getRootScreens } = await openShopping(options);
  await expect.element(button('Select')).toBeDisabled();
  await page.getByRole('radio', { name: 'Instacart' }).click();
  await button('Select').click();
  await expect.poll(getScreen).toBe('Basket');
  expect(service.sent).toEqual(['instacart']);
  const shopping = { preferred_platform_id: 'instacart' };
  expect(actions).toContainEqual({ type: 'UPDATE_USER_SETTINGS', payload: { shopping } });
  await expect.element(button('shop with Instacart')).toBeEnabled();
  goBack();
  // No basket was open beneath the page, so the basket took the page's place. Going back therefore
  // skips the choice of the shop.
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test('if the response to the choice of another shop is lost, the button still opens the shop that it names', async () => {
  const { service, getScreen, getState } = await openShopping();
  await expect.element(shopButton).toBeEnabled();
  await text('Walmart').last().click();
  await page.getByRole('radio', { name: 'Instacart' }).click();
  const { platform } = service.current;
  // The service already has the new shop although its response to the app will fail, as when a
  // response is lost on the way.
  service.current.platform = platform && { ...platform, platform_id: 'instacart', name: 'Instacart' };
  service.failing = 'basketUpdate';
  await button('Select').click();
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  const getBasket = () => getState().Shopping.seen.currentBasket;
  // After the failure the app loads the basket again. The test waits until the app knows about the
  // changed shop, because the button relies on that.
  await expect.poll(getBasket).toMatchObject({ platform: { name: 'Instacart' } });
  await button('Not Now').click();
  await expect.poll(getScreen).toBe('Basket');
  // The failed choice was not saved as the preferred shop, so the button still names the former
  // one. Pressing it must set the basket back to that shop before the link is created.
  await shopButton.click();
  await expect.poll(() => service.answered).toContain('basketCartLink');
  expect(service.current.platform?.name).toBe('Walmart');
});

test('purchased baskets that can’t load show an error, and load when the internet is back', async () => {
  const { setOnline } = await openShopping({ screen: 'BasketHistory', failing: 'purchasedBaskets' });
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  setOnline(false);
  await expect.element(text(/^No internet connection found/)).toBeVisible();
  // Loading starts again by itself when the phone is online, without a press on a button.
  setOnline(true);
  await expect.element(button(/^Ordered on March 22nd/)).toBeVisible();
});

test('recipes of a purchased basket can be added to the current one, one by one or all together', async () => {
  // The current basket starts empty, so both recipes of the purchased one can be added.
  const { service, getScreen } = await openShopping({ recipes: [], screen: 'BasketHistory' });
  await button('Ordered on March 22nd Instacart 4 ingredients, 2 recipes').click();
  await expect.element(text('You shopped 2 recipes and 4 items with Instacart')).toBeVisible();
  await button(/^Add: /)
    .first()
    .click();
  await expect.element(button(/^Added: /)).toBeVisible();
  expect(toasts.getShown()).toMatchObject({ text2: 'View Basket', props: { count: 3 } });
  // One of the two recipes is in the basket by now. The button sends both, and the basket must end
  // with 2 recipes, not 3.
  await button('Add all recipes').click();
  await expect.poll(getScreen).toBe('Basket');
  expect(service.current.recipes).toHaveLength(2);
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
});

test('if the service can’t save the chosen shop, the choice stays and an error is shown', async () => {
  const { service, dispatch, getScreen } = await openShopping({ screen: 'SelectShoppingPlatform' });
  await page.getByRole('radio', { name: 'Instacart' }).click();
  await button('Select').click();
  await expect.poll(getScreen).toBe('Basket');
  // The test itself reports the failure of the settings request, which the screen is still waiting
  // for after it has given way to the basket.
  dispatch(authActionCreators.updateUserSettingsFailed({ code: 'server-error', message: 'No' }));
  await expect.poll(() => toasts.getShown()?.text1).toBe('Failed to update');
  // The button still names the new shop, so the error hasn't undone the choice on this phone.
  await expect.element(button('shop with Instacart')).toBeEnabled();
  expect(service.sent).toEqual(['instacart']);
});
