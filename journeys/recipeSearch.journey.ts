import { expect, test } from 'vitest';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test('a search with suggestions and filters finds an easy chicken recipe, which links to another', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).first();
  const heading = (name: string | RegExp) =>
    page.getByRole('heading', { name }).filter({ visible: true }).first();
  const tag = (name: string) => page.getByRole('checkbox', { name, exact: true });

  await page.getByRole('tab', { name: 'Recipes' }).click();
  // When opened for the first time, the tab asks for which appliance to show recipes.
  const allRecipes = page.getByRole('radio', { name: 'All Recipes' });
  await allRecipes.click();
  await allRecipes.waitFor({ state: 'hidden' });
  const field = page.getByRole('textbox', { name: 'Search for a recipe' });
  await field.click();
  await field.pressSequentially('chic');
  await button(/^Chicken$/).click();
  await heading('3 RESULTS').waitFor();

  await button('Filters').click();
  for (const name of ['Torvel Quill', 'Oven', 'Easy']) await tag(name).click();
  await button('View 1 Result').click();
  await tag('Easy').waitFor({ state: 'hidden' });
  await button(/Roast Chicken/).click();
  await heading('Roast Chicken with Lemon').waitFor();

  await heading('MORE DELICIOUS RECIPES').scrollIntoViewIfNeeded();
  const another = button(/Smoked Pulled Pork/);
  await another.click();
  await heading('Smoked Pulled Pork').waitFor();

  // Go back to the search, which must still show its results.
  await page.goBack();
  await heading('Roast Chicken with Lemon').waitFor();
  await page.goBack();
  await heading('1 RESULTS').waitFor();
  await button('Oven, remove').waitFor();
  await expect(field.inputValue()).resolves.toBe('Chicken');

  // The app handles this use of the Back button itself. The browser doesn't navigate, so `goBack` runs into its
  // timeout.
  const pressed = page.goBack({ timeout: 1000 }).catch(() => undefined);
  await heading('Recipes').waitFor();
  await page.getByRole('tab', { name: 'Recipes', selected: true }).waitFor();
  await pressed;
});
