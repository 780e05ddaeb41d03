/*
 * Checks the data that starts a cook on a hub, and whether the hub's battery is sufficient for it.
 * The helpers build a food from the cook settings under test and run it through getCookingPayload
 * with a fixed device, a starting temperature of 40 and a fixed path of choices. The tests then
 * compare the alert rules, whose formulas must have become numbers, and the history data. The
 * battery test needs only the foods' estimated times and a level.
 */
import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { ThermometerPresetSettings } from '@/state/calculator/types';
import type { MultiPresetResult } from '../multiPresets';
import { getNodes } from '../testing';
import { getCookingPayload, hubHasEnoughBattery } from './cookingPayload';

/**
 * With a start at 40 and a removal temperature of 140, the formula gives 40 + 0.5 * (140 - 40) =
 * 90.
 */
const flipHalfway = {
  notification_category: Category.FLIP_FOOD,
  condition: { internal_temp: { gte: 'expr(initial_temp + 0.5 * (remove_temp - initial_temp))' } },
};
const rest = (timer: number) => ({ notification_category: Category.REST_TIME_COMPLETE, timer });

/**
 * The probe's own reading of 90 doesn't enter the formulas. They start from the initialTemp of 40
 * that create passes, so the expected 90 is a calculated result.
 */
const createFood = (cook_settings: ThermometerPresetSettings): MultiPresetResult => ({
  probe: { address: 'p2', number: 2, internal_temp: 90 },
  resultNode: {
    node_id: 'result',
    path: 'root|beef|steak|Rare|results',
    name: 'Rare',
    version: '7',
    calculator_type: 'AST',
    data: { results: { name: 'Steak', icon: 'steak.png', cook_settings } },
  },
});

/**
 * The placeholder in the clip's name is filled with the number of the food's probe, so probe 2
 * gets 'probe_2'.
 */
const notificationCategories = [Category.FLIP_FOOD, Category.REST_TIME_COMPLETE].map((category) => ({
  notification_category: category,
  description: `Text ${category}`,
  audio_clips: ['probe_{probe_number}'],
}));

const create = (food: MultiPresetResult, categories = notificationCategories) =>
  getCookingPayload({
    deviceId: 'hub',
    multiPresetResult: food,
    initialTemp: 40,
    notificationCategories: categories,
    selectedNodes: getNodes(['root|beef', 'root|beef|steak', 'root|beef|steak|Rare']),
  });

test('a food is started with its preset, its probe and its own alerts', () => {
  // A removal temperature of 0 counts as unset, so the formula works with the target of 140. The
  // rest timer of 0 must disappear from the rules, while the one of 300 stays.
  const food = createFood({
    target_temp: 140,
    remove_temp: 0,
    rest_time: 300,
    estimated_cooking_time: 1200,
    description: 'From the preset',
    cooking_state_notifications: [flipHalfway, rest(300), rest(0)],
  });
  const { data, historyData } = create({
    ...food,
    probeNickname: 'Ann’s',
    donenessNode: { node_id: 'rare', name: 'Rare' },
    additionalSettings: { ambientAlerts: { above: 400 } },
  });
  // The name of the chosen doneness replaces the preset's description. Only the upper ambient
  // limit is set, so exactly one session rule is expected.
  expect(data).toMatchObject({
    name: 'Steak',
    target_temp: 140,
    description: 'Rare',
    probe_address: 'p2',
    probe_nickname: 'Ann’s',
    session_notifications: [{ condition: { ambient_temp: { gt: 400 } } }],
  });
  // The alert to flip the food is halfway between the probe's current temperature and the target. If it only depended
  // on the target, it would fire as soon as the cook starts.
  expect(data.cooking_state_notifications).toEqual([
    {
      notification_id: expect.any(String),
      notification_category: Category.FLIP_FOOD,
      description: 'Text 1',
      audio_clips: ['probe_2'],
      condition: { internal_temp: { gte: 90 } },
    },
    expect.objectContaining({ notification_category: Category.REST_TIME_COMPLETE, timer: 300 }),
  ]);
  // The food path stops before the doneness. The total time is 1200 + 300 = 1500.
  expect(historyData).toEqual({
    preset: {
      path: 'root|beef|steak|Rare|results',
      food_path: 'root|beef|steak',
      version: '7',
      calculator_type: 'AST',
    },
    cooking_time: 1200,
    total_time: 1500,
  });
});

test('alerts are sent even if the texts of their categories are unknown', () => {
  const { data } = create(createFood({ cooking_state_notifications: [rest(300)] }), []);
  expect(data.cooking_state_notifications).toMatchObject([{ timer: 300 }]);
});

test('a hub always gets the alert that the food is done, even if other rules are invalid', () => {
  const at = (notification_category: number, gte: string) => ({
    notification_category,
    condition: { internal_temp: { gte } },
  });
  // The first formula uses a name that isn't among the temperatures, and the last has no closing
  // bracket. The removal alert must still arrive with the preset's 133.
  const cooking_state_notifications = [
    at(Category.FLIP_FOOD, 'expr(half_way)'),
    at(Category.ROTATE_PAN, 'expr(remove_temp - 9)'),
    at(Category.REMOVE_FROM_HEAT, 'expr(remove_temp'),
  ];
  const { data } = create(createFood({ target_temp: 140, remove_temp: 133, cooking_state_notifications }));
  expect(data.cooking_state_notifications).toEqual([
    {
      notification_id: expect.any(String),
      ...at(Category.REMOVE_FROM_HEAT, ''),
      condition: { internal_temp: { gte: 133 } },
    },
  ]);
});

// The longest cook decides, so 8 hours are too long at 10 %. An unknown time counts as 0 seconds.
// An empty list does too, yet it fails at 5 %, so the level matters even without a cooking time.
test.each([
  [60, [1200, 3600], true],
  [10, [1200, 8 * 3600], false],
  [30, [undefined], true],
  [5, [], false],
])('a hub’s battery at %i %% lasts for cooks of %j seconds: %j', (level, times, lasts) => {
  const foods = times.map((estimated_cooking_time) => createFood({ estimated_cooking_time }));
  expect(hubHasEnoughBattery(foods, level)).toBe(lasts);
});
