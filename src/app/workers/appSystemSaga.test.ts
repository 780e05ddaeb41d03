import { Platform } from 'react-native';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { provideAnalyticsSink } from '@/platform/analytics';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import type { PermissionStatus } from '@/platform/permissions/types';
import { phoneModel } from '@/platform/phoneModel';
import { getStorageString } from '@/state/access/storage';
import { appActionCreators as actions } from '@/state/app/actions';
import { authActionCreators } from '@/state/auth/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { startTestStore } from '@/testing/testStore';
import { appSystemSaga } from './appSystemSaga';

const phone = vi.hoisted(() => ({
  /** What each permission is, and what the person answers when asked. */
  held: {} as Record<string, string>,
  answers: {} as Record<string, string>,
  settings: {} as Record<string, boolean>,
  asked: [] as unknown[],
  isLocationOn: true,
  token: 'one' as string | undefined,
}));
vi.mock('@/platform/permissions', () => ({
  check: async (name: string) => phone.held[name] ?? 'denied',
  request: async (name: string) => {
    phone.asked.push(name);
    phone.held[name] = phone.answers[name] ?? phone.held[name] ?? 'denied';
    return phone.held[name];
  },
  checkNotifications: async () => ({
    status: phone.held.notifications ?? 'denied',
    settings: phone.settings,
  }),
  requestNotifications: async (options: string[]) => {
    phone.asked.push(options);
    if (phone.answers.notifications === 'granted') phone.held.notifications = 'granted';
    return { status: phone.answers.notifications, settings: phone.settings };
  },
  openSettings: async () => phone.asked.push('settings'),
}));
vi.mock('@/platform/phoneInfo', () => ({
  phoneInfo: {
    readings: { getUniqueId: async () => 'installation 1', getModel: () => 'Phone 5', isTablet: () => false },
    isLocationEnabled: async () => phone.isLocationOn,
    openLocationSettings: async () => phone.asked.push('location settings'),
  },
}));
vi.mock('@/platform/push', () => ({
  push: {
    getToken: async () => {
      if (!phone.token) throw new Error('SERVICE_NOT_AVAILABLE');
      return phone.token;
    },
  },
}));

const COARSE = 'android.permission.ACCESS_COARSE_LOCATION';
const FINE = 'android.permission.ACCESS_FINE_LOCATION';
const SCAN = 'android.permission.BLUETOOTH_SCAN';
const CONNECT = 'android.permission.BLUETOOTH_CONNECT';

function setAndroid(androidLevel: number) {
  Object.assign(phoneModel, {
    androidLevel,
    locationRequired: androidLevel >= 23 && androidLevel <= 30,
    scanAndConnectRequired: androidLevel >= 31,
  });
}

const told: unknown[][] = [];
provideAnalyticsSink({
  setUserAttribute: vi.fn(),
  setScreen: vi.fn(),
  logEvent: vi.fn(),
  setEndpointAttribute: (...attribute) => told.push(attribute),
  setCampaign: ({ source }) => told.push(['campaign', source]),
});

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, { held: {}, answers: {}, settings: {}, asked: [], isLocationOn: true, token: 'one' });
  setAndroid(0);
  told.length = 0;
  browserStorage.clear();
  return () => vi.useRealTimers();
});

const start = (state = {}) => startTestStore({ families: [appSystemSaga], state });
const settle = () => vi.advanceTimersByTimeAsync(0);

test('of the phone’s information, what it offers is kept', async () => {
  const { dispatch, getState } = start();
  dispatch(actions.loadDeviceInfo());
  await settle();
  expect(getState().App.deviceInfo).toEqual({
    UNIQUE_ID: 'installation 1',
    MODEL: 'Phone 5',
    IS_TABLET: false,
  });
});

