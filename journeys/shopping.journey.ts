import { expect, test } from 'vitest';
import { openHome } from './logIn.ts';
import { changePhoneWorld } from './phone.ts';

test('a recipe’s ingredients are bought, and bought again from the old basket', async () => {
  const page = await openHome();
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  await changePhoneWorld('url', { url: 'torvel://recipes/chickpea-curry' });
  await button('Add (7) to basket').click();
  await button('items added to basket in more section View Basket').click();

  await page.getByRole('radio', { name: /^Walmart/ }).click();
  await button('Select').click();
  await button('Details: Coconut Chickpea Curry').click();
  await page.getByRole('checkbox', { name: 'Onion' }).click();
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
  // The choice of the shop is no step of the way back.
  await button('Back').click();
  await button('Edit basket (7)').waitFor();
});
