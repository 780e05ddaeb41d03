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
    'one probe setting leaves the others',
    { updates: { probe: { target_temp: 150 } } },
    { ...settings, probe: { target_temp: 150, remove_temp: 140 } },
  ],
  [
    'a shorter list takes a function away',
    { updates: { cooking_methods: [{ method_id: 'b', cooking_method: CookingMethod.AirFry }] } },
    { ...settings, cooking_methods: [airFry] },
  ],
  ['false is a value', { updates: { keep_warm: false } }, { ...settings, keep_warm: false }],
  [
    'a function is changed by its place',
    { updates: { fan_speed: 0, rack_accessories: ['airFryBasket'] }, actionIndex: 0 } as const,
    { ...settings, cooking_methods: [{ ...bake, fan_speed: 0, rack_accessories: ['airFryBasket'] }, airFry] },
  ],
])('a change of the settings: %s', (_, change, expected) => {
  const before = structuredClone(settings);
  expect(applyChange(settings, change)).toEqual(expected);
  expect(settings).toEqual(before);
});
