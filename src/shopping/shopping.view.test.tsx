import { Linking } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import { shareSheet } from '@/platform/share';
import { authActionCreators } from '@/state/auth/actions';
import { holdTimers } from '@/testing/holdTimers';
import { settle } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { openShopping } from './testing';

const openURL = vi.spyOn(Linking, 'openURL');
const shareText = vi.spyOn(shareSheet, 'shareText');

beforeEach(() => {
  openURL.mockReset().mockResolvedValue(undefined);
  shareText.mockReset().mockResolvedValue(undefined);
});

const button = (name: string | RegExp) => page.getByRole('button', { name });
const text = (words: string | RegExp) => page.getByText(words);
const item = (name: string) => page.getByRole('checkbox', { name });
const shopButton = button('shop with Walmart');
const question = text(/^Did you purchase the items in your basket/);
const notice = page.getByRole('heading', { name: 'YOU ARE LEAVING Torvel' });

/** Goes to the shop; gives how to let the notice end. */
async function leaveForShop() {
  await expect.element(shopButton).toBeEnabled();
  const release = holdTimers(3000);
  await shopButton.click();
  await expect.element(notice).toBeVisible();
  return release;
}

test('what stays ticked is counted and shared, and a removed recipe is gone', async () => {
  await openShopping();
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
  const message = 'Torvel Shopping List\n\n\n- Soup -\n \n•  2  -  Carrot\n•  Salt\n';
  expect(shareText).toHaveBeenCalledWith(expect.objectContaining({ message }));
});

test('a tick that another phone has changed shows what will be bought', async () => {
  const { service, getScreen, getState } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  await item('Salt').click();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await expect.poll(() => getState().Shopping.ticks).toEqual({});
  const ingredients = service.current.ingredients.map((line) => ({ ...line, selected: true }));
  service.current = { ...service.current, ingredients };
  await item('Carrot').click();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await expect.element(item('Salt')).toBeChecked();
  expect(getScreen()).toBe('Basket');
});

test('two ticks in a row both count, though the basket of the first comes late', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  const late: (() => void)[] = [];
  service.late.currentBasket = late;
  await item('Salt').click();
  await expect.poll(() => late).toHaveLength(1);
  await item('Carrot').click();
  await expect.element(item('Carrot')).not.toBeChecked();
  for (const count of [1, 2]) {
    await expect.poll(() => late).toHaveLength(count);
    late.at(-1)?.();
    await expect.element(text('1 RECIPE, 1 ITEM')).toBeVisible();
  }
  await expect.element(item('Salt')).not.toBeChecked();
  await expect.element(item('Carrot')).not.toBeChecked();
  expect(service.current.ingredients.filter(({ selected }) => selected)).toHaveLength(1);
});

test('what was changed stands, though the page’s own question hangs and then brings the list from before', async () => {
  const { service, getScreen, getState } = await openShopping();
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
  goBack();
  await expect.poll(getScreen).not.toBe('Basket');
  const late: (() => void)[] = [];
  service.late.currentBasket = late;
  navigate('Basket');
  await expect.poll(() => late).toHaveLength(1);
  // All that is asked from now on is answered at once.
  service.late = {};
  await button('Remove: Sunday Roast with Rosemary Potatoes').click();
  await button('Details: Soup').click();
  await item('Salt').click();
  await expect.poll(() => getState().Shopping).toMatchObject({ ticks: {}, removed: {} });
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  late[0]?.();
  await settle(() => document.querySelectorAll('[aria-checked=false]').length);
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await expect.element(item('Salt')).not.toBeChecked();
});

