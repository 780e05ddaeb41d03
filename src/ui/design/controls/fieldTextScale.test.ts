/*
 * Checks the largest text scale of a field in a room of 290, for placeholders and typed text.
 */
import { expect, test } from 'vitest';
import { getMaxFieldTextScale } from './fieldTextScale';

const placeholder = 'Comment pouvons-nous vous aider?';

// Twice the placeholder gives 290 / 544, about 0.53, which is raised to 1.
test.each([
  ['a long placeholder', { value: '', placeholder }, 1.07],
  ['a placeholder that never fits', { value: '', placeholder: placeholder.repeat(2) }, 1],
  ['a short placeholder', { value: '', placeholder: 'Courriel' }, 4.26],
  ['a typed text', { value: 'four', placeholder }, Infinity],
  ['a placeholder with several lines', { value: '', placeholder, multiline: true }, Infinity],
])('%s is enlarged as far as it fits', (_, field, growth) => {
  expect(getMaxFieldTextScale(field, 290)).toBeCloseTo(growth, 2);
});
