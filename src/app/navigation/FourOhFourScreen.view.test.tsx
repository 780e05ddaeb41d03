import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute, goBack } from '@/navigation/navigationService';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { renderApp } from '@/testing/renderApp';

function open(name?: string, asked?: object) {
  const params = name ? { type: 'NAVIGATE', payload: { name, params: asked } } : undefined;
  return renderApp({ routes: [{ name: 'Main' }, { name: 'FourOhFour', params }] });
}

test('a missing page leads back or to the region setting', async () => {
  const { getScreen } = await open('ShoppingList');
  await expect.element(page.getByRole('heading', { name: 'THIS PAGE IS NOT AVAILABLE' })).toBeVisible();
  await page.getByRole('link', { name: 'changing your region' }).click();
  await expect.poll(getScreen).toBe('RegionSetting');
  goBack();
  await page.getByRole('button', { name: 'Got It' }).click();
  await expect.poll(getScreen).toBe('Main');
});

test.each([
  ['RecipeOverview', 'Got It'],
  ['Stories', 'Close'],
])('a missing %s leads to Cook Control by %s', async (name, button) => {
  await open(name);
  await expect.element(page.getByText('RECIPE NOT AVAILABLE')).toBeVisible();
  await page.getByRole('button', { name: button }).click();
  const params = { screen: 'CookControl', params: { screen: 'CookControlMain' } };
  await expect.poll(getCurrentRoute).toMatchObject({ name: 'Main', params });
});

test('missing guided cooking ends the cook', async () => {
  const { actions, getScreen } = await open('GuidedCooking');
  await page.getByRole('button', { name: 'End Cook' }).click();
  expect(actions).toContainEqual(expect.objectContaining({ type: 'PROCESS_CLEAR_ALL_PROCESSES' }));
  await expect.poll(getScreen).toBe('Main');
});

test('a person who lets their food cook on can leave, too', async () => {
  const { actions, getScreen } = await open('GuidedCooking');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.poll(getScreen).toBe('Main');
  expect(actions.map(({ type }) => type)).not.toContain('PROCESS_CLEAR_ALL_PROCESSES');
});

test('a missing recipe’s cook ends alone', async () => {
  const { actions, getScreen } = await open('GuidedCooking', { recipe: { recipe_id: 'roast' } });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.poll(getScreen).toBe('Main');
  expect(actions).toContainEqual(guidedCookingActions.deleteGuidedSession({ recipeId: 'roast' }));
  expect(actions.map(({ type }) => type)).not.toContain('PROCESS_CLEAR_ALL_PROCESSES');
});

test('without a name it is just a missing page', async () => {
  await open();
  await expect.element(page.getByText('THIS PAGE IS NOT AVAILABLE')).toBeVisible();
});
