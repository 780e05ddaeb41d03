/*
 * Renders the hook against a real store state, in which a steak is cooking and the hub has no
 * Wi-Fi, and checks the drawer it describes for a connection status. `open` builds that state and
 * returns the store's helpers, the live hook result and `press`, which taps the drawer's first
 * button. The tests then read the outcome from the hook, the dispatched actions or the state. Time
 * is faked, so the wait for a reconnect passes at once.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectionConfig as Config } from '@/base/catalogue/statusCodes';
import { ids, startSteak } from '@/cooking/thermometer/testing';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { renderHook } from '@/testing/renderHook';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useConnectionStatusDrawer } from './useConnectionStatusDrawer';

// Only these three are faked; other timers, such as `setInterval`, stay real. `void` makes the
// callback return nothing.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
// The spies sit on shared module objects, so without the restore they would leak into the next
// test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The defaults are Bluetooth on, the steak's own hub and a focused screen, so a test names only
 * what differs.
 */
function open(
  connectionConfig: Config | undefined,
  { btState = 'on', deviceId = ids.deviceId, isOnScreen = true } = {},
) {
  const app = startSteak({ hub: { is_wifi_connected: false } });
  // Dispatched before the hook renders, so that its first result already reflects this Bluetooth
  // state.
  app.dispatch(bluetoothActionCreators.setBtState({ btState }));
  const hook = renderHook(app, () => useConnectionStatusDrawer({ connectionConfig, deviceId }), {
    isFocused: () => isOnScreen,
  });
  // Looks the button up at press time, so it uses the latest render. If there is no button,
  // nothing happens and nothing fails, so a test must check the effect of the press.
  const press = () => act(() => hook.current.drawerConfig?.buttons?.[0]?.onPress?.(undefined as never));
  return { ...app, hook, press };
}

// Bluetooth is on in every row. The three problems with a `_BUT_BLE` variant count as warnings
// only in that variant; without it, the drawer offers a Bluetooth connection instead.
test.each<[Config, string, string[], boolean]>([
  [Config.BLUETOOTH_OFF, 'Connect Hub', ['Connect', 'Not Now'], false],
  [Config.NO_INTERNET, 'Connect to Bluetooth', ['Connect', 'Not Now'], false],
  [Config.NO_INTERNET_BUT_BLE, 'No Internet Connection', ['Open Network Settings', 'Not Now'], true],
  [Config.TIME_DRIFT, 'Connect to Bluetooth', ['Connect', 'Not Now'], false],
  [Config.TIME_DRIFT_BUT_BLE, 'Phone Time Needs Syncing', ['Sync Date & Time', 'Not Now'], true],
  [Config.NO_CLOUD_CONNECTION, 'Connect to Bluetooth', ['Connect', 'Not Now'], false],
  [Config.NO_CLOUD_CONNECTION_BUT_BLE, 'Cloud Connection Failed', ['Reconnect', 'Not Now'], true],
  [Config.BLE_AND_WIFI, 'You are Connected', ['Got it'], false],
  [Config.BLE_ONLY, 'Connect to Wi-Fi', ['Connect', 'Not Now'], false],
  [Config.NO_CONNECTION, 'Connect Hub', ['Connect', 'Not Now'], false],
  [Config.WIFI_ONLY, 'Connect to Bluetooth', ['Connect', 'Not Now'], false],
])('the drawer for %s has the title "%s" and the buttons %j', (config, title, buttons, isWarningConfig) => {
  const { current } = open(config).hook;
  expect(current.drawerConfig?.title).toBe(title);
  expect(current.drawerConfig?.buttons?.map(({ children }) => children)).toEqual(buttons);
  expect(current.isWarningConfig).toBe(isWarningConfig);
});

test('if Bluetooth is off, the drawer first offers to turn it on, and stays open', () => {
  // The same status offers "Connect" in the table above; here only `btState` differs, so the
  // button depends on both.
  const { hook, press, actions } = open(Config.BLUETOOTH_OFF, { btState: 'off' });
  expect(hook.current.drawerConfig?.buttons?.[0]).toMatchObject({
    children: 'Turn on Bluetooth',
    closeOnPress: false,
  });
  press();
  expect(actions.at(-1)?.type).toBe('BLUETOOTH_TURN_ON');
});

test('"Reconnect" also connects a hub that was excluded from the cloud connection', () => {
  const { press, dispatch, getState } = open(Config.NO_CLOUD_CONNECTION_BUT_BLE);
  dispatch(wifiActionCreators.updateExclusionState({ excludedDeviceIds: [ids.deviceId] }));
  press();
  expect(getState().Wifi.exclusionState.excludedDeviceIds).toEqual([]);
});

test('an open drawer about Bluetooth closes once Bluetooth is on', () => {
  const { hook, dispatch } = open(Config.NO_INTERNET, { btState: 'off' });
  // The stub supplies the ID under which the drawer must later be hidden.
  vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'drawer' } as never);
  const hide = vi.spyOn(dialogs, 'hide');
  act(() => hook.current.explain());
  // Checked before the change, so that the later call can only come from Bluetooth turning on.
  expect(hide).not.toHaveBeenCalledWith('drawer');
  act(() => dispatch(bluetoothActionCreators.setBtState({ btState: 'on' })));
  expect(hide).toHaveBeenCalledWith('drawer');
});

test('there are no buttons without an appliance, and no drawer without a connection status', () => {
  // Without a device ID the button list is empty rather than undefined, while the drawer itself
  // still exists.
  expect(open(Config.NO_CONNECTION, { deviceId: '' }).hook.current.drawerConfig?.buttons).toEqual([]);
  expect(open(undefined).hook.current.drawerConfig).toBeUndefined();
});

test.each([
  [Config.NO_CONNECTION, true],
  [Config.BLE_ONLY, false],
])(
  'if the hub doesn’t reconnect, its set-up opens: %s, over Bluetooth only: %s',
  (config, connectToBtOnly) => {
    const { hook, press, actions } = open(config);
    press();
    expect(hook.current.isReconnecting).toBe(true);
    // After 10.1 seconds the attempt has been given up, and the set-up must be the last action
    // dispatched.
    act(() => vi.advanceTimersByTime(10_100));
    expect(hook.current.isReconnecting).toBe(false);
    expect(actions.at(-1)).toEqual({
      type: 'DEVICE_CONNECT',
      payload: { deviceId: 'hub', modelNumber: 'TV12-1-HUB', connectToBtOnly, isReconnect: true },
    });
  },
);

test('if the hub doesn’t reconnect, a user on another screen isn’t interrupted', () => {
  const { hook, press, actions } = open(Config.NO_CONNECTION, { isOnScreen: false });
  press();
  act(() => vi.advanceTimersByTime(10_100));
  expect(hook.current.isReconnecting).toBe(false);
  // Searches all actions, not just the last, so a set-up opened at any moment would fail the test.
  expect(actions.filter(({ type }) => type === 'DEVICE_CONNECT')).toEqual([]);
});
