/*
 * Runs the handling of Bluetooth events against a test store, without a real radio. openApp
 * replaces the five event subscriptions with captured listeners, fills the state with one hub and
 * starts the watcher; receive then calls a listener directly and returns the actions that were
 * dispatched before it came back. The helpers between the tests build advertisements and
 * notifications byte by byte, so the decoding is tested too. The clock is faked, because the
 * limits on storing readings and the expected time stamps depend on it.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { bluetooth } from '@/platform/bluetooth';
import type { BluetoothEvents } from '@/platform/bluetooth/types';
import { getStore } from '@/state/access/store';
import type { ProbeRecord } from '@/state/device/types';
import { startTestStore } from '@/testing/testStore';
import { watchBluetooth } from './intake';

const ADDRESS = 'c0:ff:ee:00:00:01';
/**
 * Counted in seconds, as time_stamp is. The fake clock takes milliseconds, hence the factor 1000
 * below.
 */
const NOW_SEC = 1000;

beforeEach(() => void vi.useFakeTimers({ now: NOW_SEC * 1000 }));
afterEach(() => void vi.useRealTimers());

/**
 * The fields of `hub` are laid over the default hub one by one, but `scan` replaces its default as
 * a whole: `scan: {}` therefore means that no scan is wanted.
 */
interface Situation {
  probe?: ProbeRecord;
  hub?: object;
  scan?: object;
}

/** Opens the app with a fake radio. `receive` sends one of its events and returns the actions that follow. */
function openApp({ probe, hub, scan = { isScanProbe: true } }: Situation = {}) {
  // Holds the listener that the watcher has registered for an event. Unsubscribing deletes the
  // entry, and receive then returns an empty list.
  const listeners: { [Name in keyof BluetoothEvents]?: (event: never) => void } = {};
  for (const name of ['onAdapterState', 'onScanStop', 'onDiscover', 'onValue', 'onDisconnect'] as const) {
    vi.spyOn(bluetooth, name).mockImplementation((listener: (event: never) => void) => {
      listeners[name] = listener;
      return () => {
        delete listeners[name];
      };
    });
  }
  // The hub has to be in both the Device and the Bluetooth state. The map from peripheral H to
  // this hub lets a notification be assigned to it.
  const device = { device_id: 'hub', category_id: '3', device: { model_number: 'TV12-1-HUB' } };
  const app = startTestStore({
    state: {
      Device: {
        uniqueDevices: { hub: { ...device, registered_list: [ADDRESS], ...hub } },
        accessories: { probes: probe ? { [ADDRESS]: probe } : {} },
      },
      Bluetooth: {
        btState: 'on',
        uniqueDevices: { hub: device },
        peripheralToDeviceMap: { H: 'hub' },
        ...scan,
      },
    },
  });
  // watchBluetooth returns its stop function, which thus runs when the test finishes.
  onTestFinished(watchBluetooth(getStore()));
  // Takes out the start-up actions and empties the array in place, because receive goes on reading
  // the same array.
  const began = app.actions.splice(0);
  const receive = <Name extends keyof BluetoothEvents>(name: Name, event: BluetoothEvents[Name]) => {
    app.actions.length = 0;
    (listeners[name] as ((event: BluetoothEvents[Name]) => void) | undefined)?.(event);
    return app.actions.map(({ type, payload }) => [type, payload] as const);
  };
  const getProbe = () => app.getState().Device.accessories.probes?.[ADDRESS];
  return { ...app, began, receive, getProbe, listeners };
}

/**
 * Puts the low byte first: 0x3003 becomes 0x03, 0x30.
 */
const toBytes = (value: number) => [value & 0xff, value >> 8];
/**
 * Encodes tenths of a degree Celsius: 200 °F is 93.33 °C, so 933 is sent as 0xa5, 0x03. Decoding
 * gives 199.94 °F, which the tests expect as 200.
 */
const celsius = (fahrenheit: number) => toBytes(Math.round(((fahrenheit - 32) / 1.8) * 10));
const advertise = (bytes: number[]) => ({
  id: 'P',
  rssi: -50,
  advertising: { localName: 'TV12', manufacturerData: { '05cd': bytes } },
});
/** Advertisements of a probe with firmware 3.0.0: one contains its address, the other its temperatures. */
const whoIAm = advertise([...toBytes(0x3003), 0xc0, 0xff, 0xee, 0, 0, 1, 90, 25]);
/**
 * The internal temperature fills five places, so internal_temp and tip1_temp are expected to be
 * equal. A broken ambient sensor is sent as the raw number 32000, without conversion from
 * Fahrenheit.
 */
