import { expect, test } from 'vitest';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { getTemperatureAxis } from './axisRange';
import { getPillKeys, positionPillsVertically } from './pills';
import { formatClock } from './sampleTexts';

const points = (...values: (number | undefined)[]) => [values.map((value) => ({ value }))];

test.each([
  ['a target', points(70, 90), 150, 62, 158],
  ['none', points(70, 90), undefined, 68, 92],
  ['nothing but a target', points(), 150, 149, 151],
  ['nothing', points(undefined), undefined, 60, 100],
  ['one temperature', points(150, 150), undefined, 149, 151],
  ['a wide range', points(40, undefined, 240), undefined, 30, 250],
])('the axis with %s', (_, series, target, min, max) => {
  expect(getTemperatureAxis(series, target)).toEqual({ min, max });
});

test('the axis of ten hours', () => {
  const values = Array.from({ length: 200_000 }, (_, index) => index % 100);
  expect(
    getTemperatureAxis(
      points(...values.slice(0, 1000)).concat([values.map((value) => ({ value }))]),
      undefined,
    ),
  ).toEqual({
    min: -10,
    max: 109,
  });
});

test.each([
  [[100, 110], 32, 200, [100, 128]],
  [[195, 195], 32, 200, [172, 200]],
  [[10], 32, 200, [32]],
  [[250], 32, 200, [200]],
  [[10, 10, 10, 10, 10], 0, 50, [0, 0, 0, 22, 50]],
  [[10, 60], 50, 20, [50, 50]],
  [[], 0, 50, []],
])('pills at %j between %d and %d stand at %j', (ys, minY, maxY, placed) => {
  const pills = ys.map((y) => ({ key: GraphKey.TIP1, x: 0, y, temperature: '', color: '' }));
  expect(positionPillsVertically({ pills, minY, maxY, minDistance: 28 }).map(({ y }) => y)).toEqual(placed);
});

const { INTERNAL, AMBIENT, TARGET, TIP1, TIP2 } = GraphKey;
test.each([
  ['one sensor', [INTERNAL, AMBIENT], {}, [INTERNAL, AMBIENT]],
  ['several', [TIP1, TIP2, AMBIENT], undefined, [AMBIENT, TIP2]],
  ['several without ambient', [TIP1, TIP2], { ambient: false }, [TIP2]],
  ['only the tips', [TIP1, TIP2], { ambient: false, target: false }, [TIP1, TIP2]],
])('lines with a pill: %s', (_, drawn, visibility, keys) => {
  const chosen = getPillKeys(drawn, visibility, TIP2);
  expect(drawn.filter((key) => chosen.includes(key)).sort()).toEqual(keys.sort());
  expect(chosen).not.toContain(TARGET);
});

test.each([
  [0, '0:00'],
  [65, '1:05'],
  [3599.6, '59:59'],
  [3725, '1:02:05'],
  [36_000, '10:00:00'],
])('%d seconds read %s', (seconds, text) => {
  expect(formatClock(seconds)).toBe(text);
});
