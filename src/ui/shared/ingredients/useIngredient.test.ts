/*
 * Tests `getIngredientTexts` directly with a table of ingredients and variants, so neither a
 * component nor a translation is needed.
 */
import { expect, test } from 'vitest';
import { getIngredientTexts, IngredientItemVariantEnum as Variant } from './useIngredient';

const flour = {
  name: 'flour',
  amount: '2',
  fraction: '1/2',
  unit: 'cup',
  unit_abbreviation: 'c',
  additional_info: 'sifted',
};
/**
 * The note contains "optional", so the amount column shows that word instead of a quantity.
 */
const salt = { name: 'salt', additional_info: 'to taste (optional)' };
const water = { name: 'water' };

// Spaces at the ends are part of the result: '2 1/2' and 'c' give '2 1/2 c ', and a unit without a
// number gives ' pinch '.
test.each([
  [flour, Variant.BulletPoint, '• 2 1/2 c ', 'Flour, sifted'],
  [flour, Variant.Underline, '2 1/2 c ', 'Flour, sifted'],
  [flour, Variant.Normal, '2 1/2 c ', 'Flour, sifted'],
  [flour, Variant.CheckBox, '2 1/2 c ', '2 1/2 c flour, sifted'],
  [flour, Variant.Swipe, '2 1/2 c ', '• Flour, 2 1/2 c  (sifted)'],
  [salt, Variant.BulletPoint, '• Optional', 'Salt, to taste'],
  [salt, Variant.CheckBox, 'Optional', 'salt, to taste (optional)'],
  [salt, Variant.Swipe, 'Optional', '• Salt (to taste optional)'],
  [{ ...salt, additional_info: '(optional)' }, Variant.BulletPoint, '• Optional', 'Salt'],
  [water, Variant.BulletPoint, '', '• Water'],
  [water, Variant.Normal, '', 'Water'],
  [water, Variant.CheckBox, '', 'water'],
  [water, Variant.Swipe, '', '• Water'],
  [{ name: 'éclairs', amount: '3' }, Variant.Normal, '3 ', 'Éclairs'],
  [{ name: 'salt', unit: 'pinch' }, Variant.CheckBox, ' pinch ', ' pinch salt'],
])(
  '%o in a row of the kind "%s" has the texts "%s" and "%s"',
  (ingredient, variant, amount, ingredientString) => {
    // 'Optional' takes the place of the translated word that `useIngredient` passes in.
    expect(getIngredientTexts({ variant, ingredient }, 'Optional')).toEqual({ amount, ingredientString });
  },
);
