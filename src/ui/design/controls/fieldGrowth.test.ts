/*
 * Checks how far a field's text may grow in a room of 290, for hints and typed text.
 */
import { expect, test } from 'vitest';
import { getFieldGrowth } from './fieldGrowth';

const placeholder = 'Comment pouvons-nous vous aider?';

// The first hint has 32 characters: 290 / (32 * 8.5) is about 1.07.
test.each([
  ['a long hint', { value: '', placeholder }, 1.07],
  ['a hint that never fits', { value: '', placeholder: placeholder.repeat(2) }, 1],
  ['a short hint', { value: '', placeholder: 'Courriel' }, 4.26],
  ['what is typed', { value: 'four', placeholder }, Infinity],
  ['a hint with several lines', { value: '', placeholder, multiline: true }, Infinity],
])('%s grows as far as it fits', (_, field, growth) => {
  expect(getFieldGrowth(field, 290)).toBeCloseTo(growth, 2);
});
