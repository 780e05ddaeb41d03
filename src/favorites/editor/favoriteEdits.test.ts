/*
 * Checks how one edit of a favourite changes its other settings and its alert rules, and when two
 * favourites count as equal. Edits are applied in sequence to a steak, and the resulting rules are
 * evaluated for a given initial temperature, because a flip temperature is a formula until then.
 * Rules are compared by category, temperature and start trigger, as their ids may change.
 */
import { expect, test } from 'vitest';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
import type { FavoriteData } from './editorParams';
import { changeCookerSetting, changeThermometerSetting, hasSameVisibleSettings } from './favoriteEdits';

const removal = (gte: number) => ({
  notification_id: `remove at ${gte}`,
  notification_category: 0,
  condition: { internal_temp: { gte } },
  trigger_start: 10,
});
const rest = { notification_id: 'rest', notification_category: 11, timer: 300, trigger_start: 6 };
/**
 * There is no `remove_temp`, so the food leaves the heat at the target of 135.
 */
const steak: FavoriteData = { name: 'Steak', target_temp: 135, notifications: [removal(135), rest] };

/** Categories of alerts. Empty, as before the service has returned them. */
const notificationCategories: [] = [];
/**
 * Applies the edits from left to right, each to the result of the one before, as when a user
 * presses several controls.
 */
const change = (data: FavoriteData, ...edits: [field: string, value: number][]) =>
  edits.reduce(
    (last, [field, value]) => changeThermometerSetting({ data: last, field, value, notificationCategories }),
    data,
  );
const alerts = ({ notifications, ...data }: FavoriteData) =>
  evaluateAlertRules(notifications, {
    initialTemp: 60,
    targetTemp: data.target_temp,
    removeTemp: data.remove_temp,
  }).map(({ notification_category: category, condition, trigger_start }) => [
    category,
    condition?.internal_temp?.gte,
    trigger_start,
  ]);

// Columns are the title, the edits, the expected settings and the expected rules without the rest
// rule. In the third row, the removal temperature of 130 would be above the new target of 120, so
// it is lowered to 120. In the flip row, the flip alert takes over the start trigger, which leaves
// the removal alert with none.
test.each<[string, [string, number][], object, unknown[]]>([
  ['a new target moves the alert', [['target_temp', 145]], { target_temp: 145 }, [[0, 145, 10]]],
  [
    'a separate removal temperature stays when the target changes',
    [
      ['remove_temp', 130],
      ['target_temp', 145],
    ],
    { target_temp: 145, remove_temp: 130 },
    [[0, 130, 10]],
  ],
  [
    'the removal temperature is never above the target',
    [
      ['remove_temp', 130],
      ['target_temp', 120],
    ],
    { target_temp: 120, remove_temp: 120 },
    [[0, 120, 10]],
  ],
  [
    'the flip temperature follows the removal temperature, and there is only one flip alert',
    [
      ['flip', 1],
      ['flip', 1],
      ['target_temp', 155],
      ['remove_temp', 150],
    ],
    { remove_temp: 150, flip: 1 },
    [
      [1, 100.5, 10],
      [0, 150, undefined],
    ],
  ],
  [
    'without a flip alert, the next alert waits until the food is on the heat',
    [
      ['flip', 1],
      ['flip', 0],
    ],
    { flip: 0 },
    [[0, 135, 10]],
  ],
])('%s', (_, edits, settings, rules) => {
  const changed = change(steak, ...edits);
  expect(changed).toMatchObject(settings);
  // The rest rule has no temperature, so it keeps its trigger of 6 and stays last in every case.
  expect(alerts(changed)).toEqual([...rules, [11, undefined, 6]]);
  // The edits must return new objects: the original steak is unchanged.
  expect(alerts(steak)).toEqual([
    [0, 135, 10],
    [11, undefined, 6],
  ]);
});

test('food that is flipped twice keeps its flip temperatures if the removal temperature changes', () => {
  const flip = (gte: number) => ({
    notification_id: `flip at ${gte}`,
    notification_category: 1,
    condition: { internal_temp: { gte } },
  });
  // Switching flipping on adds no third flip rule, and 125 replaces only the removal temperature
  // of 135.
  const twice = { ...steak, notifications: [flip(80), flip(110), removal(135)] };
  expect(alerts(change(twice, ['flip', 1], ['remove_temp', 125])).map(([, at]) => at)).toEqual([
    80, 110, 125,
  ]);
});

test('undoing a change leaves nothing to save, although the alert rules have new ids', () => {
  const changed = change(steak, ['flip', 1], ['target_temp', 150]);
  expect(hasSameVisibleSettings(changed, steak)).toBe(false);
  // The undone favourite holds `flip: 0`, which the original lacks. They are still equal, because
  // a setting that is off counts the same as a missing one.
  expect(hasSameVisibleSettings(change(changed, ['target_temp', 135], ['flip', 0]), steak)).toBe(true);
  expect(hasSameVisibleSettings({ ...steak, name: 'Sunday Steak' }, steak)).toBe(false);
});

test('switching on preheating sets its time', () => {
  const set = (data: FavoriteData, value: number) =>
    changeCookerSetting({ data, field: 'preheat_enabled', value });
  // Preheating was off, so there is no earlier time to keep and the default of 180 seconds is
  // used.
  expect(set({ preheat_enabled: 0 }, 1)).toEqual({ preheat_enabled: 1, preheat_time: 180 });
  expect(set({ preheat_enabled: 1, preheat_time: 300 }, 1)).toMatchObject({ preheat_time: 300 });
  expect(set({ preheat_enabled: 1, preheat_time: 300 }, 0)).toMatchObject({ preheat_time: 0 });
  // On an old cooker, the cooking time includes the preheating time, so the preheating time stays 0.
  expect(set({ preheat_enabled: 1, preheat_time: 0 }, 1)).toMatchObject({ preheat_time: 0 });
});
