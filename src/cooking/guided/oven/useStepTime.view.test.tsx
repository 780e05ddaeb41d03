import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { globalTimerSaga } from '@/cooking/guided/engine/timers/globalTimerSaga';
import { ovenTimerSaga } from '@/cooking/guided/engine/timers/ovenTimers';
import { answerReads, followCommands } from '@/cooking/oven/active/testing';
import type { CookingSession } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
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

/** `reported` is what the oven then says of its cook, if anybody asks. */
function bake(baking: Baking, reported?: CookingSession) {
  const app = startTestStore({
    state: describeBaking({ state: 'COOKING', done: 5, ...baking }),
    families: [
      globalTimerSaga,
      ovenTimerSaga,
      answerReads(() => reported && { cooking_sessions: [reported] }),
    ],
  });
  const hook = drawHook(app, useStepTime);
  const commands = followCommands(app, ids.deviceId);
  const getSums = (type: string, field: string) =>
    commands.getSent(type).map((sent) => (sent as Record<string, number>)[field]);
  return {
    ...commands,
    left: () => hook.current.left,
    press: (name: 'tap' | 'hold', direction: 1 | -1) => act(() => hook.current[name](direction)),
    release: () => act(() => hook.current.release()),
    hearOven() {
      const process = { timestamp: Date.now() };
      act(() => {
        app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.guidedId, process }));
      });
    },
    getOven: () => getSums(ADJUST, 'adjust'),
    getTimer: () => getSums(TIMER, 'updateSeconds'),
  };
}
const minutes = (count: number) => ({ endTimestamp: Date.now() + count * 60_000, duration: count * 60_000 });

test('quick taps change the oven’s time once, and a later one is sent when that is answered', async () => {
  const { press, pass, answer, left, getOven, getTimer } = bake({ cook: { state_remaining_time: 600 } });
  for (let taps = 0; taps < 3; taps++) press('tap', 1);
  pass(999);
  expect(getOven()).toEqual([]);
  pass(1);
  expect([getOven(), left()]).toEqual([[90], 689]);
  press('tap', 1);
  pass(2000);
  expect([getOven(), left()]).toEqual([[90], 717]);
  await answer(ADJUST);
  expect([getOven(), left()]).toEqual([[90, 30], 717]);
  expect(getTimer()).toEqual([]);
});

test('the oven isn’t told what comes to nothing, and hears at once of more time for its last seconds', () => {
  const { press, pass, left, getOven } = bake({ cook: { state_remaining_time: 8 } });
  press('tap', 1);
  press('tap', -1);
  pass(4000);
  expect([getOven(), left()]).toEqual([[], 4]);
  press('tap', 1);
  pass(1);
  expect([getOven(), left()]).toEqual([[30], 34]);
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

const lost = { code: -1, message: 'No answer' };
test.each<[string, object | undefined, reported: number | undefined, timer: number[], left: number]>([
  ['has taken the change', undefined, undefined, [30], 329],
  ['refuses it', refusal, 299, [30, -30], 299],
  ['has taken it, and its answer got lost', lost, 329, [30], 329],
  ['says nothing', lost, undefined, [30, -30], 299],
])('a timer that the oven counts too follows an oven that %s', async (_, error, reported, sums, expected) => {
  const counted = (remaining_time: number) => ({ state_notification: { is_running: 1, remaining_time } });
  const timer = { ...minutes(5), smart: true };
  const { press, pass, answer, left, getOven, getTimer } = bake(
    { timer, cook: counted(300) },
    reported === undefined ? undefined : counted(reported),
  );
  press('tap', 1);
  pass(1000);
  expect([left(), getOven(), getTimer()]).toEqual([329, [30], [30]]);
  await answer(ADJUST, error as typeof refusal);
  expect([getTimer(), left()]).toEqual([sums, expected]);
});

test('a step isn’t over while its oven is being given more time, nor before that is heard', async () => {
  const { press, pass, answer, getSent, hearOven } = bake({ timer: { ...minutes(1 / 60), smart: true } });
  press('tap', 1);
  pass(3000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toEqual([]);
  await answer(ADJUST);
  pass(28_000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toEqual([]);
  hearOven();
  pass(1000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toHaveLength(1);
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
