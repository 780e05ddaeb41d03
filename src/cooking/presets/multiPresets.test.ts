import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { AlertRuleTemplate, ThermometerPresetSettings } from '@/state/calculator/types';
import {
  areAllResultsEqual,
  combineNotifications,
  getPercentFromPercentExpr,
  getPresetResultsForSteps,
  type MultiPresetResult,
  updateResultsSettings,
} from './multiPresets';
import { getThermometerResults } from './presetResults';

const leaveHeat = (gte: number | string): AlertRuleTemplate => ({
  notification_category: Category.REMOVE_FROM_HEAT,
  condition: { internal_temp: { gte } },
});
const flip: AlertRuleTemplate = {
  notification_category: Category.FLIP_FOOD,
  condition: { internal_temp: { gte: 'expr(initial_temp + 0.45 * (remove_temp - initial_temp))' as never } },
};
const wrap: AlertRuleTemplate = {
  notification_category: Category.WRAP_FOOD_IN_FOIL,
  condition: { internal_temp: { gte: 165 } },
};
const rest = (timer: number): AlertRuleTemplate => ({
  notification_category: Category.REST_TIME_COMPLETE,
  timer,
});

const cook = (cook_settings: ThermometerPresetSettings): MultiPresetResult => ({
  resultNode: { node_id: 'result', name: 'Steak', data: { results: { name: 'Steak', cook_settings } } },
});
const withRules = (...rules: AlertRuleTemplate[]) =>
  cook({ target_temp: 135, cooking_state_notifications: rules });

test('rules of several foods stand together by what they say and by their place', () => {
  const describe = (...foods: MultiPresetResult[]) =>
    combineNotifications(foods).map(({ category, values }) => [category, values.length]);
  const steak = withRules(leaveHeat(130), rest(300));
  expect(describe(steak, steak)).toEqual([
    [Category.REMOVE_FROM_HEAT, 2],
    [Category.REST_TIME_COMPLETE, 2],
  ]);
  // A timer of 0 is a rule that is switched off, and takes no place.
  expect(describe(steak, withRules(rest(0), flip, leaveHeat(130), rest(300)))).toEqual([
    [Category.REMOVE_FROM_HEAT, 1],
    [Category.REST_TIME_COMPLETE, 1],
    [Category.FLIP_FOOD, 1],
    [Category.REMOVE_FROM_HEAT, 1],
    [Category.REST_TIME_COMPLETE, 1],
  ]);
});

test.each([
  ['without any', { remove_temp: 140 }, [], [140]],
  ['with one for after the removal', { remove_temp: 150 }, [wrap, leaveHeat(150)], [150]],
  ['in another order', {}, [leaveHeat(200), wrap, flip], [flip.condition?.internal_temp?.gte, 165, 200]],
  ['without a target', { target_temp: undefined }, [wrap], [165]],
])('a preset %s shows the rules that its hub will get', (_, settings, rules, temperatures) => {
  const food = cook({ target_temp: 200, ...settings, cooking_state_notifications: rules });
  const shown = combineNotifications([food]).flatMap(({ values }) => values);
  expect(shown.map(({ condition }) => condition?.internal_temp?.gte)).toEqual(temperatures);
});

test.each([
  [rest(300), rest(300), true],
  [rest(300), rest(600), false],
  [leaveHeat(140), leaveHeat(140), true],
  [leaveHeat(140), leaveHeat('expr(target_temp)'), false],
  [flip, flip, true],
])('foods agree in a moment when its time or temperature is the same: %j, %j', (first, second, areEqual) => {
  expect(areAllResultsEqual({ category: 0, values: [first, second] })).toBe(areEqual);
});

test.each([
  ['expr(0.45 * (target_temp - initial_temp) + initial_temp)', '45%'],
  ['expr(0.55 * target_temp)', '55%'],
  ['expr(.125 * target_temp)', '12.5%'],
  ['expr(0 * target_temp)', ''],
  ['expr(target_temp)', ''],
])('%s is shown as "%s"', (expression, text) => {
  expect(getPercentFromPercentExpr(expression)).toBe(text);
});

test.each([
  [[135, 145, 160], 2],
  [[145, 135, 145], 0],
  [[160, 135, 135, 160], 1],
  [[160, 132.5, 132.5, 160], 0],
  [[150], 0],
  [[], undefined],
])('of foods for %j the steps come from the one at %s', (targets, index) => {
  const foods = targets.map((target_temp) => ({
    donenessNode: { node_id: `${target_temp}`, name: '', data: { target_temp } },
  }));
  expect(getPresetResultsForSteps(foods)).toBe(index === undefined ? undefined : foods[index]);
});

test.each<[string, ThermometerPresetSettings, 'target_temp' | 'remove_temp' | 'rest_time', number, unknown]>([
  ['the timer', { target_temp: 135, rest_time: 300 }, 'rest_time', 600, [leaveHeat(130), rest(600)]],
  ['the temperature', { target_temp: 135 }, 'remove_temp', 125, [leaveHeat(125), rest(300)]],
  ['the target in its place', { target_temp: 135 }, 'remove_temp', 0, [leaveHeat(135), rest(300)]],
  ['the target without one', { target_temp: 135 }, 'target_temp', 150, [leaveHeat(150), rest(300)]],
  ['nothing', { remove_temp: 130 }, 'target_temp', 150, [leaveHeat(130), rest(300)]],
])('a changed setting changes its rule: %s', (_rule, settings, key, value, rules) => {
  const food = cook({ ...settings, cooking_state_notifications: [leaveHeat(130), rest(300)] });
  const before = structuredClone(food);
  const changed = updateResultsSettings({ key, value, multiPresetResult: food });
  expect(changed.resultNode?.data?.results).toEqual({
    name: 'Steak',
    cook_settings: { ...settings, [key]: value, cooking_state_notifications: rules },
  });
  expect(food).toEqual(before);
});

test('chicken whose target was mistyped doesn’t leave the heat at the wrong temperature after all', () => {
  const chicken = cook({ target_temp: 165, remove_temp: 160, cooking_state_notifications: [leaveHeat(160)] });
  const changes = [
    ['target_temp', 105],
    // Food that is done leaves the heat.
    ['remove_temp', 105],
    ['target_temp', 165],
  ] as const;
  const { resultNode } = changes.reduce(
    (multiPresetResult, [key, value]) => updateResultsSettings({ key, value, multiPresetResult }),
    chicken,
  );
  expect(getThermometerResults(resultNode).cook_settings).toEqual({
    target_temp: 165,
    remove_temp: 165,
    cooking_state_notifications: [leaveHeat(165)],
  });
});

test('food whose preset has no rest gets one that somebody wants', () => {
  const burger = cook({ target_temp: 160, cooking_state_notifications: [leaveHeat(160)] });
  const change = (multiPresetResult: MultiPresetResult, value: number) =>
    updateResultsSettings({ key: 'rest_time', value, multiPresetResult });
  const getRules = ({ resultNode }: MultiPresetResult) =>
    getThermometerResults(resultNode).cook_settings.cooking_state_notifications;
  expect(getRules(change(burger, 0))).toEqual([leaveHeat(160)]);
  const rested = change(burger, 180);
  expect(getRules(rested)).toEqual([leaveHeat(160), { ...rest(180), trigger_start: 6 }]);
  expect(getRules(change(rested, 240))).toEqual([leaveHeat(160), { ...rest(240), trigger_start: 6 }]);
});
