/*
 * Tests useStepTime against a test store with the timer sagas and a simulated oven. `bake` renders
 * the hook for a baking state and returns functions to press buttons, pass time and answer
 * commands. Time only moves through `pass`, so the tests can state the exact second at which a
 * change is sent. They compare three things: the changes sent to the oven, the changes made to the
 * step's timer, and the remaining time that the hook shows.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { globalTimerSaga } from '@/cooking/guided/engine/timers/globalTimerSaga';
import { ovenTimerSaga } from '@/cooking/guided/engine/timers/ovenTimers';
import { followCommands, simulateQueryResponses } from '@/cooking/oven/active/testing';
import type { OvenSession } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { type BakingOptions, createBakingState, ids } from './testing';
import { useStepTime } from './useStepTime';

// Date is faked together with the timers, because the remaining time is computed from timestamps.
// This must happen before `bake`, whose state stores the current time.
beforeEach(
  () =>
    void vi.useFakeTimers({
      toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    }),
);
afterEach(() => void vi.useRealTimers());

const ADJUST = 'DEVICE_ADJUST_TIME';
const TIMER = 'GUIDED_COOKING_UPDATE_TIMER';
const failure = { code: -5, message: 'No' };

/** `reported`: the cook that the oven reports when the app requests it. */
function bake(baking: BakingOptions, reported?: OvenSession) {
  // Five completed steps make the one at index 5 current. A test's own options come last and can
  // replace the state, for example by `DONE`.
  const app = startTestStore({
    state: createBakingState({ state: 'COOKING', done: 5, ...baking }),
    families: [
      globalTimerSaga,
      ovenTimerSaga,
      simulateQueryResponses(() => reported && { cooking_sessions: [reported] }),
    ],
  });
  const hook = renderHook(app, useStepTime);
  const commands = followCommands(app, ids.deviceId);
  // Picks one number from each sent action of a type, in the order of sending. `[90, 30]` thus
  // means two separate commands.
  const getSums = (type: string, field: string) =>
    commands.getSent(type).map((sent) => (sent as Record<string, number>)[field]);
  return {
    ...commands,
    // A function, since the hook's result is replaced on each render and a copied value would go
    // stale.
    left: () => hook.current.left,
    press: (name: 'tap' | 'hold', direction: 1 | -1) => act(() => hook.current[name](direction)),
    release: () => act(() => hook.current.release()),
    // Simulates a new report in which only the timestamp has changed.
    reportOven() {
      const process = { timestamp: Date.now() };
      act(() => {
        app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.guidedId, process }));
      });
    },
    getOven: () => getSums(ADJUST, 'adjust'),
    getTimer: () => getSums(TIMER, 'updateSeconds'),
  };
}
/**
 * Call this inside a test: the end is counted from the fake clock's current time.
 */
const minutes = (count: number) => ({ endTimestamp: Date.now() + count * 60_000, duration: count * 60_000 });

test('quick taps are sent to the oven as one change, and a later tap waits for the response', async () => {
  const { press, pass, answer, left, getOven, getTimer } = bake({ cook: { state_remaining_time: 600 } });
  for (let taps = 0; taps < 3; taps++) press('tap', 1);
  pass(999);
  expect(getOven()).toEqual([]);
  pass(1);
  // 600 + 3 × 30 - 1 = 689: the second that passed while the taps were collected is gone too.
  expect([getOven(), left()]).toEqual([[90], 689]);
  press('tap', 1);
  pass(2000);
  // 689 + 30 - 2 = 717. The tap is shown at once, but isn't sent while the first command has no
  // response.
  expect([getOven(), left()]).toEqual([[90], 717]);
  await answer(ADJUST);
  expect([getOven(), left()]).toEqual([[90, 30], 717]);
  expect(getTimer()).toEqual([]);
});

test('taps that cancel each other out aren’t sent, and more time in the last seconds is sent at once', () => {
  const { press, pass, left, getOven } = bake({ cook: { state_remaining_time: 8 } });
  // More time has to come first. With 8 seconds left, a first tap on less would be limited to -8,
  // and the two taps would add up to 22 instead of 0.
  press('tap', 1);
  press('tap', -1);
  pass(4000);
  expect([getOven(), left()]).toEqual([[], 4]);
  press('tap', 1);
  pass(1);
  expect([getOven(), left()]).toEqual([[30], 34]);
});

