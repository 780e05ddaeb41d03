/*
 * Drives the whole pairing step in a browser with simulated Bluetooth results. openPairing opens
 * the step with a prepared store, pass moves the time forward and yields the current screen, and
 * the tests dispatch the success or failure actions that would otherwise come from the Bluetooth
 * layer. They then check the visible text, the next screen and the number of actions sent.
 * Category 2 stands for a cooker, 3 for a hub and 4 for an oven.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { graphqlClient } from '@/cloud/graphql/client';
import { goBack } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { networkActionCreators } from '@/state/network/actions';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';
import type { OnboardingRouteParams } from '../params';
import { isShown, openTestStep, press } from '../steps/testing';

const peripheral = {
  id: 'radio',
  name: 'Pot',
  advertisingData: { device_id: 'D1' },
} as DiscoveredPeripheral;
/**
 * Attached to a result as its meta, this ties the result to appliance D1. Without the matching ID
 * the step ignores the result, as the first test shows.
 */
const own = { deviceId: 'D1' };
const record = { device_id: 'D1' };
const connected = withMeta(bluetooth.checkIfAvailableAndConnectSuccess(record), own);
const registered = withMeta(bluetooth.registerDeviceSuccess(true), own);

/**
 * The given params are spread last, so a test can also remove a default: peripheral: undefined
 * leaves the step with nothing but a device ID. By default it is the other way round, and D1 is
 * known only from the advertising data.
 */
async function openPairing(params: OnboardingRouteParams, isWifiRequired = true) {
  const app = await openTestStep(
    'BluetoothPairing',
    { deviceId: undefined, peripheral, ...params },
    { state: { Bluetooth: { uniqueDevices: { D1: { is_wifi_required: isWifiRequired } } } } },
  );
  // Waits two frames so that the new state has been rendered before the test looks at the screen.
  const dispatchAndRender = async (action: { type: string }) => {
    app.dispatch(action);
    await nextFrame();
    await nextFrame();
  };
  return {
    ...app,
    dispatchAndRender,
    last: (creator: { type: string }) => app.actions.findLast((a) => a.type === creator.type),
  };
}

test('after pairing a cooker, the Wi-Fi step opens, in which the cooker is registered', async () => {
  const { pass, dispatchAndRender, count } = await openPairing({ deviceCategory: '2' });
  // The connection is only attempted 500 ms after the step opens: none at 499 ms, one at 500 ms.
  await pass(499);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(0);
  await pass(1);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(1);
  expect(isShown('Pairing with Pot')).toBe(true);
  // A success for another appliance must not end this pairing.
  await dispatchAndRender(
    withMeta(bluetooth.checkIfAvailableAndConnectSuccess(record), { deviceId: 'another' }),
  );
  expect(isShown('Pairing with Pot')).toBe(true);

  await dispatchAndRender(connected);
  await advanceTimersUntil(() => isShown('Pot is paired.'));
  // The success view has to stay long enough to be read, so the step is still open after another
  // 1900 ms. The next 100 ms let the change of screen fall due, and the poll covers the time it
  // takes to render.
  expect(await pass(1900)).toBe('BluetoothPairing');
  await pass(100);
  await expect.poll(() => pass(1)).toBe('SelectWifi');
  // needsWifi is true for this cooker, so registration is left to the Wi-Fi step.
  expect(count(bluetooth.registerDevice)).toBe(0);
});

test('if the owner can’t be checked offline, the pairing restarts once the phone is online', async () => {
  const { pass, dispatchAndRender, dispatch, count } = await openPairing({ deviceCategory: '2' });
  const setOnline = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  setOnline(false);
  await pass(500);
  // Has to equal REGISTRATION_UNKNOWN_ERROR, because BluetoothPairing waits for the network only
  // after an error with this key.
  const translationKey = 'errors:bluetooth.registrationStatusUnknown';
  const { promiseError } = Errors.ServerError({ message: 'Unknown', translationKey });
  await dispatchAndRender(withMeta(bluetooth.checkIfAvailableAndConnectFailed(promiseError), own));
  await advanceTimersUntil(() => isShown('Try Again'));
  // A full minute offline must not trigger another attempt; the count changes only after
  // setOnline(true) and the usual 500 ms.
  expect(await pass(60_000)).toBe('BluetoothPairing');
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(1);
  setOnline(true);
  await advanceTimersUntil(() => isShown('Pairing with Pot'));
  await pass(500);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(2);
});

// Each row holds connectToBtOnly, the expected screen and how often onboardingSuccess is sent.
// With Bluetooth only, onboarding ends here, so the screen stays and the action is sent once;
// otherwise the Wi-Fi step follows and the action isn't sent.
test.each([
  [false, 'SelectWifi', 0],
  [true, 'BluetoothPairing', 1],
])(
  'a hub is registered right after the pairing; over Bluetooth only: %s',
  async (connectToBtOnly, screen, ends) => {
    const { pass, dispatchAndRender, count } = await openPairing(
      { deviceCategory: '3', connectToBtOnly },
      false,
    );
    await pass(500);
    await dispatchAndRender(connected);
    expect(isShown('Pot Paired...')).toBe(true);
    // "Pot Paired..." stays for a second before the registration starts, which gives the user time
    // to see it.
    await pass(1000);
    expect(count(bluetooth.registerDevice)).toBe(1);
    expect(isShown('Checking registration...')).toBe(true);
    await dispatchAndRender(registered);
    expect(isShown('Pot is registered.')).toBe(true);
    expect(count(deviceActionCreators.activateWarranty)).toBe(1);
    await pass(1000);
    await expect.poll(() => pass(1)).toBe(screen);
    expect(count(bluetooth.onboardingSuccess)).toBe(ends);
  },
);

