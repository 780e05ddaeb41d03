/*
 * Drives `appSystemSaga` through a test store with a simulated phone. Tests prepare the phone's
 * permissions, answers or stored values, dispatch actions, and mostly let the fake clock run so
 * that pending promises settle. They then check the state, the actions the store has seen, the
 * requests shown to the user and the attributes sent to analytics. The mocks and the tests share
 * the `phone` object, which is reset before each test.
 */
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

/**
 * Hoisted because `vi.mock` factories are moved above the imports and need this object. `asked`
 * lists the requests and opened settings pages in order. Checks aren't recorded there, so tests
 * can tell a silent check from a dialog.
 */
const phone = vi.hoisted(() => ({
  /** Status of each permission, and the user's answers to requests. */
  held: {} as Record<string, string>,
  answers: {} as Record<string, string>,
  settings: {} as Record<string, boolean>,
  asked: [] as unknown[],
  isLocationOn: true,
  token: 'one' as string | undefined,
}));
vi.mock('@/platform/permissions', () => ({
  check: async (name: string) => phone.held[name] ?? 'denied',
  // The answer becomes the held status, so a later check sees it. Without a prepared answer the
  // held status stays.
  request: async (name: string) => {
    phone.asked.push(name);
    phone.held[name] = phone.answers[name] ?? phone.held[name] ?? 'denied';
    return phone.held[name];
  },
  checkNotifications: async () => ({
    status: phone.held.notifications ?? 'denied',
    settings: phone.settings,
  }),
  // Answers other than 'granted' are returned but not kept: after 'blocked', with nothing held,
  // `checkNotifications` still says 'denied'.
  requestNotifications: async (options: string[]) => {
    phone.asked.push(options);
    if (phone.answers.notifications === 'granted') phone.held.notifications = 'granted';
    return { status: phone.answers.notifications, settings: phone.settings };
  },
  openSettings: async () => phone.asked.push('settings'),
}));
vi.mock('@/platform/phoneInfo', () => ({
  phoneInfo: {
    properties: {
      getUniqueId: async () => 'installation 1',
      getModel: () => 'Phone 5',
      isTablet: () => false,
    },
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

/**
 * Changes the shared `phoneModel` in place. Levels 23 to 30 need location, 31 and above need
 * scanning and connecting, and lower ones such as 22 need neither.
 */
function setAndroid(androidLevel: number) {
  Object.assign(phoneModel, {
    androidLevel,
    locationRequired: androidLevel >= 23 && androidLevel <= 30,
    scanAndConnectRequired: androidLevel >= 31,
  });
}

/**
 * Holds endpoint attributes as name and value pairs, and campaigns reduced to their source. The
 * other sink methods record nothing here.
 */
const sentAttributes: unknown[][] = [];
provideAnalyticsSink({
  setUserAttribute: vi.fn(),
  setScreen: vi.fn(),
  logEvent: vi.fn(),
  setEndpointAttribute: (...attribute) => sentAttributes.push(attribute),
  setCampaign: ({ source }) => sentAttributes.push(['campaign', source]),
});

beforeEach(() => {
  vi.useFakeTimers();
  // The mocks keep their reference to `phone`, so its fields are replaced, not the object. The
  // same goes for `sentAttributes`, which is emptied in place.
  Object.assign(phone, { held: {}, answers: {}, settings: {}, asked: [], isLocationOn: true, token: 'one' });
  setAndroid(0);
  sentAttributes.length = 0;
  browserStorage.clear();
  return () => vi.useRealTimers();
});

const start = (state = {}) => startTestStore({ families: [appSystemSaga], state });
/**
 * Advancing by 0 ms settles pending promises and due timers without moving the clock.
 */
const waitForWorkers = () => vi.advanceTimersByTimeAsync(0);

test('the app stores the data about the phone that can be read, and leaves out the rest', async () => {
  const { dispatch, getState } = start();
  dispatch(actions.loadDeviceInfo());
  await waitForWorkers();
  expect(getState().App.deviceInfo).toEqual({
    UNIQUE_ID: 'installation 1',
    MODEL: 'Phone 5',
    IS_TABLET: false,
  });
});

describe('Bluetooth requirements', () => {
  test('an old Android version needs no permission', async () => {
    // Level 22 requires neither location nor scan and connect permissions, so all of them are
    // reported as granted or enabled.
    setAndroid(22);
    const { dispatch, getState, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await waitForWorkers();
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

  // Level 28 is satisfied with the coarse location, while 29 needs the fine one.
  test.each([
    [28, COARSE],
    [29, FINE],
  ])('Android API level %i asks for %s', async (level, permission) => {
    setAndroid(level);
    phone.answers[permission] = 'granted';
    const { dispatch, getState, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await waitForWorkers();
    expect(phone.asked).toEqual([permission]);
    expect(getState().App).toMatchObject({
      androidLocationPermission: 'granted',
      androidAppLocationEnabled: true,
    });
    expect(seen.at(-1)).toEqual(actions.turnOnAndroidBluetoothRequirementsSuccess());
  });

  test("a granted location permission isn't enough if the phone's location service is off", async () => {
    setAndroid(30);
    phone.held[FINE] = 'granted';
    phone.isLocationOn = false;
    const { dispatch, getState } = start();
    dispatch(actions.checkBluetoothRequirements());
    await waitForWorkers();
    expect(phone.asked).toEqual([]);
    // At level 30 scanning and connecting need no permission of their own, so they count as
    // enabled.
    expect(getState().App).toMatchObject({
      androidPhoneLocationEnabled: false,
      androidAppLocationEnabled: true,
      androidScanAndConnectEnabled: true,
    });

    // Unlike the check, this action asks: for the permission, though it is already granted, and
    // then for the location service, which is still off.
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await waitForWorkers();
    expect(phone.asked).toEqual([FINE, 'location settings']);
  });

  test("a user who has allowed scanning and connecting isn't asked again", async () => {
    setAndroid(31);
    phone.answers = { [SCAN]: 'granted', [CONNECT]: 'granted' };
    const { dispatch, getState } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await waitForWorkers();
    expect(getState().App.androidScanAndConnectEnabled).toBe(true);
  });

  // `last` is the final request. A plain refusal to scan ends with the second permission dialog,
  // while a blocked scan or an unavailable connect permission leads to the settings.
  test.each<[scan: PermissionStatus, connect: PermissionStatus, last: string]>([
    ['denied', 'granted', CONNECT],
    ['blocked', 'granted', 'settings'],
    ['granted', 'unavailable', 'settings'],
  ])('scanning %s and connecting %s is reported as a failure', async (scan, connect, last) => {
    setAndroid(31);
    phone.answers = { [SCAN]: scan, [CONNECT]: connect };
    const { dispatch, actions: seen } = start();
    dispatch(actions.turnOnAndroidBluetoothRequirements());
    await waitForWorkers();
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
  test('if notifications are allowed, no dialog appears and the cloud receives a new push token', async () => {
    phone.held.notifications = 'granted';
    const { dispatch, getState, actions: seen } = start({ UserClient: { clientId: 'client 1' } });
    const updates = () => seen.filter(userClientActionCreators.updateUserClient.match);
    dispatch(actions.requestNotificationPermission());
    // The token is stored right away, but the update to the cloud follows 1000 ms after the
    // request.
    await vi.advanceTimersByTimeAsync(999);
    expect(getState().Notification.fcmToken).toBe('one');
    expect(updates()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(updates().map(({ payload }) => payload)).toEqual([
      { clientId: 'client 1', notificationToken: 'one' },
    ]);

    // A failed token request keeps the stored token and sends no second update.
    phone.token = undefined;
    dispatch(actions.requestNotificationPermission());
    await vi.advanceTimersByTimeAsync(1000);
    expect(getState().Notification.fcmToken).toBe('one');
    expect(updates()).toHaveLength(1);
    expect(phone.asked).toEqual([]);
    // Two requests have run, yet the attribute was sent once.
    expect(sentAttributes).toEqual([['push_notifications', 'true']]);
  });

  test("a push token isn't sent if another user signs in while it is pending", async () => {
    phone.held.notifications = 'granted';
    const state = { Auth: { user: { user_id: 'ann' } }, UserClient: { clientId: 'client' } };
    const { dispatch, actions: seen } = start(state);
    dispatch(actions.requestNotificationPermission());
    await waitForWorkers();
    // The user changes within the 1000 ms before the update is due. The 5000 ms that follow leave
    // ample time for it to appear.
    dispatch(authActionCreators.setUser({ user_id: 'bob' }));
    await vi.advanceTimersByTimeAsync(5000);
    expect(seen.filter(userClientActionCreators.updateUserClient.match)).toEqual([]);
  });

  test.each([
    [{ shouldOpenSettings: true }, ['settings']],
    [undefined, []],
  ])('notifications stay disabled if the user refuses a request with %o', async (payload, opened) => {
    phone.answers.notifications = 'blocked';
    const { dispatch, getState } = start();
    dispatch(actions.requestNotificationPermission(payload));
    await waitForWorkers();
    expect(phone.asked).toEqual([['alert', 'badge', 'sound'], ...opened]);
    expect(getState().App.notificationEnabled).toBe(false);
  });

  test('critical alerts are only requested on iPhones', async () => {
    const { dispatch, getState } = start();
    dispatch(actions.requestCriticalAlertPermission());
    await waitForWorkers();
    expect(phone.asked).toEqual([]);

    const { OS } = Platform;
    Platform.OS = 'ios';
    phone.answers.notifications = 'granted';
    phone.settings.criticalAlert = true;
    dispatch(actions.requestCriticalAlertPermission({ shouldOpenSettings: true }));
    await waitForWorkers();
    // Put the platform back before the assertions, so that a failing one can't leave 'ios' behind
    // for later tests.
    Platform.OS = OS;
    // The request is granted, so the settings stay closed although the payload allows them.
    expect(phone.asked).toEqual([['alert', 'badge', 'sound', 'criticalAlert']]);
    expect(getState().App.notificationSettings).toEqual({ criticalAlert: true });
    expect(sentAttributes).toContainEqual(['critical_alerts', 'true']);
  });
});

test('the theme is dark until the user chooses one', async () => {
  // The state says 'light', but nothing has been stored, so the default wins and is written to the
  // storage.
  const { dispatch, getState } = start({ App: { theme: 'light' } });
  dispatch(actions.getTheme());
  await waitForWorkers();
  expect([getState().App.theme, getStorageString('COLOR_THEME')]).toEqual(['dark', 'dark']);
  dispatch(actions.setTheme('light'));
  dispatch(actions.getTheme());
  await waitForWorkers();
  expect(getState().App.theme).toBe('light');
  expect(sentAttributes).toContainEqual(['app_theme', 'light']);
});

test("a new campaign is stored only after the last session's campaign was cleared. Of several new ones, the latest counts", () => {
  const { dispatch } = start();
  // Nothing is sent before the first clearing. Both waiting campaigns then go out in order, so
  // 'push' is the one that remains.
  for (const source of ['mail', 'push']) dispatch(actions.setUtmTags({ source, medium: 'm', campaign: 'c' }));
  expect(sentAttributes).toEqual([]);
  dispatch(actions.removeUtmTags());
  // This one comes after a clearing, but waits for the next: a clearing releases the campaigns set
  // before it, not later ones.
  dispatch(actions.setUtmTags({ source: 'link', medium: 'm', campaign: 'c' }));
  dispatch(actions.removeUtmTags());
  expect(sentAttributes.map(([, source]) => source)).toEqual(['', 'mail', 'push', '', 'link']);
});
