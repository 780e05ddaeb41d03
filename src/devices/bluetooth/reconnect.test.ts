/*
 * Checks when the app reconnects a hub after its connection drops, and when it must leave it
 * alone. Each test starts the Bluetooth and screen sagas with one connected appliance `a`, reports
 * a drop, and changes the screen, the app state or the record. Faked time then passes, and the
 * test counts the `reconnectAndSetup` actions, each of which stands for one attempt. The first
 * attempt is due 1 to 2 seconds after a drop, so waiting 2 seconds is enough to see it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { handleAppStateChange } from '@/app/events/useAppEvent';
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
/**
 * Serves as the initial state and, in a later test, as the update that reports a hub as connected
 * again.
 */
const connectedState = {
  is_bt_connected: 1,
  should_bt_reconnect: true,
  should_bt_reconnect_from_disconnect: true,
};

interface Situation {
  model?: string;
  screen?: string;
  btState?: string;
  /**
   * An empty object means that no user is signed in. If left out, a user is signed in.
   */
  user?: object;
  /**
   * Fields that replace those of the connected appliance.
   */
  hub?: object;
  /**
   * A cook belongs to the hub through its `deviceId`, which must be 'a' to count.
   */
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
  // `hub` comes last so that a test can override the connected state. The Device and Bluetooth
  // records both start from this object.
  const device = { device_id: 'a', device: { model_number: model }, ...connectedState, ...hub };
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
  // The event names the peripheral 'A', which the map in the state above leads back to the
  // appliance 'a'.
  const drop = (status?: number) =>
    app.dispatch(actions.handleDisconnectPeripheral({ peripheral: 'A', status }));
  // Counts from the start of the test, so a later count includes earlier attempts.
  const times = (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type).length;
  const record = () => app.getState().Device.uniqueDevices.a;
  return { ...app, drop, times, record };
}

test('a hub is reconnected 1 to 2 seconds after a drop, then at growing intervals', async () => {
  // Fixes the random part of the pause at its middle, so the first attempt comes after exactly
  // 1500 ms.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const { drop, times, record } = openApp();
  drop(8);
  expect(record()).toEqual(expect.objectContaining({ is_bt_connected: 0, should_bt_reconnect: true }));
  await vi.advanceTimersByTimeAsync(1499);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(times(actions.reconnectAndSetup)).toBe(1);
  // The first reconnection is still under way, so this drop must not start a second series beside
  // it.
  drop(8);
  await vi.advanceTimersByTimeAsync(60_000);
  // The count includes the first attempt. At a steady 1.5 seconds, a minute would leave room for
  // up to 40 attempts.
  expect(times(actions.reconnectAndSetup)).toBeLessThan(6);
});

// Each row changes one condition and keeps the rest as in the first test, where the hub is
// reconnected. The last column is the status of the drop.
test.each<[string, Situation, number | undefined]>([
  ['the hub has deleted its pairing', {}, 137],
  ['the phone can’t find the hub', {}, 133],
  ['the appliance is a cooker', { model: COOKER }, 8],
  ['no user is signed in', { user: {} }, 8],
  ['the user disconnected the hub', { hub: { should_bt_reconnect_from_disconnect: false } }, 8],
  ['Bluetooth is off', { btState: 'off' }, 8],
  ['an appliance is being set up', { screen: SCREENS.SELECT_WIFI }, 8],
])('the app doesn’t reconnect if %s', async (_reason, situation, status) => {
  const { drop, times, record } = openApp(situation);
  drop(status);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  // The drop itself is recorded in every case, even if no attempt follows.
  expect(record()?.is_bt_connected).toBe(0);
  // Only the deleted pairing clears this flag. In the other cases, the hub remains due for a later
  // reconnection.
  expect(record()?.should_bt_reconnect).toBe(status !== 137);
});

