/*
 * Checks the pure functions behind the temperature and time pickers with three tables of cases.
 * The first covers the limits that a cook's temperatures set for each other, the second turns such
 * limits into the options of a wheel in either unit, and the third covers the start value of the
 * time wheels. Limits are in °F throughout, while the expected wheel values are in the unit of the
 * row.
 */
import { expect, test } from 'vitest';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import type { OvenCookSettings } from '../types';
import {
  getTempLimits,
  getTempPickerProps,
  getTimePickerProps,
  type TemperatureKind,
  type TempLimits,
} from './pickerLimits';

/**
 * The three temperatures differ and ascend, 120 then 140 then 145, so each expected limit shows
 * which one it came from.
 */
const cookSettings: OvenCookSettings = {
  cooking_methods: [
    { method_id: 'a', cooking_method: CookingMethod.Bake, transition_temp: 120 },
    { method_id: 'b', cooking_method: CookingMethod.AirFry },
  ],
  probe: { target_temp: 145, remove_temp: 140 },
};

const target = 'thermometer_target_temp';
const removal = 'thermometer_remove_temp';
// The running index is undefined before a cook, which differs from 0: the target is free before a
// cook, but has to stay above 120 while the first function runs.
test.each<[string, TemperatureKind, methodIndex: number, runningIndex: number | undefined, TempLimits]>([
  ['the oven’s temperature has no limits', 'temp', 0, undefined, {}],
  ['the first function ends before the food comes off the heat', target, 0, undefined, { below: 140 }],
  ['before a cook, the end of the first function adjusts to the target', target, 1, undefined, {}],
  [
    'while the first function runs, the target has to stay above the end of that function',
    target,
    1,
    0,
    { above: 120 },
  ],
  ['once the second function runs, the end of the first no longer matters', target, 1, 1, {}],
  [
    'the food comes off the heat between the end of the first function and the target',
    removal,
    1,
    undefined,
    { above: 120, atMost: 145 },
  ],
  [
    'the removal temperature has the same limits while the first function runs',
    removal,
    1,
    0,
    { above: 120, atMost: 145 },
  ],
  [
    'once the second function runs, only the target limits the removal temperature',
    removal,
    1,
    1,
    { atMost: 145 },
  ],
])('limits between the temperatures of a cook: %s', (_, kind, methodIndex, runningIndex, limits) => {
  const params = { cookSettings, methodIndex, kind, runningIndex };
  expect(getTempLimits({ ...params, hasProbe: true })).toEqual(limits);
  // Without a probe, the same parameters must give no limits.
  expect(getTempLimits({ ...params, hasProbe: false })).toEqual({});
});

const { target_cavity_temp: heat, probe_settings: probe } = cookingFunctions[CookingMethod.Bake].settings;

// Expected values are min, max, increment and selected temperature. The limit `below: 145` is 63
// °C on the wheel, and one step less gives the maximum of 62. A selected 0 means that none is set,
// so the wheel starts at its minimum of 24.
test.each([
  ['350 °F', heat, 350, TEMP_UNIT.FAHRENHEIT, {}, [200, 500, 5, 350]],
  ['350 °F in Celsius', heat, 350, TEMP_UNIT.CELSIUS, {}, [94, 260, 2, 176]],
  ['no temperature', probe?.target_temp, 0, TEMP_UNIT.CELSIUS, {}, [24, 99, 1, 24]],
  ['less than 145 °F', probe?.target_temp, 125, TEMP_UNIT.FAHRENHEIT, { below: 145 }, [75, 144, 1, 125]],
  [
    'less than 145 °F in Celsius',
    probe?.target_temp,
    125,
    TEMP_UNIT.CELSIUS,
    { below: 145 },
    [24, 62, 1, 52],
  ],
  ['more than 120 °F', probe?.target_temp, 145, TEMP_UNIT.FAHRENHEIT, { above: 120 }, [121, 210, 1, 145]],
] as const)('the wheel for %s', (_, settings, selectedTemp, tempUnit, limits, expected) => {
  // The probe's settings are optional in the type. This narrows them and fails the test if they
  // are missing.
  if (!settings) throw new Error('A bake has temperatures');
  const props = getTempPickerProps({ selectedTemp, settings, tempUnit, limits });
  expect([props.min, props.max, props.increment, props.selectedTemp]).toEqual(expected);
});

// Without a seconds wheel, 830 seconds round to 14 minutes, or 840, and 20 seconds still show one
// minute. With a seconds wheel, 95 stays as it is.
test.each([
  [830, false, 840],
  [20, false, 60],
  [95, true, 95],
])(
  'with %i seconds left, the time wheels start at the value on the card',
  (selectedTime, adjustInSeconds, shown) => {
    const settings = { default: 900, min: 60, max: 3540, granularity: 60 };
    expect(getTimePickerProps({ selectedTime, settings, adjustInSeconds }).selectedTime).toBe(shown);
  },
);
