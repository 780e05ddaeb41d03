import { expect, test } from 'vitest';
import { getAdjustedSegments, interpolateProgress, shouldEnableInterpolation } from './progress';

test.each([
  [[100], 200, [200]],
  [[1, 3], 200, [50, 150]],
  [[0, 0], 200, [100, 100]],
  [[2, 2], -10, [0, 0]],
])('segments %j share %i points', (segments, width, widths) => {
  expect(getAdjustedSegments(segments, width)).toEqual(widths);
});

test('the fill advances by itself only while there is a way to go', () => {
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

test('between two updates the fill goes on at the pace of the remaining time', () => {
  const update = { progress: 40, timestamp: 1_000_000, segmentIndex: 1 };
  const at = (elapsedSec: number, remainingTime: number, currentIndex = 1) =>
    interpolateProgress({
      lastProgressUpdate: update,
      currentProgressFromProps: 7,
      currentIndex,
      remainingTime,
      currentTimestamp: update.timestamp + elapsedSec * 1000,
    });
  // 600 s are left at 40 %: after half of them it stands halfway between 40 and 100.
  expect([at(0, 600), at(300, 300), at(599, 1)]).toEqual([40, 70, expect.closeTo(99.9)]);
  // An appliance that sends the time rarely never fills the stage too early.
  expect(at(3000, 600)).toBeLessThan(100);
  // The update belongs to the stage before.
  expect(at(10, 600, 2)).toBe(7);
});
