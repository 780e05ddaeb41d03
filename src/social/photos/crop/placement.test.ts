/*
 * Tests the calculations that turn finger and key movements into a cropped part of a photo.
 * Movements are applied one after another to the start placement, and the resulting rectangle is
 * compared in pixels.
 */
import { expect, test } from 'vitest';
import { getCropRectangle, getKeyMovement, type Movement, movePhoto, START } from './placement';

/** In the test's frame of 300 points, this photo is shown with two pixels per point. */
const photo = { width: 800, height: 600 };
const center = { x: 0, y: 0 };
const drag = (x: number, y: number): Movement => ({ from: center, to: { x, y }, growth: 1 });
const pinch = (growth: number, at = center): Movement => ({ from: at, to: at, growth });

// The expected numbers are the left edge, top edge and side. Untouched, the square of 600 pixels
// is centred, so it starts at (800 - 600) / 2 = 100. Dragging the photo 20 points to the right
// uncovers 40 pixels more on its left, which gives 60.
test.each([
  ['untouched', 0, [], [100, 0, 600]],
  ['dragged to the right', 0, [drag(20, 0)], [60, 0, 600]],
  ['dragged farther than its edge', 0, [drag(500, 500)], [0, 0, 600]],
  ['enlarged around its centre', 0, [pinch(2)], [250, 150, 300]],
  ['enlarged at the left edge of the frame', 0, [pinch(2, { x: -150, y: 0 })], [100, 150, 300]],
  ['enlarged beyond the limit', 0, [pinch(100)], [325, 225, 150]],
  ['made smaller than the frame', 0, [pinch(0.1)], [100, 0, 600]],
  // A photo that is turned clockwise has its right side at the bottom.
  ['turned clockwise and dragged down', 1, [drag(0, 20)], [60, 0, 600]],
  ['turned anticlockwise and dragged down', -1, [drag(0, 20)], [140, 0, 600]],
] as const)(
  'a photo that was %s is cropped to the part inside the frame',
  (_, turns, movements, expected) => {
    let placement = START;
    for (const movement of movements)
      placement = movePhoto(placement, movement, { photo, frame: 300, turns });
    const { originX, originY, width, height } = getCropRectangle(photo, 300, placement);
    expect([originX, originY, width]).toEqual(expected);
    expect(height).toBe(width);
  },
);

// An arrow key moves the frame by 30 points, or 60 pixels. Down changes nothing, because the
// photo's height just fills the frame. Plus zooms by the sixth root of 4, about 1.26, so the side
// becomes 600 / 1.26 = 476.
test.each([
  ['ArrowRight', [160, 0, 600]],
  ['ArrowLeft', [40, 0, 600]],
  ['ArrowDown', [100, 0, 600]],
  ['+', [162, 62, 476]],
  ['-', [100, 0, 600]],
])('on the keyboard, %s changes the cropped part', (key, expected) => {
  const movement = getKeyMovement(key, 300);
  const placement = movement && movePhoto(START, movement, { photo, frame: 300, turns: 0 });
  const { originX, originY, width } = getCropRectangle(photo, 300, placement ?? START);
  expect([originX, originY, width]).toEqual(expected);
});
