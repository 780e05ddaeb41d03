/*
 * Runs the set-up step in the rendered app with a simulated phone that first denies the Bluetooth
 * permissions and later grants them. The test follows both answers through the state, the current
 * screen and the dispatched actions.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { goBack, navigate } from '@/navigation/navigationService';
import { phoneModel } from '@/platform/phoneModel';
import { simulatePhoneEnvironment } from '@/testing/phoneEnvironment';
import { renderApp } from '@/testing/renderApp';

phoneModel.scanAndConnectRequired = true;
const answer = (status: 'granted' | 'denied') => ({ bluetooth_scan: status, bluetooth_connect: status });
const world = simulatePhoneEnvironment({ permissions: answer('denied') });

test('without Android’s Bluetooth permission the user can retry or leave, and the search waits', async () => {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: { Bluetooth: { btState: 'on' } },
    families: [appSystemSaga],
  });
  navigate('OnboardingModal', { screen: 'SetupDevice', params: { deviceCategory: '3' } });
  await expect.element(page.getByText('Allow Scan and Connect')).toBeVisible();
  const press = (name: string) => page.getByRole('button', { name }).click();
  await press('Allow Access');
  await expect.poll(() => app.getState().App.androidBluetoothConnectPermission).toBe('denied');
  await press('Not now');
  await expect.poll(app.getScreen).toBe('SkipDevice');
  // Returns from SkipDevice to the set-up step, where the permission is still missing, so the same
  // button can be pressed again.
  goBack();

  world.change('permissions', answer('granted'));
  // The button ignores a second press for a moment, so press it repeatedly.
  await expect
    .poll(async () => {
      await press('Allow Access');
      return app.getState().App.androidBluetoothConnectPermission;
    })
    .toBe('granted');
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  // One scan in total proves two things: none was started while the permission was denied, and the
  // grant started exactly one.
  expect(app.actions.filter(({ type }) => type === 'BLUETOOTH_SCAN')).toHaveLength(1);
});
