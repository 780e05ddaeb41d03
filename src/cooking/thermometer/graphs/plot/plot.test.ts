/*
 * Checks the pure calculations behind the graph: round axis values, time order, the drawn range,
 * the line's path and its height at a given x. The path tests share a small canvas whose numbers
 * make the expected SVG commands easy to work out by hand.
 */
import { describe, expect, test } from 'vitest';
import type { GraphPoint } from '@/cooking/thermometer/graphs/records';
import { createGraphPath, createGraphPathWithGradient, getYAtX } from './graphPath';
import { getGraphPathRange, getPointsInRange, getXInRange, normalizeTimeArray } from './samples';
import { areSecondsShown, getTicks } from './scale';

// From 60 to 100, a count of 5 gives a raw step of 8, which becomes 10. A count of 6 gives 6.67,
// which becomes 5 and so nine values.
test.each([
  [60, 100, 5, [60, 70, 80, 90, 100]],
  [60, 100, 6, [60, 65, 70, 75, 80, 85, 90, 95, 100]],
  [0, 3600, 4, [0, 1000, 2000, 3000]],
  [0, 300, 4, [0, 100, 200, 300]],
  [-7, 8, 4, [-5, 0, 5]],
  [0, 1, 10, [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1]],
  [72, 72, 5, [72]],
])('round values from %d to %d, with a count of about %d', (from, to, count, ticks) => {
  expect(getTicks(from, to, count)).toEqual(ticks);
});

test('times never run backwards', () => {
  expect(normalizeTimeArray([0, 5, 3, 10])).toEqual([0, 5, 5, 10]);
  const even = [0, 5, 10];
  // An array that is already in order must come back as the same object, not as a copy.
  expect(normalizeTimeArray(even)).toBe(even);
});

const y = { min: 0, max: 100 };
/**
 * The drawing is 120 - 2 * 10 = 100 wide, so with an end of 100 a sample lies at x = time + 10 and
 * y = 100 - value.
 */
const canvas = { horizontalPadding: 10, verticalPadding: 0, canvasWidth: 120, canvasHeight: 100 };
const sample = (time: number, value?: number): GraphPoint => ({ time, value });

function draw(points: GraphPoint[], end: number) {
  const range = getGraphPathRange(points, { x: { min: 0, max: end }, y });
  return createGraphPathWithGradient({ pointsInRange: getPointsInRange(points, range), range, ...canvas });
}

describe('a line', () => {
  test('goes through its samples, and its height between them can be calculated', () => {
    const path = draw([sample(0, 20), sample(50, 60), sample(100, 100)], 100)?.path;
    expect(path?.commands).toBe('M10 80L60 40L110 0');
    // 35 is halfway between the corners at 10 and 60, so its height is halfway between 80 and 40.
    // 9 and 111 lie outside the line.
    const heights = [9, 10, 35, 60, 110, 111].map((x) => path && getYAtX(path, x));
    expect(heights).toEqual([undefined, 80, 60, 40, 0, undefined]);
  });

  test('has a gap where a sensor reported nothing', () => {
    const curve = draw([sample(0, 50), sample(10, 50), sample(20), sample(30, 50), sample(40)], 100);
    expect(curve?.path.commands).toBe('M10 50L20 50M40 50h0');
    expect(curve?.gradientPath).toBe('M10 50L20 50V100H10ZM40 50V100H40Z');
    // The gap is a NaN corner at 40, the x of the sample after it. Interpolating at 30 meets that
    // NaN, while at 40 the search picks the later corner, which has a height.
    expect([15, 30, 40].map((x) => curve && getYAtX(curve.path, x))).toEqual([50, undefined, 50]);
  });

  test('is a dot if there is only a sample at the start', () => {
    const points = [sample(0, 50)];
    const range = getGraphPathRange(points, { x: { min: 0, max: 0 }, y });
    // The empty time range is widened to 60 seconds, which avoids dividing by zero.
    expect(getXInRange(100, 0, range.x)).toBe(0);
    expect(draw(points, 0)?.path.commands).toBe('M10 50h0');
  });

  // The last case has a value but no time, so the range filter drops it.
  test.each([[[]], [[sample(0), sample(5)]], [[{ value: 5 }]]])(
    'is undefined without samples: %j',
    (points) => {
      expect(draw(points, 100)).toBeUndefined();
    },
  );

  test('keeps the extremes of ten hours, with no more corners than the width can show', () => {
    const points = Array.from({ length: 7200 }, (_, index) =>
      sample(index * 5, index === 4321 ? 99 : 50 + (index % 3)),
    );
    const path = createGraphPath({
      pointsInRange: points,
      range: { x: { min: 0, max: 36_000 }, y },
      ...canvas,
    });
    // Each pixel covers 360 seconds, or 72 samples, and adds at most four corners.
    expect(path?.xs.length).toBeLessThanOrEqual(4 * 101);
    // The single value of 99 lies at y = 100 - 99 = 1, so it must survive the thinning.
    expect(Math.min(...(path?.ys ?? []))).toBe(1);
  });
});

test('the graph includes the last sample even if the cook’s own time lags behind', () => {
  const points = [sample(0, 50), sample(65, 50)];
  expect(getGraphPathRange(points, { x: { min: 0, max: 60 }, y }).x).toEqual({ min: 0, max: 65 });
});

test.each([
  ['a minute', 20, 60, 1, true],
  ['eight minutes', 100, 55, 1, true],
  ['eight minutes with large text', 200, 70, 2, false],
  ['an hour', 1000, 80, 1, false],
])('whether the times below a graph of %s include seconds', (_, step, width, growth, isExact) => {
  // With a growth of 2 the text needs more than 84 pixels, so a width of 70 is too narrow.
  expect(areSecondsShown(step, width, growth)).toBe(isExact);
});
