import { expect, onTestFinished, test, vi } from 'vitest';
import type { AppStateChange } from '@/platform/appState/changes';
import { localeService } from '@/platform/locale';
import { notifications } from '@/platform/notifications';
import { restart } from '@/platform/restart';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { startTestStore } from '@/testing/testStore';
import { followAppState, launch } from './useAppEvent';
import { cleanInvalidNotifications } from './useNotification';

const HUB = 'TV12-3C-HUB';
const COOKER = 'TP21-6-WIFI';

const RECONNECT = [
  'BLUETOOTH_RECONNECT_FOR_ALL',
  'APP_REQUEST_NOTIFICATION_PERMISSION',
  'WIFI_CHECK_ALL_DEVICES_STATUS',
  'WIFI_CONNECT_IOT_CONNECTION',
];
// Those with a cook are tried for all the same.
const STOP = ['BLUETOOTH_STOP_SCAN', 'BLUETOOTH_STOP_RECONNECT', 'BLUETOOTH_RECONNECT_FOR_ALL'];

interface Phone {
  screen: string;
  model?: string;
  isScanProbe?: boolean;
  pubSubAutoReconnectCount?: number;
}

function follow(change: AppStateChange, { screen, model, isScanProbe, pubSubAutoReconnectCount = 0 }: Phone) {
  const { actions } = startTestStore({
    state: {
      Screen: { screenLocation: screen },
      Bluetooth: { isScanProbe },
      Wifi: { pubSubAutoReconnectCount },
      Device: model
        ? { uniqueDevices: { d1: { device: { model_number: model } } }, cookControlDeviceId: 'd1' }
        : {},
    },
  });
  followAppState(getStore(), change);
  return actions.map(({ type }) => type);
}

test('a start goes on with a sign-out that the end of the app cut short', () => {
  const user = { user_id: 'U1', leaving: { mustEndRecipes: true } };
  const { actions } = startTestStore({ state: { Auth: { user } } });
  launch(getStore());
  expect(actions).toContainEqual(authActionCreators.signOutUser(true));
});

test.each<[string, AppStateChange, Phone, string[]]>([
  ['the recipes', 'activeFromInactive', { screen: 'RecipesHome' }, RECONNECT],
  [
    'the list with a hub',
    'active',
    { screen: 'CookControlMain', model: HUB },
    ['BLUETOOTH_SCAN_PROBES', ...RECONNECT],
  ],
  [
    'the list while it scans',
    'active',
    { screen: 'CookControlMain', model: HUB, isScanProbe: true },
    RECONNECT,
  ],
  ['the list without a hub', 'active', { screen: 'CookControlMain', model: COOKER }, RECONNECT],
  [
    'a hub',
    'active',
    { screen: 'CookerControl', model: HUB },
    ['DEVICE_GET_OTA_STATUS', 'BLUETOOTH_SCAN_PROBES', ...RECONNECT],
  ],
  [
    'a cooker while probes are looked for',
    'active',
    { screen: 'CookerControl', model: COOKER, isScanProbe: true },
    ['DEVICE_GET_OTA_STATUS', 'BLUETOOTH_STOP_SCAN', ...RECONNECT],
  ],
  ['the camera', 'active', { screen: 'Snap' }, ['CAMERA_CHECK_PERMISSION', ...RECONNECT]],
  [
    'any screen after the link gave up',
    'active',
    { screen: 'HomeMain', pubSubAutoReconnectCount: 20 },
    RECONNECT.filter((type) => type !== 'WIFI_CHECK_ALL_DEVICES_STATUS'),
  ],
  ['any screen', 'inactive', { screen: 'HomeMain' }, STOP],
  ['any screen', 'background', { screen: 'HomeMain' }, STOP],
  ['the pairing', 'activeFromBackground', { screen: 'BluetoothPairing' }, []],
  ['the pairing', 'background', { screen: 'BluetoothPairing' }, []],
])('%s becomes %s', (_name, change, phone, expected) => {
  expect(follow(change, phone)).toEqual(expected);
});

test('notifications of cooks that are over go, and the badge counts the others', async () => {
  startTestStore({ state: { Process: { uniqueProcesses: { running: {} } } } });
  const setBadgeCount = vi.spyOn(notifications, 'setBadgeCount');
  const groups = { n1: 'running', n2: '' };
  const display = (id: string, data: Record<string, string>) =>
    notifications.display({ id, data, title: '', body: '', channelId: 'c' });
  for (const [id, groupId] of Object.entries(groups)) await display(id, { groupId });
  await display('n3', {});
  await cleanInvalidNotifications();
  expect(setBadgeCount).not.toHaveBeenCalled();

  await display('n4', { groupId: 'over' });
  await cleanInvalidNotifications();
  expect((await notifications.getDisplayed()).map(({ id }) => id)).toEqual(['n1', 'n2', 'n3']);
  expect(setBadgeCount.mock.calls).toEqual([[3]]);
});

test('no reminder is left of who has signed out and closed the app at once', async () => {
  const cancel = vi.spyOn(notifications, 'cancel').mockResolvedValue();
  const list = vi.spyOn(notifications, 'getScheduledIds').mockResolvedValue(['roast']);
  onTestFinished(() => {
    cancel.mockRestore();
    list.mockRestore();
  });
  startTestStore({ state: { Auth: { user: { user_id: 'ann' } } } });
  await cleanInvalidNotifications();
  expect(cancel).not.toHaveBeenCalled();
  startTestStore();
  await cleanInvalidNotifications();
  expect(cancel).toHaveBeenCalledExactlyOnceWith('roast');
});

test('after a flight the app starts anew once it is opened, as its engine keeps the old time zone', () => {
  const restartApp = vi.spyOn(restart, 'restartApp').mockResolvedValue();
  const zone = vi.spyOn(localeService, 'hasLeftTimeZone').mockReturnValue(true);
  onTestFinished(() => {
    restartApp.mockRestore();
    zone.mockRestore();
  });
  follow('inactive', { screen: 'HomeMain' });
  follow('activeFromBackground', { screen: 'BluetoothPairing' });
  expect(restartApp).not.toHaveBeenCalled();
  expect(follow('activeFromBackground', { screen: 'HomeMain' })).toEqual([]);
  expect(restartApp).toHaveBeenCalledExactlyOnceWith({ isReturn: true });
});
