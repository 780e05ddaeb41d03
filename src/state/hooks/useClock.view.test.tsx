import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readClock } from '@/state/access/clock';
import { renderSync } from '@/testing/renderSync';
import { useActiveClock } from './useActiveClock';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: 5_000_000 });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function Clock({ isActive, report }: { isActive: boolean; report: (timestamp?: number) => void }) {
  report(useActiveClock(isActive));
  return null;
}

function startClock() {
  let timestamp: number | undefined;
  const report = (value?: number) => {
    timestamp = value;
  };
  const { redraw } = renderSync(<Clock isActive={false} report={report} />);
  const run = (isActive: boolean) => redraw(<Clock isActive={isActive} report={report} />);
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
])('after a tick that is %i ms late the next one comes in %i ms', (lateByMs, delay) => {
  const clock = startClock();
  clock.run(true);
  const now = performance.now.bind(performance);
  vi.spyOn(performance, 'now').mockImplementation(() => now() + lateByMs);
  clock.pass(1000);
  const tick = clock.read() as number;
  clock.pass(delay - 1);
  expect(clock.read()).toBe(tick);
  clock.pass(1);
  expect(clock.read()).toBe(tick + delay);
});

test('a render between two ticks has the right time after the phone’s clock was set', () => {
  const clock = startClock();
  clock.run(true);
  vi.setSystemTime(Date.now() - 3_600_000);
  readClock();
  clock.run(true);
  expect(clock.read()).toBe(5_000_000 - 3_600_000);
});

test('the clock keeps ticking when the phone’s clock is set back by an hour', () => {
  const clock = startClock();
  clock.run(true);
  vi.setSystemTime(Date.now() - 3_600_000);
  clock.pass(2000);
  expect(clock.read()).toBe(5_002_000 - 3_600_000);
});
