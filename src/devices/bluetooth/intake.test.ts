import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { bluetooth } from '@/platform/bluetooth';
import type { BluetoothEvents } from '@/platform/bluetooth/types';
import { getStore } from '@/state/access/store';
import type { ProbeRecord } from '@/state/device/types';
import { startTestStore } from '@/testing/testStore';
import { watchBluetooth } from './intake';

const ADDRESS = 'c0:ff:ee:00:00:01';
const NOW_SEC = 1000;

beforeEach(() => void vi.useFakeTimers({ now: NOW_SEC * 1000 }));
afterEach(() => void vi.useRealTimers());

interface Situation {
  probe?: ProbeRecord;
  hub?: object;
  scan?: object;
}

/** The radio says what the test lets it say. */
function openApp({ probe, hub, scan = { isScanProbe: true } }: Situation = {}) {
  const listeners: { [Name in keyof BluetoothEvents]?: (event: never) => void } = {};
  for (const name of ['onAdapterState', 'onScanStop', 'onDiscover', 'onValue', 'onDisconnect'] as const) {
    vi.spyOn(bluetooth, name).mockImplementation((listener: (event: never) => void) => {
      listeners[name] = listener;
      return () => {
        delete listeners[name];
      };
    });
  }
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
  onTestFinished(watchBluetooth(getStore()));
  const began = app.actions.splice(0);
  const hear = <Name extends keyof BluetoothEvents>(name: Name, event: BluetoothEvents[Name]) => {
    app.actions.length = 0;
    (listeners[name] as ((event: BluetoothEvents[Name]) => void) | undefined)?.(event);
    return app.actions.map(({ type, payload }) => [type, payload] as const);
  };
  const probeOf = () => app.getState().Device.accessories.probes?.[ADDRESS];
  return { ...app, began, hear, probeOf, listeners };
}

const word = (value: number) => [value & 0xff, value >> 8];
const celsius = (fahrenheit: number) => word(Math.round(((fahrenheit - 32) / 1.8) * 10));
const advertise = (bytes: number[]) => ({
  id: 'P',
  rssi: -50,
  advertising: { localName: 'TV12', manufacturerData: { '05cd': bytes } },
});
/** Version 3.0.0: which probe it is, and what it measures. */
const whoIAm = advertise([...word(0x3003), 0xc0, 0xff, 0xee, 0, 0, 1, 90, 25]);
const iMeasure = (ambient: number | 'broken', internal: number) =>
  advertise([
    ...word(0x3001),
    ...(ambient === 'broken' ? word(32_000) : celsius(ambient)),
    ...[internal, internal, internal, internal, internal, 0].flatMap(celsius),
  ]);

test('the start takes nothing for connected, and asks for what it needs', () => {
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
  expect(Object.keys(listeners)).toHaveLength(5);
});

test('a scan goes on while somebody wants it', () => {
  expect(openApp().hear('onScanStop', undefined)).toEqual([['BLUETOOTH_CONTINUE_SCAN', undefined]]);
  expect(openApp({ scan: {} }).hear('onScanStop', undefined)).toEqual([]);
});

