import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HUB, startHub } from '@/cookControl/appliances/testing';
import { useAppSelector } from '@/state/access/hooks';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { drawHook } from '@/testing/drawHook';
import { getConnectionConfig, getLinks } from './connectionConfig';
import { useWifiWait } from './useWifiWait';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

function useHubWait() {
  const links = JSON.parse(useAppSelector((state) => JSON.stringify(getLinks(state, { deviceId: HUB }))));
  return useWifiWait(getConnectionConfig(links), links);
}

function watch(hub: DeviceRecord) {
  const app = startHub({ hub });
  const hook = drawHook(app, useHubWait);
  const report = (device: DeviceRecord) =>
    act(() => {
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device }));
      // Draws at once, where reports wait for a frame.
      app.dispatch(bluetoothActionCreators.setBtState({ btState: 'on' }));
    });
  return { hook, report };
}

test('a hub that comes back over Bluetooth is expected on Wi-Fi for ten seconds, once', () => {
  const { hook, report } = watch({ is_bt_connected: false, is_wifi_connected: false });
  report({ is_bt_connected: true });
  expect(hook.current).toBe(true);
  act(() => vi.advanceTimersByTime(9_999));
  expect(hook.current).toBe(true);
  act(() => vi.advanceTimersByTime(1));
  expect(hook.current).toBe(false);

  report({ is_bt_connected: false });
  report({ is_bt_connected: true });
  expect(hook.current).toBe(true);
  report({ is_wifi_connected: true });
  expect(hook.current).toBe(false);
});

test('nobody waits for a hub that was there before', () => {
  const { hook, report } = watch({ is_bt_connected: true, is_wifi_connected: true });
  report({ is_wifi_connected: false });
  expect(hook.current).toBe(false);
});
