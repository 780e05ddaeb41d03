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
import { nextFrame, runUntil } from '@/testing/waitUntil';
import type { OnboardingRouteParams } from '../params';
import { isShown, openTestStep, press } from '../steps/testing';

const peripheral = {
  id: 'radio',
  name: 'Pot',
  advertisingData: { device_id: 'D1' },
} as DiscoveredPeripheral;
const own = { deviceId: 'D1' };
const record = { device_id: 'D1' };
const connected = withMeta(bluetooth.checkIfAvailableAndConnectSuccess(record), own);
const registered = withMeta(bluetooth.registerDeviceSuccess(true), own);

async function openPairing(params: OnboardingRouteParams, isWifiRequired = true) {
  const app = await openTestStep(
    'BluetoothPairing',
    { deviceId: undefined, peripheral, ...params },
    { state: { Bluetooth: { uniqueDevices: { D1: { is_wifi_required: isWifiRequired } } } } },
  );
  const settle = async (action: { type: string }) => {
    app.dispatch(action);
    await nextFrame();
    await nextFrame();
  };
  return {
    ...app,
    settle,
    last: (creator: { type: string }) => app.actions.findLast((a) => a.type === creator.type),
  };
}

test('a cooker is paired and comes to the Wi-Fi, which registers it', async () => {
  const { pass, settle, count } = await openPairing({ deviceCategory: '2' });
  await pass(499);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(0);
  await pass(1);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(1);
  expect(isShown('Pairing with Pot')).toBe(true);
  await settle(withMeta(bluetooth.checkIfAvailableAndConnectSuccess(record), { deviceId: 'another' }));
  expect(isShown('Pairing with Pot')).toBe(true);

  await settle(connected);
  await runUntil(() => isShown('Pot is paired.'));
  expect(await pass(1900)).toBe('BluetoothPairing');
  await pass(100);
  await expect.poll(() => pass(1)).toBe('SelectWifi');
  expect(count(bluetooth.registerDevice)).toBe(0);
});

test('an appliance whose owner couldn’t be asked offline is paired once the phone is online', async () => {
  const { pass, settle, dispatch, count } = await openPairing({ deviceCategory: '2' });
  const setOnline = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  setOnline(false);
  await pass(500);
  const translationKey = 'errors:bluetooth.registrationStatusUnknown';
  const { promiseError } = Errors.ServerError({ message: 'Unknown', translationKey });
  await settle(withMeta(bluetooth.checkIfAvailableAndConnectFailed(promiseError), own));
  await runUntil(() => isShown('Try Again'));
  expect(await pass(60_000)).toBe('BluetoothPairing');
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(1);
  setOnline(true);
  await runUntil(() => isShown('Pairing with Pot'));
  await pass(500);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(2);
});

test.each([
  [false, 'SelectWifi', 0],
  [true, 'BluetoothPairing', 1],
])('a hub is registered at once; over Bluetooth only: %s', async (connectToBtOnly, screen, ends) => {
  const { pass, settle, count } = await openPairing({ deviceCategory: '3', connectToBtOnly }, false);
  await pass(500);
  await settle(connected);
  expect(isShown('Pot Paired...')).toBe(true);
  await pass(1000);
  expect(count(bluetooth.registerDevice)).toBe(1);
  expect(isShown('Checking registration...')).toBe(true);
  await settle(registered);
  expect(isShown('Pot is registered.')).toBe(true);
  expect(count(deviceActionCreators.activateWarranty)).toBe(1);
  await pass(1000);
  await expect.poll(() => pass(1)).toBe(screen);
  expect(count(bluetooth.onboardingSuccess)).toBe(ends);
});

test('an appliance that is known by its id is looked for first', async () => {
  const { pass, settle, last } = await openPairing({
    deviceCategory: '2',
    deviceId: 'D1',
    peripheral: undefined,
  });
  await pass(500);
  expect(last(bluetooth.scanForDevice)).toMatchObject({ payload: own });
  await settle(withMeta(bluetooth.scanForDeviceSuccess({ peripheral }), own));
  expect(last(bluetooth.checkIfAvailableAndConnect)).toMatchObject({ payload: { peripheral } });
});

const refused = Errors.Unauthenticated({ message: 'Say yes', translationKey: undefined }).promiseError;
const needsReset = Errors.NeedFactoryReset().promiseError;
const isTaken = Errors.AlreadyRegistered().promiseError;
test.each([
  ['2', 'PLEASE FACTORY RESET', needsReset],
  ['4', 'Please Factory Reset', needsReset],
  ['3', 'APPLIANCE ALREADY REGISTERED', isTaken],
  ['4', 'Registered to Another Account', isTaken],
  ['2', 'BLUETOOTH® FAILED', refused],
  ['3', 'UNABLE TO PAIR', refused],
  ['4', 'Bluetooth Pairing Failed', refused],
])('why category %s is not paired: "%s"', async (deviceCategory, title, error) => {
  const { pass, settle } = await openPairing({ deviceCategory });
  await pass(500);
  await settle(withMeta(bluetooth.checkIfAvailableAndConnectFailed(error), own));
  await runUntil(() => isShown(title));
  if (error === refused) expect(isShown('Say yes')).toBe(true);
});

test('a hub that can’t be registered is there, and Bluetooth isn’t to blame', async () => {
  const { pass, settle } = await openPairing({ deviceCategory: '3' }, false);
  await pass(500);
  await settle(connected);
  await pass(1000);
  const { promiseError } = Errors.ServerError();
  await settle(withMeta(bluetooth.registerDeviceFailed(promiseError), own));
  await runUntil(() => isShown('REGISTRATION FAILED'));
  expect(isShown('Pot is not available.')).toBe(false);
});

test.each([
  ['2', 'Request Access'],
  ['4', 'Request Access'],
])(
  'access to an appliance of category %s is requested once while nobody answers',
  async (deviceCategory, name) => {
    const { pass, settle } = await openPairing({ deviceCategory });
    const requests: (string | undefined)[] = [];
    graphqlClient.setLink(
      new ApolloLink(({ operationName }) => {
        requests.push(operationName);
        return NEVER;
      }),
    );
    await pass(500);
    await settle(withMeta(bluetooth.checkIfAvailableAndConnectFailed(isTaken), own));
    await runUntil(() => page.getByRole('button', { name }).query());
    for (const _time of [1, 2]) {
      (page.getByRole('button', { name }).element() as HTMLElement).click();
      await pass(2000);
    }
    expect(requests).toEqual(['SendDeviceSharingRequest']);
  },
);

test('a person who leaves a failed pairing leaves no bond, and begins anew after coming back', async () => {
  const { pass, settle, count, last, getScreen } = await openPairing({ deviceCategory: '2' });
  await pass(500);
  await settle(withMeta(bluetooth.checkIfAvailableAndConnectFailed(refused), own));
  await press('Not now');
  await runUntil(() => getScreen() === 'SkipDevice');
  expect(last(bluetooth.disconnect)).toMatchObject({ payload: { ...own, removeBond: true } });

  goBack();
  await runUntil(() => getScreen() === 'BluetoothPairing' && isShown('Pairing with Pot'));
  await pass(500);
  expect(count(bluetooth.checkIfAvailableAndConnect)).toBe(2);
});
