import { expect, test } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import type { OvenCookSettings } from './types';
import { applyChange } from './useToafCookSettings';

const settings: OvenCookSettings = {
  cooking_methods: [
    {
      method_id: 'a',
      cooking_method: CookingMethod.Bake,
      fan_speed: 2,
      rack_accessories: ['sheetTray', 'wireRack'],
    },
    { method_id: 'b', cooking_method: CookingMethod.AirFry },
  ],
  keep_warm: true,
  probe: { target_temp: 145, remove_temp: 140 },
};
const [bake, airFry] = settings.cooking_methods;

test.each([
  [
    'a change to one probe setting keeps the others',
    { updates: { probe: { target_temp: 150 } } },
    { ...settings, probe: { target_temp: 150, remove_temp: 140 } },
  ],
  [
    'a shorter list removes a function',
    { updates: { cooking_methods: [{ method_id: 'b', cooking_method: CookingMethod.AirFry }] } },
    { ...settings, cooking_methods: [airFry] },
  ],
  ['a setting can be changed to false', { updates: { keep_warm: false } }, { ...settings, keep_warm: false }],
  [
    'a function is identified by its position',
    { updates: { fan_speed: 0, rack_accessories: ['airFryBasket'] }, actionIndex: 0 } as const,
    { ...settings, cooking_methods: [{ ...bake, fan_speed: 0, rack_accessories: ['airFryBasket'] }, airFry] },
  ],
])('changing the settings: %s', (_, change, expected) => {
  const before = structuredClone(settings);
  expect(applyChange(settings, change)).toEqual(expected);
  expect(settings).toEqual(before);
});
