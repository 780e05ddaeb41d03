import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readClock } from '@/state/access/clock';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { useActiveClock } from './useActiveClock';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: 5_000_000 });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function Clock({ isActive, tell }: { isActive: boolean; tell: (timestamp?: number) => void }) {
  tell(useActiveClock(isActive));
  return null;
}

function startClock() {
  let timestamp: number | undefined;
  const tell = (told?: number) => {
    timestamp = told;
  };
  const { redraw } = drawAtOnce(<Clock isActive={false} tell={tell} />);
  const run = (isActive: boolean) => redraw(<Clock isActive={isActive} tell={tell} />);
  const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  return { run, pass, read: () => timestamp };
}

test('the clock shows the time at once, then every second while it is on', () => {
  const clock = startClock();
  clock.pass(3000);
  expect(clock.read()).toBeUndefined();
  clock.run(true);
  expect(clock.read()).toBe(5_003_000);
  clock.pass(2500);
  expect(clock.read()).toBe(5_005_000);
  clock.run(false);
  expect(clock.read()).toBeUndefined();
  expect(vi.getTimerCount()).toBe(0);
});

test.each([
  [30, 970],
  [-20, 1020],
  [950, 100],
])('after a tick that is %i ms late the next one comes in %i ms', (late, delay) => {
  const clock = startClock();
  clock.run(true);
  const now = performance.now.bind(performance);
  vi.spyOn(performance, 'now').mockImplementation(() => now() + late);
  clock.pass(1000);
  const tick = clock.read() as number;
  clock.pass(delay - 1);
  expect(clock.read()).toBe(tick);
  clock.pass(1);
  expect(clock.read()).toBe(tick + delay);
});

test('a view that is drawn between two ticks gets no time of before somebody set the phone’s clock', () => {
  const clock = startClock();
  clock.run(true);
  vi.setSystemTime(Date.now() - 3_600_000);
  readClock();
  clock.run(true);
  expect(clock.read()).toBe(5_000_000 - 3_600_000);
});

test('the clock goes on when the phone is set back by an hour', () => {
  const clock = startClock();
  clock.run(true);
  vi.setSystemTime(Date.now() - 3_600_000);
  clock.pass(2000);
  expect(clock.read()).toBe(5_002_000 - 3_600_000);
});
