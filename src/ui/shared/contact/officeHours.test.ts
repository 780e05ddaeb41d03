/*
 * Checks isOfficeOpen at the edges of the opening hours, which are exclusive: at nine sharp the
 * office is still closed, one millisecond later it is open, and at five, or at two on Friday, it
 * is closed again.
 */
import { expect, test, vi } from 'vitest';
import { isOfficeOpen } from './officeHours';

test.each([
  ['Monday before nine, while it is later elsewhere', '2026-01-12T08:59:59-05:00', false],
  ['Monday at nine', '2026-01-12T09:00:00.000-05:00', false],
  ['Monday after nine', '2026-01-12T09:00:00.001-05:00', true],
  ['Monday at five', '2026-01-12T17:00:00-05:00', false],
  ['Monday in summer', '2026-07-13T09:30:00-04:00', true],
  ['Monday in summer, too early', '2026-07-13T08:30:00-04:00', false],
  ['Friday just before two', '2026-01-16T13:59:59-05:00', true],
  ['Friday at two', '2026-01-16T14:00:00-05:00', false],
  ['Saturday', '2026-01-17T12:00:00-05:00', false],
  ['Sunday', '2026-01-18T12:00:00-05:00', false],
])('whether the office is open: %s', (_, time, isOpen) => {
  // Puts the local clock six hours ahead of the office, so 08:59:59 there is 14:59:59 here. An
  // answer based on local hours would fail.
  vi.stubEnv('TZ', 'Europe/Paris');
  expect(isOfficeOpen(Date.parse(time))).toBe(isOpen);
});
