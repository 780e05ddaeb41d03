/*
 * Checks the functions that combine, compare and edit the presets of several foods cooked at once.
 * Small builders create alert rules and wrap cook settings in a result node, so each case states
 * only the values that matter to it. The first tests cover the grouping and comparison of rules
 * for display, and the later ones cover how a changed setting carries over to the rules. Edits
 * return a new result, which lets a test feed one change into the next.
 */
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

/**
 * Accepts a number or an expression string, because a rule can hold either as its temperature.
 */
const removeAt = (gte: number | string): AlertRuleTemplate => ({
  notification_category: Category.REMOVE_FROM_HEAT,
  condition: { internal_temp: { gte } },
});
/**
 * The expression places the flip at 45% of the way from the initial to the removal temperature.
 * From 40 to 130, that would be 40 + 0.45 × 90 = 80.5.
 */
const flip: AlertRuleTemplate = {
  notification_category: Category.FLIP_FOOD,
  condition: { internal_temp: { gte: 'expr(initial_temp + 0.45 * (remove_temp - initial_temp))' as never } },
};
const wrap: AlertRuleTemplate = {
  notification_category: Category.WRAP_FOOD_IN_FOIL,
  condition: { internal_temp: { gte: 165 } },
};
/**
 * A rest rule has a timer and no temperature condition.
 */
const rest = (timer: number): AlertRuleTemplate => ({
  notification_category: Category.REST_TIME_COMPLETE,
  timer,
});

/**
 * Nests the settings as deeply as in a real result node, since the functions under test look for
 * them under data.results.cook_settings.
 */
const cook = (cook_settings: ThermometerPresetSettings): MultiPresetResult => ({
  resultNode: { node_id: 'result', name: 'Steak', data: { results: { name: 'Steak', cook_settings } } },
});
const withRules = (...rules: AlertRuleTemplate[]) =>
  cook({ target_temp: 135, cooking_state_notifications: rules });

// Rules share a group only if both their category and their position match. In the second case,
// the flip moves the removal from position 0 to 1 and the rest from 1 to 2, so nothing merges and
// five groups of one remain.
test('alert rules of several foods are grouped by their category and position', () => {
  // Reduces each group to its category and its number of rules, which is enough to see what was
  // merged.
  const describe = (...foods: MultiPresetResult[]) =>
    combineNotifications(foods).map(({ category, values }) => [category, values.length]);
  const steak = withRules(removeAt(130), rest(300));
  expect(describe(steak, steak)).toEqual([
    [Category.REMOVE_FROM_HEAT, 2],
    [Category.REST_TIME_COMPLETE, 2],
  ]);
  // A timer of 0 disables a rule, which then has no position.
  expect(describe(steak, withRules(rest(0), flip, removeAt(130), rest(300)))).toEqual([
    [Category.REMOVE_FROM_HEAT, 1],
    [Category.REST_TIME_COMPLETE, 1],
    [Category.FLIP_FOOD, 1],
    [Category.REMOVE_FROM_HEAT, 1],
    [Category.REST_TIME_COMPLETE, 1],
  ]);
});

// In the first row, a removal rule is created from remove_temp. In the second, the wrap at 165 is
// dropped because the food leaves the heat at 150. The third expects the rules in cooking order,
// with the flip first. The last has no target, so no removal rule is added.
test.each([
  ['without rules of its own', { remove_temp: 140 }, [], [140]],
  ['with a rule that applies after the removal', { remove_temp: 150 }, [wrap, removeAt(150)], [150]],
  [
    'whose rules are in another order',
    {},
    [removeAt(200), wrap, flip],
    [flip.condition?.internal_temp?.gte, 165, 200],
  ],
  ['without a target temperature', { target_temp: undefined }, [wrap], [165]],
])('the rules that the hub will get are shown for a preset %s', (_, settings, rules, temperatures) => {
  // The default target comes before the spread, so a row can replace it, even with undefined.
  const food = cook({ target_temp: 200, ...settings, cooking_state_notifications: rules });
  const shown = combineNotifications([food]).flatMap(({ values }) => values);
  expect(shown.map(({ condition }) => condition?.internal_temp?.gte)).toEqual(temperatures);
});

// An expression never equals a number here, because a group carries only rules and no target
// temperature with which to resolve it. Two identical expressions do count as equal.
test.each([
  [rest(300), rest(300), true],
  [rest(300), rest(600), false],
  [removeAt(140), removeAt(140), true],
  [removeAt(140), removeAt('expr(target_temp)'), false],
  [flip, flip, true],
])('rules are equal if they have the same time or temperature: %j, %j', (first, second, areEqual) => {
  expect(areAllResultsEqual({ category: 0, values: [first, second] })).toBe(areEqual);
});

// The factor may lack its leading zero, and a fraction of a percent is kept: .125 becomes 12.5%. A
// factor of 0 or no factor at all gives an empty text.
test.each([
  ['expr(0.45 * (target_temp - initial_temp) + initial_temp)', '45%'],
  ['expr(0.55 * target_temp)', '55%'],
  ['expr(.125 * target_temp)', '12.5%'],
  ['expr(0 * target_temp)', ''],
  ['expr(target_temp)', ''],
])('%s is shown as "%s"', (expression, text) => {
  expect(getPercentFromPercentExpr(expression)).toBe(text);
});

