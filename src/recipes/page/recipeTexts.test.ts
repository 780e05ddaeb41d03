/*
 * Checks functions that turn recipe data into texts, links and groups, without a page or a store.
 * Tables pair inputs with the expected text. The last test runs ingredients and steps through the
 * same rule: whatever no section lists goes into a first group without a title.
 */
import { expect, test } from 'vitest';
import { shortenNumber } from '@/base/shortNumber';
import {
  createIngredientInSectionOrder,
  createIngredientSectionList,
} from '@/state/guidedCooking/ingredients';
import type {
  RecipeIngredient,
  RecipeIngredientSection,
  RecipeSection,
  RecipeStep,
} from '@/state/recipe/types';
import { getSuggestionMailLink } from '../cards/suggestEdit';
import { getStepsSectionData, getYieldText } from './recipeTexts';

// "1/2" becomes a single character directly after the number. "2/9" stays as text, and the space
// before it comes from `fractionConverter`, because `getYieldText` adds none there. Missing parts
// leave only spaces, which are trimmed.
test.each([
  ['1', '1/2', 'cups', '1½ cups'],
  [null, '1/2', 'cup', '½ cup'],
  ['4', undefined, 'servings', '4 servings'],
  ['2', '2/9', undefined, '2 2/9'],
  [null, null, undefined, ''],
])('the yield of %s, %s and %s is shown as "%s"', (yield_number, yield_fraction, yield_type, text) => {
  expect(getYieldText({ yield_number, yield_fraction, yield_type })).toBe(text);
});

// Digits are cut off, not rounded: 3.46 million gives 3.4M, not 3.5M. A zero after the point is
// dropped.
test.each([
  [999, '999'],
  [1250, '1.2K'],
  [2000, '2K'],
  [3_460_000, '3.4M'],
])('%i likes are shown as %s', (count, text) => expect(shortenNumber(count)).toBe(text));

test('a suggested edit opens a mail about the recipe', () => {
  // The "&" in the name tests the encoding. Unencoded, it would end the subject after "Mac ".
  const link = new URL(getSuggestionMailLink({ recipe_id: 'r1', name: 'Mac & Cheese' }));
  expect(link.protocol).toBe('mailto:');
  expect(link.searchParams.get('subject')).toBe('Suggesting edit for: Mac & Cheese');
  expect(link.searchParams.get('body')).toBe(
    `Recipe Name: Mac & Cheese\nRecipe ID:\nr1\n\nYour message goes below\n${'-'.repeat(27)}\n`,
  );
});

test('steps and ingredients without a section come first, without a title', () => {
  const ingredients = ['beef', 'cream', 'salt'].map(
    (id) => ({ ingredient_recipe_id: id, ingredient_id: id }) as RecipeIngredient,
  );
  // Only "cream" is listed in a section, so "beef" and "salt" keep their order and move ahead of
  // it.
  const sauce = { name: 'For the sauce', ingredients_ids: ['cream'] } as RecipeIngredientSection;
  const listNames = (groups: { name?: string; data: RecipeIngredient[] }[]) =>
    groups.map(({ name, data }) => [name, data.map(({ ingredient_id }) => ingredient_id)]);
  expect(listNames(createIngredientSectionList([sauce], ingredients))).toEqual([
    [undefined, ['beef', 'salt']],
    ['For the sauce', ['cream']],
  ]);
  const order = createIngredientInSectionOrder([sauce], ingredients);
  expect(order.map(({ ingredient_id }) => ingredient_id)).toEqual(['beef', 'salt', 'cream']);

  const steps = ['stir', 'serve'].map((step_id) => ({ step_id }) as RecipeStep);
  const end = { name: 'At the table', steps_ids: ['serve'] } as RecipeSection;
  expect(getStepsSectionData([end], steps)).toEqual([{ data: [steps[0]] }, { ...end, data: [steps[1]] }]);
});
