/*
 * Runs `nameGreeting` on a table of greetings: with a name, without one, with "$&" as the name,
 * with two words in brackets and with none.
 */
import { expect, test } from 'vitest';
import { nameGreeting } from './nameGreeting';

test.each([
  ['Good morning, <name>!', 'Ann', 'Good morning, Ann!'],
  ['Good morning, <name>!', undefined, 'Good morning!'],
  ['Hi <first>, welcome', undefined, 'Hi, welcome'],
  ['Hi, <first>!', '$&', 'Hi, $&!'],
  ['Hi <a> and <b>', 'Ann', 'Hi Ann and <b>'],
  ['Hello', 'Ann', 'Hello'],
])('%s greets %s', (greeting, firstName, expected) => {
  expect(nameGreeting(greeting, firstName)).toBe(expected);
});
