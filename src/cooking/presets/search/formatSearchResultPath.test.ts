/*
 * Checks how highlighted names are split, with the matching piece led by ">", and what missing
 * input gives.
 */
import { expect, test } from 'vitest';
import { formatSearchResultPath } from './formatSearchResultPath';

const ancestors = ['Beef', 'Steak'].map((name) => ({ node_id: name, name }));

test('the names in a result’s path are split where the search text begins and ends', () => {
  // "Steaks" without its marks isn't equal to "Steak", so that ancestor stays in one piece.
  const highlight = { name: ['Rib<em>eye</em> Cap'], 'ancestors.name': ['<em>Beef</em>', 'Steaks'] };
  expect(formatSearchResultPath({ name: 'Ribeye Cap', highlight, ancestors })).toEqual([
    ['', '>Beef', ''],
    ['Steak'],
    ['Rib', '>eye', ' Cap'],
  ]);
  expect(formatSearchResultPath({ name: 'Ribeye', ancestors })).toEqual([['Beef'], ['Steak'], ['Ribeye']]);
  expect(formatSearchResultPath({})).toEqual([['']]);
});
