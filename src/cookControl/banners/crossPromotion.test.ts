import { expect, test } from 'vitest';
import { mayShowAgain } from './crossPromotion';

const at = (text: string) => new Date(text).getTime();

test.each([
  ['never closed', undefined, undefined, true],
  ['a new version of the app', '2026-03-30T12:00', '1.0', true],
  ['less than a month ago', '2026-03-01T12:00', '1.1', false],
  ['a little more than a month ago', '2026-02-27T12:00', '1.1', true],
  ['a date that was lost', undefined, '1.1', false],
])('a closed offer comes back: %s', (_, date, version, expected) => {
  const dismissal = { date: date === undefined ? undefined : at(date), version };
  // The last day of a month that the one before doesn't have.
  expect(mayShowAgain(dismissal, '1.1', at('2026-03-31T12:00'))).toBe(expected);
});
