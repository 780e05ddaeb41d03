import { test } from 'vitest';
import { openHome } from './logIn.ts';
import { openRecipeFromSearch } from './openRecipeFromSearch.ts';
import { control, withAnimations } from './phone.ts';

test('a user finds a recipe in a story of the home feed, and another by searching for its name', async () => {
  await control('DELETE', 'state');
  const page = await openHome(withAnimations);
  const press = (name: string) =>
    page.getByRole('button', { name }).filter({ visible: true }).first().click();
  const seeRecipe = async (name: string) => {
    await page.getByRole('heading', { name }).filter({ visible: true }).waitFor();
    await page.getByRole('button', { name: 'START GUIDED COOKING' }).filter({ visible: true }).waitFor();
  };

  await page.getByRole('tab', { name: 'Home' }).click();
  await page.getByRole('heading', { name: /, Sam/ }).waitFor();
  await press('Sunday Roasts');
  await press('Roast Chicken with Lemon');
  await seeRecipe('Roast Chicken with Lemon');

  await page.goBack();
  await page.getByRole('heading', { name: /, Sam/ }).waitFor();
  await openRecipeFromSearch(page, 'Smoked Pulled Pork');
  await seeRecipe('Smoked Pulled Pork');
});
