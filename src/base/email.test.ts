import { expect, test } from 'vitest';
import { isValidEmail } from './email';

test.each([
  ['ann@example.com', true],
  ['Ann.Marie+oven@Mail.Example.COM', true],
  ['josée@example.ca', true],
  ['"ann doe"@example.com', true],
  ['ann@[10.0.0.999]', true],
  ['ann@[10.0.0]', false],
  ['ann@example', false],
  ['ann@example.c', false],
  ['ann@exa_mple.com', false],
  ['ann..marie@example.com', false],
  ['.ann@example.com', false],
  ['ann doe@example.com', false],
  ['ann@example.com, bob@example.com', false],
  [' ann@example.com', false],
  ['@example.com', false],
  ['', false],
  [undefined, false],
])('%s is a valid address: %s', (text, isAddress) => {
  // `undefined` is tested as the text "undefined", which fails because it has no "@".
  expect(isValidEmail(text)).toBe(isAddress);
});
