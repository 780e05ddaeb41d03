import type { BrowserContext, Page } from 'playwright';

/** Phones on which the Recipes tab has already been opened. */
const known = new WeakSet<BrowserContext>();

export async function openRecipeFromSearch(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name: 'Recipes' }).click();
  if (!known.has(page.context())) {
    // When opened for the first time, the tab asks for which appliance to show recipes.
    await page.getByRole('radio', { name: 'All Recipes' }).click();
    known.add(page.context());
  }
  const field = page.getByRole('textbox', { name: 'Search for a recipe' });
  await field.fill(name);
  await field.press('Enter');
  await page.getByRole('button', { name }).filter({ visible: true }).first().click();
}
