import { expect, test } from 'vitest';
import { getTimerData } from '@/base/unused/helpers';
import {
  formatTime,
  roundToMinutes,
  secondsToTime,
  secondsToTimeLongText,
  secondsToTimeText,
  type TimeTextOptions,
} from './durations';

test.each([
  [3725, '01:02:05', '01:02'],
  [125, '00:02:05', '02:05'],
  [360_000, '100:00:00', '100:00'],
  // The seconds are rounded up first, so the short form isn't "01:60".
  [119.2, '00:02:00', '02:00'],
  [0, '00:00:00', '00:00'],
  [-5, '00:00:00', '00:00'],
  [undefined, '00:00:00', '00:00'],
  [Number.NaN, '00:00:00', '00:00'],
])('%s seconds are shown as %s, or as %s in the short form', (seconds, long, short) => {
  expect(secondsToTime(seconds)).toBe(long);
  expect(secondsToTime(seconds, { showAllTime: false })).toBe(short);
});

const withSeconds = (options: TimeTextOptions = {}) => ({ showSeconds: true, ...options });

test.each<[number | undefined, TimeTextOptions, string]>([
  [3900, {}, '1 hr 5 min'],
  [7200, {}, '2 hrs'],
  [3600, {}, '1 hr'],
  [30, {}, '0 min'],
  [30, { displayAtLeastOneMinute: true }, '1 min'],
  [3900, { compact: true }, '1 h 5 m'],
  [3900, { compact: true, hasSpace: false }, '1h 5m'],
  [3599, {}, '59 min'],
  [3599, { roundMinute: true }, '1 hr'],
  [7230, { roundMinute: true }, '2 hrs 1 min'],
  [undefined, {}, ''],
  [65, withSeconds(), '01m 05s'],
  [65, withSeconds({ showAllTimeIfZero: false }), '1m 05s'],
  [5, withSeconds({ compact: true }), '05s'],
  [59.5, withSeconds({ compact: true }), '01m 00s'],
  [3725, withSeconds(), '01h 02m'],
  [3725, withSeconds({ showAllTimeIfZero: false }), '1h 2m'],
  [0, withSeconds({ compact: true }), '00m 00s'],
  [-3, withSeconds({ showAllTimeIfZero: false }), '0m 00s'],
])('%s seconds with %o are shown as "%s"', (seconds, options, text) => {
  expect(secondsToTimeText(seconds, options)).toBe(text);
});

test.each([
  [3660, '1 hour 1 minute'],
  [7200, '2 hours'],
  [0, '0 minute'],
  [120, '2 minutes'],
  [undefined, ''],
])('%s seconds in words are "%s"', (seconds, text) => {
  expect(secondsToTimeLongText(seconds)).toBe(text);
});

test('times below a minute are rounded up, longer ones to the nearest minute', () => {
  expect([0, 1, 59, 89, 90, 149].map(roundToMinutes)).toEqual([0, 1, 1, 1, 2, 2]);
});

test('columns of a time picker', () => {
  expect(getTimerData(3, 1, 20)).toEqual([
    [1, 2, 3],
    [0, 20, 40],
  ]);
});

test.each([
  [0, '0:00'],
  [65, '1:05'],
  [3599.6, '59:59'],
  [3725, '1:02:05'],
  [36_000, '10:00:00'],
])('%d seconds are shown as %s', (seconds, text) => {
  expect(formatTime(seconds)).toBe(text);
});
