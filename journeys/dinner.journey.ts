import type { Page } from 'playwright';
import { test } from 'vitest';
import { findRecipe } from './findRecipe.ts';
import { type Appliance, findAppliance, openKitchen } from './hubKitchen.ts';
import { logIn, nora, openHome, openSignIn } from './logIn.ts';
import { control } from './phone.ts';

const DISH = 'Golden Chicken Stock';

const pressOn = (page: Page) => (name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();
const seeOn =
  (page: Page) =>
  (words: string | RegExp): Promise<void> =>
    page.getByText(words, { exact: true }).filter({ visible: true }).last().waitFor();

async function write(page: Page, field: string, words: string): Promise<void> {
  await page.getByRole('textbox', { name: field }).fill(words);
  await pressOn(page)('Send');
  await seeOn(page)(words);
}

/** Nora's phone, at the page of the dish. */
async function openGuest() {
  const page = await openSignIn();
  await logIn(page, nora);
  await pressOn(page)('Not now');
  await pressOn(page)('Select Later');
  await findRecipe(page, DISH);
  return page;
}

test('a stock is cooked and shown, talked about by two who see each other’s words at once, and made again', {
  timeout: 180_000,
}, async () => {
  await control('DELETE', 'state');
  const guestPhone = openGuest();
  const page = await openHome();
  const press = pressOn(page);
  const { see, passTime } = await openKitchen(page);
  const { id } = await findAppliance<Appliance>('cooker');

  await findRecipe(page, DISH);
  await press(/guided cooking$/i);
  await press(/^Done prepping/i);
  await press('SELECT A COOKER');
  await page.getByRole('radio', { name: 'Big Pot' }).click();
  await press('Next');
  await press('NEXT');
  await see('SLIDE TO SKIP STAGE');
  await control('POST', 'kitchen/appliance', { id, press: 'start' });
  await see('BUILDING PRESSURE');
  await passTime(90 * 60);
  await press('END THIS RECIPE');
  await press('Got It');

  await press('Share');
  await press('Open Camera');
  await press('Take a photo');
  const picture = page.waitForEvent('download');
  await press('Share');
  await picture;
  await press('Exit');
  await press('Exit Guided Cooking');

  await press(/^Add a comment/);
  await write(page, 'Add a comment', 'Clear as gold');
  // Only what has arrived can be changed.
  await page.getByRole('button', { name: 'More: sam.cooks' }).waitFor();
  const guest = await guestPhone;
  await pressOn(guest)('Add a comment');
  for (const phone of [guest, page]) {
    await phone.getByText('Clear as gold').filter({ visible: true }).last().click();
  }
  await write(guest, 'Reply to sam.cooks', 'How long did it take?');
  await seeOn(page)('How long did it take?');
  await write(page, 'Reply to sam.cooks', 'An hour');
  await seeOn(guest)('An hour');

  for (let pages = 0; pages < 4; pages++) await press('Back');
  await page.getByRole('tab', { name: 'More' }).click();
  await press(/^Cooking History/);
  await press(new RegExp(DISH));
  await press('Make it again');
  await press(/guided cooking$/i);
});
