import { expect, test } from 'vitest';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test('an easy chicken for the oven is found while somebody types, and leads on to another recipe', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).first();
  const heading = (name: string | RegExp) =>
    page.getByRole('heading', { name }).filter({ visible: true }).first();
  const tag = (name: string) => page.getByRole('checkbox', { name, exact: true });

  await page.getByRole('tab', { name: 'Recipes' }).click();
  // A person who comes for the first time is asked for which appliance.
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

  // What was found is still there.
  await page.goBack();
  await heading('Roast Chicken with Lemon').waitFor();
  await page.goBack();
  await heading('1 RESULTS').waitFor();
  await button('Oven, remove').waitFor();
  await expect(field.inputValue()).resolves.toBe('Chicken');

  // The browser stays where it is, for which the press would wait.
  const pressed = page.goBack({ timeout: 1000 }).catch(() => undefined);
  await heading('Recipes').waitFor();
  await page.getByRole('tab', { name: 'Recipes', selected: true }).waitFor();
  await pressed;
});