const iMeasure = (ambient: number | 'broken', internal: number) =>
  advertise([
    ...toBytes(0x3001),
    ...(ambient === 'broken' ? toBytes(32_000) : celsius(ambient)),
    ...[internal, internal, internal, internal, internal, 0].flatMap(celsius),
  ]);

test('at start-up all appliances count as disconnected, and the app loads the lists of categories and models', () => {
  const { began, listeners } = openApp();
  expect(began.map(({ type }) => type)).toEqual([
    'BLUETOOTH_START_WATCH_BLE_REQUESTS',
    'BLUETOOTH_DISCONNECT_ALL',
    'DEVICE_LOAD_CATEGORIES_WITH_TYPES',
    'DEVICE_LOAD_CATEGORIES',
    'DEVICE_LOAD_MODELS',
    'DEVICE_LOAD_NOTIFICATION_CATEGORIES',
    'DEVICE_CLEAR_CONNECT_STATE',
  ]);
  // An event without a subscription would be missing here, and receive would then return an empty
  // list for it.
  expect(Object.keys(listeners)).toHaveLength(5);
});

test('if the phone ends a scan that a screen still needs, the app starts it again', () => {
  expect(openApp().receive('onScanStop', undefined)).toEqual([['BLUETOOTH_CONTINUE_SCAN', undefined]]);
  expect(openApp({ scan: {} }).receive('onScanStop', undefined)).toEqual([]);
});

test('a probe’s advertised readings are stored once its address is known', () => {
  const { receive, getProbe } = openApp();
  // Peripheral P can't be assigned to a probe yet, so this reading is dropped and not kept for
  // later.
  expect(receive('onDiscover', iMeasure(200, 100))).toEqual([]);
  receive('onDiscover', whoIAm);
  // Moves the clock to second 1001, which the stored time_stamp has to show.
  vi.advanceTimersByTime(1000);
  receive('onDiscover', iMeasure(200, 100));
  expect(getProbe()).toMatchObject({
    ambient_temp: 200,
    internal_temp: 100,
    tip1_temp: 100,
    battery_level: 90,
    showAmbient: true,
    is_active: true,
    last_update_source: 'insta_read',
    time_stamp: NOW_SEC + 1,
  });

  // These readings aren't stored: another one within a second, and an unchanged one within 50 seconds. After that an
  // unchanged reading is stored again.
  expect(receive('onDiscover', iMeasure(300, 100))).toEqual([]);
  // The last reading was stored at second 1001. At 1051 it is exactly 50 seconds old and an equal
  // one is still dropped; at 1052 it is 51 seconds old and the time stamp is renewed.
  vi.advanceTimersByTime(50_000);
  expect(receive('onDiscover', iMeasure(200, 100))).toEqual([]);
  vi.advanceTimersByTime(1000);
  // The temperatures are missing from the update because they haven't changed. toEqual ignores
  // undefined properties, so dock_number may also be absent.
  expect(receive('onDiscover', iMeasure(200, 100))).toEqual([
    [
      'DEVICE_UPDATE_PROBE',
      {
        probeAddress: ADDRESS,
        probe: { time_stamp: NOW_SEC + 52, last_update_source: 'insta_read', dock_number: undefined },
      },
    ],
  ]);
});

test.each([
  ['has never been read', undefined],
  ['measured a roast yesterday', { internal_temp: 145, time_stamp: NOW_SEC - 86_400, is_active: false }],
])('a probe that %s and advertises only its address gets no current temperature', (_, probe) => {
  const { receive, getProbe } = openApp({ probe });
  receive('onDiscover', whoIAm);
  // toEqual would reveal an added time_stamp or a changed is_active. Yesterday's 145 degrees thus
  // stay marked as old, although the battery level is new.
  expect(getProbe()).toEqual({ ...probe, address: ADDRESS, battery_level: 90 });
  // This follows within the same second and is stored nevertheless: the battery level doesn't
  // count towards the limit of one reading per second.
  receive('onDiscover', iMeasure(70, 68));
  expect(getProbe()).toMatchObject({ internal_temp: 68, is_active: true, time_stamp: NOW_SEC });
});

