import { expect, test } from 'vitest';
import { getKeyMovement, getRectangle, type Movement, move, START } from './placement';

/** Under a frame of 300 points, two of its pixels make a point. */
const photo = { width: 800, height: 600 };
const still = { x: 0, y: 0 };
const drag = (x: number, y: number): Movement => ({ from: still, to: { x, y }, growth: 1 });
const pinch = (growth: number, at = still): Movement => ({ from: at, to: at, growth });

test.each([
  ['untouched', 0, [], [100, 0, 600]],
  ['dragged to the right', 0, [drag(20, 0)], [60, 0, 600]],
  ['dragged farther than its edge', 0, [drag(500, 500)], [0, 0, 600]],
  ['enlarged in the middle', 0, [pinch(2)], [250, 150, 300]],
  ['enlarged at the left edge of the frame', 0, [pinch(2, { x: -150, y: 0 })], [100, 150, 300]],
  ['enlarged without end', 0, [pinch(100)], [325, 225, 150]],
  ['made smaller than the frame', 0, [pinch(0.1)], [100, 0, 600]],
  // Its right side is at the bottom then.
  ['turned clockwise and dragged down', 1, [drag(0, 20)], [60, 0, 600]],
  ['turned back and dragged down', -1, [drag(0, 20)], [140, 0, 600]],
] as const)('a photo that was %s gives the piece under the frame', (_, turns, movements, expected) => {
  let placement = START;
  for (const movement of movements) placement = move(placement, movement, { photo, frame: 300, turns });
  const { originX, originY, width, height } = getRectangle(photo, 300, placement);
  expect([originX, originY, width]).toEqual(expected);
  expect(height).toBe(width);
});

test.each([
  ['ArrowRight', [160, 0, 600]],
  ['ArrowLeft', [40, 0, 600]],
  ['ArrowDown', [100, 0, 600]],
  ['+', [162, 62, 476]],
  ['-', [100, 0, 600]],
])('by keyboard, %s leads to another piece', (key, expected) => {
  const movement = getKeyMovement(key, 300);
  const placement = movement && move(START, movement, { photo, frame: 300, turns: 0 });
  const { originX, originY, width } = getRectangle(photo, 300, placement ?? START);
  expect([originX, originY, width]).toEqual(expected);
});
