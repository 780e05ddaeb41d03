import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { FourOhFourScreen } from '@/app/navigation/FourOhFourScreen';
import { goBack, navigate } from '@/navigation/navigationService';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';

vi.mock('@/navigation/navigationService', { spy: true });
beforeEach(() => vi.clearAllMocks());

function open(name?: string) {
  const app = startTestStore();
  const params = name ? { type: 'NAVIGATE', payload: { name } } : undefined;
  renderView(
    <Provider store={app.store}>
      <FourOhFourScreen route={{ params }} />
    </Provider>,
  );
  return app;
}

test('a missing page leads back or to the region setting', async () => {
  open('ShoppingList');
  await expect.element(page.getByRole('heading', { name: 'THIS PAGE IS NOT AVAILABLE' })).toBeVisible();
  await page.getByRole('link', { name: 'changing your region' }).click();
  expect(navigate).toHaveBeenCalledWith('RegionSetting');
  await page.getByRole('button', { name: 'Got It' }).click();
  expect(goBack).toHaveBeenCalledOnce();
});

test.each([
  ['RecipeOverview', 'Got It'],
  ['Stories', 'Close'],
])('a missing %s leads to Cook Control by %s', async (name, button) => {
  open(name);
  await expect.element(page.getByText('RECIPE NOT AVAILABLE')).toBeVisible();
  await page.getByRole('button', { name: button }).click();
  const params = { screen: 'CookControl', params: { screen: 'CookControlMain' } };
  expect(navigate).toHaveBeenCalledWith('Main', params);
});

test('missing guided cooking ends the cook, and there is no other way out', async () => {
  const app = open('GuidedCooking');
  await page.getByRole('button', { name: 'End Cook' }).click();
  expect(app.actions).toContainEqual(expect.objectContaining({ type: 'PROCESS_CLEAR_ALL_PROCESSES' }));
  expect(goBack).toHaveBeenCalledOnce();
  expect(page.getByRole('button').elements()).toHaveLength(2);
});

test('without a name it is just a missing page', async () => {
  open();
  await expect.element(page.getByText('THIS PAGE IS NOT AVAILABLE')).toBeVisible();
});
