import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { convertConditionExpr, workOutRules } from './alertFormulas';

const temps = { initialTemp: 40, targetTemp: 135 };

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
  const condition = { internal_temp: { gte: 'expr(initial_temp + 0.5 * (target_temp - initial_temp))' } };
  expect(convertConditionExpr({ condition, targetTemp: 140 })).toEqual({ internal_temp: { gte: 100 } });
});

const flip = (gte: unknown) => ({
  notification_category: Category.FLIP_FOOD,
  condition: { internal_temp: { gte: gte as number } },
});
const remove = (gte: unknown) => ({ ...flip(gte), notification_category: Category.REMOVE_FROM_HEAT });
const rest = { notification_category: Category.REST_TIME_COMPLETE, timer: 300, trigger_start: 6 };

test.each([
  ['left out', [flip('expr(peak_temp / 2)'), remove(130), rest], [remove(130), rest]],
  ['set to the target', [flip(90), remove('expr(peak_temp)'), rest], [flip(90), remove(135), rest]],
  ['both', [flip('90'), remove('expr()')], [remove(135)]],
])('an alert that can’t be worked out is %s', (_, rules, expected) => {
  const start = { trigger_start: 10 };
  const [first, ...others] = rules;
  const [firstExpected, ...othersExpected] = expected;
  // Whichever comes first waits for the heat.
  expect(workOutRules([{ ...first, ...start }, ...others], temps)).toEqual([
    { ...firstExpected, ...start },
    ...othersExpected,
  ]);
});

test('food that shall not rest is called off the heat, and nothing follows', () => {
  // A target that was raised while the food cooked leaves such a timer on the call.
  const call = { ...remove(135), timer: 0 };
  expect(workOutRules([flip(90), call, { ...rest, timer: 0 }], temps)).toEqual([flip(90), call]);
});

const turnHalfway = flip('expr((initial_temp + target_temp) / 2)');
const move = { ...flip('expr(target_temp - 15)'), notification_category: Category.TRANSFER_FOOD };

test.each([
  ['comes off the heat', 187, [flip('expr(initial_temp + 0.45 * (remove_temp - initial_temp))')], [96]],
  ['is moved over the fire', 127, [turnHalfway, move], [102.5, 130]],
  ['is moved over the fire', 116, [turnHalfway, move], [102.5, 130]],
])('a steak is turned before it %s, also when its probe has still %i °F from the last one', (...row) => {
  const [, initialTemp, alerts, expected] = row;
  const rules = workOutRules([...alerts, remove(140)], { initialTemp, targetTemp: 145, removeTemp: 140 });
  expect(rules.map(({ condition }) => condition.internal_temp.gte)).toEqual([...expected, 140]);
});

test('food leaves the heat at its own temperature for that, and nothing cooks without any', () => {
  const rules = [remove('expr(peak_temp)')];
  expect(workOutRules(rules, { targetTemp: 140, removeTemp: 133 })).toEqual([remove(133)]);
  expect(() => workOutRules(rules, {})).toThrow();
});
