import { expect, test } from 'vitest';
import { getGreetingName } from './greetingName';

test.each([
  ['élodie-ann', 'ELODIE ANN'],
  ['O’Neil', 'ONEIL'],
  ["d'arcy", 'DARCY'],
  ['annaLouise2', 'ANNA LOUISE 2'],
  [undefined, ''],
])('%s is greeted as "%s"', (name, greeting) => {
  expect(getGreetingName(name)).toBe(greeting);
});