test('a probe is read without a connection, once it has said who it is', () => {
  const { hear, probeOf } = openApp();
  expect(hear('onDiscover', iMeasure(200, 100))).toEqual([]);
  hear('onDiscover', whoIAm);
  vi.advanceTimersByTime(1000);
  hear('onDiscover', iMeasure(200, 100));
  expect(probeOf()).toMatchObject({
    ambient_temp: 200,
    internal_temp: 100,
    tip1_temp: 100,
    battery_level: 90,
    showAmbient: true,
    is_active: true,
    last_update_source: 'insta_read',
    time_stamp: NOW_SEC + 1,
  });

  // In the same second, the same again, and the same when it is old.
  expect(hear('onDiscover', iMeasure(300, 100))).toEqual([]);
  vi.advanceTimersByTime(50_000);
  expect(hear('onDiscover', iMeasure(200, 100))).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(hear('onDiscover', iMeasure(200, 100))).toEqual([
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
])('a probe that %s and only says who it is tells no temperature of now', (_, probe) => {
  const { hear, probeOf } = openApp({ probe });
  hear('onDiscover', whoIAm);
  expect(probeOf()).toEqual({ ...probe, address: ADDRESS, battery_level: 90 });
  hear('onDiscover', iMeasure(70, 68));
  expect(probeOf()).toMatchObject({ internal_temp: 68, is_active: true, time_stamp: NOW_SEC });
});

test.each([
  ['too hot', {}, iMeasure(650, 100), 'sa_2_1', { is_overheat: true, ambient_temp: 650 }],
  ['broken', {}, iMeasure('broken', 100), 'sa_2_2', { is_sensor_fail: true, ambient_temp: 70 }],
  ['too hot while its hub says so', { is_wifi_connected: 1 }, iMeasure(650, 100), undefined, {}],
])('a probe that is %s', (_case, hub, advertisement, code, expected) => {
  const { hear, probeOf } = openApp({
    hub,
    probe: { ambient_temp: 70, internal_temp: 70, dock_number: 2 },
    scan: { isScanProbe: true, peripheralToProbeAddressMap: { P: ADDRESS } },
  });
  const alerts = hear('onDiscover', advertisement).filter(([type]) => type.startsWith('GLOBAL_ERROR'));
  expect(alerts.map(([, payload]) => payload)).toEqual(
    code ? [{ code, deviceId: 'hub', probeAddress: ADDRESS }] : [],
  );
  expect(probeOf()).toMatchObject({ ...expected, dock_number: code ? 0 : 2 });
});

test('a probe is read on, and warned of once, after the phone’s clock was set back', () => {
  const { hear, probeOf } = openApp({
    probe: { ambient_temp: 70, internal_temp: 70, time_stamp: NOW_SEC + 3600 },
    scan: { isScanProbe: true, peripheralToProbeAddressMap: { P: ADDRESS } },
  });
  const told = [1, 2, 3].flatMap(() => hear('onDiscover', iMeasure(650, 100)).map(([type]) => type));
  expect(told).toEqual(['GLOBAL_ERROR_PROCESS_ERROR_MESSAGE', 'DEVICE_UPDATE_PROBE']);
  expect(probeOf()).toMatchObject({ internal_temp: 100, is_overheat: true, time_stamp: NOW_SEC });
});

test('nobody else’s probe gets into the state', () => {
  const { hear, probeOf } = openApp({ hub: { registered_list: [] } });
  hear('onDiscover', whoIAm);
  expect(hear('onDiscover', iMeasure(200, 100))).toEqual([]);
  expect(probeOf()).toBeUndefined();
});

const THERMOMETER = '048A00FF-CD06-4D57-A048-CCD5CB9F8F43';
const told = (digits: string, value: object) => ({
  peripheral: 'H',
  service: THERMOMETER.toLowerCase(),
  characteristic: `048a${digits}${THERMOMETER.slice(8)}`,
  value: [...new TextEncoder().encode(JSON.stringify(value))],
});

test('an alert of a cook goes to the phone, to the hub for more, and to the cook', () => {
  const { hear } = openApp();
  const triggered_notification = { notification_id: 'air' };
  expect(
    hear('onValue', told('F021', { session_id: 's1', triggered_notification, remaining_time: 5 })),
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
  expect(hear('onValue', told('F020', warning))).toEqual([
    ['GLOBAL_ERROR_NOTIFY_GLOBAL_ERROR', { deviceId: 'hub', globalError: warning }],
    ['PROCESS_NOTIFY', { deviceId: 'hub', session: warning }],
  ]);
});

test('bent values and strangers change nothing', () => {
  const { hear } = openApp();
  const alert = told('F020', { system_alert: 1 });
  expect(hear('onValue', { ...alert, value: alert.value.slice(0, 5) })).toEqual([]);
  expect(hear('onValue', { ...alert, peripheral: 'stranger' })).toEqual([]);
  expect(hear('onValue', { ...alert, characteristic: '2A00' })).toEqual([]);
});