test.each([
  ['too hot', {}, iMeasure(650, 100), 'sa_2_1', { is_overheat: true, ambient_temp: 650 }],
  ['broken', {}, iMeasure('broken', 100), 'sa_2_2', { is_sensor_fail: true, ambient_temp: 70 }],
  ['too hot while its hub is connected', { is_wifi_connected: 1 }, iMeasure(650, 100), undefined, {}],
])(
  'the app warns of a probe that is %s, unless a connected hub does',
  (_case, hub, advertisement, code, expected) => {
    // The address of P is known from the start here, so one advertisement is enough.
    const { receive, getProbe } = openApp({
      hub,
      probe: { ambient_temp: 70, internal_temp: 70, dock_number: 2 },
      scan: { isScanProbe: true, peripheralToProbeAddressMap: { P: ADDRESS } },
    });
    const alerts = receive('onDiscover', advertisement).filter(([type]) => type.startsWith('GLOBAL_ERROR'));
    expect(alerts.map(([, payload]) => payload)).toEqual(
      code ? [{ code, deviceId: 'hub', probeAddress: ADDRESS }] : [],
    );
    // An advertisement that is taken over sets dock_number from 2 to 0. With a connected hub it
    // stays 2. In the broken case the ambient temperature keeps its earlier value of 70.
    expect(getProbe()).toMatchObject({ ...expected, dock_number: code ? 0 : 2 });
  },
);

// The stored time stamp lies an hour ahead, so the reading's age is negative. If that counted as
// less than a second, the probe would stay unread until the clock caught up.
test('after the phone’s clock was set back, a probe is still read and its warning shown once', () => {
  const { receive, getProbe } = openApp({
    probe: { ambient_temp: 70, internal_temp: 70, time_stamp: NOW_SEC + 3600 },
    scan: { isScanProbe: true, peripheralToProbeAddressMap: { P: ADDRESS } },
  });
  // Sends the same reading three times. The first causes both actions; the others add nothing,
  // since the reading is unchanged and the warning has been given.
  const actionTypes = [1, 2, 3].flatMap(() =>
    receive('onDiscover', iMeasure(650, 100)).map(([type]) => type),
  );
  expect(actionTypes).toEqual(['GLOBAL_ERROR_PROCESS_ERROR_MESSAGE', 'DEVICE_UPDATE_PROBE']);
  expect(getProbe()).toMatchObject({ internal_temp: 100, is_overheat: true, time_stamp: NOW_SEC });
});

test('probes that aren’t registered with the user’s hubs are ignored', () => {
  const { receive, getProbe } = openApp({ hub: { registered_list: [] } });
  receive('onDiscover', whoIAm);
  expect(receive('onDiscover', iMeasure(200, 100))).toEqual([]);
  expect(getProbe()).toBeUndefined();
});

const THERMOMETER = '048A00FF-CD06-4D57-A048-CCD5CB9F8F43';
/**
 * Replaces the second half of the first UUID group: 048a, the digits F021 and everything from the
 * first hyphen on. The value is JSON as UTF-8 bytes.
 */
const createNotification = (digits: string, value: object) => ({
  peripheral: 'H',
  service: THERMOMETER.toLowerCase(),
  characteristic: `048a${digits}${THERMOMETER.slice(8)}`,
  value: [...new TextEncoder().encode(JSON.stringify(value))],
});

test('a cook’s alert is shown, its details are requested from the hub, and the cook is updated', () => {
  const { receive } = openApp();
  const triggered_notification = { notification_id: 'air' };
  // The order counts. The session passed on last no longer contains triggered_notification, which
  // the first two actions have dealt with.
  expect(
    receive(
      'onValue',
      createNotification('F021', { session_id: 's1', triggered_notification, remaining_time: 5 }),
    ),
  ).toEqual([
    [
      'BLUETOOTH_SEND_BLE_ONLY_LOCAL_NOTIFICATION',
      { deviceId: 'hub', sessionId: 's1', triggeredNotification: triggered_notification },
    ],
    [
      'BLUETOOTH_WRITE_COMMAND',
      {
        deviceId: 'hub',
        service: 'thermometer',
        command: 'get-session-notification-status',
        values: [{ session_id: 's1', notification_id: 'air' }],
      },
    ],
    ['PROCESS_NOTIFY', { deviceId: 'hub', session: { session_id: 's1', remaining_time: 5 } }],
  ]);
  const warning = { operating_warning: 11, session_id: 's1' };
  expect(receive('onValue', createNotification('F020', warning))).toEqual([
    ['GLOBAL_ERROR_NOTIFY_GLOBAL_ERROR', { deviceId: 'hub', globalError: warning }],
    ['PROCESS_NOTIFY', { deviceId: 'hub', session: warning }],
  ]);
});

test('unreadable values and unknown appliances change nothing', () => {
  const { receive } = openApp();
  const alert = createNotification('F020', { system_alert: 1 });
  // The first five bytes are `{"sys`, which isn't valid JSON.
  expect(receive('onValue', { ...alert, value: alert.value.slice(0, 5) })).toEqual([]);
  expect(receive('onValue', { ...alert, peripheral: 'stranger' })).toEqual([]);
  expect(receive('onValue', { ...alert, characteristic: '2A00' })).toEqual([]);
});
