/*
 * Replays calls at given times on a fake clock and compares which of them ran, and when.
 */
import { expect, test, vi } from 'vitest';
import { debounce } from './debounce';

const limits = { wait: 300, maxWait: 1000 };

/** Calls the debounced function at these times (ms). Returns the time and index of each call that ran. */
function play(times: number[]) {
  // Replaces `Date.now` too, which `debounce` reads to measure pauses.
  vi.useFakeTimers({ now: 0 });
  const counted: [number, number][] = [];
  const debounced = debounce((index: number) => counted.push([Date.now(), index]), limits);
  for (const [index, time] of times.entries()) {
    // Runs timers that are due before the next call is made: at 1000 ms, call 4 runs first, and
    // call 5 then starts a new wait.
    vi.advanceTimersByTime(time - Date.now());
    debounced(index);
  }
  // Lets the last call's timer run, as no later call advances the clock.
  vi.runAllTimers();
  vi.useRealTimers();
  return counted;
}

test.each([
  ['a single call counts at once', [0], [[0, 0]]],
  [
    'the first and the last call of a burst count',
    [0, 100, 200],
    [
      [0, 0],
      [500, 2],
    ],
  ],
  [
    'calls that are far apart each count immediately',
    [0, 300],
    [
      [0, 0],
      [300, 1],
    ],
  ],
  [
    'in a long burst, some calls in between count, too',
    [0, 200, 400, 600, 800, 1000, 1200],
    [
      [0, 0],
      [1000, 4],
      [1500, 6],
    ],
  ],
])('%s', (_name, times, counted) => {
  expect(play(times)).toEqual(counted);
});
