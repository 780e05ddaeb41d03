import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { drawHook } from '@/testing/drawHook';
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

/** A screen beside an oven that this phone has sent a cook. */
function follow(first: State, options: Options = {}) {
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValue({ modalID: '1', promise: new Promise(() => {}) });
  onTestFinished(() => show.mockRestore());
  const app = startTestStore({
    state: {
      UserClient: { clientId: 'phone' },
      Device: {
        recordedData: { pizza: { startedBy: 'phone', historyData: { session_id: 'pizza' } } },
      },
      Process: { uniqueProcesses: { pizza: describe(first) } },
    },
  });
  const onSuccess = vi.fn();
  const ask =
    (changes: Options = {}) =>
    () =>
      useApplianceStateHandler({ deviceId: 'oven', hasActiveCook: true, onSuccess, ...options, ...changes });
  const { redraw } = drawHook(app, ask());
  return {
    onSuccess,
    drawers: () =>
      show.mock.calls.map(([, props]) => props as { shouldPostHistory: boolean; onSuccess(): void }),
    posts: () => app.actions.filter(historyActionCreators.postHistory.match).length,
    change: (changes: Options) => redraw(ask(changes)),
    report: (...report: Parameters<typeof describe>) =>
      act(async () => {
        const process = describe(...report);
        app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'pizza', process }));
        await nextFrame();
      }),
  };
}

test('a screen hears of each state in which the oven has the cook, and of the first that it finds', async () => {
  const { report, onSuccess } = follow('PREHEAT');
  const heard = [onSuccess.mock.calls.length];
  for (const state of ['PREHEAT', 'PREHEAT_DONE', 'COOKING', 'PAUSE', 'ERROR', 'IDLE', 'DONE'] as const) {
    await report(state);
    heard.push(onSuccess.mock.calls.length);
  }
  expect(heard).toEqual([1, 1, 2, 3, 4, 4, 4, 5]);
});

test('an oven that waits for Start asks for it once, and the screen hears once that somebody pressed it', async () => {
  const { report, drawers, onSuccess } = follow('ATTENDED_BLOCK');
  await report('ATTENDED_BLOCK', 90);
  expect(drawers()).toMatchObject([{ deviceId: 'oven', shouldPostHistory: true }]);
  await report('COOKING');
  drawers()[0]?.onSuccess();
  expect(onSuccess).toHaveBeenCalledOnce();
  await report('ATTENDED_BLOCK');
  expect(drawers()).toHaveLength(2);
});

test.each<Options>([{ isFocused: false }, { hasActiveCook: false }])(
  'with %o a screen leaves the oven alone, and does not make up for it later',
  async (away) => {
    const { report, change, drawers, onSuccess } = follow('ATTENDED_BLOCK', away);
    await report('COOKING');
    await report('ATTENDED_BLOCK');
    change({ isFocused: true, hasActiveCook: true });
    expect([drawers().length, onSuccess.mock.calls.length]).toEqual([0, 0]);
    await report('COOKING');
    expect(onSuccess).toHaveBeenCalledOnce();
  },
);

test('a screen that has lost the focus hears from the drawer', async () => {
  const { report, change, drawers, onSuccess } = follow('ATTENDED_BLOCK');
  change({ isFocused: false });
  await report('COOKING');
  expect(onSuccess).not.toHaveBeenCalled();
  drawers()[0]?.onSuccess();
  expect(onSuccess).toHaveBeenCalledOnce();
});

test('a cook enters the history once, when the oven has it and needs no confirmation', async () => {
  const { report, change, drawers, posts } = follow('ATTENDED_BLOCK', {
    startCookResponse: { loading: true },
  });
  expect(drawers()).toMatchObject([{ shouldPostHistory: false }]);
  await report('COOKING', 90);
  change({ startCookResponse: { loading: false, data: {} } });
  expect(posts()).toBe(0);
  for (const state of ['COOKING', 'PAUSE', 'COOKING', 'DONE'] as const) await report(state);
  expect(posts()).toBe(1);
});

test('a phone that sent no start leaves the history to others', async () => {
  const { report, posts } = follow('PREHEAT');
  await report('COOKING');
  expect(posts()).toBe(0);
});