test('holding a button changes the time once the button is released', () => {
  const oven = bake({ cook: { state_remaining_time: 600 } });
  oven.press('tap', 1);
  oven.press('hold', 1);
  // Longer than the 1000 ms for which taps are collected, so this also shows that nothing is sent
  // while the button is held.
  oven.pass(1500);
  expect(oven.getOven()).toEqual([]);
  oven.release();
  // The earlier tap and the hold go out as one change, at the moment of release.
  expect(oven.getOven()).toEqual([270]);

  const paused = { ...minutes(5), pause: true, frozenRemainingTime: 300_000 };
  const timer = bake({ timer: { ...paused, adjustableTime: 60 } });
  timer.press('hold', -1);
  timer.pass(450);
  // The timer is paused at 300 seconds and a press removes 60. The first press and two repeats
  // leave 120, and the store's timer is still unchanged.
  expect([timer.left(), timer.getTimer()]).toEqual([120, []]);
  // Short steps let the hook render between repeats, since each press is limited by the time shown
  // in its render.
  for (let repeats = 0; repeats < 5; repeats++) timer.pass(200);
  timer.release();
  // No more time is left to remove.
  expect([timer.getTimer(), timer.getOven()]).toEqual([[-300], []]);
});

const noResponse = { code: -1, message: 'No answer' };
// `reported` is the oven's own remaining time when the app asks for it after a failure; undefined
// means that it reports no cook. A refused change leaves the oven at 299 while the timer is at
// 329, so the timer gets -30. If the oven reports 329, nothing differs and no correction follows.
test.each<[string, object | undefined, reported: number | undefined, timer: number[], left: number]>([
  ['accepts the change', undefined, undefined, [30], 329],
  ['refuses the change', failure, 299, [30, -30], 299],
  ['accepts the change, but whose response is lost', noResponse, 329, [30], 329],
  ['doesn’t respond', noResponse, undefined, [30, -30], 299],
])(
  'a timer that the oven also counts follows an oven that %s',
  async (_, error, reported, sums, expected) => {
    const counted = (remaining_time: number) => ({ state_notification: { is_running: 1, remaining_time } });
    const timer = { ...minutes(5), smart: true };
    const { press, pass, answer, left, getOven, getTimer } = bake(
      { timer, cook: counted(300) },
      reported === undefined ? undefined : counted(reported),
    );
    press('tap', 1);
    pass(1000);
    expect([left(), getOven(), getTimer()]).toEqual([329, [30], [30]]);
    await answer(ADJUST, error as typeof failure);
    expect([getTimer(), left()]).toEqual([sums, expected]);
  },
);

test('a step doesn’t end while its oven is getting more time, nor before the oven has reported it', async () => {
  // The timer has 1 second left, so its old end passes during the 3 seconds below, while the
  // command has no response yet.
  const { press, pass, answer, getSent, reportOven } = bake({ timer: { ...minutes(1 / 60), smart: true } });
  press('tap', 1);
  pass(3000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toEqual([]);
  await answer(ADJUST);
  // 1 + 30 seconds have now passed in total. The time is over, but the oven's last report is still
  // the one from the start.
  pass(28_000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toEqual([]);
  reportOven();
  pass(1000);
  expect(getSent('GLOBAL_TIMER_FINISH_TIMER')).toHaveLength(1);
});

// Both cooks have the state `COOKING` and differ only in the reason. For the paused one the hook
// reads the clock at the time of the last report, so 600 stays 600.
test.each([
  ['runs with the oven', StateReason.NONE, 595],
  ['is paused while the oven waits for the user to turn the food', StateReason.WAITING_NOTIF_ACK, 600],
])('the time of a step without a timer of its own %s', (_, state_reason, expected) => {
  const { pass, left } = bake({ cook: { state_remaining_time: 600, state_reason } });
  pass(5000);
  expect(left()).toBe(expected);
});

test('a cook that is done can only get more time', () => {
  const { press, pass, getSent } = bake({ state: 'DONE', cook: { state_remaining_time: 0 } });
  // Nothing is left to remove, so the change is 0 and no command is sent. The next tap uses the
  // command for adding time to a finished cook.
  press('tap', -1);
  press('tap', 1);
  pass(1000);
  expect(getSent('DEVICE_ADD_TIME')).toMatchObject([{ sessionId: ids.guidedId, duration: 30 }]);
});
