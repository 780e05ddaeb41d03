/*
 * Checks the texts of `durationFormatter` as callers get them, through the cache, in English and
 * French. The formatter logs its errors instead of throwing them, so the tests watch a silenced
 * `systemLog.error`, which is cleared after each test. The tables share one cache, so a row may
 * reuse the formatter of an earlier row.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { systemLog } from '@/base/log';
import { createCachedFormatter, type DurationOptions, durationFormatter } from './duration';

const format = createCachedFormatter(durationFormatter);
/**
 * Numeric minutes join minutes and seconds as a clock, although `style` isn't `digital`: 307
 * splits into 5 and 7. As the largest unit is the minute, 3907 would read "65:07".
 */
const countdown: DurationOptions = {
  largestUnit: 'minute',
  minutesDisplay: 'always',
  secondsDisplay: 'always',
  minutes: 'numeric',
  seconds: '2-digit',
};

const log = vi.spyOn(systemLog, 'error').mockImplementation(() => {});
afterEach(() => log.mockClear());

test.each<[unknown, DurationOptions, string]>([
  [5400, {}, '1h 30m'],
  [3605, {}, '1h 5s'],
  [90_000, {}, '25h'],
  [5400, { largestUnit: 'minute' }, '90m'],
  [89, { smallestUnit: 'minute' }, '1m'],
  [90, { smallestUnit: 'minute' }, '2m'],
  [3599, { smallestUnit: 'minute' }, '1h'],
  [90, { from: 'minutes', smallestUnit: 'minute', style: 'short' }, '1 hr, 30 min'],
  [{ seconds: 5400 }, { style: 'short', stripCommas: ['en'] }, '1 hr 30 min'],
  [7200, { minutesDisplay: 'always' }, '2h 0m'],
  [300, { minutes: 'short', smallestUnit: 'minute' }, '5 min'],
  [5400, { hours: 'long', minutes: 'short' }, '1 hour 30 min'],
  [307, countdown, '5:07'],
  [0, countdown, '0:00'],
  [3907, { preset: 'ovenClock' }, '1:05:07'],
  [0, { preset: 'ovenClock' }, '0:00'],
  [60, { preset: 'unknown' }, '1m'],
  // Durations that are zero after rounding are still shown.
  [0, {}, '0s'],
  [29, { smallestUnit: 'minute' }, '0m'],
  [-90, {}, '-1m 30s'],
])('%j with the options %j reads %s', (value, options, text) => {
  expect(format(value, 'en', { ...options })).toBe(text);
  expect(log).not.toHaveBeenCalled();
});

test.each<[number, DurationOptions, string]>([
  [5400, {}, '1h 30m'],
  [5400, { style: 'short', stripCommas: ['en'] }, '1\u00a0h et 30\u00a0min'],
  [5405, { style: 'short' }, '1\u00a0h, 30\u00a0min et 5\u00a0s'],
  [0, { style: 'long' }, '0\u00a0seconde'],
])('%j with the options %j reads %s in French, for both language codes', (value, options, text) => {
  // The cache key holds the code as passed, so the two spellings get separate formatters, both
  // created for `fr-CA`.
  expect(format(value, 'fr-CA', { ...options })).toBe(text);
  expect(format(value, 'fr_CA', { ...options })).toBe(text);
});

test.each(['90', undefined, null, Number.NaN, Number.POSITIVE_INFINITY, {}])(
  "a value that isn't a duration returns the empty text: %s",
  (value) => {
    expect(format(value, 'en', {})).toBe('');
    expect(log).not.toHaveBeenCalled();
  },
);

test.each<[unknown, DurationOptions]>([
  [12.5, {}],
  [60, { from: 'fortnights' }],
  [60, { largestUnit: 'minute', smallestUnit: 'hour' }],
])('a duration with invalid options is logged once: %j with %j', (value, options) => {
  expect(format(value, 'en', { ...options })).toBe('');
  expect(log).toHaveBeenCalledExactlyOnceWith('Error formatting duration:', expect.any(Error));
  // After 12.5, this reuses the formatter that has just failed, so a failure must not stay in it.
  expect(format(60, 'en', {})).toBe('1m');
});

test('values with the same language and options share one formatter', () => {
  const create = vi.fn(durationFormatter);
  const cached = createCachedFormatter(create);
  // `val` and `name` aren't formatting options, so they must not lead to a second formatter.
  cached(60, 'en', { smallestUnit: 'minute', val: 60 });
  cached(120, 'en', { smallestUnit: 'minute', val: 120, name: 'Roast' });
  expect(create).toHaveBeenCalledTimes(1);
  cached(60, 'fr-CA', { smallestUnit: 'minute' });
  cached(60, 'en', {});
  expect(create).toHaveBeenCalledTimes(3);
});
