/*
 * Runs the wait for Wi-Fi against the app's store, with hub reports sent as device updates and a
 * fake clock for the time limit. `watch` mounts the hook for a hub in a given state, and `report`
 * then changes that state step by step.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HUB, startAppWithHub } from '@/cookControl/appliances/testing';
import { useAppSelector } from '@/state/access/hooks';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { renderHook } from '@/testing/renderHook';
import { getConnectionConfig, selectConnectionState } from './connectionConfig';
import { useWifiWait } from './useWifiWait';

// Fakes only the two functions that the wait uses, so everything else that depends on time keeps
// running normally.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/**
 * Selects a string, because equal strings count as unchanged, whereas the selector returns a new
 * object on each call.
 */
function useHubWait() {
  const connection = JSON.parse(
    useAppSelector((state) => JSON.stringify(selectConnectionState(state, { deviceId: HUB }))),
  );
  return useWifiWait(getConnectionConfig(connection), connection);
}

function watch(hub: DeviceRecord) {
  const app = startAppWithHub({ hub });
  const hook = renderHook(app, useHubWait);
  const report = (device: DeviceRecord) =>
    act(() => {
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device }));
      // This action makes the view render the report at once, instead of in the next frame.
      app.dispatch(bluetoothActionCreators.setBtState({ btState: 'on' }));
    });
  return { hook, report };
}

test('after a hub reconnects over Bluetooth, the app waits up to ten seconds for its Wi-Fi', () => {
  const { hook, report } = watch({ is_bt_connected: false, is_wifi_connected: false });
  report({ is_bt_connected: true });
  expect(hook.current).toBe(true);
  // One millisecond before the limit of 10,000 the wait must still be on; the next step reaches
  // the limit.
  act(() => vi.advanceTimersByTime(9_999));
  expect(hook.current).toBe(true);
  act(() => vi.advanceTimersByTime(1));
  expect(hook.current).toBe(false);

  // The link has to drop first, since only a change from disconnected to connected starts a wait.
  // This time Wi-Fi ends it before the timer does.
  report({ is_bt_connected: false });
  report({ is_bt_connected: true });
  expect(hook.current).toBe(true);
  report({ is_wifi_connected: true });
  expect(hook.current).toBe(false);
});

test("the app doesn't wait for the Wi-Fi of a hub that was connected over Bluetooth before", () => {
  const { hook, report } = watch({ is_bt_connected: true, is_wifi_connected: true });
  // The hub is now on Bluetooth only, as in a wait, but its Bluetooth link hasn't changed.
  report({ is_wifi_connected: false });
  expect(hook.current).toBe(false);
});
