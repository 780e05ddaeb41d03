/*
 * Runs the cloud connection step in a browser with a prepared store, and checks where the user
 * ends up and when. `openStep` opens the screen with given route params, a record for the
 * appliance D1 and the state of its connection request. The tests then dispatch results, let the
 * timers advance and read the current screen. The exit saga runs too, because some paths leave the
 * set-up.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { getCurrentRoute, navigate } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { DeviceRecord } from '@/state/device/types';
import { advanceTimersUntil } from '@/testing/waitUntil';
import type { OnboardingRouteParams } from '../params';
import { isShown, openTestStep, press } from '../steps/testing';
import { onboardingExitSaga } from '../workers/onboardingExit';

/**
 * The result carries its `deviceId` as meta data, so that a test can also send one that belongs to
 * another appliance.
 */
const success = (deviceId = 'D1') => withMeta(bluetooth.connectToCloudSuccess(true), { deviceId });
const failure = (deviceId = 'D1') =>
  withMeta(bluetooth.connectToCloudFailed(Errors.RequestTimedOut().promiseError), { deviceId });
/**
 * States of the stored request. `running` has neither data nor an error, so the step waits.
 * `connected` has data, so the step counts as done from its first render.
 */
const running = { loading: true, data: null, error: null, deviceId: 'D1' };
const connected = { ...running, loading: false, data: true };

/**
 * By default the record is empty and the request of D1 is still running.
 */
const openStep = (
  params: OnboardingRouteParams,
  record: DeviceRecord = {},
  connectToCloudState: object = running,
) =>
  openTestStep('CloudConnection', params, {
    state: {
      Bluetooth: { uniqueDevices: { D1: record }, connectToCloudState: connectToCloudState as never },
      Device: { connectState: { route: 'SetupDevice' } },
    },
    families: [onboardingExitSaga],
  });

const online = { cloud_status: 1 };
/**
 * The records differ in two values that affect the next step: `onboarding`, which is 1 or 0, and
 * the manifest version. All of them are online.
 */
const isNew = { onboarding: 1, status: online, device: { manifest_version: '1.2.0' } };
const isKnown = { ...isNew, onboarding: 0 };
const isOld = { ...isKnown, device: { manifest_version: '0.9.1' } };

// Each row gives the category, the record, the delay and the expected next screen. In the first
// three rows only the record changes. The last two use the same record and change the category,
// which also covers the longer delay of the oven.
test.each([
  ['2', isNew, 2000, 'CheckingForUpdate'],
  ['2', isOld, 2000, 'CheckingForUpdate'],
  ['2', isKnown, 2000, 'SetupComplete'],
  ['4', isKnown, 2500, 'SetupComplete'],
  ['3', isKnown, 2000, 'AccessorySetup'],
])(
  'an appliance of category "%s" that is on the cloud with the data %o continues after %i ms with %s',
  async (deviceCategory, record, ms, next) => {
    const app = await openStep({ deviceCategory }, record);
    // A success of D2 comes first and must not start the countdown of D1. If it did, the step
    // would already be gone at the check below.
    app.dispatch(success('D2'));
    app.dispatch(bluetooth.connectToCloud({ deviceId: 'D1', network: {} as never }));
    app.dispatch(success());
    // Checks both sides of the delay. With 2000 ms, the step must still show after 1900 ms and may
    // leave after 100 ms more.
    expect(await app.pass(ms - 100)).toBe('CloudConnection');
    await app.pass(100);
    await advanceTimersUntil(() => app.getScreen() !== 'CloudConnection');
    expect(JSON.stringify(getCurrentRoute())).toContain(next);
  },
);

// Uses `isNew`, which leads to the update check in the table above. Here `isReconnect` has to take
// priority, so the set-up ends on the screen SignUp and success is reported exactly once.
test('the step continues if the appliance was connected before it opened. After a reconnection, the set-up ends', async () => {
  const app = await openStep(
    { deviceCategory: '2', isReconnect: true, isChangeNetwork: true },
    isNew,
    connected,
  );
  expect(isShown('CONNECTION SUCCESSFUL')).toBe(true);
  await app.pass(2000);
  await advanceTimersUntil(() => app.getScreen() === 'SignUp');
  expect(app.count(bluetooth.onboardingSuccess)).toBe(1);
});

test('no step opens automatically after the user has left the screen', async () => {
  const app = await openStep({ deviceCategory: '2' }, isNew, connected);
  await app.pass(1000);
  // Leaves halfway through the delay of 2000 ms. The 3000 ms that follow go well past its end, so
  // a countdown that still opened a step would show up.
  navigate('SignUp');
  await advanceTimersUntil(() => app.getScreen() === 'SignUp');
  expect(await app.pass(3000)).toBe('SignUp');
});

test('the user can go back after a failure, but not while waiting', async () => {
  const app = await openStep({ deviceCategory: '4' });
  // Escape stands in for the back button. It has no effect while the request runs, because the
  // hook then registers a back handler that does nothing.
  await userEvent.keyboard('{Escape}');
  expect(await app.pass(100)).toBe('CloudConnection');
  app.dispatch(failure());
  await advanceTimersUntil(() => isShown('Request timed out'));
  await press('Try again');
  await advanceTimersUntil(() => app.getScreen() === 'SignUp');
});

// Here the failure is followed by a success for the same appliance, while the dialog is open. The
// dialog has to go without a press by the user.
test('the question whether to set up an oven later closes if the oven reaches the cloud after all', async () => {
  const app = await openStep({ deviceCategory: '4', deviceId: 'D1' }, isKnown);
  app.dispatch(failure());
  await advanceTimersUntil(() => isShown('Request timed out'));
  await press('Set Up Later');
  const isDialogShown = () => !!document.querySelector('[role="dialog"]');
  await advanceTimersUntil(isDialogShown);
  app.dispatch(success());
  await advanceTimersUntil(() => !isDialogShown());
});

test('if no connection is being made, the step reports a failure at once', async () => {
  // The only stored request belongs to D2 and was successful. It must not count for D1, which has
  // no request and so gets the timeout error without any waiting.
  await openStep({ deviceCategory: '2' }, {}, { ...connected, deviceId: 'D2' });
  expect(isShown('CONNECTION FAILED')).toBe(true);
});
