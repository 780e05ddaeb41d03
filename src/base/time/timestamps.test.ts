import { afterEach, expect, test, vi } from 'vitest';
import { convertISOToMilliseconds } from '@/base/unused/helpers';
import {
  formatClockTime,
  formatDateTime,
  getTimeDifference,
  getTimeInSecond,
  getTimezoneOffset,
  getTimezoneOffsetDate,
} from './timestamps';

afterEach(() => {
  vi.unstubAllEnvs();
});

test.each([
  [{ remainingSecond: 100 }, 98],
  [{ remainingSecond: 100, type: 'increment' }, 102],
  [{ remainingSecond: 1 }, -1],
  [{ remainingSecond: 100, timerLimit: 99 }, undefined],
  [{}, undefined],
])('1.5 s after the report, the timer %o shows %s', (timer, shown) => {
  expect(getTimeInSecond({ ...timer, currentTimestamp: 11_500, stateTimestamp: 10_000 })).toBe(shown);
});

test('the difference requires two valid times', () => {
  const noon = '2026-01-01T12:00:00Z';
  expect(getTimeDifference(Date.UTC(2026, 0, 1, 12, 1, 0, 600), noon)).toBe(61);
  expect([getTimeDifference(noon, 0), getTimeDifference('soon', noon)]).toEqual([null, null]);
  expect(convertISOToMilliseconds('soon')).toBeNaN();
});

test.each([
  ['America/New_York', -5],
  ['America/St_Johns', -3.5],
  ['Pacific/Honolulu', -10],
  ['Europe/Paris', null],
])('the offset in %s is %s, also in summer', (zone, offset) => {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: Date.UTC(2026, 6, 1) });
  expect(getTimezoneOffset()).toBe(offset);
  vi.useRealTimers();
});

test('times are shown in the phone’s time zone', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const timestamp = Date.UTC(2026, 6, 5, 1, 7, 9);
  expect(getTimezoneOffsetDate(timestamp).toISOString()).toBe('2026-07-04T21:07:09.000Z');
  expect(formatDateTime(timestamp)).toEqual(['07/04/2026', '09:07:09 PM']);
  expect(formatDateTime('2026-01-01T05:00:00Z')).toEqual(['01/01/2026', '12:00:00 AM']);
  expect([formatClockTime(timestamp), formatClockTime('2026-01-01T05:05:59Z')]).toEqual([
    '09:07pm',
    '12:05am',
  ]);
  expect(formatDateTime('soon')).toEqual(['Invalid Date', 'Invalid Date']);
});