test('what was changed in a network that hangs outlives the app, and the service knows it before the shop does', async () => {
  const before = await openShopping();
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
  before.service.isSilent = true;
  await button('Remove: Sunday Roast with Rosemary Potatoes').click();
  await button('Details: Soup').click();
  await item('Pepper').click();
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();

  before.close();
  const stored = structuredClone(before.getState().Shopping);
  const { service } = await openShopping({ stored, isSilent: true });
  await expect.element(text('1 RECIPE, 2 ITEMS')).toBeVisible();
  await button('Details: Soup').click();
  await expect.element(item('Pepper')).not.toBeChecked();

  service.isSilent = false;
  (await leaveForShop())();
  await expect.poll(() => openURL.mock.calls).toHaveLength(1);
  const asked = service.answered.slice(0, service.answered.indexOf('basketCartLink'));
  expect(asked).toEqual(expect.arrayContaining(['basketIngredientUpdate', 'basketRemoveRecipe']));
  expect(service.current.recipes).toHaveLength(1);
});

test('what is changed while the shop’s link is made is in the one that opens', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  const links: (() => void)[] = [];
  service.late.basketCartLink = links;
  const endNotice = holdTimers(3000);
  await shopButton.click();
  await expect.poll(() => links).toHaveLength(1);
  await item('Salt').click();
  await expect.poll(() => service.answered).toContain('basketIngredientUpdate');
  links[0]?.();
  await expect.poll(() => links).toHaveLength(2);
  await expect.element(notice).not.toBeInTheDocument();

  for (const name of ['Carrot', 'Pepper']) await item(name).click();
  links[1]?.();
  await expect.poll(() => links).toHaveLength(3);
  links[2]?.();
  // Nothing is left to buy.
  await expect.element(shopButton).toBeDisabled();
  endNotice();
  expect(openURL).not.toHaveBeenCalled();
});

test('a person who comes back from the shop into a network that hangs has their list', async () => {
  const { service } = await openShopping({ status: 'INACTIVE', recipes: ['soup'] });
  await expect.element(question).toBeVisible();
  service.isSilent = true;
  const release = holdTimers(3000);
  await button('No, keep items in basket').click();
  await expect.element(button('Details: Soup')).not.toBeInTheDocument();
  release();
  await expect.element(button('Details: Soup')).toBeVisible();
});

test('a tick that the service refuses is taken back, and the person hears of it', async () => {
  const { service } = await openShopping({ recipes: ['soup'] });
  await button('Details: Soup').click();
  service.refusing = 'basketIngredientUpdate';
  await item('Salt').click();
  await expect.poll(() => toasts.getShown()?.text1).toBe("Couldn't change your basket");
  await expect.element(item('Salt')).toBeChecked();
});

test('what another phone has done meanwhile shows after a refusal', async () => {
  const { service } = await openShopping({ status: 'INACTIVE' });
  await expect.element(question).toBeVisible();
  service.current = { ...service.current, basket_id: 'next', status: 'ACTIVE', recipes: [], ingredients: [] };
  await button('No, keep items in basket').click();
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(text(/already$/)).not.toBeInTheDocument();
  expect(service.sent).toEqual([]);
});

test.each([
  ['yes, empty the basket', ['walmart', 'INACTIVE', 'PURCHASED', 'walmart']],
  ['No, keep items in basket', ['walmart', 'INACTIVE', 'ACTIVE']],
  ['Escape', ['walmart', 'INACTIVE', 'ACTIVE']],
])('after a visit to the shop, the answer %s counts alone', async (answer, sent) => {
  const { service } = await openShopping({ platformId: 'instacart' });
  const endNotice = await leaveForShop();
  expect(openURL).not.toHaveBeenCalled();
  endNotice();
  await expect.element(question).toBeVisible();
  expect(openURL).toHaveBeenCalledExactlyOnceWith('https://shop.example/cart');
  await expect.element(notice).not.toBeInTheDocument();

  if (answer === 'Escape') await userEvent.keyboard('{Escape}');
  else await button(answer).click();
  await expect.element(question).not.toBeInTheDocument();
  await expect.poll(() => service.sent).toEqual(sent);
});

