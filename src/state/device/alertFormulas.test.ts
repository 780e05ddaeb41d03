import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { convertConditionExpr, evaluateAlertRules } from './alertFormulas';

const temps = { initialTemp: 40, targetTemp: 135 };

test.each([
  ['expr(target_temp - 5)', { internal_temp: { gte: 130 } }],
  [128, { internal_temp: { gte: 128 } }],
  // Without a `remove_temp`, this formula has no result, so the limit is left out.
  ['expr(remove_temp - 5)', {}],
  ['expr(target_temp / 0)', {}],
  ['130', {}],
  ['fetch("https://example.com")', {}],
])('converts an alert’s limit of %s', (gte, expected) => {
  expect(convertConditionExpr({ condition: { internal_temp: { gte } }, ...temps })).toEqual(expected);
});

test('limits for the air temperature stay as they are', () => {
  const condition = { ambient_temp: { gt: 300 } };
  expect(convertConditionExpr({ condition, ...temps })).toEqual(condition);
});

test("if the food hasn't been measured yet, the usual initial temperature is assumed", () => {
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
])('an alert whose formula fails is %s', (_, rules, expected) => {
  const start = { trigger_start: 10 };
  const [first, ...others] = rules;
  const [firstExpected, ...othersExpected] = expected;
  // The first alert has a `trigger_start`, so that it waits until the food is on the heat. If that alert is left out,
  // the next one gets the `trigger_start`.
  expect(evaluateAlertRules([{ ...first, ...start }, ...others], temps)).toEqual([
    { ...firstExpected, ...start },
    ...othersExpected,
  ]);
});

test('without a resting time, no alert follows the one to take the food off the heat', () => {
  // The alert to take the food off the heat gets a timer of 0 if the user raises the target during a cook.
  const removeAlert = { ...remove(135), timer: 0 };
  expect(evaluateAlertRules([flip(90), removeAlert, { ...rest, timer: 0 }], temps)).toEqual([
    flip(90),
    removeAlert,
  ]);
});

const flipHalfway = flip('expr((initial_temp + target_temp) / 2)');
const move = { ...flip('expr(target_temp - 15)'), notification_category: Category.TRANSFER_FOOD };

test.each([
  ['comes off the heat', 187, [flip('expr(initial_temp + 0.45 * (remove_temp - initial_temp))')], [96]],
  ['is moved over the fire', 127, [flipHalfway, move], [102.5, 130]],
  ['is moved over the fire', 116, [flipHalfway, move], [102.5, 130]],
])('the alert to flip the food comes before the food %s, even if the probe still reads %i °F', (...row) => {
  const [, initialTemp, alerts, expected] = row;
  const rules = evaluateAlertRules([...alerts, remove(140)], {
    initialTemp,
    targetTemp: 145,
    removeTemp: 140,
  });
  expect(rules.map(({ condition }) => condition.internal_temp.gte)).toEqual([...expected, 140]);
});

test('a failed formula is replaced by the food’s removal temperature; without one, it throws', () => {
  const rules = [remove('expr(peak_temp)')];
  expect(evaluateAlertRules(rules, { targetTemp: 140, removeTemp: 133 })).toEqual([remove(133)]);
  expect(() => evaluateAlertRules(rules, {})).toThrow();
});
