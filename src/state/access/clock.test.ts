import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';

const phone = vi.hoisted(() => ({ upSince: 0, awayMs: 0 }));
/** What really passes; `Date` is what somebody sets. */
const getTime = () => performance.now() + phone.awayMs;
vi.mock('@/platform/steadyClock', () => ({ steadyClock: { now: () => getTime() - phone.upSince } }));

const { clockSet, recallClock } = await import('./clock');
const HOUR_MS = 3_600_000;

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 24, 18) });
  // The phone was on for a day.
  Object.assign(phone, { upSince: -24 * HOUR_MS, awayMs: 0 });
});
afterEach(() => void vi.useRealTimers());

function startApp() {
  const app = startTestStore();
  recallClock();
  return app.actions.filter(clockSet.match).map(({ payload }) => payload / HOUR_MS);
}

test.each([
  ['nobody touches the clock', 0, false, []],
  ['somebody sets the clock ahead', 2, false, [2]],
  ['somebody sets the clock back', -2, false, [-2]],
  ['the phone starts anew', 0, true, []],
])('while the app is closed for five hours, %s', (_, setBy, isRestarted, told) => {
  startApp();
  phone.awayMs += 5 * HOUR_MS;
  vi.setSystemTime(Date.now() + (5 + setBy) * HOUR_MS);
  if (isRestarted) phone.upSince = getTime() - HOUR_MS;
  expect(startApp()).toEqual(told);
});
