/*
 * Checks the table of oven functions for slips that its types can't catch: a changed display
 * order, a default outside its range or options, and a setting added to or dropped from a method.
 * The checks run on the built `cookingFunctions`, so they cover the shared constants and helpers
 * behind it too.
 */
import { expect, test } from 'vitest';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { cookingFunctions, type LimitsWithDefault } from './cookingFunctions';
import { CookingMethod } from './ovenCodes';

const { FAHRENHEIT, CELSIUS } = TEMP_UNIT;
const entries = Object.entries(cookingFunctions);

test('the functions are in the same order as the cooking methods', () => {
  expect(entries.map(([method]) => method)).toEqual(Object.values(CookingMethod));
});

test.each(entries)('the defaults of %s are within its limits, in both units', (_, { settings }) => {
  const { target_cavity_temp: cavity, probe_settings: probe, cooking_time } = settings;
  // Settings that a method lacks drop out here, so Toast, with neither temperatures nor a cooking
  // time, passes without a comparison.
  const ranges = [cavity, probe?.target_temp].flatMap((range) =>
    range ? [range[FAHRENHEIT], range[CELSIUS]] : [],
  );
  for (const { default: value, min, max } of [
    ...ranges,
    ...(cooking_time ? [cooking_time] : []),
  ] as LimitsWithDefault[]) {
    expect(value).toBeGreaterThanOrEqual(min);
    expect(value).toBeLessThanOrEqual(max);
  }
  const { fan_speed, temp_level } = settings;
  for (const choice of [fan_speed, temp_level]) {
    // Air Fry has a fixed speed without options, so there is no list to compare with.
    if (choice?.options) expect(choice.options).toContain(choice.default);
  }
});

test('methods without certain settings', () => {
  // `in` looks for the key, so a setting written out as undefined would still count as supported.
  const having = (name: string) =>
    entries.filter(([, { settings }]) => name in settings).map(([method]) => method);
  const { Toast, Dehydrate, Proof, KeepWarm, Reheat, Broil, AirBroil, SlowCook } = CookingMethod;
  const without = (name: string) =>
    Object.values(CookingMethod).filter((method) => !having(name).includes(method));
  expect(without('probe_settings')).toEqual([Toast, Dehydrate, Proof]);
  expect(without('keep_warm')).toEqual([Toast, Dehydrate, Proof, KeepWarm]);
  expect(without('auto_start')).toEqual([Reheat]);
  expect(without('cooking_time')).toEqual([Toast]);
  expect(having('temp_level')).toEqual([Broil, AirBroil, SlowCook]);
  expect(cookingFunctions[Reheat].presets).toHaveLength(7);
  expect(cookingFunctions[Reheat].settings.probe_settings?.target_temp[CELSIUS].default).toBe(74);
});