// A scan result carries the peripheral, which the connection attempt must then receive unchanged.
test("if only the appliance's ID is known, the step searches for the appliance first", async () => {
  const { pass, dispatchAndRender, last } = await openPairing({
    deviceCategory: '2',
    deviceId: 'D1',
    peripheral: undefined,
  });
  await pass(500);
  expect(last(bluetooth.scanForDevice)).toMatchObject({ payload: own });
  await dispatchAndRender(withMeta(bluetooth.scanForDeviceSuccess({ peripheral }), own));
  expect(last(bluetooth.checkIfAvailableAndConnect)).toMatchObject({ payload: { peripheral } });
});

/**
 * Without a translation key the message itself is displayed, so the tests can look for "Say yes".
 */
const unauthenticated = Errors.Unauthenticated({
  message: 'Say yes',
  translationKey: undefined,
}).promiseError;
const needsReset = Errors.NeedFactoryReset().promiseError;
const alreadyRegistered = Errors.AlreadyRegistered().promiseError;
// The same error leads to different titles by category. NEED_FACTORY_RESET opens FactoryReset for
// an oven but RegisteredToAnotherAccount for a cooker, and a refused pairing has a special title
// only for a hub.
test.each([
  ['2', 'PLEASE FACTORY RESET', needsReset],
  ['4', 'Please Factory Reset', needsReset],
  ['3', 'APPLIANCE ALREADY REGISTERED', alreadyRegistered],
  ['4', 'Registered to Another Account', alreadyRegistered],
  ['2', 'BLUETOOTH® FAILED', unauthenticated],
  ['3', 'UNABLE TO PAIR', unauthenticated],
  ['4', 'Bluetooth Pairing Failed', unauthenticated],
])('a failed pairing of category %s shows "%s"', async (deviceCategory, title, error) => {
  const { pass, dispatchAndRender } = await openPairing({ deviceCategory });
  await pass(500);
  await dispatchAndRender(withMeta(bluetooth.checkIfAvailableAndConnectFailed(error), own));
  await advanceTimersUntil(() => isShown(title));
  if (error === unauthenticated) expect(isShown('Say yes')).toBe(true);
});

// The connection succeeds first, so the later error belongs to the registration. The title must
// say so, and the sentence about the appliance not being available must be left out.
test('a hub that can’t be registered isn’t reported as a Bluetooth failure', async () => {
  const { pass, dispatchAndRender } = await openPairing({ deviceCategory: '3' }, false);
  await pass(500);
  await dispatchAndRender(connected);
  await pass(1000);
  const { promiseError } = Errors.ServerError();
  await dispatchAndRender(withMeta(bluetooth.registerDeviceFailed(promiseError), own));
  await advanceTimersUntil(() => isShown('REGISTRATION FAILED'));
  expect(isShown('Pot is not available.')).toBe(false);
});

test.each([
  ['2', 'Request Access'],
  ['4', 'Request Access'],
])(
  'access to an appliance of category %s is requested only once until there is a response',
  async (deviceCategory, name) => {
    const { pass, dispatchAndRender } = await openPairing({ deviceCategory });
    const requests: (string | undefined)[] = [];
    // The link records the name of each operation and never answers, so the first request is still
    // open when the button is clicked again two seconds later.
    graphqlClient.setLink(
      new ApolloLink(({ operationName }) => {
        requests.push(operationName);
        return NEVER;
      }),
    );
    await pass(500);
    await dispatchAndRender(withMeta(bluetooth.checkIfAvailableAndConnectFailed(alreadyRegistered), own));
    await advanceTimersUntil(() => page.getByRole('button', { name }).query());
    for (const _time of [1, 2]) {
      (page.getByRole('button', { name }).element() as HTMLElement).click();
      await pass(2000);
    }
    expect(requests).toEqual(['SendDeviceSharingRequest']);
  },
);

test('an oven of another account can be reset to factory settings', async () => {
  const { pass, dispatchAndRender } = await openPairing({ deviceCategory: '4' });
  await pass(500);
  await dispatchAndRender(withMeta(bluetooth.checkIfAvailableAndConnectFailed(alreadyRegistered), own));
  await advanceTimersUntil(() => isShown('Factory reset'));
  // The exact match picks the link alone and not a longer text that contains the same words.
  (page.getByText('Factory reset', { exact: true }).element() as HTMLElement).click();
  await expect.element(page.getByText('Factory Reset Instructions')).toBeVisible();
});

test('leaving a failed pairing removes the bond, and returning restarts the pairing', async () => {
  const { pass, dispatchAndRender, count, last, getScreen } = await openPairing({ deviceCategory: '2' });
  await pass(500);
  await dispatchAndRender(withMeta(bluetooth.checkIfAvailableAndConnectFailed(unauthenticated), own));
  await press('Not now');
  await advanceTimersUntil(() => getScreen() === 'SkipDevice');
  expect(last(bluetooth.disconnect)).toMatchObject({ payload: { ...own, removeBond: true } });

  // Going back gives the step focus again, which raises the visit count and mounts a new attempt.
  // That explains the second connection after another 500 ms.
  goBack();
  await advanceTimersUntil(() => getScreen() === 'BluetoothPairing' && isShown('Pairing with Pot'));
  await pass(500);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(2);
});
