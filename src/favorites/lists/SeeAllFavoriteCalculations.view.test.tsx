/*
 * Renders the app in a browser with a prepared store and checks states of the favourites lists
 * that are easily confused: unknown against empty, and reloading against loading. Each test moves
 * the state on by dispatching actions and then looks for text on the page.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { deviceActionCreators } from '@/state/device/actions';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';

test('a cooker that hasn’t reported its favourites isn’t shown as having none', async () => {
  const { dispatch } = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SeeAllFavoriteCalculations', params: { deviceId: 'pot' } }],
    state: {
      Device: {
        uniqueDevices: { pot: { device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot' } } },
      },
    },
  });
  // A locator is looked up anew on each use, so this one serves both before and after the update.
  const none = page.getByText(/^Favoriting a Quick Set/);
  await expect.element(page.getByText(/^Favorites saved on Big Pot will appear here/)).toBeVisible();
  await expect.element(none).not.toBeInTheDocument();
  // An empty array is an answer, unlike the absent `favorites` in the state above. The list tests
  // for a falsy value, and `[]` is truthy.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { favorites: [] } }));
  await expect.element(none).toBeVisible();
});

test('favourites stay visible while they are reloaded', async () => {
  const { dispatch } = await renderApp({
    routes: [{ name: 'Main' }, { name: 'Favorites' }],
    state: {
      Device: {
        categories: { t: { category_id: 't', short_code: 'ST', name: 'Thermometer' } },
        models: { 'TV12-4D-HUB': { model_number: 'TV12-4D-HUB', category_id: 't' } },
      },
      Network: { netInfo: { isInternetReachable: true } },
    },
  });
  await page.getByRole('tab', { name: 'Cook Control' }).click();
  const steak = { favorite_calculation_id: 's', name: 'Steak', model_number: 'TV12-4D-HUB', data: {} };
  dispatch(favoriteActionCreators.getFavoriteCalculationsSuccess([steak]));
  await expect.element(page.getByText('Steak')).toBeVisible();
  dispatch(favoriteActionCreators.getFavoriteCalculations());
  // Leave time to render the loading state. Otherwise the check could pass on the old page.
  await nextFrame();
  await nextFrame();
  // `query()` looks just once, whereas `expect.element` would keep trying and so miss a short
  // disappearance.
  expect(page.getByText('Steak').query()).not.toBeNull();
});
