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

const turn = (visibilityState: string) => {
  page.visibilityState = visibilityState;
  page.dispatchEvent(new Event('visibilitychange'));
};
/** Somebody sets the clock, or the machine sleeps so long: the wall clock alone goes on. */
const jump = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);
const jumpAway = (seconds: number) => {
  turn('hidden');
  jump(seconds);
  turn('visible');
};
/** The page asks once a second for so long. */
const look = (seconds: number) => {
  for (let second = 0; second < seconds; second += 1) {
    vi.advanceTimersByTime(1000);
    monotonicClock.now();
  }
};

test.each<[string, () => void, number]>([
  ['nothing happens', () => look(5), 5],
  ['the clock is set ahead', () => jump(HOUR), 0],
  ['the clock is set back', () => jump(-HOUR), 0],
  ['the phone sleeps', () => jumpAway(HOUR), HOUR],
  ['a computer sleeps with the page in sight', () => [vi.advanceTimersByTime(1500), jump(HOUR)], HOUR + 1.5],
  [
    'the clock is set ahead in the settings, and right again',
    () => [jumpAway(HOUR), look(5), jumpAway(-HOUR)],
    5,
  ],
])('when %s, a clock that nobody sets counts as long as it takes', (_, happen, seconds) => {
  look(3);
  const before = monotonicClock.now();
  happen();
  expect((monotonicClock.now() - before) / 1000).toBeCloseTo(seconds, 1);
});
