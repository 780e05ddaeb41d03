/*
 * Checks in a real browser how the drawer that waits for the oven's Start button ends, and what
 * each way of closing it does to the cook. `describeOven` builds the state, `openDrawer` renders
 * the app with it and shows the drawer, and `report` then plays the oven by updating the device in
 * the store. The outcome is read from the dispatched actions and the `onSuccess` mock. Which
 * buttons appear and what they do depends on who started the cook, the user's role and whether the
 * cook belongs to a recipe.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { pressAgain, repeatedPressesMs } from '@/testing/doublePresses';
import { startMouseDrag } from '@/testing/finger';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const RUNNING = 'DEV_STATE_COOKING_SESSION_RUNNING';

/** State with an oven that waits until the user presses Start. Its cook was sent by this phone or another one. */
const describeOven = ({ isGuided = false, reason = 1, startedBy = 'phone', role = 'OWNER' } = {}) => ({
  UserClient: { clientId: 'phone' },
  Device: {
    uniqueDevices: {
      oven: {
        device_id: 'oven',
        category_id: '4',
        device: { model_number: 'TV11' },
        role,
        device_state: RUNNING,
        appliance_session: { state: 'APPL_STATE_ATTENDED_BLOCK' },
      },
    },
    recordedData: { pizza: { startedBy, historyData: { name: 'Pizza' } } },
  },
  Process: {
    uniqueProcesses: {
      pizza: {
        sessionId: 'pizza',
        deviceId: 'oven',
        type: isGuided ? COOKING_CATEGORY.GUIDED_COOKING : COOKING_CATEGORY.PRESET,
        cookingSessions: [{ session_id: 'pizza', state_reason: reason }],
      },
    },
  },
});

/**
 * Without an argument, the cook is a preset that this phone sent, and the user is the oven's
 * owner.
 */
async function openDrawer(cook?: Parameters<typeof describeOven>[0]) {
  const app = await renderApp({ routes: [{ name: 'Main' }], state: describeOven(cook) });
  const onSuccess = vi.fn();
  const drawer = modalPortal.show('AttendedCookDrawer', {
    deviceId: 'oven',
    shouldPostHistory: true,
    onSuccess,
  });
  // Waits until the heading is completely on the screen, so that presses and swipes don't start
  // while the drawer is still outside it.
  await expect.element(page.getByRole('heading')).toBeInViewport({ ratio: 1 });
  return {
    ...app,
    ...drawer,
    report: (device: DeviceRecord) =>
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device })),
    /** Returns how often the cook was ended, reported as begun and added to the history. */
    count: () => [
      app.actions.filter(
        (action) =>
          processActionCreators.endCook.match(action) || deviceActionCreators.cancelCook.match(action),
      ).length,
      onSuccess.mock.calls.length,
      app.actions.filter(historyActionCreators.postHistory.match).length,
    ],
  };
}
type Drawer = Awaited<ReturnType<typeof openDrawer>>;

async function swipeDown() {
  const drag = await startMouseDrag(page.getByRole('heading').element());
  // Moves in several steps, so that the drawer sees a continuing drag and not a single jump.
  for (const y of [20, 120, 300, 500]) await drag.moveTo(0, y);
  await drag.lift();
}

