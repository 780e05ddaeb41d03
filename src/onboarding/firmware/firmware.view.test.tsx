/*
 * Drives the firmware steps through the real screens, with the outcomes of requests dispatched by
 * hand and time advanced artificially. Each test opens a step for appliance D1, dispatches what
 * the servers or the appliance would report, and checks which screen follows and with which
 * parameters. Pairs of time steps just below and at a limit, such as 2900 and 100 ms, pin down the
 * timers.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { getCurrentRoute, navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as device } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';
import { isShown, openTestStep, press } from '../steps/testing';

/**
 * The id under which the opened step's appliance is stored. Outcomes carry it as metadata, which
 * is how they are matched to an appliance.
 */
const OWN = { deviceId: 'D1' };
const error = Errors.RequestTimedOut().promiseError;
const update = { has_new_update: true };
const answer = (data: object, meta = OWN) => withMeta(device.checkForUpdateSuccess(data as never), meta);
const fail = (meta = OWN) => withMeta(device.checkForUpdateFailed(error), meta);

/**
 * The app version 1.0.0 is deliberately part of the state: the compatibility test below compares
 * it with a required 9.0.0.
 */
const openStep = (screen: ScreenName, deviceCategory: string, record: DeviceRecord = {}) =>
  openTestStep(
    screen,
    { deviceCategory },
    {
      state: { App: { deviceInfo: { APP_VERSION: '1.0.0' } }, Device: { uniqueDevices: { D1: record } } },
    },
  );

// An answer without the flag counts as up to date. Category 4 has no page of its own for that
// result and goes straight to the completed set-up.
test.each([
  ['2', answer(update), 'ReadyToUpdate'],
  ['2', answer({ has_new_update: false }), 'FirmwareUpToDate'],
  ['3', answer({}), 'FirmwareUpToDate'],
  ['4', answer({ has_new_update: false }), 'SetupComplete'],
  ['4', answer(update), 'ReadyToUpdate'],
  ['3', fail(), 'NetworkRequestFailed'],
] as const)(
  'the firmware check of a "%s" is shown for at least 3 s, then %o leads to %s',
  async (category, outcome, next) => {
    const app = await openStep('CheckingForUpdate', category);
    app.dispatch(outcome);
    // The outcome is already known here, so only the minimum time of 3000 ms still holds the step.
    // The next 100 ms complete it.
    expect(await app.pass(2900)).toBe('CheckingForUpdate');
    await app.pass(100);
    await advanceTimersUntil(() => app.getScreen() === next);
    // Strict equality also proves that no further parameter, such as isOnboarding, slips into
    // these steps.
    expect(getCurrentRoute()?.params).toEqual({
      deviceId: 'D1',
      deviceCategory: category,
      analytics: { screen_content_id: 'D1', model_number: 'M' },
    });
  },
);

test("another appliance's response is ignored, and a late response opens the next step at once", async () => {
  const app = await openStep('CheckingForUpdate', '2');
  app.dispatch(fail({ deviceId: 'D2' }));
  // 8000 ms is well past the minimum time. The step stays because the request for D1 is still
  // loading.
  expect(await app.pass(8000)).toBe('CheckingForUpdate');
  // A newer request for D2 must not make the pending answer for D1 look outdated.
  app.dispatch(device.checkForUpdate({ deviceId: 'D2' }));
  await nextFrame();
  app.dispatch(answer(update));
  // No time is passed explicitly, since the minimum time ended long ago.
  await advanceTimersUntil(() => app.getScreen() === 'ReadyToUpdate');
});

test('the firmware is checked again after a failure, and when the user returns to the step', async () => {
  const app = await openStep('CheckingForUpdate', '2');
  app.dispatch(fail());
  await app.pass(3000);
  await advanceTimersUntil(() => isShown('NETWORK REQUEST FAILED'));
  await press('Try Again');
  await advanceTimersUntil(() => app.count(device.checkForUpdate) === 2);
  // The retry must reuse the open modal. A second entry would mean that the steps are stacked.
  expect(app.getRootScreens()).toEqual(['OnboardingModal']);
  app.dispatch(answer(update));
  await app.pass(3000);
  await advanceTimersUntil(() => app.getScreen() === 'ReadyToUpdate');

  // Returning gives the step the focus again, which triggers the third check. Its answer differs
  // from the previous one, so a leftover result would open ReadyToUpdate and fail the test.
  navigate('OnboardingModal', { screen: 'CheckingForUpdate', params: { ...OWN, deviceCategory: '2' } });
  await advanceTimersUntil(() => app.count(device.checkForUpdate) === 3);
  app.dispatch(answer({}));
  await app.pass(3000);
  await advanceTimersUntil(() => app.getScreen() === 'FirmwareUpToDate');
});

test('the set-up continues automatically once the servers are available again', async () => {
  const app = await openStep('CheckingForUpdate', '2');
  app.dispatch(fail());
  await app.pass(3000);
  await advanceTimersUntil(() => isShown('NETWORK REQUEST FAILED'));
  // Nothing was pressed, yet the count below is 2: the failure page repeats the check by itself
  // and stays open until an answer arrives.
  expect(await app.pass(7000)).toBe('NetworkRequestFailed');
  expect(app.count(device.checkForUpdate)).toBe(2);
  app.dispatch(answer(update));
  // The good answer leads back to the check and not directly to its result.
  await advanceTimersUntil(() => app.getScreen() === 'CheckingForUpdate');
});

