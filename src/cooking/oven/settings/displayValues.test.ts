import { expect, test } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { formatCookingMethodValues, formatCookingSettingsValues } from './displayValues';

test.each([
  [
    'the steps of Celsius are its own',
    { cooking_method: CookingMethod.AirFry, target_cavity_temp: 399, fan_speed: 3 },
    {
      name: 'Air Fry',
      targetCavityTemp: '204°C',
      fanSpeed: { key: 3, icon: { name: 'fanSpeed', color: 'textPrimary' } },
    },
  ],
  [
    'low heat is a level, and a broil has no fan',
    { cooking_method: CookingMethod.Broil, temp_level: 0, fan_speed: 1 },
    { name: 'Broil', tempLevel: 0 },
  ],
  [
    'a fan may be off',
    { cooking_method: CookingMethod.Bake, target_cavity_temp: 0, fan_speed: 0, transition_temp: 125 },
    {
      name: 'Bake',
      fanSpeed: { key: 0, icon: { name: 'fanSpeed', color: 'textDisabled' } },
      transitionTemp: '52°C',
    },
  ],
] as const)('%s', (_, cookingMethod, expected) => {
  expect(formatCookingMethodValues({ cookingMethod, tempUnit: TEMP_UNIT.CELSIUS })).toStrictEqual(expected);
});

test('the probe is read beside the functions', () => {
  const cookSettings = {
    cooking_methods: [{ cooking_method: CookingMethod.Bake }],
    probe: { target_temp: 145 },
  };
  expect(formatCookingSettingsValues({ cookSettings, tempUnit: TEMP_UNIT.FAHRENHEIT })).toStrictEqual({
    cookingMethods: [{ name: 'Bake' }],
    probe: { targetTemp: '145°F', removeTemp: '145°F' },
  });
});
