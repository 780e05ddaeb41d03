import { expect, test } from 'vitest';
import { formatPhoneNumber } from './phoneNumber';

test.each([
  ['5550100199', '(555) 010-0199'],
  [5550100199, '(555) 010-0199'],
  ['555.010 0199', '(555) 010-0199'],
  ['+1 555 010 0199', '+1 (555) 010-0199'],
  // A number with ten digits may begin with 1. This isn't the country code then.
  ['1550100199', '(155) 010-0199'],
  ['25550100199', null],
  ['555010019', null],
  ['', null],
])('%s is formatted as %s', (number, text) => {
  expect(formatPhoneNumber(number)).toBe(text);
});
