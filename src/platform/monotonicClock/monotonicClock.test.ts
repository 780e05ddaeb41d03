import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MonotonicClock } from './types';

const HOUR = 3600;
const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });
let monotonicClock: MonotonicClock;

beforeEach(async () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 24, 18) });
  vi.stubGlobal('document', page);
  vi.resetModules();
  ({ monotonicClock } = await import('./index.web'));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const setVisibility = (visibilityState: string) => {
  page.visibilityState = visibilityState;
  page.dispatchEvent(new Event('visibilitychange'));
};
/** Moves only the wall clock, as when the user sets it or the machine sleeps. */
const shiftWallClock = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);
const shiftWhileHidden = (seconds: number) => {
  setVisibility('hidden');
  shiftWallClock(seconds);
  setVisibility('visible');
};
/** Reads the clock once a second, for this many seconds. */
const readEverySecond = (seconds: number) => {
  for (let second = 0; second < seconds; second += 1) {
    vi.advanceTimersByTime(1000);
    monotonicClock.now();
  }
};

test.each<[string, () => void, number]>([
  ['nothing happens', () => readEverySecond(5), 5],
  ['the clock is set ahead', () => shiftWallClock(HOUR), 0],
  ['the clock is set back', () => shiftWallClock(-HOUR), 0],
  ['the phone sleeps', () => shiftWhileHidden(HOUR), HOUR],
  [
    'a computer sleeps while the page is visible',
    () => [vi.advanceTimersByTime(1500), shiftWallClock(HOUR)],
    HOUR + 1.5,
  ],
  [
    'the clock is set ahead in the settings, and then corrected',
    () => [shiftWhileHidden(HOUR), readEverySecond(5), shiftWhileHidden(-HOUR)],
    5,
  ],
])('when %s, the monotonic clock counts the real time', (_, simulate, seconds) => {
  readEverySecond(3);
  const before = monotonicClock.now();
  simulate();
  expect((monotonicClock.now() - before) / 1000).toBeCloseTo(seconds, 1);
});
