/*
 * Checks the slider's arithmetic without rendering: which index a position yields, and that
 * rounding makes the ends exact.
 */
import { expect, test } from 'vitest';
import { getReachedSnapPoint, getSnapPointDistance, getThumbPosition } from './snapping';

// Position 2.5 gives 2 when coming from 1, but 3 when coming from 3.
test.each([
  [2.5, 1, 2],
  [2.5, 3, 3],
  [2, 3, 2],
  [0.2, 3, 1],
  [3, 0, 3],
])('at position %f, after the index %i, the index is %i', (position, index, expected) => {
  expect(getReachedSnapPoint(position, index)).toBe(expected);
});

test('the thumb reaches the last snap point at the end of the track, whatever the width', () => {
  // Steps of 0.7 give fractional widths, whose divisions can be slightly inexact.
  for (let width = 200; width < 500; width += 0.7) {
    for (const snapPoints of [2, 4, 7, 10]) {
      expect(getThumbPosition(width - 40, getSnapPointDistance(width, snapPoints))).toBe(snapPoints - 1);
    }
  }
});

test('with a single snap point, the position is always 0', () => {
  expect(getThumbPosition(120, getSnapPointDistance(340, 1))).toBe(0);
});
