/*
 * Tests the button hook against a test store with a simulated oven. Each test opens a cook from a
 * report, presses buttons by their visible label and checks which actions reached the store and
 * what the hook then returns. Commands stay open until the test answers them, and time moves only
 * through `pass`, so the order of presses, reports and answers is fully scripted.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookParticipants } from '@/testing/cookHistory';
import { renderHook } from '@/testing/renderHook';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ids, methods, type Report, startOvenCook } from './testing';
import { useToafActiveCookButtons } from './useToafActiveCookButtons';

// `Date` is faked along with the timers, because reports are stamped with `Date.now()` and the
// countdown is worked out from those stamps.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] }));
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function open(report: Report, people?: CookParticipants) {
  const oven = startOvenCook(report, people);
  const hook = renderHook(oven, () => useToafActiveCookButtons(ids));
  return {
    ...oven,
    // Reads the hook afresh on each call. A result kept from before an action would show old
    // buttons.
    read: () => hook.current,
    press(name: string) {
      const { buttons = [], cookStepCardButtons: step } = hook.current;
      const button = [...buttons, step?.left, step?.right].find((shown) => shown?.children === name);
      // Throwing on a disabled button makes each successful `press` also a check that the button
      // was enabled.
      if (!button || button.disabled) throw new Error(`"${name}" can't be pressed`);
      act(() => button.onPress?.(undefined as never));
    },
  };
}

const ADJUST = 'DEVICE_ADJUST_TIME';
const failure = { code: -5, message: 'No' };

test("quick presses are sent as one change of a toast's time, and later presses wait for the oven's answer", async () => {
  const toast = { cook: { settings: { cooking_methods: [methods.toast] } } };
  const { press, pass, read, getSent, answer, report } = open(toast);
  const getAdjusted = () => getSent(ADJUST).map((sent) => (sent as { adjust: number }).adjust);
  press('+15s');
  pass(400);
  press('+15s');
  pass(400);
  press('+15s');
  pass(499);
  // Each press restarts the delay, so nothing has gone out 499 ms after the third. The display
  // already counts all three: 300 + 45 = 345.
  expect([getAdjusted(), read().displayRemainingTime]).toEqual([[], 345]);
  pass(1);
  expect(getAdjusted()).toEqual([45]);

  press('+15s');
  press('+15s');
  pass(3000);
  // The second pair waits for the first answer, however long that takes, but is displayed at once:
  // 345 + 30 = 375.
  expect([getAdjusted(), read().displayRemainingTime]).toEqual([[45], 375]);
  // The oven may report the new time before or after it answers the command.
  report({ ...toast, oven: { state_remaining_time: 341 } });
  // The reported 341 already contains the 45 seconds, although their answer is still due. Only the
  // unsent 30 come on top, making 371; counting the 45 again would give 416.
  expect(read().displayRemainingTime).toBe(371);
  await answer(ADJUST);
  expect([getAdjusted(), read().displayRemainingTime]).toEqual([[45, 30], 371]);
  await answer(ADJUST);
  expect(read().displayRemainingTime).toBe(371);
  pass(1000);
  report({ ...toast, oven: { state_remaining_time: 368 } });
  // One second after 371 the clock's own count would be 370. With every command answered, the
  // oven's 368 is taken as it is.
  expect(read().displayRemainingTime).toBe(368);

  press('-15s');
  pass(500);
  press('-15s');
  // The refusal reverts only the change that it answers.
  await answer(ADJUST, failure);
  pass(500);
  // The refused change is dropped and the later one is still sent: 368 - 15 = 353. Keeping both
  // would give 338.
  expect([getAdjusted(), read().displayRemainingTime]).toEqual([[45, 30, -15, -15], 353]);
});

test('a step can be confirmed only once at a time, and the oven can be told to wait', async () => {
  const { press, read, answer, getSent, report } = open({
    oven: { state: 'APPL_STATE_PREHEAT_DONE' },
    cook: {
      state: 'SESSION_STATE_PENDING',
      state_reason: StateReason.WAITING_FOOD_INSERTION,
      state_notification: { last_notification: 'food' },
    },
  });
  press('Next');
  expect(getSent('DEVICE_ACK_COOK_ALERT')).toMatchObject([{ sessionId: 'pie', actionId: 'food' }]);
  // Wait is disabled while the confirmation is open, so the next press also proves that the answer
  // has released it.
  await answer('DEVICE_ACK_COOK_ALERT');
  press('Wait');
  expect(getSent('DEVICE_DELAY_COOK')).toMatchObject([{ sessionId: 'pie' }]);
  // The omitted states fall back to a running bake, so no step buttons are expected despite the
  // pause reason.
  report({ cook: { state_reason: StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN } });
  expect(read().cookStepCardButtons).toBeUndefined();
});

test('ending a cook needs a confirmation, and the button is busy until the cook has ended', () => {
  const { press, getSent, read, dispatch } = open({});
  const show = vi.spyOn(modalPortal, 'show');
  press('End Cook');
  const [[name, props]] = show.mock.calls as unknown as [[string, { buttons: { onPress: () => void }[] }]];
  // Pressing the button has opened the drawer but sent nothing yet.
  expect([name, getSent('PROCESS_END_COOK')]).toEqual(['InfoDrawer', []]);
  act(() => props.buttons[0]?.onPress());
  expect(getSent('PROCESS_END_COOK')).toEqual([{ deviceId: 'oven', sessionId: 'pie' }]);

  const setEnding = (isEnding: boolean) =>
    act(() => void dispatch(processActionCreators.setCooksEnding({ sessionIds: ['pie'], isEnding })));
  setEnding(true);
  expect(read().buttons).toMatchObject([{ children: 'End Cook', disabled: true, 'aria-busy': true }]);
  setEnding(false);
  expect(read().buttons).toMatchObject([{ disabled: false, 'aria-busy': false }]);
});

// The first and last rows differ only in whether Ann has joined, and that alone changes the
// outcome. The second row shows that the role doesn't alter it for a guest who has joined.
test.each([
  ['has joined the cook', 'VIEW', ['Ann'], 'PROCESS_END_COOK'],
  ['has joined the cook and can control the oven', 'CONTROL', ['Ann'], 'PROCESS_END_COOK'],
  ['can only watch', 'VIEW', [], 'PROCESS_REMOVE_PROCESS'],
])('a guest who %s closes a stopped cook for everyone, or only on this phone', (_, role, joined, type) => {
  const stopped = { cook: { state: 'SESSION_STATE_TERMINATED', operating_error: 11 } } as const;
  const { dispatch, press, getSent, report } = open(stopped, { starter: 'Bob', joined });
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { role } }));
  // Reporting the same cook again redraws the views inside `act`, so that `press` finds buttons
  // that reflect the new role.
  report(stopped);
  press('Close');
  // Looks for both actions, so the test also fails if the other one was sent as well.
  const sent = ['PROCESS_END_COOK', 'PROCESS_REMOVE_PROCESS'].filter((name) => getSent(name).length > 0);
  expect(sent).toEqual([type]);
});
