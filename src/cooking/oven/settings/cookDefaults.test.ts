/*
 * Checks the order in which a cook's settings are filled in: the user's choices first, then the
 * last cook's settings, then the defaults of the cooking function. `getCookSettings` merges the
 * first two and hands the result to `getDefaultCookSettings`, which `complete` calls directly.
 * `getReheatPresetSettings` stands apart, as it returns chosen settings without adding defaults.
 * The expected numbers come from the real catalogue of cooking functions, so a changed default
 * there also needs a change here.
 */
import { expect, test } from 'vitest';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { CookingMethod, ReheatPresets } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { getCookSettings, getDefaultCookSettings, getReheatPresetSettings } from './cookDefaults';
import type { ChosenCookSettings, ChosenMethod } from './types';

const { FAHRENHEIT, CELSIUS } = TEMP_UNIT;
/**
 * A method without an id gets a random UUID, so strict comparisons can only check that there is a
 * string.
 */
const anyId = expect.any(String);

/**
 * Accepts a bare cooking method as shorthand for one with nothing else chosen. `rest` holds what
 * belongs to the whole cook, such as the probe.
 */
const complete = (methods: (CookingMethod | ChosenMethod)[], rest: Partial<ChosenCookSettings> = {}) =>
  getDefaultCookSettings({
    cookSettings: {
      ...rest,
      cooking_methods: methods.map((method) =>
        typeof method === 'string' ? { cooking_method: method } : method,
      ),
    },
    tempUnit: FAHRENHEIT,
  });

test('default settings of an air fry', () => {
  // The strict comparison also fails on keys that are present but undefined, so it proves that
  // unsupported settings such as `shade_level` are left out altogether.
  expect(complete([CookingMethod.AirFry])).toStrictEqual({
    cooking_methods: [
      {
        method_id: anyId,
        cooking_method: 'METHOD_AIR_FRY',
        cooking_time: 900,
        target_cavity_temp: 400,
        fan_speed: 3,
        rack_position: 'middle',
        rack_accessories: ['airFryBasket'],
      },
    ],
    keep_warm: false,
    probe: { target_temp: 145, remove_temp: 145 },
  });
});

// In °F: the oven's temperature and the probe's target for users of Fahrenheit, then for users of Celsius.
test.each([
  [CookingMethod.AirFry, [400, 145], [399, 144]],
  [CookingMethod.Bake, [350, 145], [349, 144]],
  [CookingMethod.Roast, [350, 145], [349, 144]],
  [CookingMethod.Broil, [undefined, 145], [undefined, 144]],
  [CookingMethod.AirBroil, [undefined, 145], [undefined, 144]],
  [CookingMethod.Toast, [undefined, undefined], [undefined, undefined]],
  [CookingMethod.Dehydrate, [130, undefined], [129, undefined]],
  [CookingMethod.Proof, [90, undefined], [90, undefined]],
  [CookingMethod.Reheat, [350, 165], [349, 165]],
  [CookingMethod.KeepWarm, [155, 155], [144, 154]],
  [CookingMethod.SlowCook, [undefined, 145], [undefined, 144]],
])("%s has round default temperatures in the user's unit", (cooking_method, ...expected) => {
  // Both results are in °F, whatever the unit. For Celsius, the default is a whole number of °C
  // that is converted: 62 °C is 143.6 °F, hence 144 rather than 145.
  const getDefaults = (tempUnit: 0 | 1) => {
    const cookSettings = { cooking_methods: [{ cooking_method }] };
    const { cooking_methods, probe } = getDefaultCookSettings({ cookSettings, tempUnit });
    return [cooking_methods[0]?.target_cavity_temp, probe?.target_temp];
  };
  expect([getDefaults(FAHRENHEIT), getDefaults(CELSIUS)]).toEqual(expected);
});

test('a cooking function gets only the settings that it supports', () => {
  // `rest_time` is dropped although it was chosen, because it is copied only if the last cooking
  // function has probe settings, and a toast has none.
  expect(complete([CookingMethod.Toast], { rest_time: 60 })).toStrictEqual({
    cooking_methods: [
      {
        method_id: anyId,
        cooking_method: 'METHOD_TOAST',
        shade_level: 2,
        is_frozen: false,
        is_bagel: false,
        rack_position: 'middle',
        rack_accessories: ['wireRack'],
      },
    ],
  });
  // Chosen values are copied only for names that have a default. A broil has none for the fan, so
  // even an explicit speed of 3 disappears.
  const preset = { cooking_method: CookingMethod.Broil, fan_speed: 3, adjust_in_seconds: true } as const;
  const [broil] = complete([preset]).cooking_methods;
  expect(broil).not.toHaveProperty('fan_speed');
  expect(broil).not.toHaveProperty('adjust_in_seconds');
});

