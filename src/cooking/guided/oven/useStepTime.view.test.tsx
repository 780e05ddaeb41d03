import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { followCommands } from '@/cooking/oven/active/testing';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { type Baking, describeBaking, ids } from './testing';
import { useStepTime } from './useStepTime';

beforeEach(
  () =>
    void vi.useFakeTimers({
      toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    }),
);
afterEach(() => void vi.useRealTimers());

const ADJUST = 'DEVICE_ADJUST_TIME';
const TIMER = 'GUIDED_COOKING_UPDATE_TIMER';
const refusal = { code: -5, message: 'No' };

function bake(baking: Baking) {
  const app = startTestStore({ state: describeBaking({ state: 'COOKING', done: 5, ...baking }) });
  const hook = drawHook(app, useStepTime);
  const commands = followCommands(app, ids.deviceId);
  const getSums = (type: string, field: string) =>
    commands.getSent(type).map((sent) => (sent as Record<string, number>)[field]);
  return {
    ...commands,
    left: () => hook.current.left,
    press: (name: 'tap' | 'hold', direction: 1 | -1) => act(() => hook.current[name](direction)),
    release: () => act(() => hook.current.release()),
    getOven: () => getSums(ADJUST, 'adjust'),
    getTimer: () => getSums(TIMER, 'updateSeconds'),
  };
}
const minutes = (count: number) => ({ endTimestamp: Date.now() + count * 60_000, duration: count * 60_000 });

test('quick taps change the oven’s time once, and a later one is sent when that is answered', () => {
  const { press, pass, answer, left, getOven, getTimer } = bake({ cook: { state_remaining_time: 600 } });
  for (let taps = 0; taps < 3; taps++) press('tap', 1);
  pass(999);
  expect(getOven()).toEqual([]);
  pass(1);
  expect([getOven(), left()]).toEqual([[90], 689]);
  press('tap', 1);
  pass(2000);
  expect([getOven(), left()]).toEqual([[90], 717]);
  answer(ADJUST);
  expect([getOven(), left()]).toEqual([[90, 30], 717]);
  expect(getTimer()).toEqual([]);
});

test('a finger that rests on a button changes the time once it is lifted', () => {
  const oven = bake({ cook: { state_remaining_time: 600 } });
  oven.press('tap', 1);
  oven.press('hold', 1);
  oven.pass(1500);
  expect(oven.getOven()).toEqual([]);
  oven.release();
  expect(oven.getOven()).toEqual([270]);

  const paused = { ...minutes(5), pause: true, frozenRemainingTime: 300_000 };
  const timer = bake({ timer: { ...paused, adjustableTime: 60 } });
  timer.press('hold', -1);
  timer.pass(450);
  expect([timer.left(), timer.getTimer()]).toEqual([120, []]);
  for (let repeats = 0; repeats < 5; repeats++) timer.pass(200);
  timer.release();
  // There is no more to take.
  expect([timer.getTimer(), timer.getOven()]).toEqual([[-300], []]);
});

test('a timer that the oven counts too changes with it, and back when the oven refuses', () => {
  const { press, pass, answer, getOven, getTimer } = bake({ timer: { ...minutes(5), smart: true } });
  press('tap', 1);
  expect([getTimer(), getOven()]).toEqual([[30], []]);
  pass(1000);
  expect(getOven()).toEqual([30]);
  answer(ADJUST, refusal);
  expect(getTimer()).toEqual([30, -30]);
});

test.each([
  ['runs with the oven', StateReason.NONE, 595],
  ['stands while the oven waits for somebody to turn the food', StateReason.WAITING_NOTIF_ACK, 600],
])('the time of a step without a timer of its own %s', (_, state_reason, expected) => {
  const { pass, left } = bake({ cook: { state_remaining_time: 600, state_reason } });
  pass(5000);
  expect(left()).toBe(expected);
});

test('food that is done can only cook on', () => {
  const { press, pass, getSent } = bake({ state: 'DONE', cook: { state_remaining_time: 0 } });
  press('tap', -1);
  press('tap', 1);
  pass(1000);
  expect(getSent('DEVICE_ADD_TIME')).toMatchObject([{ sessionId: ids.guidedId, duration: 30 }]);
});
