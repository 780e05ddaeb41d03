import { expect, test } from 'vitest';
import type { Basket } from '../simulator/services/baskets.ts';
import { openHome } from './logIn.ts';
import { cloud } from './phone.ts';

test('the ingredients of a liked recipe are ordered, and ordered again from the old basket', async () => {
  const page = await openHome();
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  await page.getByRole('tab', { name: 'More' }).click();
  await button('Favorites').click();
  await button(/Cooker Mushroom Risotto$/).click();
  await button('Add (7) to basket').click();
  await button('Basket, 7').click();

  await page.getByRole('radio', { name: /^Walmart/ }).click();
  await button('Select').click();
  await button('Details: Mushroom Risotto').click();
  await page.getByRole('checkbox', { name: 'Shallot' }).click();
  await page.getByText('1 RECIPE, 6 ITEMS').waitFor();

  const opened = page.context().waitForEvent('page');
  await button('shop with Walmart').click();
  const shop = await opened;
  await shop.getByRole('heading', { name: 'Your order at Walmart' }).waitFor();
  expect(await shop.getByRole('listitem').count()).toBe(6);
  await shop.close();
  await button('yes, empty the basket').click();
  await page.getByText('There are no items in your cart').waitFor();

  await button('More').click();
  await button('Basket History').click();
  await button(/^Ordered on .*Walmart/).click();
  await button('Add all recipes').click();
  await page.getByText('1 RECIPE, 7 ITEMS').waitFor();
  // Go back to the basket. The page where the shop was chosen is skipped.
  await button('Back').click();
  await button('Edit basket (7)').click();

  // Check that changes made without a network survive a restart of the app.
  await button('Details: Mushroom Risotto').click();
  cloud.switches.add({ path: '/graphql', silence: 'drop' });
  await page.getByRole('checkbox', { name: 'Butter' }).click();
  await page.getByText('1 RECIPE, 6 ITEMS').waitFor();
  await page.reload();
  await page.getByRole('tab', { name: 'More' }).click();
  await button('Basket, 7').click();
  await page.getByText('1 RECIPE, 6 ITEMS').waitFor();
  cloud.switches.clear();
  const getSelectedIngredients = () =>
    cloud.store
      .records<Basket>('baskets')
      .all()
      .filter(({ status }) => status === 'ACTIVE')
      .flatMap(({ ingredients }) => ingredients.filter(({ selected }) => selected));
  await expect.poll(getSelectedIngredients).toHaveLength(6);
});
