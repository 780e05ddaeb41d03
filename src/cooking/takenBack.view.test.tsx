import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { deviceActionCreators } from '@/state/device/actions';
import { renderApp } from '@/testing/renderApp';

const params = { deviceId: 'bobs', probeAddress: 'c0:ff:ee:00:00:01' };
const oven = { screen: 'OvenControl', initial: false, params };

test.each([
  ['a cook', 'Cooking Overview', [{ name: 'Main' }, { name: 'ThermometerActiveCook', params }]],
  [
    'the set-up of a cook',
    'Temp Guide',
    [{ name: 'Main' }, { name: 'SetupCookModal', params: { screen: 'ThermometerManual', params } }],
  ],
  ['an oven', "Bob's", [{ name: 'Main', params: { screen: 'CookControl', params: oven } }]],
] as const)('a guest leaves %s when the owner takes the appliance back', async (_, content, routes) => {
  const device = { model_number: content === "Bob's" ? 'TV11' : 'TV12-4D-HUB', device_name: "Bob's" };
  const app = await renderApp({
    routes: [...routes],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Device: { uniqueDevices: { bobs: { device_id: 'bobs', role: 'CONTROL', device } } },
    },
  });
  await expect.element(page.getByText(content).last()).toBeVisible();
  app.dispatch(deviceActionCreators.deleteDevice('bobs'));
  await expect.poll(app.getScreen).toMatch(/^(Main|CookControlMain)$/);
});
