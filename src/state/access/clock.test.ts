import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { clockSet, recallClock } from './clock';

/** `awayMs` has passed while the app was closed. */
const phone = vi.hoisted(() => ({ upSince: 0, awayMs: 0 }));
vi.mock('@/platform/monotonicClock', () => ({
  monotonicClock: { now: () => performance.now() + phone.awayMs - phone.upSince },
}));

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
  if (isRestarted) phone.upSince = performance.now() + phone.awayMs - HOUR_MS;
  expect(startApp()).toEqual(told);
});
