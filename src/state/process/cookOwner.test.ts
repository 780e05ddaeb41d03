import { expect, test } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { getConnectivity } from '@/state/device/useConnectivity';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { isCookInProgressSelector } from './cookInProgress';
import { getCookOwner } from './cookOwner';
import { processSessionIdSelector } from './selectors';
import type { CookProcess } from './types';

const RUNNING = 'DEV_STATE_COOKING_SESSION_RUNNING';
const oven = (session_id?: string, device_state = RUNNING): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TV11' },
  device_state,
  cooking_sessions: [{ session_id }],
});
const createCooker = (operating_state: number, session_id: number, more?: DeviceRecord): DeviceRecord => ({
  device_id: 'it',
  device: { model_number: 'TP21-6-WIFI' },
  state: { operating_state, session_id },
  status: { operating_error: 0 },
  ...more,
});
const hub: DeviceRecord = { device_id: 'it', device: { model_number: 'TV12-4D-HUB' } };

const findOwner = (
  device: DeviceRecord,
  processes: Record<string, CookProcess> = {},
  ids: { guidedId?: string; sessionId?: string } = { guidedId: 'pizza' },
) => {
  const state = {
    Device: { uniqueDevices: { it: device }, recordedData: { mine: { startedBy: 'me' }, old: {} } },
    Process: { uniqueProcesses: processes },
    UserClient: { clientId: 'me' },
  };
  const { getState } = startTestStore<typeof slices>({ state });
  return getCookOwner(getState(), { deviceId: 'it', ...ids });
};

test('an oven’s cook belongs to the given recipe, to this phone or to others', () => {
  expect(findOwner(oven('pizza'))).toBe('recipe');
  expect(findOwner(oven('mine'))).toBe('phone');
  expect(findOwner(oven('theirs'), { pizza: { guidedId: 'pizza', deviceId: 'it' } })).toBe('others');
  expect(findOwner(oven('bread'), { bread: { guidedId: 'bread', deviceId: 'it' } })).toBe('phone');
  // The oven is idle, but still reports its last cook.
  expect(findOwner(oven('pizza', 'DEV_STATE_STANDBY'))).toBeUndefined();
});

const PENDING = 11;
const COOKING = 4;

test('a cooker’s cook is found by its number, or by the cooker’s recipe if it has none', () => {
  const processes = { 7: { guidedId: 'pizza', deviceId: 'it' } };
  expect(findOwner(createCooker(COOKING, 7), processes)).toBe('recipe');
  expect(findOwner(createCooker(PENDING, 7), processes)).toBe('recipe');
  expect(findOwner(createCooker(COOKING, 8), processes)).toBe('others');
  expect(findOwner(createCooker(0, 7), processes)).toBeUndefined();
  expect(findOwner(createCooker(COOKING, 0), processes)).toBe('others');
  expect(findOwner(createCooker(COOKING, 0, { guidedId: 'pizza' }), processes)).toBe('recipe');
});

test('a hub can have several cooks, and a recipe’s cook counts once the hub has reported it', () => {
  const steak = { deviceId: 'it' };
  const waiting = { guidedId: 'pizza', deviceId: 'it' };
  expect(findOwner(hub)).toBeUndefined();
  expect(findOwner(hub, { steak, pizza: waiting })).toBe('others');
  expect(findOwner(hub, { steak, pizza: { ...waiting, inSession: true } })).toBe('recipe');
});

test.each([
  ['mine', 'phone'],
  ['old', 'others'],
  ['theirs', 'others'],
])('the cook “%s” belongs to: %s', (sessionId, owner) => {
  expect(findOwner(hub, {}, { sessionId })).toBe(owner);
});

test('an appliance is represented by its running cook, not by a recipe that waits for it', () => {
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
  ['another user’s cook', {}, undefined, 'IN_USE'],
  [
    'the cook of the recipe that is looking for a cooker',
    { pizza: { guidedId: 'pizza' } },
    'pizza',
    'AVAILABLE',
  ],
  ['the cook of another recipe', { pizza: { guidedId: 'pizza' } }, 'soup', 'IN_USE'],
])('the status of a cooker that waits for its Start button with %s', (_, uniqueProcesses, cookId, status) => {
  const pendingCooker = createCooker(PENDING, 0, { category_id: '2', is_wifi_connected: 1 });
  const device = { ...pendingCooker, state: { ...pendingCooker.state, session_id: 'pizza' } };
  const { getState, dispatch } = startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices: { it: device } },
      Process: { uniqueProcesses },
      Wifi: { clientStatus: 'connected' },
    },
  });
  const read = () => [
    getConnectivity(getState(), 'TP21-6-WIFI', cookId).getDeviceStatus({ deviceId: 'it' }),
    isCookInProgressSelector(getState(), { deviceId: 'it' }),
  ];
  expect(read()).toEqual([status, true]);
  // The cooker has stopped waiting, or the cook was cancelled.
  const state = { operating_state: 0, session_id: 0 };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'it', device: { state } }));
  expect(read()).toEqual(['AVAILABLE', false]);
});
