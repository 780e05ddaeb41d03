import { expect, test } from 'vitest';
import { openHome } from './logIn.ts';

test('what was cooked once is bought again: from an old basket to the shop and back', async () => {
  const page = await openHome();
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  await page.getByRole('tab', { name: 'More' }).click();

  await button(/^Basket/).click();
  await page.getByRole('radio', { name: /^Walmart/ }).click();
  await button('Select').click();
  await page.getByText('There are no items in your cart').waitFor();

  const openHistory = async () => {
    await button('More').click();
    await button('Basket History').click();
  };
  await openHistory();
  await button(/^Ordered on/).click();
  await button('Add all recipes').click();
  await button('Details: Crisp Rosemary Potatoes').click();
  await page.getByRole('checkbox', { name: 'Salt' }).uncheck();
  await page.getByText('2 RECIPES, 10 ITEMS').waitFor();

  const opened = page.context().waitForEvent('page');
  await button('shop with Walmart').click();
  const shop = await opened;
  await shop.getByRole('heading', { name: 'Your order at Walmart' }).waitFor();
  expect(await shop.getByRole('listitem').allTextContents()).toHaveLength(10);
  await shop.close();

  await button('yes, empty the basket').click();
  await page.getByText('There are no items in your cart').waitFor();
  await openHistory();
  await expect.poll(() => button(/^Ordered on/).allTextContents()).toHaveLength(2);
  expect(
    await button(/^Ordered on/)
      .first()
      .textContent(),
  ).toContain('Walmart');

  await button('Back').click();
  await page.getByRole('heading', { name: 'My Basket' }).waitFor();
  await button('Back').click();
  await page.getByRole('tab', { name: 'More' }).waitFor();
});