test('a hub that reconnected by itself is reconnected again after its next drop', async () => {
  const { dispatch, drop, times, getState } = openApp();
  drop(8);
  // Both records are updated, as after a real connection. The pending attempt then finds the hub
  // connected and must end the reconnection without connecting.
  dispatch(actions.updateDevice({ deviceId: 'a', device: connectedState }));
  dispatch({ type: 'DEVICE_UPDATE', payload: { deviceId: 'a', device: connectedState } });
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  // An id left in this list would make the app ignore the next drop, because it would seem to be
  // handled already.
  expect(getState().Bluetooth.reconnectDeviceIds).toEqual([]);
  drop(8);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

test('a hub that drops while another appliance is set up is reconnected afterwards', async () => {
  const { dispatch, drop, times } = openApp({ screen: SCREENS.SETUP_DEVICE });
  const openScreen = (screen: string) => dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: screen });
  drop(8);
  // Moving from one setup screen to another must not count as the end of the setup.
  openScreen(SCREENS.SELECT_WIFI);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  // No new drop is reported here. Leaving the setup alone has to start the attempt for the earlier
  // one.
  openScreen(SCREENS.COOK_CONTROL_MAIN);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

test('while a recipe for a cooker is open, hubs aren’t reconnected', async () => {
  provideRecipeModel(() => COOKER);
  const { dispatch, drop, times } = openApp();
  const openScreen = (screen: string) => dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: screen });
  // This drop starts a series whose first attempt is still pending when the recipe opens, so
  // opening the recipe must stop it. The second drop must not start a new one.
  drop(8);
  openScreen(SCREENS.GUIDED_COOKING);
  drop(8);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(times(actions.reconnectAndSetup)).toBe(0);
  openScreen(SCREENS.COOK_CONTROL_MAIN);
  await vi.advanceTimersByTimeAsync(2000);
  expect(times(actions.reconnectAndSetup)).toBe(1);
});

// Unlike in the previous test, the hub has a cook, so its reconnection must go on during the
// recipe, whichever side of the opening the drop falls on.
test.each([
  ['an oven', 'before', 'TV11'],
  ['a cooker', 'before', COOKER],
  ['a cooker', 'during', COOKER],
])(
  'a hub with a cook is reconnected during a recipe for %s if it dropped %s the recipe',
  async (_, when, model) => {
    provideRecipeModel(() => model);
    const { dispatch, drop, times } = openApp({ cooks: { roast: { deviceId: 'a' } } });
    if (when === 'before') drop(8);
    dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: SCREENS.GUIDED_COOKING });
    if (when === 'during') drop(8);
    await vi.advanceTimersByTimeAsync(2000);
    // Kept for comparison, so that the last check counts only attempts made after the return to
    // the app.
    const first = times(actions.reconnectAndSetup);
    expect(first).toBeGreaterThan(0);
    // The user returns to the recipe from another app.
    handleAppStateChange(getStore(), 'activeFromBackground');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(times(actions.reconnectAndSetup)).toBeGreaterThan(first);
  },
);

test('reconnecting a hub with a cook doesn’t stop the search for a new appliance', async () => {
  const { dispatch, drop, times } = openApp({
    screen: SCREENS.SETUP_DEVICE,
    cooks: { roast: { deviceId: 'a' } },
  });
  // Marks the search for a new appliance as running. Reconnecting may stop only a scan for probes,
  // because that one starts again by itself.
  dispatch(actions.setBtState({ isScanDevice: true }));
  drop(8);
  await vi.advanceTimersByTimeAsync(2000);
  expect([actions.reconnectAndSetup, actions.stopScan].map(times)).toEqual([1, 0]);
});

test.each([
  ['a hub with a cook', { roast: { deviceId: 'a' } }, true],
  ['a hub without a cook', {}, false],
])(
  'in the background, the app reconnects only hubs that have a cook: %s',
  async (_, cooks, isReconnected) => {
    const { drop, times } = openApp({ cooks });
    drop(8);
    // The first attempt is still pending at this moment. It may go on only if the hub has a cook.
    handleAppStateChange(getStore(), 'background');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(times(actions.reconnectAndSetup) > 0).toBe(isReconnected);
    handleAppStateChange(getStore(), 'activeFromBackground');
    await vi.advanceTimersByTimeAsync(60_000);
    // For the hub without a cook, the count was 0 until now, so this proves that returning to the
    // app starts the attempts again.
    expect(times(actions.reconnectAndSetup)).toBeGreaterThan(0);
  },
);