// The numbers are those of `count`: ended, begun, added to the history. The user's own ways of
// closing end the cook, here even Close, because this phone sent it. If other code closes the
// dialog or the oven has aborted the cook, nothing may be ended.
test.each<[string, (drawer: Drawer) => unknown, number[]]>([
  ['a press on Cancel Cook', () => page.getByRole('button', { name: 'Cancel Cook' }).click(), [1, 0, 0]],
  ['a swipe that closes the dialog', swipeDown, [1, 0, 0]],
  ['a press on Close', () => page.getByRole('button', { name: 'Close' }).click(), [1, 0, 0]],
  ['other code has closed the dialog', ({ modalID }) => dialogs.hide(modalID), [0, 0, 0]],
  ['the oven has aborted the cook', ({ report }) => report({ device_state: 'DEV_STATE_STANDBY' }), [0, 0, 0]],
  [
    'a press on the oven’s Start button',
    async ({ report }) => {
      // The cook goes through three running states, but the expected counts of 1 mean that only
      // one of them may report the start and post the history. The frame after each report keeps
      // the states from being handled as one change.
      for (const state of ['PREHEAT', 'PAUSE', 'COOKING']) {
        report({ device_state: RUNNING, appliance_session: { state: `APPL_STATE_${state}` } });
        await nextFrame();
      }
    },
    [0, 1, 1],
  ],
])('the cook is ended, begun and added to the history as expected after %s', async (_, close, expected) => {
  const drawer = await openDrawer();
  await expect.element(page.getByText('Tap Start on your Torvel MiniOven')).toBeVisible();
  await expect.element(page.getByText(/^Your cook has been sent/)).toBeVisible();
  await close(drawer);
  // The counts are read only after the drawer has settled its promise. If a step didn't close the
  // drawer, the test would time out here.
  await drawer.promise;
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(drawer.count()).toEqual(expected);
});

// The drawer's last button appears where the first press landed, so a quick second press could hit
// it. For a recipe's cook, this button is Back, which ends the cook.
test("a second press on the button that sent a recipe's cook doesn't cancel the cook", async () => {
  const { store, actions } = startTestStore({ state: describeOven({ isGuided: true }) });
  const show = () => modalPortal.show('AttendedCookDrawer', { deviceId: 'oven', shouldPostHistory: false });
  renderView(
    <DialogStage store={store}>
      {/* Put the button where the drawer's last button will appear. */}
      <Button variant="primary" onPress={show} style={{ position: 'absolute', bottom: 24, width: '100%' }}>
        Next
      </Button>
    </DialogStage>,
  );
  // Without `exact`, a name would also match buttons whose names merely contain it.
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  // With `trial`, the click only checks that Back could be pressed, and doesn't press it. A real
  // click would end the cook and spoil the assertion below.
  await pressAgain(button('Next'), repeatedPressesMs, () => button('Back').click({ trial: true }));
  expect(actions.filter(processActionCreators.endCook.match)).toEqual([]);
  await closeDialogs();
});

// For another user's cook, Close only closes the drawer, unlike for the user's own cook above. Of
// these four cases, only Cancel Cook with the role `CONTROL` ends it.
test.each([
  ['CONTROL', 'Close', 0],
  ['CONTROL', 'Cancel Cook', 1],
  ['VIEW', 'Close', 0],
  ['VIEW', 'Got it', 0],
])(
  'a user with the role %s who presses "%s" ends another user\'s cook %i times',
  async (role, name, times) => {
    // The cook counts as another user's because `startedBy` differs from the state's `clientId`,
    // which is `phone`.
    const drawer = await openDrawer({ startedBy: 'another phone', role });
    await expect.element(page.getByText(/^A cook has been sent/)).toBeVisible();
    await page.getByRole('button', { name }).click();
    await drawer.promise;
    expect(drawer.count()).toEqual([times, 0, 0]);
  },
);

// `count` accepts both `endCook` and `cancelCook`, so the choice between them needs a test of its
// own.
test("cancelling a recipe's cook uses `endCook`, which also handles a refusal by the oven", async () => {
  const { promise, actions } = await openDrawer({ isGuided: true });
  await page.getByRole('button', { name: 'Back' }).click();
  await promise;
  // `cancelCook` alone doesn't report a refusal.
  expect(actions).toContainEqual(processActionCreators.endCook({ deviceId: 'oven', sessionId: 'pizza' }));
});

test('the warning about the open door stays visible after the door is closed', async () => {
  const { dispatch } = await openDrawer({ reason: 2 });
  const warning = page.getByRole('heading', { name: 'Close Door to Begin Cook' });
  await expect.element(warning).toBeVisible();
  const process = { cookingSessions: [{ session_id: 'pizza', state_reason: 1 }] };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'pizza', process }));
  // The warning was already visible before the update, so the next assertion would pass at once.
  // The frame gives the drawer time to react to the new reason first.
  await nextFrame();
  await expect.element(warning).toBeVisible();
});
