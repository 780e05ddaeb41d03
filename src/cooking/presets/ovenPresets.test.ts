import { expect, test } from 'vitest';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import type { CalculatorNodes } from '@/state/calculator/types';
import { presetTrees } from '../../../simulator/content/presets/trees';
import { convertToafPresetSettings, handleAdaptiveCookingTimes } from './ovenPresets';
import { getActionsWithNotifications, getFullNotificationData } from './presetAlertRules';
import { getToafResults } from './presetResults';

const nodes = Object.fromEntries(presetTrees.ASO) as unknown as CalculatorNodes;
const read = (path: string) => getToafResults(nodes[`root|${path}|results`]).cook_settings;
const salmon = read('fish_seafood|salmon|0_5_1_in|medium');

test('a preset switches to its second function by temperature or by time', () => {
  const settings = convertToafPresetSettings(salmon);
  expect(settings).toMatchObject({
    rest_time: 120,
    probe: { target_temp: 130, remove_temp: 125, estimated_cooking_time: 780 },
    cooking_methods: [
      { cooking_method: 'METHOD_ROAST', transition_temp: 115, cooking_time: 600 },
      { cooking_method: 'METHOD_BROIL', cooking_time: 180, auto_start: true },
    ],
  });
  expect(settings.cooking_methods[1]).not.toHaveProperty('transition_temp');

  const payload = { ...settings, type: 'PRESET' } as const;
  const byProbe = getToafCookingPayload({ payload, probeAddress: 'AA:BB' });
  expect(byProbe.cooking_methods.map((method) => 'cooking_time' in method)).toEqual([false, false]);
  expect(byProbe.cooking_methods[0]).toHaveProperty('transition_temp', 115);
  const byTime = getToafCookingPayload({ payload, probeAddress: undefined });
  expect(byTime.cooking_methods.map(({ cooking_time }) => cooking_time)).toEqual([600, 180]);
});

test.each([
  ['one function', 1, [undefined]],
  ['two functions', 2, [145, undefined]],
])('without a removal temperature, food leaves the heat at its target: %s', (_, count, transitions) => {
  const methods = Array.from({ length: count }, () => ({ cooking_method: 'METHOD_ROAST' as const }));
  const { probe, cooking_methods } = convertToafPresetSettings({
    cooking_methods: methods,
    temp_based: { target_temp: 165 },
  });
  expect(probe).toMatchObject({ target_temp: 165, remove_temp: 165 });
  expect(cooking_methods.map(({ transition_temp }) => transition_temp)).toEqual(transitions);
});

test('a preset without a target temperature has no probe settings', () => {
  const settings = convertToafPresetSettings(read('vegetables|broccoli|air_fry'));
  expect(settings).not.toHaveProperty('probe');
  expect(settings).not.toHaveProperty('rest_time');
  expect(convertToafPresetSettings(undefined).cooking_methods).toEqual([]);
});

test('the oven adapts a preset’s time only if the user hasn’t changed the preset', () => {
  const { cooking_methods: original } = convertToafPresetSettings(read('pizza_baking|pizza|fresh'));
  const change = (fields: object) => original.map((method) => ({ ...method, ...fields }));
  const isAdaptive = (methods: typeof original) =>
    'adaptive_cooking_times' in (handleAdaptiveCookingTimes(original, methods)[0] ?? {});
  expect(isAdaptive(original)).toBe(true);
  expect(isAdaptive(change({ fan_speed: 3 }))).toBe(true);
  expect(isAdaptive(change({ cooking_time: 60 }))).toBe(false);
  expect(isAdaptive(change({ target_cavity_temp: 200 }))).toBe(false);
  expect(original[0]).toHaveProperty('adaptive_cooking_times');
});

const categories = [
  {
    notification_category: 0,
    notification_category_text: 'flip_food_time',
    description: 'Flip your food',
    audio_clips: ['probe_{probe_number}', 'flip'],
    reminder_time: 60,
  },
];

test('an alert rule gets the text of its category, and also its audio for a hub', () => {
  const complete = (notification_category: string | number, isThermometer: boolean) =>
    getFullNotificationData({
      notifications: [{ notification_category, timer: 9 }, { notification_category: 'unknown' }],
      notificationCategories: categories,
      probeNumber: 2,
      isThermometer,
    });
  const common = {
    timer: 9,
    description: 'Flip your food',
    reminder: 60,
    notification_id: expect.any(String),
  };
  expect(complete(0, true)).toEqual([
    { ...common, notification_category: 0, audio_clips: ['probe_2', 'flip'] },
  ]);
  expect(complete('flip_food_time', false)).toEqual([{ ...common, notification_category: 'flip_food_time' }]);
});

test.each([
  ['a hub', true, 0],
  ['an oven', false, 'flip_food_time'],
])('%s still gets alert rules if their categories aren’t loaded', (_name, isThermometer, category) => {
  const notifications = [{ notification_category: category, timer: 9 }];
  const read = (notificationCategories: typeof categories | undefined) =>
    getFullNotificationData({ notifications, notificationCategories, isThermometer });
  expect(read(undefined)).toEqual([expect.objectContaining({ notification_category: category, timer: 9 })]);
});

test('with a probe, a preset’s alert rules for probes are used, if it has any', () => {
  const rule = (timer: number) => ({
    cooking_state_notifications: [{ notification_category: 'flip_food_time', timer }],
  });
  const method = { cooking_method: 'METHOD_BAKE', time_based: rule(1) } as const;
  const cookingSettings = {
    cooking_methods: [{ ...method, temp_based: rule(2) }, method, { ...method, time_based: {} }],
  };
  const read = (address?: string) =>
    getActionsWithNotifications({
      cookingMethods: convertToafPresetSettings(cookingSettings).cooking_methods,
      cookingSettings,
      notificationCategories: categories,
      selectedProbe: address ? { address } : undefined,
    }).map(({ cooking_state_notifications: rules }) => rules?.[0]?.timer);
  expect(read()).toEqual([1, 1, undefined]);
  expect(read('AA:BB')).toEqual([2, 1, undefined]);
});
