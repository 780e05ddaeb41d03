import { expect, test, vi } from 'vitest';
import { debounce } from './debounce';

const limits = { wait: 300, maxWait: 1000 };

/** Calls at these times (ms) and gives when which call counted. */
function play(times: number[]) {
  vi.useFakeTimers({ now: 0 });
  const counted: [number, number][] = [];
  const debounced = debounce((index: number) => counted.push([Date.now(), index]), limits);
  for (const [index, time] of times.entries()) {
    vi.advanceTimersByTime(time - Date.now());
    debounced(index);
  }
  vi.runAllTimers();
  vi.useRealTimers();
  return counted;
}

test.each([
  ['one call counts at once', [0], [[0, 0]]],
  [
    'of a burst the first and the last count',
    [0, 100, 200],
    [
      [0, 0],
      [500, 2],
    ],
  ],
  [
    'calls that are far apart all count at once',
    [0, 300],
    [
      [0, 0],
      [300, 1],
    ],
  ],
  [
    'a long burst counts in between',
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