test('the first of two cooking functions has a transition temperature; the last one determines probe and keep-warm options', () => {
  // The bake has a successor (index 0 of 2), so its transition temperature is the default target
  // of its own probe settings, 145. Only functions after the first can get `auto_start`.
  const bakeThenFry = complete([CookingMethod.Bake, CookingMethod.AirFry]);
  expect(bakeThenFry).toMatchObject({
    cooking_methods: [{ transition_temp: 145 }, { auto_start: true }],
    keep_warm: false,
    probe: { target_temp: 145 },
  });
  expect(bakeThenFry.cooking_methods[0]).not.toHaveProperty('auto_start');
  expect(bakeThenFry.cooking_methods[1]).not.toHaveProperty('transition_temp');

  // A proof has no probe settings and so no transition temperature, even when another function
  // follows. The bake comes last here and brings the probe.
  const proofThenBake = complete([CookingMethod.Proof, CookingMethod.Bake]);
  expect(proofThenBake.cooking_methods[0]).not.toHaveProperty('transition_temp');
  expect(proofThenBake).toHaveProperty('probe');
  // In the reverse order there is no probe, although the bake supports one: only the last function
  // counts.
  expect(complete([CookingMethod.Bake, CookingMethod.Proof])).not.toHaveProperty('probe');
});

test('chosen values are kept, including 0, false and values outside the limits', () => {
  // The zeros would be lost if defaults were applied by truthiness instead of by checking for
  // unset values. 900 shows that nothing is clamped.
  const chosen = {
    method_id: 'mine',
    cooking_method: CookingMethod.Bake,
    target_cavity_temp: 900,
    cooking_time: 0,
    fan_speed: 0,
  } as const;
  const settings = complete([chosen, { cooking_method: CookingMethod.Roast, auto_start: false }], {
    keep_warm: true,
    probe: { target_temp: 160, probe_address: 'AA', estimated_cooking_time: 60 },
    rest_time: 0,
  });
  expect(settings.cooking_methods).toMatchObject([chosen, { auto_start: false }]);
  expect(settings).toMatchObject({ keep_warm: true, rest_time: 0 });
  // The probe is rebuilt from its two temperatures alone, so its address and estimated time are
  // gone. The missing `remove_temp` takes the target's 160.
  expect(settings.probe).toEqual({ target_temp: 160, remove_temp: 160 });
});

test("the last cook's settings apply if the user hasn't chosen any, and defaults apply last", () => {
  // The entries are keyed by the cooking method's code. `keep_warm` is stored with the method
  // here, but ends up beside `cooking_methods` in the result.
  const previousCookingSettings = {
    METHOD_BAKE: { cooking_time: 2400, fan_speed: 0, keep_warm: true, rack_accessories: ['wireRack'] },
  };
  const get = (cookSettings: ChosenCookSettings) =>
    getCookSettings({ cookSettings, previousCookingSettings, tempUnit: FAHRENHEIT });
  const bake = { cooking_method: CookingMethod.Bake };
  expect(get({ cooking_methods: [bake] })).toMatchObject({
    cooking_methods: [
      { cooking_time: 2400, fan_speed: 0, target_cavity_temp: 350, rack_accessories: ['wireRack'] },
    ],
    keep_warm: true,
  });
  // An explicit `false` must win over the last cook's `true`, so only an unset `keep_warm` may
  // fall back.
  expect(get({ cooking_methods: [{ ...bake, cooking_time: 60 }], keep_warm: false })).toMatchObject({
    cooking_methods: [{ cooking_time: 60 }],
    keep_warm: false,
  });
});

test("a new reheat doesn't keep the preset name of an earlier one", () => {
  const reheat = { cooking_method: CookingMethod.Reheat };
  const previousCookingSettings = {
    METHOD_REHEAT: { cooking_preset: ReheatPresets.Pizza, cooking_time: 600 },
  };
  const get = (method: ChosenCookSettings['cooking_methods'][number]) =>
    getCookSettings({
      cookSettings: { cooking_methods: [method] },
      previousCookingSettings,
      tempUnit: FAHRENHEIT,
    }).cooking_methods[0];
  // The earlier cook's 600 seconds are kept, but its pizza preset is removed before the merge, so
  // the default name fills the gap.
  expect(get(reheat)).toMatchObject({ cooking_preset: 'CUSTOM_REHEAT', cooking_time: 600 });
  expect(get({ ...reheat, cooking_preset: ReheatPresets.Sandwiches })?.cooking_preset).toBe('SANDWICHES');
});

test("a preset sets all values of a reheat, and the probe's if there is one", () => {
  const cookSettings = { cooking_methods: [{ cooking_method: CookingMethod.Reheat }] };
  const presets = cookingFunctions[CookingMethod.Reheat].presets ?? [];
  const get = (preset: (typeof presets)[number] | undefined, hasProbe: boolean) =>
    getReheatPresetSettings({ cookSettings, preset, hasProbe });

  // Without a preset, the very same object comes back, not a copy.
  expect(get(undefined, true)).toBe(cookSettings);
  expect(complete([CookingMethod.Reheat]).cooking_methods[0]?.cooking_preset).toBe('CUSTOM_REHEAT');
  const pizza = presets.find(({ cooking_preset }) => cooking_preset === ReheatPresets.Pizza);
  const method = {
    cooking_method: 'METHOD_REHEAT',
    cooking_preset: 'PIZZA',
    cooking_time: 540,
    target_cavity_temp: 400,
    fan_speed: 1,
    rack_position: 'middle',
    rack_accessories: ['wireRack'],
  };
  // Strict equality also shows that the preset's `icon` and `probe_target_temp` don't leak into
  // the cooking method, and that there is no `probe` key without a probe.
  expect(get(pizza, false)).toStrictEqual({ cooking_methods: [method], keep_warm: false });
  // Both temperatures come from the preset's single probe target.
  expect(get(pizza, true).probe).toEqual({ target_temp: 165, remove_temp: 165 });
});
