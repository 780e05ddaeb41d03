import { expect, test } from 'vitest';
import { formatPhoneNumber } from './phoneNumber';

test.each([
  ['5550100199', '(555) 010-0199'],
  [5550100199, '(555) 010-0199'],
  ['555.010 0199', '(555) 010-0199'],
  ['+1 555 010 0199', '+1 (555) 010-0199'],
  // Ten digits may begin with 1 too.
  ['1550100199', '(155) 010-0199'],
  ['25550100199', null],
  ['555010019', null],
  ['', null],
])('%s reads %s', (number, text) => {
  expect(formatPhoneNumber(number)).toBe(text);
});
