/*
 * Checks the texts and icons made from a cook's settings, for single cooking functions and for a
 * whole cook with its probe. Temperatures go in as °F and come out in the user's unit.
 */
import { expect, test } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { formatCookingMethodValues, formatCookingSettingsValues } from './displayValues';

test.each([
  [
    'temperatures in Celsius have steps of their own',
    { cooking_method: CookingMethod.AirFry, target_cavity_temp: 399, fan_speed: 3 },
    {
      name: 'Air Fry',
      targetCavityTemp: '204°C',
      fanSpeed: { key: 3, icon: { name: 'fanSpeed', color: 'textPrimary' } },
    },
  ],
  [
    'a broil has a temperature level, but no fan speed',
    { cooking_method: CookingMethod.Broil, temp_level: 0, fan_speed: 1 },
    { name: 'Broil', tempLevel: 0 },
  ],
  [
    'the fan can be off',
    { cooking_method: CookingMethod.Bake, target_cavity_temp: 0, fan_speed: 0, transition_temp: 125 },
    {
      name: 'Bake',
      fanSpeed: { key: 0, icon: { name: 'fanSpeed', color: 'textDisabled' } },
      transitionTemp: '52°C',
    },
  ],
] as const)('displayed settings: %s', (_, cookingMethod, expected) => {
  // Strict equality proves that omitted settings have no key at all. The cavity temperature of 0
  // is left out, while a temperature level or fan speed of 0 is kept.
  expect(formatCookingMethodValues({ cookingMethod, tempUnit: TEMP_UNIT.CELSIUS })).toStrictEqual(expected);
});

test("the probe's temperatures are listed beside the cooking functions", () => {
  const cookSettings = {
    cooking_methods: [{ cooking_method: CookingMethod.Bake }],
    probe: { target_temp: 145 },
  };
  // Only a target is given, so the removal temperature shows the same 145°F.
  expect(formatCookingSettingsValues({ cookSettings, tempUnit: TEMP_UNIT.FAHRENHEIT })).toStrictEqual({
    cookingMethods: [{ name: 'Bake' }],
    probe: { targetTemp: '145°F', removeTemp: '145°F' },
  });
});
