/*
 * Starts all the app's families with one connected hub under fake timers, then counts how many
 * timers fire during one minute. Each case sets limits: the upper one bounds the wake-ups, and a
 * lower one above 0 proves that the expected periodic work is running at all.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bluetooth } from '@/platform/bluetooth';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { startTestStore } from '@/testing/testStore';
import { families } from './families';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const hub = { device_id: 'hub', device: { model_number: 'TV12-4D-HUB' }, is_wifi_connected: 1 as const };

const listenForProbes = bluetoothActionCreators.scan({ scanProbe: true });

test.each([
  ['nothing is cooking', {}, undefined, 0, 9],
  [
    'a recipe waits for the user to continue',
    { soup: { deviceId: 'hub', guidedId: 'soup' } },
    undefined,
    0,
    9,
  ],
  ['a page is open whose probes are all charging', {}, listenForProbes, 1, 9],
  ['a roast is cooking', { roast: { deviceId: 'hub', timestamp: 1, inSession: true } }, undefined, 10, 60],
])(
  "while %s, the app's timers wake the phone only as often as needed",
  async (_, uniqueProcesses, action, least, most) => {
    vi.spyOn(bluetooth, 'scan').mockResolvedValue();
    const { dispatch } = startTestStore({
      families: Object.values(families),
      state: { Device: { uniqueDevices: { hub } }, Process: { uniqueProcesses } },
    });
    if (action) dispatch(action);
    // Let the first minute pass uncounted, so that timers that run just after the start don't
    // affect the result.
    await vi.advanceTimersByTimeAsync(60_000);
    const end = Date.now() + 60_000;
    let count = 0;
    // Without the check for remaining timers, this loop would never end once none is left, since
    // the fake clock would then stand still.
    while (Date.now() < end && vi.getTimerCount() > 0) {
      await vi.advanceTimersToNextTimerAsync();
      count += 1;
    }
    expect(count).toBeGreaterThanOrEqual(least);
    expect(count).toBeLessThanOrEqual(most);
  },
);
