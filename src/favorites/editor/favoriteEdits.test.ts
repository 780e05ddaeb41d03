import { expect, test } from 'vitest';
import { workOutRules } from '@/state/device/alertFormulas';
import type { FavoriteData } from './editorParams';
import { changeCookerSetting, changeThermometerSetting, isSameFavorite } from './favoriteEdits';

const removal = (gte: number) => ({
  notification_id: `remove at ${gte}`,
  notification_category: 0,
  condition: { internal_temp: { gte } },
  trigger_start: 10,
});
const rest = { notification_id: 'rest', notification_category: 11, timer: 300, trigger_start: 6 };
const steak: FavoriteData = { name: 'Steak', target_temp: 135, notifications: [removal(135), rest] };

/** Before the service has told its categories. */
const notificationCategories: [] = [];
const change = (data: FavoriteData, ...edits: [field: string, value: number][]) =>
  edits.reduce(
    (last, [field, value]) => changeThermometerSetting({ data: last, field, value, notificationCategories }),
    data,
  );
const alerts = ({ notifications, ...data }: FavoriteData) =>
  workOutRules(notifications, {
    initialTemp: 60,
    targetTemp: data.target_temp,
    removeTemp: data.remove_temp,
  }).map(({ notification_category: category, condition, trigger_start }) => [
    category,
    condition?.internal_temp?.gte,
    trigger_start,
  ]);

test.each<[string, [string, number][], object, unknown[]]>([
  ['a new target moves the alert', [['target_temp', 145]], { target_temp: 145 }, [[0, 145, 10]]],
  [
    'with a temperature of its own the food still leaves the heat there',
    [
      ['remove_temp', 130],
      ['target_temp', 145],
    ],
    { target_temp: 145, remove_temp: 130 },
    [[0, 130, 10]],
  ],
  [
    'food never leaves the heat after it is done',
    [
      ['remove_temp', 130],
      ['target_temp', 120],
    ],
    { target_temp: 120, remove_temp: 120 },
    [[0, 120, 10]],
  ],
  [
    'the food is turned on its way to the temperature at which it leaves the heat, and nobody is told twice',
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
    'without the turning the next alert waits for the heat',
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
  expect(alerts(changed)).toEqual([...rules, [11, undefined, 6]]);
  expect(alerts(steak)).toEqual([
    [0, 135, 10],
    [11, undefined, 6],
  ]);
});

test('food that is turned twice is turned at its own temperatures, wherever it leaves the heat', () => {
  const flip = (gte: number) => ({
    notification_id: `flip at ${gte}`,
    notification_category: 1,
    condition: { internal_temp: { gte } },
  });
  const twice = { ...steak, notifications: [flip(80), flip(110), removal(135)] };
  expect(alerts(change(twice, ['flip', 1], ['remove_temp', 125])).map(([, at]) => at)).toEqual([
    80, 110, 125,
  ]);
});

test('what is changed and changed back is no change, though its alerts are new', () => {
  const there = change(steak, ['flip', 1], ['target_temp', 150]);
  expect(isSameFavorite(there, steak)).toBe(false);
  expect(isSameFavorite(change(there, ['target_temp', 135], ['flip', 0]), steak)).toBe(true);
  expect(isSameFavorite({ ...steak, name: 'Sunday Steak' }, steak)).toBe(false);
});

test('a cooker that shall heat up first is told for how long', () => {
  const set = (data: FavoriteData, value: number) =>
    changeCookerSetting({ data, field: 'preheat_enabled', value });
  expect(set({ preheat_enabled: 0 }, 1)).toEqual({ preheat_enabled: 1, preheat_time: 180 });
  expect(set({ preheat_enabled: 1, preheat_time: 300 }, 1)).toMatchObject({ preheat_time: 300 });
  expect(set({ preheat_enabled: 1, preheat_time: 300 }, 0)).toMatchObject({ preheat_time: 0 });
  // An old cooker's favourite, whose time to heat up is a part of its cook.
  expect(set({ preheat_enabled: 1, preheat_time: 0 }, 1)).toMatchObject({ preheat_time: 0 });
});
