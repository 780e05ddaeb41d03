/*
 * Checks that joining skips missing and empty names without leaving a stray space, and that the
 * capital form splits at punctuation and before inner capitals.
 */
import { expect, test } from 'vitest';
import { getUpperCaseName, joinNames } from './names';

test.each([
  ['Mary-Ann', "O'Neil-Doe", "Mary-Ann O'Neil-Doe"],
  [undefined, 'McDonald', 'McDonald'],
  ['', undefined, ''],
])('%s and %s are shown as "%s"', (first, last, shown) => {
  expect(joinNames(first, last)).toBe(shown);
});

test.each([
  ['mary-ann', 'MARY ANN'],
  ['annaLouise', 'ANNA LOUISE'],
  [' Élodie  ', 'ÉLODIE'],
  [undefined, ''],
])('%s is shown in capitals as "%s"', (name, loud) => {
  expect(getUpperCaseName(name)).toBe(loud);
});
