import { runSaga } from 'redux-saga';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { getBackoffDelay } from './backoff';
import { exponentialBackoff } from './exponentialBackoff';

afterEach(() => vi.restoreAllMocks());

test.each([
  [-3, 800, 1200],
  [0, 800, 1200],
  [5, 25_600, 38_400],
  [10, 51_200, 76_800],
])('attempt %i waits between %i and %i ms', (attempt, shortest, longest) => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0);
  expect(getBackoffDelay({ attempt })).toBeCloseTo(shortest);
  random.mockReturnValue(1);
  expect(getBackoffDelay({ attempt })).toBeCloseTo(longest);
});

describe('exponentialBackoff', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
  });
  afterEach(() => vi.useRealTimers());

  const start = (callFunction: (name: string) => unknown) =>
    runSaga({}, exponentialBackoff<string>, { callFunction, functionParam: 'hub' });

  test('repeats the call after growing pauses, even if a call fails', async () => {
    const pausesMs: number[] = [];
    let last = Date.now();
    const task = start((name) => {
      pausesMs.push(Date.now() - last);
      last = Date.now();
      if (pausesMs.length === 2) throw new Error(`no answer from ${name}`);
    });
    await vi.runAllTimersAsync();
    expect(pausesMs).toEqual([1500, 2500, 4500, 8500, 16_500, 32_500, 64_000, 64_000, 64_000, 64_000]);
    expect(task.isRunning()).toBe(false);
  });

  test('stops immediately when it is cancelled', async () => {
    const callFunction = vi.fn();
    const task = start(callFunction);
    await vi.advanceTimersByTimeAsync(2000);
    task.cancel();
    await vi.runAllTimersAsync();
    expect(callFunction).toHaveBeenCalledExactlyOnceWith('hub');
  });
});
