/*
 * Checks how ingredients are grouped by step and how each of them is written.
 */
import { expect, test } from 'vitest';
import { describeIngredient, groupBySteps } from './stepGroups';

test('each step lists its ingredients once', () => {
  const use = (id: string, item: string, ...mapped_to_steps: number[]) => ({ id, item, mapped_to_steps });
  // The two entries for salt share an id, so step 2 keeps the first and step 5 gets the second.
  // Step 10 has to follow 5, which sorting as text would break. Ice belongs to no step and is left
  // out.
  const ingredients = [
    use('oil', 'oil', 10, 2),
    use('salt', 'salt', 2),
    use('salt', 'salt again', 2, 5),
    use('ice', 'ice'),
  ];
  const groups = groupBySteps(ingredients).map(({ stepNumber, ingredients: list }) => [
    stepNumber,
    ...list.map(({ item }) => item),
  ]);
  expect(groups).toEqual([
    [2, 'oil', 'salt'],
    [5, 'salt again'],
    [10, 'oil'],
  ]);
});

test.each([
  [{ amount: '3', unit: 'Tbsp', item: 'butter' }, '3 Tbsp butter'],
  [{ amount: '1', unit: '', item: 'large yellow onion' }, '1 large yellow onion'],
  [{ item: 'salt' }, 'salt'],
])('the ingredient %o reads "%s"', (ingredient, text) => {
  expect(describeIngredient({ id: 'one', ...ingredient })).toBe(text);
});
