/*
 * Checks which limits become numbers and which conditions vanish because their limit can't be
 * worked out.
 */
import { expect, test } from 'vitest';
import { convertConditionExpr } from './convertConditionExpr';

const temps = { initialTemp: 40, targetTemp: 135 };

// With a target of 135, the first formula gives 135 - 5 = 130. Text without the expr wrapper is
// dropped even if it looks like a number.
test.each([
  ['expr(target_temp - 5)', { internal_temp: { gte: 130 } }],
  [128, { internal_temp: { gte: 128 } }],
  // The preset has no temperature at which the food leaves the heat.
  ['expr(remove_temp - 5)', {}],
  ['expr(target_temp / 0)', {}],
  ['130', {}],
  ['fetch("https://example.com")', {}],
])('a rule at %s', (gte, expected) => {
  expect(convertConditionExpr({ condition: { internal_temp: { gte } }, ...temps })).toEqual(expected);
});

test('the air around the food has limits of its own', () => {
  const condition = { ambient_temp: { gt: 300 } };
  expect(convertConditionExpr({ condition, ...temps })).toEqual(condition);
});

test('food that nobody has measured yet is taken to be as warm as usual', () => {
  // The result of 100 implies a usual temperature of 60: 60 + 0.5 * (140 - 60) = 100.
  const condition = { internal_temp: { gte: 'expr(initial_temp + 0.5 * (target_temp - initial_temp))' } };
  expect(convertConditionExpr({ condition, targetTemp: 140 })).toEqual({ internal_temp: { gte: 100 } });
});
