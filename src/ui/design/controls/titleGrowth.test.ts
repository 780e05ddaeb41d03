import { expect, test } from 'vitest';
import { getTitleGrowth } from './titleGrowth';

test.each([
  ['PRÊT POUR LA MISE À JOUR', 3.99],
  ['MISE À JOUR DU MICROLOGICIEL', 1.23],
  ['Configuration terminée', 1.53],
  ['Anticonstitutionnellement', 1],
  ['', Infinity],
])('“%s” grows until its longest word fills the line', (title, growth) => {
  expect(getTitleGrowth(title, 34, 390)).toBeCloseTo(growth, 2);
});
