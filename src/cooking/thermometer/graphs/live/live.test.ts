/*
 * Checks the calculations behind a live graph with plain numbers, without rendering anything. The
 * tables cover the ranges of both axes, whether new samples are worth a new drawing, which samples
 * a drawing keeps, how pills are kept apart and which lines get one. Expected values are exact, so
 * a changed margin, limit or rounding fails here.
 */
import { describe, expect, test } from 'vitest';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { getTemperatureAxis, getTimeAxisEnd } from './axisRange';
import { looksTheSame } from './liveGraphData';
import { pickSamples } from './pickSamples';
import { getPillKeys, positionPillsVertically } from './pills';

const points = (...values: (number | undefined)[]) => [{ points: values.map((value) => ({ value })) }];

// The margin is a tenth of the span, but at least 1 and at most 10. Values from 70 to 150 span 80,
// so the axis runs from 62 to 158, while a span of 200 gets 10 instead of 20.
test.each([
  ['a target', points(70, 90), 150, 62, 158],
  ['none', points(70, 90), undefined, 68, 92],
  ['only a target', points(), 150, 149, 151],
  ['nothing', points(undefined), undefined, 60, 100],
  ['one temperature', points(150, 150), undefined, 149, 151],
  ['a wide range', points(40, undefined, 240), undefined, 30, 250],
])('range of the temperature axis with %s', (_, series, target, min, max) => {
  expect(getTemperatureAxis(series, target)).toEqual({ min, max });
});

// Spreading this many values into one Math.min call can overflow the stack, so the bounds must be
// found another way.
test('range of the temperature axis for 200,000 samples', () => {
  const values = Array.from({ length: 200_000 }, (_, index) => ({ value: index % 101 }));
  expect(getTemperatureAxis([{ points: values }], undefined)).toEqual({ min: -10, max: 110 });
});

test.each([
  [undefined, 0, 300],
  [undefined, 40, 40],
  [600, 0, 600],
  [600, 606, 600],
  [600, 900, 900],
])('with the last sample at %s and the cook at %d s the graph ends at %d', (recorded, live, end) => {
  expect(getTimeAxisEnd(recorded, live)).toBe(end);
});

describe('a new sample is drawn', () => {
  const readings = { ambient: [], internal: [100, 101], tip1: [], tip2: [], tip3: [], tip4: [] };
  const shownData = { times: [0, 5], readings, endTime: 5 };
  // Both limits are exclusive: 101.4 is 0.4 from the last reading and isn't drawn, but 101.5 is
  // exactly 0.5 away and is.
  const scale = { keys: [GraphKey.INTERNAL], seconds: 60, degrees: 0.5 };
  const cookOf = (internal: (number | undefined)[], times = [0, 5, 10]) => ({
    times,
    readings: { ...readings, internal },
    endTime: times.at(-1) ?? 0,
  });
  test.each([
    ['not if it lies on the line', cookOf([100, 101, 101.4]), true],
    ['if it leaves the line', cookOf([100, 101, 101.5]), false],
    ['if the sensor has stopped reporting', cookOf([100, 101, undefined]), false],
    ['if it is much later than the last one', cookOf([100, 101, 101], [0, 5, 65]), false],
    ['if it fills a gap', cookOf([100, 100, 101], [0, 3, 5]), false],
    ['if it comes from another probe', cookOf([90, 101], [0, 5]), false],
    ['if all samples have been removed', cookOf([]), false],
  ])('%s', (_, next, isSame) => {
    expect(looksTheSame(shownData, next, scale)).toBe(isSame);
  });
});

test('the first, last, lowest and highest samples of each pixel are kept', () => {
  const times = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
  const steady = times.map(() => 200);
  const wild = [50, 51, 99, 52, 53, 54, undefined, undefined, 5, 55, undefined];
  // Pixels cover the indexes 0 to 4, 5 to 9, and 10. The first keeps its ends and the peak at 2,
  // the second its ends and the low at 8. Missing readings never count as extremes.
  expect(pickSamples(times, [steady, wild], 5)).toEqual([0, 2, 4, 5, 8, 9, 10]);
  expect(pickSamples(times, [steady], 1)).toEqual(times);
  expect(pickSamples([], [[]], 1)).toEqual([]);
});

// Five pills at 10 are first pushed down to 122, then back up from 50 to 22, -6 and so on, and
// what lies above minY is set to 0.
test.each([
  [[100, 110], 32, 200, [100, 128]],
  [[195, 195], 32, 200, [172, 200]],
  [[10], 32, 200, [32]],
  [[250], 32, 200, [200]],
  [[10, 10, 10, 10, 10], 0, 50, [0, 0, 0, 22, 50]],
  [[10, 60], 50, 20, [50, 50]],
  [[], 0, 50, []],
])('pills at %j between %d and %d are moved to %j', (ys, minY, maxY, placed) => {
  const pills = ys.map((y) => ({ key: GraphKey.TIP1, x: 0, y, temperature: '', color: '' }));
  expect(positionPillsVertically({ pills, minY, maxY, minDistance: 28 }).map(({ y }) => y)).toEqual(placed);
});

const { INTERNAL, AMBIENT, TARGET, TIP1, TIP2 } = GraphKey;
test.each([
  ['one sensor', [INTERNAL, AMBIENT], {}, [INTERNAL, AMBIENT]],
  ['several', [TIP1, TIP2, AMBIENT], undefined, [AMBIENT, TIP2]],
  ['several sensors without ambient', [TIP1, TIP2], { ambient: false }, [TIP2]],
  ['only the tips', [TIP1, TIP2], { ambient: false, target: false }, [TIP1, TIP2]],
])('lines that have a temperature pill: %s', (_, lineKeys, visibility, keys) => {
  // The choice can name lines that aren't drawn, such as a hidden ambient, so only drawn ones are
  // compared.
  const chosen = getPillKeys(lineKeys, visibility, TIP2);
  expect(lineKeys.filter((key) => chosen.includes(key)).sort()).toEqual(keys.sort());
  expect(chosen).not.toContain(TARGET);
});
