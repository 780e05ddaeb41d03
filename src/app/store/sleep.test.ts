import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { families } from './families';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const hub = { device_id: 'hub', device: { model_number: 'TV12-4D-HUB' }, is_wifi_connected: 1 as const };

test.each([
  ['nothing cooks', {}, 0, 9],
  ['a roast cooks', { roast: { deviceId: 'hub', timestamp: 1, inSession: true } }, 10, 60],
])('while %s, the app wakes the phone as often as it must', async (_, uniqueProcesses, least, most) => {
  startTestStore({
    families: Object.values(families),
    state: { Device: { uniqueDevices: { hub } }, Process: { uniqueProcesses } },
  });
  await vi.advanceTimersByTimeAsync(60_000);
  const end = Date.now() + 60_000;
  let count = 0;
  while (Date.now() < end && vi.getTimerCount() > 0) {
    await vi.advanceTimersToNextTimerAsync();
    count += 1;
  }
  expect(count).toBeGreaterThanOrEqual(least);
  expect(count).toBeLessThanOrEqual(most);
});