describe('what Bluetooth needs', () => {
  test('an old Android needs no permission', async () => {
    setAndroid(22);
    const { dispatch, getState, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await settle();
    expect(seen.at(-1)).toEqual(actions.turnOnAndroidBluetoothRequirementsSuccess());
    expect(getState().App).toMatchObject({
      androidLocationPermission: 'granted',
      androidPhoneLocationEnabled: true,
      androidAppLocationEnabled: true,
      androidBluetoothScanPermission: 'granted',
      androidBluetoothConnectPermission: 'granted',
      androidScanAndConnectEnabled: true,
    });
  });

  test.each([
    [28, COARSE],
    [29, FINE],
  ])('Android API level %i asks for %s', async (level, permission) => {
    setAndroid(level);
    phone.answers[permission] = 'granted';
    const { dispatch, getState, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await settle();
    expect(phone.asked).toEqual([permission]);
    expect(getState().App).toMatchObject({
      androidLocationPermission: 'granted',
      androidAppLocationEnabled: true,
    });
    expect(seen.at(-1)).toEqual(actions.turnOnAndroidBluetoothRequirementsSuccess());
  });

  test('location that is allowed but switched off does not do', async () => {
    setAndroid(30);
    phone.held[FINE] = 'granted';
    phone.isLocationOn = false;
    const { dispatch, getState } = start();
    dispatch(actions.checkBluetoothRequirements());
    await settle();
    expect(phone.asked).toEqual([]);
    expect(getState().App).toMatchObject({
      androidPhoneLocationEnabled: false,
      androidAppLocationEnabled: true,
      androidScanAndConnectEnabled: true,
    });

    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await settle();
    expect(phone.asked).toEqual([FINE, 'location settings']);
  });

  test('a person who allows scanning and connecting is not asked again', async () => {
    setAndroid(31);
    phone.answers = { [SCAN]: 'granted', [CONNECT]: 'granted' };
    const { dispatch, getState } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await settle();
    expect(getState().App.androidScanAndConnectEnabled).toBe(true);
  });

  test.each<[scan: PermissionStatus, connect: PermissionStatus, last: string]>([
    ['denied', 'granted', CONNECT],
    ['blocked', 'granted', 'settings'],
    ['granted', 'unavailable', 'settings'],
  ])('scanning %s and connecting %s is told', async (scan, connect, last) => {
    setAndroid(31);
    phone.answers = { [SCAN]: scan, [CONNECT]: connect };
    const { dispatch, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await settle();
    expect(seen.at(-1)).toMatchObject({
      type: 'APP_ANDROID_BLUETOOTH_REQUIREMENTS_FAILED',
      payload: {
        code: `SCAN: ${scan} CONNECT: ${connect}`,
        message: 'Torvel® needs location access for basic features like connecting to your product.',
        translationKey: 'errors:permissions.locationRequired',
      },
    });
    expect(phone.asked.at(-1)).toBe(last);
  });
});

describe('notifications', () => {
  test('once allowed, nobody is asked and the cloud learns a new address', async () => {
    phone.held.notifications = 'granted';
    const { dispatch, getState, actions: seen } = start({ UserClient: { clientId: 'client 1' } });
    const updates = () => seen.filter(userClientActionCreators.updateUserClient.match);
    dispatch(actions.requestNotificationPermission());
    await vi.advanceTimersByTimeAsync(999);
    expect(getState().Notification.fcmToken).toBe('one');
    expect(updates()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(updates().map(({ payload }) => payload)).toEqual([
      { clientId: 'client 1', notificationToken: 'one' },
    ]);

    phone.token = undefined;
    dispatch(actions.requestNotificationPermission());
    await vi.advanceTimersByTimeAsync(1000);
    expect(getState().Notification.fcmToken).toBe('one');
    expect(updates()).toHaveLength(1);
    expect(phone.asked).toEqual([]);
    expect(told).toEqual([['push_notifications', 'true']]);
  });

  test('an address is told for nobody who signs in while the cloud is still to hear of it', async () => {
    phone.held.notifications = 'granted';
    const state = { Auth: { user: { user_id: 'ann' } }, UserClient: { clientId: 'client' } };
    const { dispatch, actions: seen } = start(state);
    dispatch(actions.requestNotificationPermission());
    await settle();
    dispatch(authActionCreators.setUser({ user_id: 'bob' }));
    await vi.advanceTimersByTimeAsync(5000);
    expect(seen.filter(userClientActionCreators.updateUserClient.match)).toEqual([]);
  });

  test.each([
    [{ shouldOpenSettings: true }, ['settings']],
    [undefined, []],
  ])('refused after a request with %o', async (payload, opened) => {
    phone.answers.notifications = 'blocked';
    const { dispatch, getState } = start();
    dispatch(actions.requestNotificationPermission(payload));
    await settle();
    expect(phone.asked).toEqual([['alert', 'badge', 'sound'], ...opened]);
    expect(getState().App.notificationEnabled).toBe(false);
  });

  test('critical alerts are a matter of iPhones', async () => {
    const { dispatch, getState } = start();
    dispatch(actions.requestCriticalAlertPermission());
    await settle();
    expect(phone.asked).toEqual([]);

    const { OS } = Platform;
    Platform.OS = 'ios';
    phone.answers.notifications = 'granted';
    phone.settings.criticalAlert = true;
    dispatch(actions.requestCriticalAlertPermission({ shouldOpenSettings: true }));
    await settle();
    Platform.OS = OS;
    expect(phone.asked).toEqual([['alert', 'badge', 'sound', 'criticalAlert']]);
    expect(getState().App.notificationSettings).toEqual({ criticalAlert: true });
    expect(told).toContainEqual(['critical_alerts', 'true']);
  });
});

test('the theme is dark until somebody chooses', async () => {
  const { dispatch, getState } = start({ App: { theme: 'light' } });
  dispatch(actions.getTheme());
  await settle();
  expect([getState().App.theme, getStorageString('COLOR_THEME')]).toEqual(['dark', 'dark']);
  dispatch(actions.setTheme('light'));
  dispatch(actions.getTheme());
  await settle();
  expect(getState().App.theme).toBe('light');
  expect(told).toContainEqual(['app_theme', 'light']);
});

test('campaigns wait until the last session’s is cleared, and the latest wins', () => {
  const { dispatch } = start();
  for (const source of ['mail', 'push']) dispatch(actions.setUtmTags({ source, medium: 'm', campaign: 'c' }));
  expect(told).toEqual([]);
  dispatch(actions.removeUtmTags());
  dispatch(actions.setUtmTags({ source: 'link', medium: 'm', campaign: 'c' }));
  dispatch(actions.removeUtmTags());
  expect(told.map(([, source]) => source)).toEqual(['', 'mail', 'push', '', 'link']);
});
