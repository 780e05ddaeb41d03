import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { followAppState } from '@/app/events/useAppEvent';
import { SCREENS } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { CookProcess } from '@/state/process/types';
import { startTestStore } from '@/testing/testStore';
import { bluetoothRootSaga } from './bluetoothRootSaga';
import { provideRecipeModel } from './scanGate';
import { screenLocationRootSaga } from './screenLocation';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

const COOKER = 'TP21-6-WIFI';
const wanted = { is_bt_connected: 1, should_bt_reconnect: true, should_bt_reconnect_from_disconnect: true };

interface Situation {
  model?: string;
  screen?: string;
  btState?: string;
  user?: object;
  hub?: object;
  cooks?: Record<string, CookProcess>;
}

function openApp({
  model = 'TV12-1-HUB',
  screen = '',
  btState = 'on',
  user,
  hub,
  cooks = {},
}: Situation = {}) {
  const device = { device_id: 'a', device: { model_number: model }, ...wanted, ...hub };
  const app = startTestStore({
    families: [bluetoothRootSaga, screenLocationRootSaga],
    state: {
      Auth: { user: user ?? { user_id: 'ann' } },
      Screen: { screenLocation: screen },
      Device: { uniqueDevices: { a: device } },
      Process: { uniqueProcesses: cooks },
      Bluetooth: {
        btState,
        peripheralToDeviceMap: { A: 'a' },
        uniqueDevices: { a: { ...device, peripheral: { id: 'A' } } },
      },
    },
  });
  const drop = (status?: number) =>
    app.dispatch(actions.handleDisconnectPeripheral({ peripheral: 'A', status }));
  const times = (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type).length;
  const record = () => app.getState().Device.uniqueDevices.a;
  return { ...app, drop, times, record };
}

test('a hub whose link drops is tried for after 1 to 2 seconds, and then ever more seldom', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const { drop, times, record } = openApp();
  drop(8);
  expect(record()).toEqual(expect.objectContaining({ is_bt_connected: 0, should_bt_reconnect: true }));
  await vi.advanceTimersByTimeAsync(1499);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(times(actions.reconnectAndSetup)).toBe(1);
  drop(8);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBeLessThan(6);
});

test.each<[string, Situation, number | undefined]>([
  ['a bond that the hub has forgotten', {}, 137],
  ['a phone that finds nothing', {}, 133],
  ['a cooker', { model: COOKER }, 8],
  ['nobody being signed in', { user: {} }, 8],
  ['a disconnection that was asked for', { hub: { should_bt_reconnect_from_disconnect: false } }, 8],
  ['Bluetooth being off', { btState: 'off' }, 8],
  ['an appliance being set up', { screen: SCREENS.SELECT_WIFI }, 8],
])('nothing reconnects after %s', async (_reason, situation, status) => {
  const { drop, times, record } = openApp(situation);
  drop(status);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  expect(record()?.is_bt_connected).toBe(0);
  expect(record()?.should_bt_reconnect).toBe(status !== 137);
});

test('a hub that came back by itself is mended again when it drops', async () => {
  const { dispatch, drop, times, getState } = openApp();
  drop(8);
  dispatch(actions.updateDevice({ deviceId: 'a', device: wanted }));
  dispatch({ type: 'DEVICE_UPDATE', payload: { deviceId: 'a', device: wanted } });
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  expect(getState().Bluetooth.reconnectDeviceIds).toEqual([]);
  drop(8);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

test('a hub that is lost while an appliance is set up is tried for afterwards', async () => {
  const { dispatch, drop, times } = openApp({ screen: SCREENS.SETUP_DEVICE });
  const go = (screen: string) => dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: screen });
  drop(8);
  go(SCREENS.SELECT_WIFI);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  go(SCREENS.COOK_CONTROL_MAIN);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

test('guided cooking pauses the reconnection, with a cooker until it is left', async () => {
  provideRecipeModel(() => COOKER);
  const { dispatch, drop, times } = openApp();
  const go = (screen: string) => dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: screen });
  drop(8);
  go(SCREENS.GUIDED_COOKING);
  drop(8);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  go(SCREENS.COOK_CONTROL_MAIN);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

test.each([
  ['an oven', 'before', 'TV11'],
  ['a cooker', 'before', COOKER],
  ['a cooker', 'during', COOKER],
])('a hub with a cook is tried for beside a recipe of %s, lost %s it', async (_, when, model) => {
  provideRecipeModel(() => model);
  const { dispatch, drop, times } = openApp({ cooks: { roast: { deviceId: 'a' } } });
  if (when === 'before') drop(8);
  dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: SCREENS.GUIDED_COOKING });
  if (when === 'during') drop(8);
  await vi.advanceTimersByTimeAsync(2000);
  const first = times(actions.reconnectAndSetup);
  expect(first).toBeGreaterThan(0);
  // The person comes back from another app to the recipe.
  followAppState(getStore(), 'activeFromBackground');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBeGreaterThan(first);
});

test('a hub with a cook is tried for while somebody looks for a new appliance, which goes on', async () => {
  const { dispatch, drop, times } = openApp({
    screen: SCREENS.SETUP_DEVICE,
    cooks: { roast: { deviceId: 'a' } },
  });
  dispatch(actions.setBtState({ isScanDevice: true }));
  drop(8);
  await vi.advanceTimersByTimeAsync(2000);
  expect([actions.reconnectAndSetup, actions.stopScan].map(times)).toEqual([1, 0]);
});

test.each([
  ['a cook is tried for', { roast: { deviceId: 'a' } }, true],
  ['none has to wait until somebody looks', {}, false],
])('a hub that was lost before the phone is locked: one with %s', async (_, cooks, isTriedFor) => {
  const { drop, times } = openApp({ cooks });
  drop(8);
  followAppState(getStore(), 'background');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup) > 0).toBe(isTriedFor);
  followAppState(getStore(), 'activeFromBackground');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBeGreaterThan(0);
});
