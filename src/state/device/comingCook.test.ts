import { expect, test } from 'vitest';
import { type ComingCook, isStillHotSelector } from './comingCook';

test.each<[string, number | undefined, ComingCook, boolean]>([
  ['raw food', 41, { target_temp: 145 }, false],
  ['the last steak', 150, { target_temp: 145 }, true],
  ['the last steak, which rests', 142, { target_temp: 145, remove_temp: 140 }, true],
  ['food that is cooked on', 130, { target_temp: 145, remove_temp: 140 }, false],
  ['the last steak, before a cook without a target', 150, {}, false],
  ['a probe that nobody has heard', undefined, { target_temp: 145 }, false],
  ['a broken sensor', 30_000, { target_temp: 145 }, false],
])('whether a probe is still hot: %s', (_, internal_temp, cook, expected) => {
  const state = { Device: { accessories: { probes: { p1: { internal_temp } } } } };
  expect(isStillHotSelector(state as never, { ...cook, probe_address: 'p1' })).toBe(expected);
});
