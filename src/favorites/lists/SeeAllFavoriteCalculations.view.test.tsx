import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { deviceActionCreators } from '@/state/device/actions';
import { renderApp } from '@/testing/renderApp';

test('a pot that hasn’t told of its favourites isn’t said to have none', async () => {
  const { dispatch } = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SeeAllFavoriteCalculations', params: { deviceId: 'pot' } }],
    state: {
      Device: {
        uniqueDevices: { pot: { device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot' } } },
      },
    },
  });
  const none = page.getByText(/^Favoriting a Quick Set/);
  await expect.element(page.getByText(/^The favorites on Big Pot will show here/)).toBeVisible();
  await expect.element(none).not.toBeInTheDocument();
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { favorites: [] } }));
  await expect.element(none).toBeVisible();
});
