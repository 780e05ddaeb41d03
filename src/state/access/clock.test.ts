/*
 * Simulates closing and reopening the app by starting it twice with the phone's clocks moved in
 * between. The first start leaves the clock offset and the monotonic time in storage, and the
 * second compares them with the current values. The result is the list of reported changes, in
 * hours.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { clockChanged, reportClockChangeAtStart } from './clock';

/** `upSince`: when the phone was switched on. `awayMs`: how long the app was closed. */
const phone = vi.hoisted(() => ({ upSince: 0, awayMs: 0 }));
vi.mock('@/platform/monotonicClock', () => ({
  monotonicClock: { now: () => performance.now() + phone.awayMs - phone.upSince },
}));

const HOUR_MS = 3_600_000;

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 24, 18) });
  // The phone has been on for a day.
  Object.assign(phone, { upSince: -24 * HOUR_MS, awayMs: 0 });
});
afterEach(() => void vi.useRealTimers());

function startApp() {
  const app = startTestStore();
  reportClockChangeAtStart();
  return app.actions.filter(clockChanged.match).map(({ payload }) => payload / HOUR_MS);
}

test.each([
  ['the clock isn’t changed', 0, false, []],
  ['the clock is set ahead', 2, false, [2]],
  ['the clock is set back', -2, false, [-2]],
  ['the phone is restarted', 0, true, []],
])(
  'detects whether the phone’s clock was set while the app was closed for five hours: %s',
  (_, changeHours, isRestarted, expected) => {
    startApp();
    // Both clocks must pass these five hours. Otherwise the offset between them would move by five
    // hours even in the unchanged case.
    phone.awayMs += 5 * HOUR_MS;
    vi.setSystemTime(Date.now() + (5 + changeHours) * HOUR_MS);
    // The monotonic clock now reads one hour, less than the stored 24, so the start ignores the
    // difference in offsets.
    if (isRestarted) phone.upSince = performance.now() + phone.awayMs - HOUR_MS;
    expect(startApp()).toEqual(expected);
  },
);
