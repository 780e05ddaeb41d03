import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectionConfig as Config } from '@/base/catalogue/statusCodes';
import { ids, startSteak } from '@/cooking/thermometer/testing';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { drawHook } from '@/testing/drawHook';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useConnectionStatusDrawer } from './useConnectionStatusDrawer';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function open(
  connectionConfig: Config | undefined,
  { btState = 'on', deviceId = ids.deviceId, isOnScreen = true } = {},
) {
  const app = startSteak({ hub: { is_wifi_connected: false } });
  app.dispatch(bluetoothActionCreators.setBtState({ btState }));
  const hook = drawHook(app, () => useConnectionStatusDrawer({ connectionConfig, deviceId }), {
    isFocused: () => isOnScreen,
  });
  const press = () => act(() => hook.current.drawerConfig?.buttons?.[0]?.onPress?.(undefined as never));
  return { ...app, hook, press };
}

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
])('%s: "%s" with %j', (config, title, buttons, isWarningConfig) => {
  const { current } = open(config).hook;
  expect(current.drawerConfig?.title).toBe(title);
  expect(current.drawerConfig?.buttons?.map(({ children }) => children)).toEqual(buttons);
  expect(current.isWarningConfig).toBe(isWarningConfig);
});

test('without Bluetooth the drawer first has it turned on, and stays', () => {
  const { hook, press, actions } = open(Config.BLUETOOTH_OFF, { btState: 'off' });
  expect(hook.current.drawerConfig?.buttons?.[0]).toMatchObject({
    children: 'Turn on Bluetooth',
    closeOnPress: false,
  });
  press();
  expect(actions.at(-1)?.type).toBe('BLUETOOTH_TURN_ON');
});

test('what an open drawer says of Bluetooth goes away with what it lacked', () => {
  const { hook, dispatch } = open(Config.NO_INTERNET, { btState: 'off' });
  vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'drawer' } as never);
  const hide = vi.spyOn(dialogs, 'hide');
  act(() => hook.current.explain());
  expect(hide).not.toHaveBeenCalledWith('drawer');
  act(() => dispatch(bluetoothActionCreators.setBtState({ btState: 'on' })));
  expect(hide).toHaveBeenCalledWith('drawer');
});

test('nothing is offered for no appliance, and nothing said without a connection to speak of', () => {
  expect(open(Config.NO_CONNECTION, { deviceId: '' }).hook.current.drawerConfig?.buttons).toEqual([]);
  expect(open(undefined).hook.current.drawerConfig).toBeUndefined();
});

test.each([
  [Config.NO_CONNECTION, true],
  [Config.BLE_ONLY, false],
])(
  'a hub that does not come back is connected anew: %s, over Bluetooth alone: %s',
  (config, connectToBtOnly) => {
    const { hook, press, actions } = open(config);
    press();
    expect(hook.current.isReconnecting).toBe(true);
    act(() => vi.advanceTimersByTime(10_100));
    expect(hook.current.isReconnecting).toBe(false);
    expect(actions.at(-1)).toEqual({
      type: 'DEVICE_CONNECT',
      payload: { deviceId: 'hub', modelNumber: 'TV12-1-HUB', connectToBtOnly, isReconnect: true },
    });
  },
);

test('a person who has gone on to another screen stays there when a hub does not come back', () => {
  const { hook, press, actions } = open(Config.NO_CONNECTION, { isOnScreen: false });
  press();
  act(() => vi.advanceTimersByTime(10_100));
  expect(hook.current.isReconnecting).toBe(false);
  expect(actions.filter(({ type }) => type === 'DEVICE_CONNECT')).toEqual([]);
});
