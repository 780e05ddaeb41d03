import { expect, test } from 'vitest';
import { evaluateArithmetic } from './arithmetic';

const variables = { initial_temp: 40, target_temp: 140 };

test.each([
  ['target_temp - 5', 135],
  ['initial_temp + 0.45 * (target_temp - initial_temp)', 85],
  ['10 - 4 - 3', 3],
  ['24 / 4 / 2 * 3', 9],
  ['-(2 + .5) * -2', 5],
  ['2*-3+1', -5],
])('%s is %d', (expression, value) => {
  expect(evaluateArithmetic(expression, variables)).toBeCloseTo(value);
});

test.each([
  '',
  '2 +',
  '(2 + 3',
  '2 3',
  '2) + 1',
  'remove_temp - 5',
  'constructor',
  'alert(1)',
  'a.b',
  '1; 2',
])('"%s" throws an error', (expression) => {
  expect(() => evaluateArithmetic(expression, variables)).toThrow();
});
