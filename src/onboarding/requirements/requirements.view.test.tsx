import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { goBack, navigate } from '@/navigation/navigationService';
import { phoneModel } from '@/platform/phoneModel';
import { startPhoneWorld } from '@/testing/phoneWorld';
import { renderApp } from '@/testing/renderApp';

phoneModel.scanAndConnectRequired = true;
const answer = (status: 'granted' | 'denied') => ({ bluetooth_scan: status, bluetooth_connect: status });
const world = startPhoneWorld({ permissions: answer('denied') });

test('a person who doesn’t let Android scan and connect is asked again or leaves, and one who does goes on at once', async () => {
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
  goBack();

  world.change('permissions', answer('granted'));
  // A button takes no second press at once.
  await expect
    .poll(async () => {
      await press('Allow Access');
      return app.getState().App.androidBluetoothConnectPermission;
    })
    .toBe('granted');
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  expect(app.actions.filter(({ type }) => type === 'BLUETOOTH_SCAN')).toHaveLength(1);
});
