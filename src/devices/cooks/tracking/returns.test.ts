/*
 * Checks how `findGap` tells an appliance that was away from a phone that was away. The tests
 * dispatch link changes, cloud messages and connection states, which `followReturns` records with
 * the time at which they arrive. Fake timers set the distances between these events, and `findGap`
 * then compares them with the time of the last report. The records live outside the store, but
 * `followReturns` clears them when it starts, so each row begins afresh.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { connectionStates } from '@/devices/iot/connectionEvents';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { findGap, followReturns } from './returns';

const deviceId = 'hub';
const tell = (device: DeviceRecord) => deviceActionCreators.updateDevice({ deviceId, device });
const goOffline = wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED });
const word = wifiActionCreators.notify({ deviceId, device: {} });

const noWifi = tell({ is_wifi_connected: false });
const onWifi = tell({ is_wifi_connected: true });

// What counts is whether the Wi-Fi went after the last report. In the third row it goes 4 s after
// `knewAt`, so the appliance was away. In the first it was noted as missing 10 minutes before,
// which proves nothing about the hub.
test.each([
  // Somebody may have carried the phone away.
  ['had Bluetooth alone', [noWifi], [], { by: 'phone' }],
  ['had Bluetooth alone, as the phone is offline', [onWifi, goOffline], [], { by: 'phone' }],
  ['has lost its Wi-Fi, too', [onWifi], [noWifi], { by: 'appliance' }],
  // It was heard all the time.
  ['has its Wi-Fi', [onWifi], [], undefined],
])('a hub speaks again before its lost Bluetooth is noted as back, and %s', (_, links, losses, gap) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch } = startTestStore({ families: [followReturns] });
  dispatch(tell({ is_bt_connected: true }));
  for (const link of links) dispatch(link);
  vi.advanceTimersByTime(600_000);
  const knewAt = Date.now();
  vi.advanceTimersByTime(4000);
  for (const loss of [tell({ is_bt_connected: false }), ...losses]) dispatch(loss);
  vi.advanceTimersByTime(2000);
  // With a gap, the last report is 6 s old and precedes the loss of Bluetooth. Without one, the
  // hub spoke a second ago, over the Wi-Fi that still stands.
  const found = findGap(deviceId, Date.now(), gap ? knewAt : Date.now() - 1000);
  expect(found).toEqual(gap && expect.objectContaining(gap));
});

test.each([
  ['went on speaking of its cook', 1000, undefined],
  ['speaks for the first time after minutes', 200_000, { by: 'phone' }],
])('the phone was offline for a moment, and its appliance %s', (_, silenceMs, gap) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch } = startTestStore({ families: [followReturns] });
  dispatch(tell({ is_wifi_connected: true }));
  vi.advanceTimersByTime(600_000);
  dispatch(goOffline);
  vi.advanceTimersByTime(200_000);
  // The phone went offline 200 s ago. A report from 1 s ago is later than that, so nothing was
  // missed. One from exactly 200 s ago still counts as before the gap, because the comparison
  // includes equal times.
  expect(findGap(deviceId, Date.now(), Date.now() - silenceMs)).toEqual(gap);
});

test.each([
  ['the phone has no connection to the cloud', true, 'ConnectionDisrupted', 2000, []],
  ['the phone slept before it heard the answer', false, 'Connected', 60_000, []],
  ['the cloud had carried nothing, and nobody had noticed', true, 'Connected', 1000, []],
  ['the cloud carries its word again just now', true, 'Connected', 1000, [word, word]],
] as const)(
  'a hub is back by Bluetooth without its cook, and %s',
  (_, is_wifi_connected, state, answerMs, words) => {
    vi.useFakeTimers();
    onTestFinished(() => {
      vi.useRealTimers();
      // The connection state isn't part of the store, so a disrupted one would otherwise carry
      // over into later tests.
      connectionStates.emit('Connected');
    });
    const { dispatch } = startTestStore({ families: [followReturns] });
    dispatch(tell({ is_wifi_connected, is_bt_connected: true }));
    dispatch(word);
    connectionStates.emit(state);
    vi.advanceTimersByTime(600_000);
    const knewAt = Date.now();
    dispatch(tell({ is_bt_connected: false }));
    vi.advanceTimersByTime(5000);
    dispatch(tell({ is_bt_connected: true }));
    vi.advanceTimersByTime(answerMs);
    // Both words arrive at the same instant. The first ends a silence of over 10 minutes, and the
    // second must not erase the note of that.
    for (const news of words) dispatch(news);
    expect(findGap(deviceId, Date.now(), knewAt)).toEqual({ by: 'phone' });
  },
);
