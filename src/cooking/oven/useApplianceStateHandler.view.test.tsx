/*
 * Tests how a screen reacts to the states that an oven reports for one cook. `follow` fills a test
 * store with a recorded cook, renders the hook and returns helpers. Tests report states through
 * the store or change the hook's options, then count callback calls, opened drawers and history
 * posts. These counts add up over a whole test, so an expected number includes earlier steps.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useApplianceStateHandler } from './useApplianceStateHandler';

type State = keyof typeof ApplianceSessionState;
type Options = Partial<Parameters<typeof useApplianceStateHandler>[0]>;

const describe = (state: State, local_ack_timer?: number): CookProcess => ({
  deviceId: 'oven',
  applianceSession: { state: `APPL_STATE_${state}` },
  cookingSessions: [{ session_id: 'pizza', local_ack_timer }],
});

/** A screen that follows an oven after this phone has sent a cook. */
function follow(first: State, options: Options = {}, endingCooks: string[] = []) {
  // The promise never settles, so a drawer never closes by itself. Tests press its button by
  // calling the `onSuccess` that was passed to it.
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValue({ modalID: '1', promise: new Promise(() => {}) });
  // Restores the spy even if the test fails. Otherwise its calls would be counted in the next
  // test.
  onTestFinished(() => show.mockRestore());
  const app = startTestStore({
    state: {
      UserClient: { clientId: 'phone' },
      Device: {
        recordedData: { pizza: { startedBy: 'phone', historyData: { session_id: 'pizza' } } },
      },
      Process: { uniqueProcesses: { pizza: describe(first) }, endingCooks },
    },
  });
  const onSuccess = vi.fn();
  // `changes` win over `options`, which win over the defaults. Each call starts again from
  // `options`, so an earlier change is not kept.
  const createHook =
    (changes: Options = {}) =>
    () =>
      useApplianceStateHandler({ deviceId: 'oven', hasActiveCook: true, onSuccess, ...options, ...changes });
  const { redraw } = renderHook(app, createHook());
  return {
    onSuccess,
    drawers: () =>
      show.mock.calls.map(([, props]) => props as { shouldPostHistory: boolean; onSuccess(): void }),
    posts: () => app.actions.filter(historyActionCreators.postHistory.match).length,
    change: (changes: Options) => redraw(createHook(changes)),
    report: (...report: Parameters<typeof describe>) =>
      act(async () => {
        const process = describe(...report);
        app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'pizza', process }));
        // Waits for a frame within `act`, so that the update has reached the hook before a test
        // reads the counts.
        await nextFrame();
      }),
  };
}

test("the screen is notified of the oven's first state and of each later one with the cook", async () => {
  const { report, onSuccess } = follow('PREHEAT');
  // The first count is taken before any report. The 1 comes from rendering alone, and the seven
  // reports give the other seven counts.
  const callCounts = [onSuccess.mock.calls.length];
  for (const state of ['PREHEAT', 'PREHEAT_DONE', 'COOKING', 'PAUSE', 'ERROR', 'IDLE', 'DONE'] as const) {
    await report(state);
    callCounts.push(onSuccess.mock.calls.length);
  }
  // The repeated PREHEAT adds nothing, and neither do ERROR and IDLE. DONE still counts after
  // them, which gives 5.
  expect(callCounts).toEqual([1, 1, 2, 3, 4, 4, 4, 5]);
});

test('an oven that waits asks for Start once, and the screen is notified once when it is pressed', async () => {
  const { report, drawers, onSuccess } = follow('ATTENDED_BLOCK');
  // Only the timer differs from the first state, so no second drawer may open.
  await report('ATTENDED_BLOCK', 90);
  expect(drawers()).toMatchObject([{ deviceId: 'oven', shouldPostHistory: true }]);
  await report('COOKING');
  // The report of COOKING and the press both announce the same start, but together they may cause
  // only one call.
  drawers()[0]?.onSuccess();
  expect(onSuccess).toHaveBeenCalledOnce();
  await report('ATTENDED_BLOCK');
  expect(drawers()).toHaveLength(2);
});

test.each<Options>([{ isFocused: false }, { hasActiveCook: false }])(
  "with %o, a screen ignores the oven's changes and doesn't handle them later",
  async (options) => {
    const { report, change, drawers, onSuccess } = follow('ATTENDED_BLOCK', options);
    await report('COOKING');
    await report('ATTENDED_BLOCK');
    // The oven is waiting at this moment. The screen must not catch up on that state, so only the
    // next report counts.
    change({ isFocused: true, hasActiveCook: true });
    expect([drawers().length, onSuccess.mock.calls.length]).toEqual([0, 0]);
    await report('COOKING');
    expect(onSuccess).toHaveBeenCalledOnce();
  },
);

test('a screen that prepares the next cook isn’t notified of the one that is ending', async () => {
  // The cook is active and the screen has focus, so its entry in `endingCooks` is what keeps the
  // screen quiet.
  const { report, onSuccess } = follow('COOKING', {}, ['pizza']);
  await report('PAUSE');
  expect(onSuccess).not.toHaveBeenCalled();
});

test('a screen in the background is notified by the drawer', async () => {
  const { report, change, drawers, onSuccess } = follow('ATTENDED_BLOCK');
  // The drawer was opened while the screen had focus, and its callback must still work afterwards.
  change({ isFocused: false });
  await report('COOKING');
  expect(onSuccess).not.toHaveBeenCalled();
  drawers()[0]?.onSuccess();
  expect(onSuccess).toHaveBeenCalledOnce();
});

test('a cook is added to the history once, when the oven has begun and needs no confirmation', async () => {
  const { report, change, drawers, posts } = follow('ATTENDED_BLOCK', {
    startCookResponse: { loading: true },
  });
  expect(drawers()).toMatchObject([{ shouldPostHistory: false }]);
  // First the command has no answer yet. Then the answer arrives, but the timer of 90 is still
  // reported. Neither step may post.
  await report('COOKING', 90);
  change({ startCookResponse: { loading: false, data: {} } });
  expect(posts()).toBe(0);
  // The first of these reports has no timer any more. All four together may add only one post.
  for (const state of ['COOKING', 'PAUSE', 'COOKING', 'DONE'] as const) await report(state);
  expect(posts()).toBe(1);
});

test("a phone that didn't start the cook doesn't add it to the history", async () => {
  // The store still names this phone in `startedBy`. Unlike in the test above, no
  // `startCookResponse` is passed.
  const { report, posts } = follow('PREHEAT');
  await report('COOKING');
  expect(posts()).toBe(0);
});
