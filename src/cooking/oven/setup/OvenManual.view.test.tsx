import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { ClientStatus } from '@/state/wifi/types';
import { renderApp } from '@/testing/renderApp';

const openSetup = (screen: string, params: object = {}) =>
  renderApp({
    routes: [{ name: 'SetupCookModal', params: { screen, params: { deviceId: 'oven', ...params } } }],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: {
        uniqueDevices: {
          oven: {
            device_id: 'oven',
            category_id: '4',
            is_wifi_connected: true,
            device: { model_number: 'TV11', device_name: 'Family oven' },
          },
        },
      },
    },
  });
const button = (name: string | RegExp) => page.getByRole('button', { name });

test('a function that was chosen and left as it is starts with its defaults, once its accessories were shown', async () => {
  const { actions } = await openSetup('OvenCookingFunctions');
  await page.getByText('Air Fry').click();
  await button(/^Start/).click();
  await button('Got it').click();
  await vi.waitFor(() => expect(actions.filter(deviceActionCreators.startCook.match)).toHaveLength(1));
  const start = actions.find(deviceActionCreators.startCook.match);
  expect(start?.payload).toMatchObject({
    deviceId: 'oven',
    data: {
      type: 'MANUAL',
      cooking_methods: [
        { cooking_method: CookingMethod.AirFry, cooking_time: 900, target_cavity_temp: 400, fan_speed: 3 },
      ],
    },
  });
});
