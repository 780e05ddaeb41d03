import { expect, test } from 'vitest';
import { getAdjustedSegments, interpolateProgress, shouldEnableInterpolation } from './progress';

test.each([
  [[100], 200, [200]],
  [[1, 3], 200, [50, 150]],
  [[0, 0], 200, [100, 100]],
  [[2, 2], -10, [0, 0]],
])('segments %j share a width of %i points', (segments, width, widths) => {
  expect(getAdjustedSegments(segments, width)).toEqual(widths);
});

test('the bar only advances between updates if time and progress remain', () => {
  const cases = [
    [600, 40],
    [600, 0],
    [600, 100],
    [0, 40],
    [600, undefined],
  ];
  expect(cases.map(([time, progress]) => shouldEnableInterpolation(time, progress))).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});

test('between two updates the bar advances at the pace of the remaining time', () => {
  const update = { progress: 40, timestamp: 1_000_000, segmentIndex: 1 };
  const at = (elapsedSec: number, remainingTime: number, currentIndex = 1) =>
    interpolateProgress({
      lastProgressUpdate: update,
      currentProgressFromProps: 7,
      currentIndex,
      remainingTime,
      currentTimestamp: update.timestamp + elapsedSec * 1000,
    });
  // At 40 % with 600 s left, the bar is halfway between 40 and 100 % after 300 s.
  expect([at(0, 600), at(300, 300), at(599, 1)]).toEqual([40, 70, expect.closeTo(99.9)]);
  // Without further updates from the appliance, the bar must not be full before the stage ends.
  expect(at(3000, 600)).toBeLessThan(100);
  // The last update belongs to the previous stage, so show the reported progress unchanged.
  expect(at(10, 600, 2)).toBe(7);
});
