/*
 * Opens the not-found screen above `Main` and checks its texts and what its buttons do. `open`
 * builds the route from the name and parameters of the missing screen. The tests then press a
 * button or link and look at the current route or at the recorded actions, which show whether a
 * cook was ended.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute, goBack } from '@/navigation/navigationService';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { renderApp } from '@/testing/renderApp';

/**
 * The parameters have the form of a navigation action, from which the screen reads only `payload`.
 * Without a name there are none at all, which leads to the default variant.
 */
function open(name?: string, requestedParams?: object) {
  const params = name ? { type: 'NAVIGATE', payload: { name, params: requestedParams } } : undefined;
  return renderApp({ routes: [{ name: 'Main' }, { name: 'FourOhFour', params }] });
}

test('the screen for missing pages opens the region setting or goes back', async () => {
  const { getScreen } = await open('ShoppingList');
  await expect.element(page.getByRole('heading', { name: 'THIS PAGE IS NOT AVAILABLE' })).toBeVisible();
  await page.getByRole('link', { name: 'changing your region' }).click();
  await expect.poll(getScreen).toBe('RegionSetting');
  // This returns from the region setting to the not-found screen, whose button then leads to
  // `Main`.
  goBack();
  await page.getByRole('button', { name: 'Got It' }).click();
  await expect.poll(getScreen).toBe('Main');
});

// Both names select the recipe variant. 'Got It' is its footer button and 'Close' the one in the
// navigation bar; they share the same handler.
test.each([
  ['RecipeOverview', 'Got It'],
  ['Stories', 'Close'],
])('if a %s isn\'t available, the button "%s" opens Cook Control', async (name, button) => {
  await open(name);
  await expect.element(page.getByText('RECIPE NOT AVAILABLE')).toBeVisible();
  await page.getByRole('button', { name: button }).click();
  // `Main` is already open below, so its name alone wouldn't tell Cook Control from a plain step
  // back.
  const params = { screen: 'CookControl', params: { screen: 'CookControlMain' } };
  await expect.poll(getCurrentRoute).toMatchObject({ name: 'Main', params });
});

test("if the page of a running recipe isn't available, the button ends its cook", async () => {
  const { actions, getScreen } = await open('GuidedCooking');
  await page.getByRole('button', { name: 'End Cook' }).click();
  expect(actions).toContainEqual(expect.objectContaining({ type: 'PROCESS_CLEAR_ALL_PROCESSES' }));
  await expect.poll(getScreen).toBe('Main');
});

test('the not-found screen can be closed without ending the cook', async () => {
  const { actions, getScreen } = await open('GuidedCooking');
  await page.getByRole('button', { name: 'Close' }).click();
  // Wait for the screen to close first. Checked earlier, the missing action could just mean that
  // the press hadn't been handled yet.
  await expect.poll(getScreen).toBe('Main');
  expect(actions.map(({ type }) => type)).not.toContain('PROCESS_CLEAR_ALL_PROCESSES');
});

test("if the page of a certain recipe isn't available, the button ends only the cook of that recipe", async () => {
  const { actions, getScreen } = await open('GuidedCooking', { recipe: { recipe_id: 'roast' } });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.poll(getScreen).toBe('Main');
  expect(actions).toContainEqual(guidedCookingActions.deleteGuidedSession({ recipeId: 'roast' }));
  // The id 'roast' must lead to the first branch of `endCook` only; the second would also end the
  // cooks of other recipes.
  expect(actions.map(({ type }) => type)).not.toContain('PROCESS_CLEAR_ALL_PROCESSES');
});

test('if the name of the missing screen is unknown, the not-found screen shows a general text', async () => {
  await open();
  await expect.element(page.getByText('THIS PAGE IS NOT AVAILABLE')).toBeVisible();
});
