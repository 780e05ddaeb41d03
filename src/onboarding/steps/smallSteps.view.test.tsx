import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute } from '@/navigation/navigationService';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { advanceTimersUntil } from '@/testing/waitUntil';
import { onboardingExitSaga } from '../workers/onboardingExit';
import { isShown, openTestStep, press } from './testing';

test('the Wi-Fi of a cooker can be skipped', async () => {
  const app = await openTestStep('WifiMode', { deviceCategory: '2' });
  await press('Not now');
  await advanceTimersUntil(() => app.getScreen() === 'SkipWifi');
  expect(getCurrentRoute()?.params).toEqual({
    deviceId: 'D1',
    deviceCategory: '2',
    analytics: { screen_content_id: 'D1', model_number: 'M' },
  });
});

test.each([
  ['WifiMode', 'Set up later'],
  ['NetworkRequestFailed', 'Set Up Later'],
] as const)('%s: an oven can be set up later', async (screen, button) => {
  const app = await openTestStep(screen, { deviceCategory: '4' }, { families: [onboardingExitSaga] });
  await press(button);
  await advanceTimersUntil(() => isShown('Are You Sure?'));
  await app.pass(1000);
  await page.getByRole('dialog').getByRole('button', { name: 'Set Up Later' }).click();
  await advanceTimersUntil(() => app.getRootScreens()[0] === 'Main');
  // Wait until the drawer has closed.
  await app.pass(1000);
});

test('a cooker with the latest firmware is ready to use', async () => {
  const analytics = recordAnalytics();
  const app = await openTestStep(
    'FirmwareUpToDate',
    { deviceCategory: '2' },
    { families: [onboardingExitSaga] },
  );
  expect(await app.pass(5000)).toBe('FirmwareUpToDate');
  await press('Get Started!');
  await advanceTimersUntil(() => app.getRootScreens()[0] === 'Main');
  expect(analytics.getEvents('general.click')).toContainEqual(
    expect.objectContaining({
      screen_name: 'FirmwareUpToDate',
      component_name: 'go_to_home_button',
      component_content_id: 'D1',
      model_number: 'M',
    }),
  );
});

test('a hub with the latest firmware continues with its probes', async () => {
  const app = await openTestStep('FirmwareUpToDate', { deviceCategory: '3' });
  expect(await app.pass(1900)).toBe('FirmwareUpToDate');
  await app.pass(100);
  await advanceTimersUntil(() => JSON.stringify(getCurrentRoute()).includes('AccessorySetup'));
});

test('closing the confirmation of an access request ends the set-up', async () => {
  const app = await openTestStep('RequestDeviceAccess', {}, { families: [onboardingExitSaga] });
  await press('Close');
  await advanceTimersUntil(() => app.getRootScreens()[0] === 'Main');
  expect(app.count(bluetooth.onboardingFailed)).toBe(1);
});

test('after requesting access to an oven, the user can go home without ending a set-up', async () => {
  const app = await openTestStep('RequestDeviceAccess', { deviceCategory: '4' });
  expect(isShown('Request Sent')).toBe(true);
  await press('Go home');
  await advanceTimersUntil(() => app.getScreen() !== 'RequestDeviceAccess');
  // The back button must not return to the set-up.
  expect(app.getRootScreens()).toEqual(['Main']);
  expect(app.count(bluetooth.onboardingFailed)).toBe(0);
});
