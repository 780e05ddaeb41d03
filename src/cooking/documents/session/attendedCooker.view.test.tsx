import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { type CloseResult, dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useAttendedCookHandler } from './useAttendedCookHandler';

type State = keyof typeof OPERATING_STATE;

/** A recipe's step that a cooker was told to cook. */
function follow({ category = 'TP21', hasSentCookCommand = true } = {}) {
  const drawer = Promise.withResolvers<CloseResult>();
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'key', promise: drawer.promise });
  const hide = vi.spyOn(dialogs, 'hide').mockImplementation((data) => drawer.resolve({ data }));
  onTestFinished(() => void vi.restoreAllMocks());
  const app = startTestStore({
    state: {
      Device: {
        uniqueDevices: {
          cooker: {
            device: { model_number: 'TP21-6-WIFI' },
            state: { cooking_method: COOKING_METHOD.PRESSURE, session_id: 'stew' },
          },
        },
      },
      Process: { uniqueProcesses: { stew: { guidedId: 'stew' } } },
      GuidedCookingV2: {
        session: {
          id: 'stew',
          recipe: {
            'torvel:instructions': [{ steps: [{ appliance_instruction: { device_category: category } }] }],
          },
          connectedDevice: { deviceId: 'cooker', modelNumber: 'TP21-6-WIFI', hasSentCookCommand },
        },
      },
    },
  });
  const calls = { onCookingStarted: vi.fn(), onCookingCancelled: vi.fn() };
  const hook = drawHook(app, () => useAttendedCookHandler(calls));
  return {
    hook,
    show,
    hide,
    close: (result: CloseResult) => act(async () => drawer.resolve(result)),
    report: (state: State) =>
      act(async () => {
        const device = { state: { operating_state: OPERATING_STATE[state] } };
        app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device }));
        await nextFrame();
      }),
    /** How often the step started, and was taken back. */
    count: () => [
      calls.onCookingStarted.mock.calls.length,
      calls.onCookingCancelled.mock.calls.length,
      app.actions.filter(guidedCookingV2Actions.cancelCook.match).length,
    ],
  };
}

test.each<[State, number[]]>([
  ['BUILD_PRESSURE', [1, 0, 0]],
  ['PREHEATING', [1, 0, 0]],
  ['STANDBY', [0, 0, 0]],
])('the question goes by itself when the cooker leaves for %s', async (next, expected) => {
  const { hook, report, show, hide, count } = follow();
  await report('PENDING_COOKING');
  expect(hook.current.isWaitingForUserAction).toBe(true);
  expect(show).toHaveBeenCalledExactlyOnceWith(
    'InfoDrawer',
    expect.objectContaining({
      title: 'Press Start/stop On Cooker',
      subBodyText: expect.stringMatching(/^CAUTION/),
    }),
    { kind: 'unasked' },
  );
  await report(next);
  expect(hide).toHaveBeenCalledWith('key');
  expect(hook.current.isWaitingForUserAction).toBe(false);
  expect(count()).toEqual(expected);
});

test.each<[string, CloseResult, number[]]>([
  ['the user closes', {}, [0, 1, 1]],
  ['other code closes', { data: 'key' }, [0, 0, 0]],
  ['could not be drawn', { data: 'key', failed: true }, [0, 0, 0]],
])('only the user takes the cook back: a question that %s', async (_, result, expected) => {
  const { hook, report, close, count } = follow();
  await report('PENDING_COOKING');
  await close(result);
  expect(count()).toEqual(expected);
  // A cooker that can't be told still waits for its key.
  expect(hook.current.isWaitingForUserAction).toBe(true);
  await report('STANDBY');
  expect(hook.current.isWaitingForUserAction).toBe(false);
});

test.each([{ category: 'TV11' }, { hasSentCookCommand: false }])(
  'with %o nobody is sent to the cooker',
  async (recipe) => {
    const { report, show, count } = follow(recipe);
    await report('PENDING_COOKING');
    await report('COOKING');
    expect(show).not.toHaveBeenCalled();
    expect(count()).toEqual([0, 0, 0]);
  },
);