// The most frequent target wins, and its first food is returned: 145 occurs twice in the second
// row, so index 0 is expected. The two rows with ties belong together: 135 wins against 160, but
// 132.5 loses to it, so neither "lowest wins" nor "highest wins" describes both.
test.each([
  [[135, 145, 160], 2],
  [[145, 135, 145], 0],
  [[160, 135, 135, 160], 1],
  [[160, 132.5, 132.5, 160], 0],
  [[150], 0],
  [[], undefined],
])('for the targets %j, the preparation steps of the food at index %s are shown', (targets, index) => {
  const foods = targets.map((target_temp) => ({
    donenessNode: { node_id: `${target_temp}`, name: '', data: { target_temp } },
  }));
  // toBe compares identity. Foods with the same target have equal contents, so toEqual couldn't
  // tell index 0 from index 2 in the second row.
  expect(getPresetResultsForSteps(foods)).toBe(index === undefined ? undefined : foods[index]);
});

// Each row gives the settings, the changed key with its new value, and the rules expected
// afterwards. A removal temperature of 0 counts as deleted, so the rule falls back to the target
// of 135. In the last row, the removal temperature of 130 still decides the rule, so a new target
// leaves it alone.
test.each<[string, ThermometerPresetSettings, 'target_temp' | 'remove_temp' | 'rest_time', number, unknown]>([
  ['the rest time', { target_temp: 135, rest_time: 300 }, 'rest_time', 600, [removeAt(130), rest(600)]],
  ['the removal temperature', { target_temp: 135 }, 'remove_temp', 125, [removeAt(125), rest(300)]],
  [
    'the target, which replaces a deleted removal temperature',
    { target_temp: 135 },
    'remove_temp',
    0,
    [removeAt(135), rest(300)],
  ],
  [
    'the target of a preset without a removal temperature',
    { target_temp: 135 },
    'target_temp',
    150,
    [removeAt(150), rest(300)],
  ],
  ['nothing', { remove_temp: 130 }, 'target_temp', 150, [removeAt(130), rest(300)]],
])('a changed setting also changes its alert rule: %s', (_rule, settings, key, value, rules) => {
  const food = cook({ ...settings, cooking_state_notifications: [removeAt(130), rest(300)] });
  // A deep copy is needed for the last assertion. A second reference to the same object would
  // change along with it and hide a mutation.
  const before = structuredClone(food);
  const changed = updateResultsSettings({ key, value, multiPresetResult: food });
  // The setting itself is stored exactly as entered, even a 0 whose rule falls back to the target.
  expect(changed.resultNode?.data?.results).toEqual({
    name: 'Steak',
    cook_settings: { ...settings, [key]: value, cooking_state_notifications: rules },
  });
  expect(food).toEqual(before);
});

// Before the last change, the target and the removal temperature are both 105, and raising the
// target to 165 must take the removal temperature along. The original 160 doesn't come back,
// because the removal temperature now follows the target.
test('correcting a mistyped target temperature also corrects the removal temperature', () => {
  const chicken = cook({ target_temp: 165, remove_temp: 160, cooking_state_notifications: [removeAt(160)] });
  const changes = [
    ['target_temp', 105],
    // The app lowers the removal temperature to the target.
    ['remove_temp', 105],
    ['target_temp', 165],
  ] as const;
  // Passes the result of each change to the next one, as when a user edits the values in turn.
  const { resultNode } = changes.reduce(
    (multiPresetResult, [key, value]) => updateResultsSettings({ key, value, multiPresetResult }),
    chicken,
  );
  expect(getThermometerResults(resultNode).cook_settings).toEqual({
    target_temp: 165,
    remove_temp: 165,
    cooking_state_notifications: [removeAt(165)],
  });
});

// A rest time of 0 adds no rule, while 180 appends one after the removal.
test('food without a rest in its preset gets one if the user sets it', () => {
  const burger = cook({ target_temp: 160, cooking_state_notifications: [removeAt(160)] });
  // The burger can be reused for several changes because updateResultsSettings leaves its input as
  // it was.
  const change = (multiPresetResult: MultiPresetResult, value: number) =>
    updateResultsSettings({ key: 'rest_time', value, multiPresetResult });
  const getRules = ({ resultNode }: MultiPresetResult) =>
    getThermometerResults(resultNode).cook_settings.cooking_state_notifications;
  expect(getRules(change(burger, 0))).toEqual([removeAt(160)]);
  const rested = change(burger, 180);
  expect(getRules(rested)).toEqual([removeAt(160), { ...rest(180), trigger_start: 6 }]);
  // A second change replaces the timer of the added rule and keeps its trigger_start, so the food
  // doesn't end up with two rests.
  expect(getRules(change(rested, 240))).toEqual([removeAt(160), { ...rest(240), trigger_start: 6 }]);
});
