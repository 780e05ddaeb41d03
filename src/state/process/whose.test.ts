import { expect, test } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { connectivityOf } from '@/state/device/useConnectivity';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { isCookInProgressSelector } from './cookInProgress';
import { processSessionIdSelector } from './selectors';
import type { CookProcess } from './types';
import { whoseCook } from './whose';

const RUNNING = 'DEV_STATE_COOKING_SESSION_RUNNING';
const oven = (session_id?: string, device_state = RUNNING): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TV11' },
  device_state,
  cooking_sessions: [{ session_id }],
});
const pot = (operating_state: number, session_id: number, more?: DeviceRecord): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TP21-6-WIFI' },
  state: { operating_state, session_id },
  status: { operating_error: 0 },
  ...more,
});
const hub: DeviceRecord = { device_id: 'it', device: { model_number: 'TV12-4D-HUB' } };

const ask = (
  device: DeviceRecord,
  processes: Record<string, CookProcess> = {},
  question: { guidedId?: string; sessionId?: string } = { guidedId: 'pizza' },
) => {
  const state = {
    Device: { uniqueDevices: { it: device }, recordedData: { mine: { startedBy: 'me' }, old: {} } },
    Process: { uniqueProcesses: processes },
    UserClient: { clientId: 'me' },
  };
  const { getState } = startTestStore<typeof slices>({ state });
  return whoseCook(getState(), { deviceId: 'it', ...question });
};

test('an oven cooks for the recipe that asks, for this phone or for somebody else', () => {
  expect(ask(oven('pizza'))).toBe('recipe');
  expect(ask(oven('mine'))).toBe('phone');
  expect(ask(oven('theirs'), { pizza: { guidedId: 'pizza', deviceId: 'it' } })).toBe('others');
  expect(ask(oven('bread'), { bread: { guidedId: 'bread', deviceId: 'it' } })).toBe('phone');
  // It still knows its last cook.
  expect(ask(oven('pizza', 'DEV_STATE_STANDBY'))).toBeUndefined();
});

const PENDING = 11;
const COOKING = 4;

test('a cooker knows its cooks by numbers, and some not at all', () => {
  const processes = { 7: { guidedId: 'pizza', deviceId: 'it' } };
  expect(ask(pot(COOKING, 7), processes)).toBe('recipe');
  expect(ask(pot(PENDING, 7), processes)).toBe('recipe');
  expect(ask(pot(COOKING, 8), processes)).toBe('others');
  expect(ask(pot(0, 7), processes)).toBeUndefined();
  expect(ask(pot(COOKING, 0), processes)).toBe('others');
  expect(ask(pot(COOKING, 0, { guidedId: 'pizza' }), processes)).toBe('recipe');
});

test('a hub cooks for several at once, and for a recipe once it has said so', () => {
  const steak = { deviceId: 'it' };
  const waiting = { guidedId: 'pizza', deviceId: 'it' };
  expect(ask(hub)).toBeUndefined();
  expect(ask(hub, { steak, pizza: waiting })).toBe('others');
  expect(ask(hub, { steak, pizza: { ...waiting, inSession: true } })).toBe('recipe');
});

test.each([
  ['mine', 'phone'],
  ['old', 'others'],
  ['theirs', 'others'],
])('the cook %s, by its id: %s', (sessionId, owner) => {
  expect(ask(hub, {}, { sessionId })).toBe(owner);
});

test('what an appliance cooks speaks for it, and not the recipe that waits for its turn there', () => {
  const pizza = { guidedId: 'pizza', deviceId: 'it' };
  const read = (uniqueProcesses: Record<string, CookProcess>) => {
    const { getState } = startTestStore<typeof slices>({ state: { Process: { uniqueProcesses } } });
    return processSessionIdSelector(getState(), { deviceId: 'it' });
  };
  expect(read({ pizza, theirs: { deviceId: 'it' } })).toBe('theirs');
  expect(read({ pizza })).toBe('pizza');
  expect(read({ pizza: { ...pizza, inSession: true }, theirs: { deviceId: 'it' } })).toBe('pizza');
});

test.each([
  ['somebody’s cook', {}, undefined, 'IN_USE'],
  ['the cook of the recipe that looks for one', { pizza: { guidedId: 'pizza' } }, 'pizza', 'AVAILABLE'],
  ['the cook of another recipe', { pizza: { guidedId: 'pizza' } }, 'soup', 'IN_USE'],
])('a cooker that waits for its key with %s', (_, uniqueProcesses, askingCookId, status) => {
  const it = pot(PENDING, 0, { category_id: '2', is_wifi_connected: 1 });
  const device = { ...it, state: { ...it.state, session_id: 'pizza' } };
  const { getState, dispatch } = startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices: { it: device } },
      Process: { uniqueProcesses },
      Wifi: { clientStatus: 'connected' },
    },
  });
  const read = () => [
    connectivityOf(getState(), 'TP21-6-WIFI', askingCookId).getDeviceStatus({ deviceId: 'it' }),
    isCookInProgressSelector(getState(), { deviceId: 'it' }),
  ];
  expect(read()).toEqual([status, true]);
  // It has given up by itself, or somebody has called the cook off.
  const state = { operating_state: 0, session_id: 0 };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'it', device: { state } }));
  expect(read()).toEqual(['AVAILABLE', false]);
});
