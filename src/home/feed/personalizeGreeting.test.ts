/*
 * Checks with a table that only the first placeholder is filled, that it disappears along with its
 * comma and space if there is no name, and that "$&" stays as it is.
 */
import { expect, test } from 'vitest';
import { personalizeGreeting } from './personalizeGreeting';

test.each([
  ['Good morning, <name>!', 'Ann', 'Good morning, Ann!'],
  ['Good morning, <name>!', undefined, 'Good morning!'],
  ['Hi <first>, welcome', undefined, 'Hi, welcome'],
  ['Hi, <first>!', '$&', 'Hi, $&!'],
  ['Hi <a> and <b>', 'Ann', 'Hi Ann and <b>'],
  ['Hello', 'Ann', 'Hello'],
])('the greeting "%s" for the first name "%s"', (greeting, firstName, expected) => {
  expect(personalizeGreeting(greeting, firstName)).toBe(expected);
});
