import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute } from '@/navigation/navigationService';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { runUntil } from '@/testing/waitUntil';
import { onboardingExitSaga } from '../workers/onboardingExit';
import { isShown, openTestStep, press } from './testing';

test('a cooker’s Wi-Fi can be left out', async () => {
  const app = await openTestStep('WifiMode', { deviceCategory: '2' });
  await press('Not now');
  await runUntil(() => app.getScreen() === 'SkipWifi');
  expect(getCurrentRoute()?.params).toEqual({
    deviceId: 'D1',
    deviceCategory: '2',
    analytics: { screen_content_id: 'D1', model_number: 'M' },
  });
});

test.each([
  ['WifiMode', 'Set up later'],
  ['NetworkRequestFailed', 'Set Up Later'],
] as const)('%s: an oven can be set up another time', async (screen, button) => {
  const app = await openTestStep(screen, { deviceCategory: '4' }, { families: [onboardingExitSaga] });
  await press(button);
  await runUntil(() => isShown('Are You Sure?'));
  await app.pass(1000);
  await page.getByRole('dialog').getByRole('button', { name: 'Set Up Later' }).click();
  await runUntil(() => app.getRootScreens()[0] === 'Main');
  // The drawer takes its time to go.
  await app.pass(1000);
});

test('a cooker with the newest firmware is ready', async () => {
  const analytics = recordAnalytics();
  const app = await openTestStep(
    'FirmwareUpToDate',
    { deviceCategory: '2' },
    { families: [onboardingExitSaga] },
  );
  expect(await app.pass(5000)).toBe('FirmwareUpToDate');
  await press('Get Started!');
  await runUntil(() => app.getRootScreens()[0] === 'Main');
  expect(analytics.getEvents('general.click')).toContainEqual(
    expect.objectContaining({
      screen_name: 'FirmwareUpToDate',
      component_name: 'go_to_home_button',
      component_content_id: 'D1',
      model_number: 'M',
    }),
  );
});

test('a hub with the newest firmware goes on to its probes', async () => {
  const app = await openTestStep('FirmwareUpToDate', { deviceCategory: '3' });
  expect(await app.pass(1900)).toBe('FirmwareUpToDate');
  await app.pass(100);
  await runUntil(() => JSON.stringify(getCurrentRoute()).includes('AccessorySetup'));
});

test('a guest who asked to use an appliance leaves its set-up', async () => {
  const app = await openTestStep('RequestDeviceAccess', {}, { families: [onboardingExitSaga] });
  await press('Close');
  await runUntil(() => app.getRootScreens()[0] === 'Main');
  expect(app.count(bluetooth.onboardingFailed)).toBe(1);
});

test("a guest who asked to use an oven goes home, and the oven's set-up is nobody's matter", async () => {
  const app = await openTestStep('RequestDeviceAccess', { deviceCategory: '4' });
  expect(isShown('Request Sent')).toBe(true);
  await press('Go home');
  await runUntil(() => app.getScreen() !== 'RequestDeviceAccess');
  // The back button must not lead into the set-up again.
  expect(app.getRootScreens()).toEqual(['Main']);
  expect(app.count(bluetooth.onboardingFailed)).toBe(0);
});
