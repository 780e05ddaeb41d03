import { expect, test } from 'vitest';
import { followPosition, getPosition, getStep } from './snapping';

test.each([
  [2.5, 1, 2],
  [2.5, 3, 3],
  [2, 3, 2],
  [0.2, 3, 1],
  [3, 0, 3],
])('at %f, coming from %i, the index is %i', (position, index, expected) => {
  expect(followPosition(position, index)).toBe(expected);
});

test('the end of the track is the last point, whatever the width', () => {
  for (let width = 200; width < 500; width += 0.7) {
    for (const snapPoints of [2, 4, 7, 10]) {
      expect(getPosition(width - 40, getStep(width, snapPoints))).toBe(snapPoints - 1);
    }
  }
});

test('one point has no distance to others', () => {
  expect(getPosition(120, getStep(340, 1))).toBe(0);
});