/**
 * A start time 24 hours ago marks a session that can't belong to the attempt made in the test.
 */
const YESTERDAY = new Date(Date.now() - 86_400_000).toISOString();
const reportUpdate = (ota_session: DeviceRecord['ota_session']) =>
  device.updateDevice({ ...OWN, device: { ota_session } });

test("a cooker's update only counts as ended after a report about the current attempt", async () => {
  const app = await openStep('FirmwareUpdate', '2', {
    ota_session: { ota_status: 0, started_at: YESTERDAY },
  });
  expect(app.count(device.ota)).toBe(1);
  // The status is the same as in the final report further down. Only the old start time keeps it
  // from ending the update, while its 42 % is displayed all the same.
  app.dispatch(reportUpdate({ ota_status: 0, started_at: YESTERDAY, progress_percent: 42 }));
  await advanceTimersUntil(() => isShown('42 %'));
  expect(isShown('UPDATING FIRMWARE')).toBe(true);

  app.dispatch(device.otaFailed({ ...OWN, error }));
  await advanceTimersUntil(() => isShown('FIRMWARE UPDATE FAILED'));
  expect(isShown('Request timed out')).toBe(true);
  await press('Try Again');
  await advanceTimersUntil(() => isShown('UPDATING FIRMWARE'));
  expect(app.count(device.ota)).toBe(2);

  // Simulate an update that the appliance completes, although the app has lost the connection.
  app.dispatch(device.otaFailed({ ...OWN, error }));
  await advanceTimersUntil(() => isShown('FIRMWARE UPDATE FAILED'));
  // The start time is now later than the attempt, so this report counts and replaces the failure
  // page with the success page.
  app.dispatch(reportUpdate({ ota_status: 0, started_at: new Date().toISOString() }));
  await advanceTimersUntil(() => isShown('FIRMWARE UPDATE SUCCESSFUL'));
  // 1900 ms is just short of the 2000 ms after which the next step opens.
  expect(await app.pass(1900)).toBe('FirmwareUpdate');
  await app.pass(100);
  await advanceTimersUntil(() => app.getScreen() === 'SetupComplete');
  expect(getCurrentRoute()?.params).toMatchObject({ ...OWN, deviceCategory: '2', isOnboarding: true });
});

test('an oven’s progress and restart are shown, and no step opens after the user has left', async () => {
  const app = await openStep('FirmwareUpdate', '4');
  app.dispatch(reportUpdate({ ota_status: 1, progress_percent: 0 }));
  await advanceTimersUntil(() => isShown('0 %'));
  // The last reported progress was 0 %. The restart alone raises the display to 100 %.
  app.dispatch(device.updateDevice({ ...OWN, device: { is_rebooting: true } }));
  await advanceTimersUntil(() => isShown('100 %') && isShown('Rebooting...'));
  app.dispatch(device.otaSuccess({ ...OWN, data: true }));
  // Leaving 100 ms before the 2500 ms are over shows that the pending timer no longer navigates
  // once the screen has lost its place.
  expect(await app.pass(2400)).toBe('FirmwareUpdate');
  navigate('SignUp');
  expect(await app.pass(5000)).toBe('SignUp');
});

test.each([
  ['2', 'SetupComplete'],
  ['3', 'AccessorySetup'],
  ['4', 'SetupComplete'],
])(
  'if the new firmware needs a newer app, the set-up of a "%s" can continue without it',
  async (category, next) => {
    const app = await openStep('ReadyToUpdate', category, { device: { model_number: 'TV12' } });
    // The entry applies through the model number, which equals that of the stored appliance. The
    // required app 9.0.0 is newer than the running 1.0.0.
    const entry = { name: 'x', model_number: 'TV12', min_app_version: '9.0.0', min_fw_version: '2.0.0' };
    app.dispatch(device.retrieveFeatureCompatibilitiesSuccess([entry]));
    await press('Update Firmware');
    await advanceTimersUntil(() => page.getByRole('button', { name: 'Update App' }).query());
    // The modal lies above the step, so the current screen is unchanged until the user declines.
    expect(app.getScreen()).toBe('ReadyToUpdate');
    await press('Not Now');
    await advanceTimersUntil(() => app.getScreen() === next);
    expect(getCurrentRoute()?.params).toMatchObject({ ...OWN, deviceCategory: category, isOnboarding: true });
  },
);

test.each([
  ['2', 'FirmwareUpdate', 'SetupComplete'],
  ['3', 'FirmwareUpdate', 'AccessorySetup'],
  ['2', 'NetworkRequestFailed', 'SetupComplete'],
  ['3', 'NetworkRequestFailed', 'AccessorySetup'],
] as const)(
  'skipping the new firmware of a "%s" at %s continues the set-up',
  async (category, screen, next) => {
    const app = await openStep(screen, category);
    // The update page offers the button only after a failure. The other screen shows it from the
    // start.
    if (screen === 'FirmwareUpdate') app.dispatch(device.otaFailed({ ...OWN, error }));
    await press('Not now');
    await advanceTimersUntil(() => app.getScreen() === next);
    expect(getCurrentRoute()?.params).toMatchObject({ ...OWN, deviceCategory: category, isOnboarding: true });
  },
);
