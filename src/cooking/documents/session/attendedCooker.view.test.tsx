/*
 * Runs useAttendedCookHandler on a test store with one cooker and checks when a drawer asks the
 * user to press Start, what ends the wait, and which callbacks and cancel commands follow. Each
 * test begins with follow, which mocks the modal functions and fills the store, and then moves the
 * cooker from state to state with report. The drawer's promise is settled by the mocked hide when
 * the hook closes the drawer, or by close when a test plays the user or other code.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { type CloseResult, dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useAttendedCookHandler } from './useAttendedCookHandler';

type State = keyof typeof OPERATING_STATE;

/** Renders the hook for a step that was sent to a cooker. */
function follow({ category = 'TP21', hasSentCookCommand = true } = {}) {
  // Stays pending until hide or close resolves it, which keeps the mocked drawer open. Only the
  // first resolve counts; later ones are ignored.
  const drawer = Promise.withResolvers<CloseResult>();
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'key', promise: drawer.promise });
  // Passes the argument of hide on as the result's data, so hide('key') resolves to { data: 'key'
  // }. A user's close resolves to {} instead, and only that may cancel the cook.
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
  const callbacks = { onCookingStarted: vi.fn(), onCookingCancelled: vi.fn() };
  const hook = renderHook(app, () => useAttendedCookHandler(callbacks));
  return {
    hook,
    show,
    hide,
    close: (result: CloseResult) => act(async () => drawer.resolve(result)),
    report: (state: State) =>
      act(async () => {
        const device = { state: { operating_state: OPERATING_STATE[state] } };
        app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device }));
        // Waiting inside act lets work that was put off to the next frame finish before the test
        // reads the hook or the mocks.
        await nextFrame();
      }),
    /** Returns how often the cook was started and cancelled, and the number of cancel commands. */
    count: () => [
      callbacks.onCookingStarted.mock.calls.length,
      callbacks.onCookingCancelled.mock.calls.length,
      app.actions.filter(guidedCookingV2Actions.cancelCook.match).length,
    ],
  };
}

// The numbers are in the order of count: started, cancelled, cancel commands. STANDBY ends the
// wait without a cook, so nothing is started, and nothing is cancelled either because the user
// didn't close the dialog.
test.each<[State, number[]]>([
  ['BUILD_PRESSURE', [1, 0, 0]],
  ['PREHEATING', [1, 0, 0]],
  ['STANDBY', [0, 0, 0]],
])('the dialog closes automatically when the cooker changes to %s', async (next, expected) => {
  const { hook, report, show, hide, count } = follow();
  await report('PENDING_COOKING');
  expect(hook.current.isWaitingForUserAction).toBe(true);
  expect(show).toHaveBeenCalledExactlyOnceWith(
    'InfoDrawer',
    expect.objectContaining({
      title: 'Press Start/stop On Cooker',
      subBodyText: expect.stringMatching(/^CAUTION/),
    }),
    { kind: 'mustRead' },
  );
  await report(next);
  expect(hide).toHaveBeenCalledWith('key');
  expect(hook.current.isWaitingForUserAction).toBe(false);
  expect(count()).toEqual(expected);
});

test.each<[string, CloseResult, number[]]>([
  ['the user closes', {}, [0, 1, 1]],
  ['other code closes', { data: 'key' }, [0, 0, 0]],
  ['couldn’t be rendered', { data: 'key', failed: true }, [0, 0, 0]],
])('only a user who closes the dialog cancels the cook: a dialog that %s', async (_, result, expected) => {
  const { hook, report, close, count } = follow();
  await report('PENDING_COOKING');
  await close(result);
  expect(count()).toEqual(expected);
  // The cancel command hasn't reached the cooker, so it still waits for its Start button.
  expect(hook.current.isWaitingForUserAction).toBe(true);
  await report('STANDBY');
  expect(hook.current.isWaitingForUserAction).toBe(false);
});

// Each case changes one default of follow, so either condition alone must keep the dialog away.
// The later COOKING report must not count as a start either.
test.each([{ category: 'TV11' }, { hasSentCookCommand: false }])(
  'with %o the user isn’t asked to press the cooker’s Start button',
  async (recipe) => {
    const { report, show, count } = follow(recipe);
    await report('PENDING_COOKING');
    await report('COOKING');
    expect(show).not.toHaveBeenCalled();
    expect(count()).toEqual([0, 0, 0]);
  },
);
