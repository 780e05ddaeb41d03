import { expect, test } from 'vitest';
import { shortenNumber } from '@/base/shortNumber';
import { getEditLink } from '../cards/suggestEdit';
import { getYieldText } from './recipeTexts';

test.each([
  ['1', '1/2', 'cups', '1½ cups'],
  [null, '1/2', 'cup', '½ cup'],
  ['4', undefined, 'servings', '4 servings'],
  ['2', '2/9', undefined, '2 2/9'],
  [null, null, undefined, ''],
])('%s and %s of %s make "%s"', (yield_number, yield_fraction, yield_type, text) => {
  expect(getYieldText({ yield_number, yield_fraction, yield_type })).toBe(text);
});

test.each([
  [999, '999'],
  [1250, '1.2K'],
  [2000, '2K'],
  [3_460_000, '3.4M'],
])('%i likes read %s', (count, text) => expect(shortenNumber(count)).toBe(text));

test('a suggested edit is a mail about the recipe', () => {
  const link = new URL(getEditLink({ recipe_id: 'r1', name: 'Mac & Cheese' }));
  expect(link.protocol).toBe('mailto:');
  expect(link.searchParams.get('subject')).toBe('Suggesting edit for: Mac & Cheese');
  expect(link.searchParams.get('body')).toBe(
    `Recipe Name: Mac & Cheese\nRecipe ID:\nr1\n\nYour message goes below\n${'-'.repeat(27)}\n`,
  );
});
