import { expect, test, vi } from 'vitest';
import { COOKING_METHOD, FOUR_LEVEL, PRESSURE_RELEASE, TWO_LEVEL } from '@/base/catalogue/cookerCodes';
import { NOTIFICATION_CATEGORY_NUM as CATEGORY } from '@/base/catalogue/notificationCategories';
import { workerLog } from '@/base/log';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import type { ApplianceParameters } from '@/state/guidedCookingV2/document';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { flattenSteps } from '@/state/guidedCookingV2/steps';
import { buildCookerCook } from './cookerCook';
import { canSendStep } from './deviceAdapters';
import { buildOvenCook, getCookingMethod } from './ovenCook';
import { buildProbeCook, mapProbeNotifications } from './probeCook';

const ovenCook = (parameters: ApplianceParameters, function_code = 'bake') =>
  buildOvenCook({ function_code, appliance_code: 'tv11_smart_oven', parameters }, 'id');

test('an oven’s functions are recognised in any spelling', () => {
  const codes = 'air_fry bake roast broil air_broil toast dehydrate proof reheat keep_warm slow_cook'.split(
    ' ',
  );
  expect(codes.map(getCookingMethod)).toEqual(codes.map((code) => `METHOD_${code.toUpperCase()}`));
  expect(['AIR-FRY', 'Air_Fry', 'grill', 'constructor'].map(getCookingMethod)).toEqual([
    'METHOD_AIR_FRY',
    'METHOD_AIR_FRY',
    undefined,
    undefined,
  ]);
});

test.each<[ApplianceParameters, object]>([
  [{ temperature_f: 350, temperature_c: 200 }, { target_cavity_temp: 350 }],
  [{ temperature_c: 200 }, { target_cavity_temp: 392 }],
  [{ duration_minutes: 6, time_minutes: 9 }, { cooking_time: 360 }],
  [{ time_minutes: 9, rack_position: 'left' }, { cooking_time: 540 }],
  [
    { rack_position: 'No_Rack', convection: false },
    { rack_position: 'noRack', fan_speed: 0 },
  ],
  [
    { shade_level: 2, is_bagel: true },
    { shade_level: 2, is_bagel: true },
  ],
])('the instruction %o for an oven becomes a cook with %o', (parameters, expected) => {
  const [method] = ovenCook(parameters).cooking_methods;
  expect(method).toEqual({ cooking_method: 'METHOD_BAKE', auto_start: true, ...expected });
});

test('an oven’s cook with a probe has no cooking time', () => {
  const instruction = { function_code: 'roast', appliance_code: 'x', parameters: { duration_minutes: 6 } };
  const notifications = mapProbeNotifications([{ notification_category: 'FLIP', trigger_temp_f: 120 }]);
  const probe = { probeAddress: 'aa', targetTempF: 145, removeTempF: 140, notifications };
  expect(buildOvenCook(instruction, 'id', probe)).toMatchObject({
    probe: { probe_address: 'aa', target_temp: 145, remove_temp: 140 },
    cooking_methods: [
      {
        cooking_state_notifications: [
          {
            notification_id: 'probe_notification_0',
            notification_category: 'FLIP',
            condition: { internal_temp: { gte: 120 } },
          },
        ],
      },
    ],
  });
  expect(buildOvenCook(instruction, 'id', probe).cooking_methods[0]).not.toHaveProperty('cooking_time');
});

const cookerCook = (parameters: ApplianceParameters) => buildCookerCook({ parameters }, 'id');

test.each<[ApplianceParameters, object]>([
  [
    { cooking_method: 'METHOD_SEAR_SAUTE', temp_level: 'High', preheat: true },
    { temp_level: FOUR_LEVEL.HIGH, preheat_enabled: 1, preheat_time: 0, keep_warm: 0, name: 'Sear Saute' },
  ],
  [{ cooking_method: 'METHOD_SAUTE', temp_level: 'medium-low' }, { temp_level: FOUR_LEVEL.MEDIUM_LOW }],
  [{ cooking_method: 'METHOD_SAUTE', temp_level: 'Med' }, { temp_level: FOUR_LEVEL.HIGH }],
  [{ cooking_method: 'METHOD_SAUTE', temp_level: 9 }, { temp_level: FOUR_LEVEL.MEDIUM_LOW }],
  // Searing without a cooking time is sent with the cooker's maximum, since a later step of the recipe ends the
  // searing.
  [
    { cooking_method: 'METHOD_SAUTE' },
    { temp_level: FOUR_LEVEL.MEDIUM_LOW, preheat_enabled: 0, cooking_time: 3600 },
  ],
  [
    { cooking_method: 'METHOD_SLOW_COOK', temp_level: 'Med', cooking_time: 7200 },
    { temp_level: TWO_LEVEL.LOW, cooking_time: 7200, delay_time: 0 },
  ],
  [{ cooking_method: 'METHOD_SLOW_COOK', temp_level: 2 }, { temp_level: TWO_LEVEL.HIGH }],
  [
    { cooking_method: 'METHOD_PRESSURE_COOK', pressure_level: 'Low', release_type: 'Natural' },
    { pres_level: TWO_LEVEL.LOW, pres_release: PRESSURE_RELEASE.NATURAL },
  ],
  [
    { cooking_method: 'METHOD_RICE' },
    {
      cooking_method: COOKING_METHOD.PRESSURE,
      pres_level: TWO_LEVEL.HIGH,
      pres_release: 0,
      cooking_time: undefined,
    },
  ],
  [{ cooking_method: 'METHOD_STEAM' }, { cooking_method: COOKING_METHOD.STEAM, delay_time: 0 }],
  [{ cooking_method: 'METHOD_SOUS_VIDE', temperature_c: 55 }, { target_temp: 131 }],
  [{ cooking_method: 'METHOD_SOUS_VIDE' }, { cooking_method: COOKING_METHOD.SOUS_VIDE, target_temp: 140 }],
])('the instruction %o for a cooker becomes a cook with %o', (parameters, expected) => {
  expect(cookerCook(parameters)).toMatchObject({ ...expected, session_id: 'id', category: 3 });
});

