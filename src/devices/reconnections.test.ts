import { expect, onTestFinished, test, vi } from 'vitest';
import { connectionStates } from '@/devices/iot/connectionEvents';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { findReportGap, trackReconnections } from './reconnections';

const deviceId = 'hub';
const updateHub = (device: DeviceRecord) => deviceActionCreators.updateDevice({ deviceId, device });
const disconnectCloud = wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED });
const cloudReport = wifiActionCreators.notify({ deviceId, device: {} });

const noWifi = updateHub({ is_wifi_connected: false });
const onWifi = updateHub({ is_wifi_connected: true });

test.each([
  // The phone counts as the one that was away, because the user may have carried it out of Bluetooth range.
  ['had only Bluetooth', [noWifi], [], { by: 'phone' }],
  ['had only Bluetooth because the phone is offline', [onWifi, disconnectCloud], [], { by: 'phone' }],
  ['has lost its Wi-Fi, too', [onWifi], [noWifi], { by: 'appliance' }],
  // The hub was connected over Wi-Fi all the time, so there is no gap.
  ['still has its Wi-Fi', [onWifi], [], undefined],
])(
  'a hub reports before the phone has noticed that Bluetooth is connected again, and the hub %s',
  (_, links, losses, gap) => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { dispatch } = startTestStore({ families: [trackReconnections] });
    dispatch(updateHub({ is_bt_connected: true }));
    for (const link of links) dispatch(link);
    vi.advanceTimersByTime(600_000);
    const lastReportAt = Date.now();
    vi.advanceTimersByTime(4000);
    for (const loss of [updateHub({ is_bt_connected: false }), ...losses]) dispatch(loss);
    vi.advanceTimersByTime(2000);
    const found = findReportGap(deviceId, Date.now(), gap ? lastReportAt : Date.now() - 1000);
    expect(found).toEqual(gap && expect.objectContaining(gap));
  },
);

test.each([
  ['kept reporting its cook', 1000, undefined],
  ['reports for the first time in minutes', 200_000, { by: 'phone' }],
])('the phone was offline for a moment, and its appliance %s', (_, silenceMs, gap) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch } = startTestStore({ families: [trackReconnections] });
  dispatch(updateHub({ is_wifi_connected: true }));
  vi.advanceTimersByTime(600_000);
  dispatch(disconnectCloud);
  vi.advanceTimersByTime(200_000);
  expect(findReportGap(deviceId, Date.now(), Date.now() - silenceMs)).toEqual(gap);
});

test.each([
  ['the phone has no connection to the cloud', true, 'ConnectionDisrupted', 2000, []],
  ['the phone was asleep before the response arrived', false, 'Connected', 60_000, []],
  ['the connection to the cloud had failed unnoticed', true, 'Connected', 1000, []],
  [
    'the cloud has just started to deliver its reports again',
    true,
    'Connected',
    1000,
    [cloudReport, cloudReport],
  ],
] as const)(
  'a hub comes back over Bluetooth without its cook, and %s',
  (_, is_wifi_connected, state, responseMs, reports) => {
    vi.useFakeTimers();
    onTestFinished(() => {
      vi.useRealTimers();
      connectionStates.emit('Connected');
    });
    const { dispatch } = startTestStore({ families: [trackReconnections] });
    dispatch(updateHub({ is_wifi_connected, is_bt_connected: true }));
    dispatch(cloudReport);
    connectionStates.emit(state);
    vi.advanceTimersByTime(600_000);
    const lastReportAt = Date.now();
    dispatch(updateHub({ is_bt_connected: false }));
    vi.advanceTimersByTime(5000);
    dispatch(updateHub({ is_bt_connected: true }));
    vi.advanceTimersByTime(responseMs);
    for (const report of reports) dispatch(report);
    expect(findReportGap(deviceId, Date.now(), lastReportAt)).toEqual({ by: 'phone' });
  },
);

test('a hub that had no power reports only over Bluetooth at first, although its Wi-Fi is connected again', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch } = startTestStore({ families: [trackReconnections] });
  dispatch(updateHub({ is_wifi_connected: true, is_bt_connected: true }));
  vi.advanceTimersByTime(600_000);
  const lastReportAt = Date.now();
  vi.advanceTimersByTime(4000);
  dispatch(cloudReport);
  dispatch(updateHub({ is_wifi_connected: false, is_bt_connected: false }));
  const lostAt = Date.now();
  vi.advanceTimersByTime(30_000);
  dispatch(updateHub({ is_bt_connected: true }));
  vi.advanceTimersByTime(80_000);
  dispatch(updateHub({ is_wifi_connected: true }));
  // The phone is asleep, so the list of cooks arrives late.
  vi.advanceTimersByTime(50_000);
  expect(findReportGap(deviceId, Date.now(), lastReportAt)).toEqual({ by: 'appliance', lostAt });
});
