import { expect, test } from 'vitest';
import { canShowBannerAgain } from './crossPromotion';

const at = (text: string) => new Date(text).getTime();

test.each([
  ['never closed', undefined, undefined, true],
  ['closed in an earlier version of the app', '2026-03-30T12:00', '1.0', true],
  ['closed less than a month ago', '2026-03-01T12:00', '1.1', false],
  ['closed a little more than a month ago', '2026-02-27T12:00', '1.1', true],
  ['closed on an unknown date', undefined, '1.1', false],
])('an offer is shown only when it is due: %s', (_, date, version, expected) => {
  const dismissal = { date: date === undefined ? undefined : at(date), version };
  // Today is 31 March. A month earlier is the last day of February, which has no 31st.
  expect(canShowBannerAgain(dismissal, '1.1', at('2026-03-31T12:00'))).toBe(expected);
});
