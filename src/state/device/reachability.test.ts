import { expect, test } from 'vitest';
import { isDocked, isProbeAtHub } from './docks';
import { isConnected } from './reachability';
import type { DeviceRecord, ProbeRecord } from './types';

const cooker = { is_wifi_required: true };
test.each([
  ['a cooker over Bluetooth only', { ...cooker, is_bt_connected: 1 }, false],
  ['a cooker on Wi-Fi', { ...cooker, is_wifi_connected: 1 }, true],
  ['a hub over Bluetooth only', { is_bt_connected: 1 }, true],
  ['a hub without a connection', { is_wifi_connected: 0 }, false],
])('%s is connected: %j', (_, record, expected) => {
  expect(isConnected(record)).toBe(expected);
});

const holding: DeviceRecord = { docked_list: ['p1'] };
test.each<[string, DeviceRecord, ProbeRecord, ReturnType<typeof isDocked>, ReturnType<typeof isProbeAtHub>]>([
  ['charges', holding, { dock_number: 2 }, true, true],
  ['is listed before it has reported its dock number', holding, {}, true, true],
  ['was taken out while the hub was offline', holding, { dock_number: 0 }, false, false],
  ['charges in another hub', {}, { dock_number: 2 }, false, false],
  ['is in the food', {}, { dock_number: 0, is_active: 1 }, false, true],
])(
  'whether a hub has the probe in its dock or receives its readings, if the probe %s',
  (_, hub, probe, docked, here) => {
    expect([isDocked(hub, 'p1', probe), isProbeAtHub(hub, 'p1', probe)]).toEqual([docked, here]);
  },
);