test('an answer that the service did not hear is told, and sent when the internet is back', async () => {
  const { service, setOnline } = await openShopping({ status: 'INACTIVE' });
  service.failing = 'basketUpdate';
  await button('yes, empty the basket').click();
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  expect(service.sent).toEqual([]);
  setOnline(false);
  await expect.element(text(/^No internet connection found/)).toBeVisible();
  setOnline(true);
  await expect.poll(() => service.sent).toEqual(['PURCHASED', 'walmart']);
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(question).not.toBeInTheDocument();
});

test('the address of a shop that cannot be opened is there to copy', async () => {
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  openURL.mockRejectedValue(new Error('Nothing opens it'));
  const { service } = await openShopping();
  (await leaveForShop())();
  await button(/Copy Link/).click();
  await expect.element(text('Copied')).toBeVisible();
  expect(writeText).toHaveBeenCalledWith('https://shop.example/cart');
  await expect.element(notice).not.toBeInTheDocument();
  expect(service.sent).toEqual([]);
});

test('a person who goes back while the app is about to be left stays in it', async () => {
  const { service } = await openShopping();
  const endNotice = await leaveForShop();
  await userEvent.keyboard('{Escape}');
  await expect.element(notice).not.toBeInTheDocument();
  endNotice();
  await expect.element(shopButton).toBeEnabled();
  expect(openURL).not.toHaveBeenCalled();
  expect(service.sent).toEqual([]);
});

test('the basket is emptied after a question, which tells when that failed', async () => {
  const { service } = await openShopping();
  const ask = async () => {
    await button('More').click();
    await button('Empty Basket').click();
    await button('Empty').click();
  };
  await expect.element(shopButton).toBeEnabled();
  service.failing = 'basketRemoveAllRecipes';
  await ask();
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  await button('Cancel').click();
  await ask();
  await expect.element(text('There are no items in your cart')).toBeVisible();
  await expect.element(button('go to recipes')).toBeVisible();
});

test('the chosen shop is kept, and one step back leads to where the shopping began', async () => {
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
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test('old baskets that did not come are no sign that there are none, and come with the internet', async () => {
  const { setOnline } = await openShopping({ screen: 'BasketHistory', failing: 'purchasedBaskets' });
  await expect.element(text(/^Something went wrong/)).toBeVisible();
  setOnline(false);
  await expect.element(text(/^No internet connection found/)).toBeVisible();
  setOnline(true);
  await expect.element(button(/^Ordered on March 22nd/)).toBeVisible();
});

test('recipes of an old basket come into the new one, one or all', async () => {
  const { service, getScreen } = await openShopping({ recipes: [], screen: 'BasketHistory' });
  await button('Ordered on March 22nd Instacart 4 ingredients, 2 recipes').click();
  await expect.element(text('You shopped 2 recipes and 4 items with Instacart')).toBeVisible();
  await button(/^Add: /)
    .first()
    .click();
  await expect.element(button(/^Added: /)).toBeVisible();
  expect(toasts.getShown()).toMatchObject({ text2: 'View Basket', props: { count: 3 } });
  await button('Add all recipes').click();
  await expect.poll(getScreen).toBe('Basket');
  expect(service.current.recipes).toHaveLength(2);
  await expect.element(text('2 RECIPES, 4 ITEMS')).toBeVisible();
});

test('a shop that the service doesn’t remember stays the chosen one, and the person hears of it', async () => {
  const { service, dispatch, getScreen } = await openShopping({ screen: 'SelectShoppingPlatform' });
  await page.getByRole('radio', { name: 'Instacart' }).click();
  await button('Select').click();
  await expect.poll(getScreen).toBe('Basket');
  dispatch(authActionCreators.updateUserSettingsFailed({ code: 'server-error', message: 'No' }));
  await expect.poll(() => toasts.getShown()?.text1).toBe('Failed to update');
  await expect.element(button('shop with Instacart')).toBeEnabled();
  expect(service.sent).toEqual(['instacart']);
});
