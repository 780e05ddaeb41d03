/*
 * Checks how the end of an onboarding closes its screens and whether it drops the Bluetooth
 * connection. Each test starts a store that runs only the exit saga, dispatches a success or
 * failure action, and then reads the recorded actions and navigation calls. The assertions follow
 * the dispatch without waiting, so they rely on the saga reaching its result synchronously.
 */
import { expect, test, vi } from 'vitest';
import { navigationService } from '@/navigation/navigationService';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { startTestStore } from '@/testing/testStore';
import { onboardingExitSaga } from './onboardingExit';

/**
 * The oven has no Wi-Fi flag and counts as needing Wi-Fi through its model number alone, while the
 * cooker does so through the flag alone.
 */
const records = {
  oven: { device: { model_number: 'TV11' } },
  cooker: { is_wifi_required: true },
  'cooker on its way to another network': { is_wifi_required: true, last_network: 'Kitchen' },
  hub: { is_wifi_required: false, device: { model_number: 'TV12-3C-HUB' } },
};

function open({ route = '', canGoBack = true } = {}) {
  // The spy sits on a shared service, so calls counted in an earlier test must be cleared.
  const reset = vi.spyOn(navigationService, 'resetRoot').mockReset();
  const goBack = vi.fn();
  const app = startTestStore({
    families: [onboardingExitSaga],
    state: { Device: { connectState: { deviceId: 'D1', route } }, Bluetooth: { uniqueDevices: records } },
  });
  return {
    ...app,
    navigation: { getParent: () => ({ canGoBack: () => canGoBack, goBack }) },
    // Lists both exits if both were taken, so comparing with one name also proves that the other
    // didn't happen.
    getExit: () => [goBack.mock.calls.length && 'back', reset.mock.calls.length && 'main'].filter(Boolean),
    sent: (type: string) => app.actions.filter((action) => action.type === type),
  };
}

test.each([
  ['a new account', {}, {}, 'main'],
  ['a user who had to verify the address first', { route: 'VerifyAccount' }, {}, 'main'],
  ['a user who added an appliance', { route: 'SelectDevice' }, {}, 'back'],
  ['a probe set-up that was opened from another page', {}, { popToTop: true }, 'back'],
  ['an onboarding without a screen below it', { route: 'SelectDevice', canGoBack: false }, {}, 'main'],
])('%s (%s, %s) leads to: %s', (_, start, exit, expected) => {
  const app = open(start);
  app.dispatch(bluetooth.onboardingFailed({ navigation: app.navigation, ...exit }));
  expect(app.getExit()).toEqual([expected]);
  expect(app.getState().Device.connectState).toEqual({});
  expect(app.sent('BLUETOOTH_DISCONNECT')).toEqual([]);
});

test.each([
  ['oven', 1],
  ['cooker', 1],
  ['cooker on its way to another network', 0],
  ['hub', 0],
  ['unknown', 0],
])('after an unfinished set-up, the %s is disconnected %i times', (deviceId, times) => {
  const app = open();
  app.dispatch(bluetooth.onboardingFailed({ deviceId }));
  const payload = { deviceId, removeBond: true, shouldBtReconnectFromDisconnect: false };
  expect(app.sent('BLUETOOTH_DISCONNECT')).toMatchObject(Array(times).fill({ payload }));
  // Without a navigation object, the saga stops before it changes screens.
  expect(app.getExit()).toEqual([]);
});

test('an appliance that returns to its old network is disconnected once it is there', () => {
  const app = open();
  const deviceId = 'cooker on its way to another network';
  app.dispatch(bluetooth.onboardingFailed({ deviceId }));
  // An empty name ends the wait: the saga reads the stored network again after each update.
  app.dispatch(bluetooth.updateDevice({ deviceId, device: { last_network: '' } }));
  expect(app.sent('BLUETOOTH_DISCONNECT')).toMatchObject([{ payload: { deviceId } }]);
});

test('a successful set-up keeps the connection and asks for permission for critical alerts', () => {
  const app = open({ route: 'SetupDevice' });
  app.dispatch(bluetooth.onboardingSuccess({ navigation: app.navigation, deviceId: 'oven' }));
  expect(app.getExit()).toEqual(['back']);
  // The oven would be disconnected after a failure, so this result depends on the success path.
  expect(app.sent('BLUETOOTH_DISCONNECT')).toEqual([]);
  expect(app.sent('APP_REQUEST_CRITICAL_ALERT_PERMISSION')).toHaveLength(1);
});
