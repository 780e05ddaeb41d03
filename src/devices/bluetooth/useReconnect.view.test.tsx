/*
 * Runs the reconnect hook against a test store and checks when, and how often, an attempt ends. A
 * test opens the hook for one appliance, starts an attempt, then moves a fake clock or changes the
 * appliance in the store. Both callbacks write to one shared list, so a missing, doubled or
 * unexpected outcome shows up there. Times are checked just before and just after a limit.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { ReconnectSuccessConfig as Config, useReconnect } from './useReconnect';

// Animation frames stay real. `report` waits for one, and would hang if it were faked too, because
// nothing moves the clock meanwhile.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

const hub: DeviceRecord = { device: { model_number: 'TV12-1-HUB' } };
const cooker: DeviceRecord = { device: { model_number: 'TV10' }, is_wifi_required: true };
/**
 * A function, because the hook tells a new failure from an old one by comparing the error objects.
 */
const failure = () => Errors.RequestTimedOut().promiseError;

function open(device: DeviceRecord, config: Config, btState = 'on') {
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { it: device } },
      Bluetooth: { btState },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  const outcomes: string[] = [];
  // Takes the configuration separately, so that `changeConfig` can redraw the same mounted hook
  // and its state is kept.
  const use = (reconnectSuccessConfig: Config) => () =>
    useReconnect({
      deviceId: 'it',
      reconnectSuccessConfig,
      onReconnectFailCallback: () => outcomes.push('failed'),
      onReconnectSuccessCallback: () => outcomes.push('back'),
    });
  const hook = renderHook(app, use(config));
  return {
    ...app,
    outcomes,
    hook,
    start: () => act(() => hook.current.startManualReconnect()),
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    // Only affects hubs: for an appliance that requires Wi-Fi, the hook reads the error of a
    // different request.
    fail: () => act(() => app.dispatch(bluetoothActionCreators.reconnectAndSetupFailed(failure()))),
    changeConfig: (next: Config) => hook.redraw(use(next)),
    report: (changes: DeviceRecord) =>
      act(async () => {
        app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'it', device: changes }));
        await new Promise(requestAnimationFrame);
      }),
  };
}

test('a hub that reconnects in time is reported once', async () => {
  const { start, pass, report, outcomes, hook, actions } = open(hub, Config.BLE_OR_WIFI);
  start();
  expect(actions).toEqual([bluetoothActionCreators.manualReconnect({ deviceId: 'it' })]);
  pass(4000);
  await report({ is_bt_connected: true });
  // Goes past the hub's limit of 10 seconds. A timer left over from the attempt would add 'failed'
  // here.
  pass(20_000);
  expect([outcomes, hook.current.isReconnecting]).toEqual([['back'], false]);
});

test('after a failed attempt a hub still has a moment to connect by itself; errors of earlier attempts don’t count', () => {
  const { start, pass, fail, outcomes } = open(hub, Config.BLE_OR_WIFI);
  fail();
  start();
  // The old error must not shorten the limit to 3.5 seconds. The attempt still runs at 9.9 seconds
  // and has failed at 10.1.
  pass(9900);
  expect(outcomes).toEqual([]);
  pass(200);
  start();
  fail();
  pass(3400);
  expect(outcomes).toEqual(['failed']);
  pass(200);
  expect(outcomes).toEqual(['failed', 'failed']);
});

// The last column is the time limit in milliseconds. 0 means that the attempt is hopeless and ends
// during the start, before any time passes.
test.each([
  ['a hub while Bluetooth is off', hub, Config.BLE_OR_WIFI, 'off', 0],
  ['a hub that lacks only Wi-Fi', { ...hub, is_bt_connected: true }, Config.BLE_AND_WIFI, 'on', 0],
  ['a cooker over Bluetooth', cooker, Config.BLE_ONLY, 'on', 20_000],
  ['a cooker', cooker, Config.BLE_OR_WIFI, 'on', 7000],
  [
    'a cooker that is connected only over Bluetooth',
    { ...cooker, is_bt_connected: true },
    Config.BLE_OR_WIFI,
    'on',
    7000,
  ],
])('the attempt to reconnect %s fails at its time limit', (_, device, config, btState, afterMs) => {
  const { start, pass, outcomes } = open(device, config, btState);
  start();
  if (afterMs) {
    pass(afterMs - 100);
    expect(outcomes).toEqual([]);
    pass(200);
  }
  expect(outcomes).toEqual(['failed']);
});

test('changing the required connections ends the attempt without a callback', () => {
  const { start, pass, changeConfig, outcomes, hook } = open(hub, Config.BLE_OR_WIFI);
  start();
  changeConfig(Config.BLE_AND_WIFI);
  // Longer than any limit of the hook, so the timer of the dropped attempt must have been cleared.
  pass(20_000);
  expect([outcomes, hook.current.isReconnecting]).toEqual([[], false]);
});

test('an appliance that was excluded from the cloud connection is connected again', () => {
  const { start, dispatch, actions } = open(cooker, Config.WIFI_ONLY);
  dispatch(wifiActionCreators.updateExclusionState({ excludedDeviceIds: ['it'] }));
  start();
  // The first action is the test's own exclusion update. With Wi-Fi only, no Bluetooth scan may
  // follow.
  expect(actions.slice(1)).toEqual([
    wifiActionCreators.resetExclusionState(),
    wifiActionCreators.connectClient(),
  ]);
});

test('a close hub that was excluded from the cloud connection gets time to return', async () => {
  const closeHub = { ...hub, is_bt_connected: true, is_wifi_connected: 0 } as const;
  const { start, dispatch, report, outcomes } = open(closeHub, Config.BLE_AND_WIFI);
  dispatch(wifiActionCreators.updateExclusionState({ excludedDeviceIds: ['it'] }));
  // Without the exclusion this would fail at once, like the hub in the table that lacks only
  // Wi-Fi.
  start();
  expect(outcomes).toEqual([]);
  await report({ is_wifi_connected: 1 });
  expect(outcomes).toEqual(['back']);
});
