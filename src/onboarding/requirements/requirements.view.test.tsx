import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { goBack, navigate } from '@/navigation/navigationService';
import { renderApp } from '@/testing/renderApp';

const answers = vi.hoisted(() => ({ held: 'denied', next: 'denied' }));
vi.mock('@/platform/permissions', () => ({
  check: async () => answers.held,
  request: async () => {
    answers.held = answers.next;
    return answers.held;
  },
  openSettings: async () => undefined,
}));
vi.mock('@/platform/phoneModel', () => ({
  androidLevel: 33,
  locationRequired: false,
  scanAndConnectRequired: true,
  bluetoothRequired: false,
}));

test('who doesn’t let Android scan and connect is asked again or leaves, and who does goes on at once', async () => {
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

  answers.next = 'granted';
  // A button takes no second press at once.
  await expect
    .poll(async () => {
      await press('Allow Access');
      return answers.held;
    })
    .toBe('granted');
  await expect.element(page.getByText('DOUBLE TAP TO PAIR')).toBeVisible();
  expect(app.actions.filter(({ type }) => type === 'BLUETOOTH_SCAN')).toHaveLength(1);
});
