import { expect, onTestFinished, test, vi } from 'vitest';
import type { AppStateChange } from '@/platform/appState/changes';
import { localeService } from '@/platform/locale';
import { notifications } from '@/platform/notifications';
import { restart } from '@/platform/restart';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { startTestStore } from '@/testing/testStore';
import { dispatchStartActions, handleAppStateChange } from './useAppEvent';
import { cleanInvalidNotifications } from './useNotification';

const HUB = 'TV12-3C-HUB';
const COOKER = 'TP21-6-WIFI';

const RECONNECT = [
  'BLUETOOTH_RECONNECT_FOR_ALL',
  'APP_REQUEST_NOTIFICATION_PERMISSION',
  'WIFI_CHECK_ALL_DEVICES_STATUS',
  'WIFI_CONNECT_IOT_CONNECTION',
];
// Actions that are dispatched when the app goes to the background. The last one reconnects only the appliances that are
// cooking.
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
  handleAppStateChange(getStore(), change);
  return actions.map(({ type }) => type);
}

test('a start completes a sign-out that was interrupted when the app closed', () => {
  const user = { user_id: 'U1', leaving: { mustEndRecipes: true } };
  const { actions } = startTestStore({ state: { Auth: { user } } });
  dispatchStartActions(getStore());
  expect(actions).toContainEqual(authActionCreators.signOutUser(true));
});

test.each<[string, AppStateChange, Phone, string[]]>([
  ['the recipes page', 'activeFromInactive', { screen: 'RecipesHome' }, RECONNECT],
  [
    'the appliance list with a hub',
    'active',
    { screen: 'CookControlMain', model: HUB },
    ['BLUETOOTH_SCAN_PROBES', ...RECONNECT],
  ],
  [
    'the appliance list during a search for probes',
    'active',
    { screen: 'CookControlMain', model: HUB, isScanProbe: true },
    RECONNECT,
  ],
  ['the appliance list without a hub', 'active', { screen: 'CookControlMain', model: COOKER }, RECONNECT],
  [
    'a hub’s page',
    'active',
    { screen: 'CookerControl', model: HUB },
    ['DEVICE_GET_OTA_STATUS', 'BLUETOOTH_SCAN_PROBES', ...RECONNECT],
  ],
  [
    'a cooker’s page during a search for probes',
    'active',
    { screen: 'CookerControl', model: COOKER, isScanProbe: true },
    ['DEVICE_GET_OTA_STATUS', 'BLUETOOTH_STOP_SCAN', ...RECONNECT],
  ],
  ['the camera page', 'active', { screen: 'Snap' }, ['CAMERA_CHECK_PERMISSION', ...RECONNECT]],
  [
    'any screen after too many attempts to reconnect',
    'active',
    { screen: 'HomeMain', pubSubAutoReconnectCount: 20 },
    RECONNECT.filter((type) => type !== 'WIFI_CHECK_ALL_DEVICES_STATUS'),
  ],
  ['any screen', 'inactive', { screen: 'HomeMain' }, STOP],
  ['any screen', 'background', { screen: 'HomeMain' }, STOP],
  ['the pairing page', 'activeFromBackground', { screen: 'BluetoothPairing' }, []],
  ['the pairing page', 'background', { screen: 'BluetoothPairing' }, []],
])('on %s, the app starts the right actions when it becomes %s', (_name, change, phone, expected) => {
  expect(follow(change, phone)).toEqual(expected);
});

test('notifications of cooks that have ended are removed, and the badge counts the others', async () => {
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

test('no reminders are left if the app was closed right after a sign-out', async () => {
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

test('if the phone is in a new time zone, the app restarts when it is opened, because its JavaScript engine keeps the old zone', () => {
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
