/*
 * Runs `isProbeTooHotSelector` over a table of probe readings and upcoming cooks, each with the
 * answer it must give.
 */
import { expect, test } from 'vitest';
import { isProbeTooHotSelector, type UpcomingCook } from './upcomingCook';

// A removal temperature replaces the target as the threshold: 142 is too hot against 140, although
// it is below 145. The reading of 30,000 must be dropped before the comparison, or it would pass.
test.each<[string, number | undefined, UpcomingCook, boolean]>([
  ['raw food', 41, { target_temp: 145 }, false],
  ['the previous steak', 150, { target_temp: 145 }, true],
  ['the previous steak, while it rests', 142, { target_temp: 145, remove_temp: 140 }, true],
  ['food that continues to cook', 130, { target_temp: 145, remove_temp: 140 }, false],
  ['the previous steak, before a cook without a target', 150, {}, false],
  ['a probe without a report', undefined, { target_temp: 145 }, false],
  ['a broken sensor', 30_000, { target_temp: 145 }, false],
])('detects whether a probe is still hot: %s', (_, internal_temp, cook, expected) => {
  const state = { Device: { accessories: { probes: { p1: { internal_temp } } } } };
  expect(isProbeTooHotSelector(state as never, { ...cook, probe_address: 'p1' })).toBe(expected);
});
