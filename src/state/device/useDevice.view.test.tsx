/*
 * Checks `useDevice` against a test store that holds a single appliance, `hub`. The first test
 * moves a fake clock to show that the update status expires by itself. The second calls every
 * command function once and compares the recorded actions with a list in the same order, so a new
 * function needs both a call and an expected entry.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FIRMWARE_UPDATE_TIMEOUT, OtaStatus } from '@/base/catalogue/statusCodes';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { useDevice } from './useDevice';

// The hook computes its delay from `Date.now()` and waits with `setTimeout`, so both must be faked
// to advance together. Other timing functions stay real.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/**
 * Starts a store with `record` as the appliance's whole stored state and renders the hook on it.
 * The store's `actions` are returned too, next to the hook's current result.
 */
function open(record: object) {
  const app = startTestStore({ state: { Device: { uniqueDevices: { hub: record } } } });
  return { ...app, device: renderHook(app, () => useDevice({ deviceId: 'hub' })) };
}

test('an update that never ends times out without another report', () => {
  const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: Date.now() };
  const { device } = open({ ota_session });
  expect(device.current.otaStatus).toBe(OtaStatus.LOADING);
  // The timer's callback changes React state, so `act` is needed to have the new render finished
  // before the next line reads the result. The store isn't touched here, which leaves the timer as
  // the only cause of the change.
  act(() => vi.advanceTimersByTime(FIRMWARE_UPDATE_TIMEOUT));
  expect(device.current.otaStatus).toBeNull();
});

test('each function sends its command in the format that the appliance expects', () => {
  // The model number is stored only so that `registerProbe` can add it to its action.
  const { device, actions } = open({ device: { model_number: 'TV12' } });
  const { deviceFunctions: send } = device.current;
  const tracked = { requestId: 7 };
  const session = { ...tracked, sessionId: 's' };
  const rule = { ...session, notificationId: 'n' };
  const timer = { notification_id: 'n', timer: 300 };
  send.mute({ mute: true, ...tracked });
  send.setVolume({ volume: 3, ...tracked });
  send.setTemperatureUnit({ tempUnit: 1, ...tracked });
  send.setDtUpdateInterval({ dtIntervalInSeconds: 2, ...tracked });
  send.updateProbe({ address: 'p', payload: { name: 'Left' }, ...tracked });
  send.updateProbeName({ address: 'p', name: 'Left', ...tracked });
  send.registerProbe({ address: 'p', ...tracked });
  send.deregisterProbe({ address: 'p', ...tracked });
  // Takes the bare id instead of an object. It must equal the one in `tracked`, because the
  // comparison adds that to every expected action.
  send.getDockedList(7);
  // The two addresses differ on purpose, to pin down that the payload's `q` replaces `p`.
  send.startSession({ address: 'p', payload: { probe_address: 'q', target_temp: 135 }, ...tracked });
  send.updateSession({ ...session, payload: { target_temp: 140 } });
  send.cancelSession(session);
  send.setCookingStateNotification({ ...session, notifications: [timer] });
  send.updateCookingStateNotification({ ...rule, update: { timer: 60 } });
  send.deleteCookingStateNotification(rule);
  send.setSessionNotification({ ...session, notifications: [timer] });
  send.updateSessionNotification({ ...rule, update: { timer: 60 } });
  send.deleteSessionNotification(rule);

  // These helpers build pairs of action type and payload, without the fields that all actions
  // share.
  const system = (command: string, payload: object) => ['DEVICE_UPDATE_SYSTEM', { command, payload }];
  const command = (name: string, data: object) => [
    'DEVICE_DEVICE_SET_COMMAND',
    { command: name, data, version: 'v2' },
  ];
  const one = { session_id: 's', notification_id: 'n' };
  const expected = [
    system('audio', { mute: true }),
    system('audio', { volume: 3 }),
    system('system', { temp_unit: 1 }),
    system('developer', { dt_update_interval: 2 }),
    command('update-probe', { address: 'p', name: 'Left' }),
    ['DEVICE_UPDATE_PROBE_NAME', { address: 'p', name: 'Left' }],
    ['DEVICE_REGISTER_PROBE', { address: 'p', modelNumber: 'TV12' }],
    command('deregister-probe', { address: 'p' }),
    ['DEVICE_GET_PROBE_DOCKED_LIST', {}],
    ['DEVICE_START_COOK', { data: { probe_address: 'q', target_temp: 135 } }],
    command('update-session', { session_id: 's', target_temp: 140 }),
    ['DEVICE_CANCEL_COOK', { sessionId: 's' }],
    command('set-notification/cooking-state', { session_id: 's', notifications: [timer] }),
    command('update-notification/cooking-state', { ...one, update: { timer: 60 } }),
    command('delete-notification/cooking-state', one),
    command('set-notification/session', { session_id: 's', notifications: [timer] }),
    command('update-notification/session', { ...one, update: { timer: 60 } }),
    command('delete-notification/session', one),
  ];
  // Adds the appliance's id and request id 7 to each expected payload. `toEqual` compares the
  // order and number of actions as well, so an extra dispatch fails the test, but it ignores
  // properties that are undefined.
  expect(actions).toEqual(
    expected.map(([type, payload]) => ({
      type,
      payload: { deviceId: 'hub', ...tracked, ...(payload as object) },
    })),
  );
});
