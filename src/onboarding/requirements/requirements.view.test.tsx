import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { navigate } from '@/navigation/navigationService';
import { renderApp } from '@/testing/renderApp';

vi.mock('@/platform/phoneModel', () => ({
  androidLevel: 33,
  locationRequired: false,
  scanAndConnectRequired: true,
  bluetoothRequired: false,
}));

test('who allows Android to scan and connect goes on at once', async () => {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: { Bluetooth: { btState: 'on' } },
    families: [appSystemSaga],
  });
  navigate('OnboardingModal', { screen: 'SetupDevice', params: { deviceCategory: '3' } });
  await expect.element(page.getByText('Allow Scan and Connect')).toBeVisible();
  await page.getByRole('button', { name: 'Allow Access' }).click();
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  expect(app.actions.filter(({ type }) => type === 'BLUETOOTH_SCAN')).toHaveLength(1);
});
