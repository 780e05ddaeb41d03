/*
 * Checks getCookingFunctionTimeLeft by spreading the changes of a row over one paused cook with
 * two functions, so a row holds just the fields that matter to it. For the plain pause, the
 * expected 600 seconds are the 900 of the whole cook less the 300 of the later broil.
 */
import { expect, test } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { getCookingFunctionTimeLeft } from './cookingFunctionTime';

/**
 * The order matters: only functions after the current one are subtracted, so broil's 300 seconds
 * reduce the result for bake, while bake's 1200 don't touch the result for broil.
 */
const cooking_methods = [
  { method_id: 'bake', cooking_time: 1200 },
  { method_id: 'broil', cooking_time: 300 },
];
/** A paused cook: 10 minutes are left of the first cooking function, and the oven waits 5 minutes for the user. */
const baking = {
  state: 'SESSION_STATE_PAUSE',
  state_remaining_time: 300,
  remaining_cooking_time: 900,
  method_id: 'bake',
  settings: { cooking_methods },
};

test.each([
  ['cooks', { state: 'SESSION_STATE_COOKING', state_remaining_time: 600 }, 600],
  ['is paused', {}, 600],
  [
    'waits for the food to be turned',
    { state: 'SESSION_STATE_COOKING', state_reason: StateReason.WAITING_NOTIF_ACK },
    600,
  ],
  ['is paused in its second function', { method_id: 'broil', remaining_cooking_time: 120 }, 120],
  [
    'waits for the user to start its second function',
    { method_id: 'broil', remaining_cooking_time: 300 },
    undefined,
  ],
  ['heats', { state: 'SESSION_STATE_PENDING' }, undefined],
  ['is done', { state: 'SESSION_STATE_COOKING_DONE', remaining_cooking_time: 0 }, undefined],
  ['doesn’t know its remaining time', { remaining_cooking_time: 360_000 }, undefined],
])('remaining time of the cooking function in an oven that %s', (_, cook, left) => {
  expect(getCookingFunctionTimeLeft({ ...baking, ...cook })).toBe(left);
});
