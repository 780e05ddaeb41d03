import { expect, test } from 'vitest';
import { openHome, sam } from './logIn.ts';
import { openKitchenPage, pressOrAwaitNext } from './phone.ts';

test('a newcomer opens the page that the start command prints, and cooks a steak there', async () => {
  const { page, phone } = await openKitchenPage();
  const press = (name: string) => phone.getByRole('button', { name, exact: true }).click();
  await phone.getByRole('link', { name: 'Log in' }).click();
  await phone.getByRole('textbox', { name: 'Email' }).fill(sam.email);
  await phone.getByRole('textbox', { name: 'Password' }).fill(sam.password);
  await press('Log In');
  await press('Manual');
  for (const key of ['1', '3', '5', 'Save', 'Start']) await press(key);

  await page.getByLabel('Food on probe 1').selectOption('steak');
  await page.getByLabel('Place of probe 1').selectOption('grill');
  await page.getByRole('button', { name: '60 ×' }).click();
  const end = phone.getByText('Cook Complete!').first();
  await pressOrAwaitNext(phone.getByRole('button', { name: 'Got It' }), end);
  await end.waitFor();
  // Check that the whole phone is visible without scrolling.
  const { y = 0, height = 0 } = (await page.locator('iframe').boundingBox()) ?? {};
  expect(y + height).toBeLessThanOrEqual(900);
});

test('on a wide screen the app is centred, and its recipes start at its left edge', async () => {
  const page = await openHome({ viewport: { width: 1440, height: 900 } });
  await page.getByRole('tab', { name: 'Recipes' }).click();
  const title = page.getByText('New Recipes');
  const first = title.locator('xpath=following::img[1]');
  const [edge = 0, begin = 0] = await Promise.all(
    [title, first].map(async (place) => (await place.boundingBox())?.x),
  );
  expect(edge).toBeGreaterThan(400);
  expect(Math.abs(begin - edge)).toBeLessThan(20);
});
