import type { BrowserContext, Page } from 'playwright';

/** Phones on which the tab was open. */
const known = new WeakSet<BrowserContext>();

/** Opens the page of a recipe as people who know its name do. */
export async function findRecipe(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name: 'Recipes' }).click();
  if (!known.has(page.context())) {
    // The first time people are asked for which appliance.
    await page.getByRole('radio', { name: 'All Recipes' }).click();
    known.add(page.context());
  }
  const field = page.getByRole('textbox', { name: 'Search for a recipe' });
  await field.fill(name);
  await field.press('Enter');
  await page.getByRole('button', { name }).filter({ visible: true }).first().click();
}