test('searing has no delayed start', () => {
  expect(cookerCook({ cooking_method: 'METHOD_SAUTE' })).not.toHaveProperty('delay_time');
});

test.each([
  ['Unknown cooking method: method_steam', () => cookerCook({ cooking_method: 'method_steam' })],
  ['Unknown cooking method: ', () => cookerCook({})],
  ['The cooker has no such program: METHOD_YOGURT', () => cookerCook({ cooking_method: 'METHOD_YOGURT' })],
  ['The cooker has no such program: METHOD_DELAY', () => cookerCook({ cooking_method: 'METHOD_DELAY' })],
  ['Unknown function code: grill', () => ovenCook({}, 'grill')],
  ['Missing function_code or appliance_code for TV11', () => ovenCook({}, '')],
  ['Out of range: temperature 600', () => ovenCook({ temperature_f: 600 })],
  ['Out of range: temperature 5000', () => ovenCook({ temperature_f: 5000 }, 'broil')],
  ['Out of range: temperature 932', () => ovenCook({ temperature_c: 500 })],
  ['Out of range: time 0', () => ovenCook({ duration_minutes: 0 })],
  ['Out of range: time -60', () => ovenCook({ time_minutes: -1 }, 'toast')],
  ['Unknown shade: 9', () => ovenCook({ shade_level: 9 }, 'toast')],
  ['Out of range: time -100', () => cookerCook({ cooking_method: 'METHOD_RICE', cooking_time: -100 })],
  [
    'Out of range: temperature 5000',
    () => cookerCook({ cooking_method: 'METHOD_SOUS_VIDE', temperature_f: 5000 }),
  ],
])('an invalid instruction throws “%s”', (message, read) => {
  expect(read).toThrow(message);
});

const alert = (notification_category: string, percent?: number) => ({ notification_category, percent });
const watch = (cookingStateNotifications: ReturnType<typeof alert>[], restTime?: number, removeTemp = 165) =>
  buildProbeCook({ probeAddress: 'aa', targetTemp: 165, removeTemp, restTime, cookingStateNotifications })
    .cooking_state_notifications;

test('a hub’s cook has rules for the alerts before the target temperature, for the end of the resting time and for the end of the cook', () => {
  const notification_id = expect.any(String);
  expect(watch([alert('Baste Food', 45), alert('Remove From Heat', 100)], 900)).toEqual([
    {
      notification_id,
      notification_category: CATEGORY.BRUSH_FOOD_WITH_SAUCE,
      condition: { internal_temp: { gte: 113 } },
      trigger_start: 10,
    },
    {
      notification_id,
      notification_category: CATEGORY.REMOVE_FROM_HEAT,
      condition: { internal_temp: { gte: 165 } },
    },
    { notification_id, notification_category: CATEGORY.REST_TIME_COMPLETE, trigger_start: 6, timer: 900 },
    { notification_id, timer: 300 },
  ]);
});

test.each([
  [160, 160],
  [0, 165],
])(
  'a hub alerts at the removal temperature, or else at the target: removal at %i °F, alert at %i °F',
  (removeTemp, gte) => {
    const [removal] = watch([alert('Remove From Heat', 100)], 900, removeTemp);
    expect(removal?.condition).toEqual({ internal_temp: { gte } });
  },
);

test('an alert of an unknown category is left out, and the next alert doesn’t get the trigger of the first one', () => {
  vi.spyOn(workerLog, 'warn').mockReturnValue(undefined);
  expect(watch([alert('Stir', 10), alert('flip  food', 0)])).toMatchObject([
    { notification_category: CATEGORY.FLIP_FOOD, condition: { internal_temp: { gte: 70 } } },
    { timer: 300 },
  ]);
  expect(watch([alert('Stir', 10), alert('flip_food', 0)])[0]).not.toHaveProperty('trigger_start');
});

test('a recipe can name every category of alerts', () => {
  const names = Object.keys(CATEGORY).map((name) => alert(name));
  const numbers = watch(names).flatMap(({ notification_category: number }) => number ?? []);
  expect(numbers).toEqual(Object.values(CATEGORY));
});

test('only steps with a cook can be sent to an appliance', () => {
  const sent = sampleRecipes.map((recipe) =>
    flattenSteps(normalizeRecipe(recipe))
      .filter(canSendStep)
      .map(({ step_number }) => step_number),
  );
  expect(sent).toEqual([[3, 5], [2, 9], [7]]);
});

test.each([
  [0, false],
  [60, false],
  [145, true],
  [5000, false],
])('a step with a target temperature of %i °F can be sent to an appliance: %s', (target_temp_f, expected) => {
  const [step] = flattenSteps(
    normalizeRecipe({
      'torvel:instructions': {
        steps: { probe_instruction: { instruction_type: 'START_COOK', parameters: { target_temp_f } } },
      },
    }),
  );
  expect(step && canSendStep(step)).toBe(expected);
});
