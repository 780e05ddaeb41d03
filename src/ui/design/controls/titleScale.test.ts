import { expect, test } from 'vitest';
import { getMaxLineScale, getMaxTitleScale, getMaxWordScale } from './titleScale';

test.each([
  ['PRÊT POUR LA MISE À JOUR', 3.72],
  ['MISE À JOUR DU MICROLOGICIEL', 1.2],
  ['Configuration terminée', 1.53],
  ['Anticonstitutionnellement', 1],
  ['', Infinity],
])('“%s” grows until its longest word fills the line', (title, growth) => {
  expect(getMaxTitleScale(title, 34, 390)).toBeCloseTo(growth, 2);
});

test.each([
  ['Contrôle Favoris Notifications Plus', 12, 320, 1.59],
  ['Contrôle Favoris Notifications Plus', 12, 390, 1.93],
  ['Préréglages', 20, 176, 1.67],
  ['A preset with a name of many words', 20, 176, 1],
])('“%s” with the font size %i grows until it fills a line of %i points', (text, fontSize, room, growth) => {
  expect(getMaxLineScale(text, fontSize, room)).toBeCloseTo(growth, 2);
});

test.each([
  ['Chocolate Chip Cookies', 1.69],
  ['Mushroom Risotto', 1.69],
  ['Reverse-Seared Ribeye', 2.15],
])('“%s” grows on a small card until its longest word fills the line', (text, growth) => {
  expect(getMaxWordScale(text, 15, 122)).toBeCloseTo(growth, 2);
});
