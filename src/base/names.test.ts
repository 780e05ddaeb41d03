import { expect, test } from 'vitest';
import { getLoudName, getShownName } from './names';

test.each([
  ['Mary-Ann', "O'Neil-Doe", "Mary-Ann O'Neil-Doe"],
  [undefined, 'McDonald', 'McDonald'],
  ['', undefined, ''],
])('%s and %s show as "%s"', (first, last, shown) => {
  expect(getShownName(first, last)).toBe(shown);
});

test.each([
  ['mary-ann', 'MARY ANN'],
  ['annaLouise', 'ANNA LOUISE'],
  [' Élodie  ', 'ÉLODIE'],
  [undefined, ''],
])('%s is called "%s"', (name, loud) => {
  expect(getLoudName(name)).toBe(loud);
});
