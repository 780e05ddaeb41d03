/*
 * Checks when the start-delay row appears among the rows from getFavoriteRows. Each case gives a
 * category, a method and in some cases a delay_time in seconds, and the test looks only for a row
 * with the key 'delay'.
 */
import { expect, test } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getFavoriteRows } from './favoriteRows';

const { MANUAL, CALCULATOR } = COOKING_CATEGORY;

// Fermenting has no delay row of its own, so 7200 adds one after the cook time, while 0 counts as
// no delay.
test.each([
  ['steamed manually at once', { category: MANUAL, cooking_method: COOKING_METHOD.STEAM }, true],
  ['steamed by a preset at once', { category: CALCULATOR, cooking_method: COOKING_METHOD.STEAM }, false],
  [
    'steamed by a preset after two hours',
    { category: CALCULATOR, cooking_method: COOKING_METHOD.STEAM, delay_time: 7200 },
    true,
  ],
  [
    'fermented after two hours',
    { category: MANUAL, cooking_method: COOKING_METHOD.FERMENT, delay_time: 7200 },
    true,
  ],
  ['fermented at once', { category: MANUAL, cooking_method: COOKING_METHOD.FERMENT, delay_time: 0 }, false],
])('whether a favourite that is %s shows its start delay', (_, data, expected) => {
  const rows = getFavoriteRows({ modelNumber: 'TP21-6-WIFI', data, isTemperatureEdited: false });
  expect(rows.some(({ key }) => key === 'delay')).toBe(expected);
});
