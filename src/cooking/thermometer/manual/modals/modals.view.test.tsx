/*
 * Tests the three dialogs together with the sagas that turn their changes into hub commands.
 * `openKitchen` starts a store with a running roast and a mock hub, which records commands in
 * `sent` and refuses those named in a list. A test opens a dialog through `modalPortal`, moves the
 * wheel with `turnWheel`, confirms, and compares the commands. As the mock hub and the tests share
 * the list of refused commands, a test can take a name out of it to let the next attempt succeed.
 */
import { put, select, takeEvery } from 'typed-redux-saga';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createMockHub, steakAlertRules } from '@/cooking/thermometer/testing';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Load the dialogs here, so that loading them doesn't count towards a test's time limit.
await preloadDialogs('RestTimeModal', 'RemoveFromHeatModal', 'TargetTemperatureModal');

// Dialogs and toasts are kept outside the rendered view, so one that is left open would show up in
// the next test.
afterEach(() => {
  dialogs.hideAll();
  toasts.hide();
});

/** Makes the hub report new alert rules as soon as it has received them. */
function* reportRules() {
  yield* takeEvery(deviceActionCreators.deviceSetCommand, function* ({ payload: { data } }) {
    const { notifications = [] } = data as { notifications?: CookingStateNotification[] };
    // Commands that change or delete a rule carry no list of new ones, so there is nothing to
    // report for them.
    if (notifications.length === 0) return;
    const known = (yield* select(uniqueProcessSelector, { processId: 'roast' }))?.cooking_state_notifications;
    // Append to the known rules instead of replacing them. Later steps of a test need both the old
    // rules and the added ones in the store.
    const process = { cooking_state_notifications: [...(known ?? []), ...notifications] };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
  });
}

/** Simulates a hub with a manual roast. The roast is removed from the heat 10 °F below its target. */
function openKitchen(refusedCommands: string[] = []) {
  const { sent, answerCommands } = createMockHub(refusedCommands);
  // Copies the shared rule with another temperature, so that the original stays unchanged for
  // other tests.
  const removal = { ...steakAlertRules.remove, condition: { internal_temp: { gte: 190 } } };
  const app = startTestStore({
    families: [cookCommandSaga, deviceCommandSaga, answerCommands, reportRules],
    state: {
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            is_wifi_connected: 1,
            device: { model_number: 'TV12-1-HUB', manifest_version: '1.2.0' },
          },
        },
        recordedData: { roast: { resting_time: 10 } },
      },
      Process: {
        uniqueProcesses: {
          roast: {
            sessionId: 'roast',
            deviceId: 'hub',
            probe_address: 'p',
            model_number: 'TV12-1-HUB',
            type: COOKING_CATEGORY.MANUAL,
            internal_temp: 80,
            target_temp: 200,
            cooking_state_notifications: [removal, steakAlertRules.closing],
          },
        },
      },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  renderView(<DialogStage store={app.store} />);
  // `recorded` is a function, so that a call reads the state at that moment and not the one at the
  // start.
  return { sent, recorded: () => app.getState().Device.recordedData.roast };
}

const live = { deviceId: 'hub', sessionId: 'roast' };
const button = (name: string) => page.getByRole('button', { name });
const dialog = page.getByRole('dialog');

/** Presses keys on a wheel, and waits after each until the value has changed. */
async function turnWheel(name: string, ...keys: string[]) {
  const wheel = page.getByRole('slider', { name });
  await expect.element(wheel).toBeVisible();
  // The keys go to the focused element, so the wheel needs the focus before the first one.
  (wheel.element() as HTMLElement).focus();
  const read = () => wheel.element().getAttribute('aria-valuetext');
  for (const key of keys) {
    const before = read();
    await userEvent.keyboard(`{${key}}`);
    // The next key starts from the value that the wheel has by then, so pressing it too early
    // could lose a step. A key that leaves the value as it is, such as `Home` at the lower end,
    // would make this time out.
    await expect.poll(read).not.toBe(before);
  }
}

test('a resting time can be added to a cook, changed and removed', async () => {
  const { sent, recorded } = openKitchen();
  const onPress = vi.fn();
  // Runs one round: open, turn, confirm, and wait until the dialog is gone, so that the next round
  // doesn't find the old one.
  const set = async (props: { initialRestTime?: number; notificationId?: string }, ...keys: string[]) => {
    modalPortal.show('RestTimeModal', { ...live, ...props, onPress });
    await turnWheel('minutes', ...keys);
    await button('Set').click();
    await expect.element(dialog).not.toBeInTheDocument();
  };
  // The wheel starts at 1 minute, so one step up gives 2 minutes, sent as a timer of 120.
  await set({}, 'ArrowUp');
  // `notificationId` tells the dialog that a resting time exists. It isn't part of the change that
  // the dialog sends.
  await set({ initialRestTime: 2, notificationId: 'rest' }, 'ArrowUp');
  expect(recorded()).toMatchObject({ resting_time: 10 });
  // `Home` turns the wheel to 0, which deletes the rule. Only then does the recorded resting time
  // disappear.
  await set({ initialRestTime: 3, notificationId: 'rest' }, 'Home');
  expect(recorded()?.resting_time).toBeUndefined();
  // Set the same time again, and remove a resting time that isn't set. Neither sends a command.
  await set({ initialRestTime: 3, notificationId: 'rest' }, 'ArrowUp', 'ArrowDown');
  await set({}, 'Home');

  // The parent hears of a choice even if no command follows: these are five calls, but the last
  // two rounds send nothing.
  expect(onPress.mock.calls).toEqual([[2], [3], [0], [3], [0]]);
  // The app makes the id of the added rule itself, so any string is accepted. For the old closing
  // rule the id is known and replaces this one.
  const rule = { session_id: 'roast', notification_id: expect.any(String) };
  expect(sent).toEqual([
    [
      'set-notification/cooking-state',
      {
        session_id: 'roast',
        notifications: [expect.objectContaining({ timer: 120 }), expect.objectContaining({ timer: 300 })],
      },
    ],
    ['delete-notification/cooking-state', { ...rule, notification_id: 'closing' }],
    ['update-notification/cooking-state', { ...rule, update: { timer: 180 } }],
    ['delete-notification/cooking-state', rule],
  ]);
});

test('before a cook, the parent receives the choice, even if it was cleared', async () => {
  const { sent } = openKitchen();
  const onPress = vi.fn();
  // Without the ids of a cook, the dialog isn't live, so confirming just calls the parent.
  modalPortal.show('RemoveFromHeatModal', { targetTemperature: 160, onPress });
  await turnWheel('°F', 'ArrowUp');
  await button('Set').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // `Clear` is offered because there is an initial temperature and no running cook.
  modalPortal.show('RemoveFromHeatModal', { initialTemperature: 150, onPress });
  await button('Clear').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The wheel starts in the middle between 75 and 160, and was moved one step up.
  expect(onPress.mock.calls).toEqual([[118], []]);
  expect(sent).toEqual([]);
});

test('a removal temperature that the hub has refused can be set again', async () => {
  const refusedCommands = ['update-notification/cooking-state'];
  const { sent, recorded } = openKitchen(refusedCommands);
  modalPortal.show('RemoveFromHeatModal', {
    ...live,
    initialTemperature: 190,
    targetTemperature: 200,
    notificationId: 'remove',
  });
  await turnWheel('°F', 'ArrowDown');
  await button('Set').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  // A refused change must not be recorded as the user's own setting. The mark is expected once the
  // hub has accepted it.
  expect(recorded()).not.toHaveProperty('isRemoveTempSet');
  // Changes the array that the mock hub was given, so the next command is accepted.
  refusedCommands.pop();
  await button('Set').click();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(recorded()).toMatchObject({ isRemoveTempSet: true });
  const update = { condition: { internal_temp: { gte: 189 } } };
  // The app sends a refused command twice, because the hub may only have been busy.
  const order = { session_id: 'roast', notification_id: 'remove', update };
  // The first attempt accounts for two of the orders, the second attempt for the third.
  expect(sent.map(([, data]) => data)).toEqual([order, order, order]);
});

// Two steps down take the target from 200 to 198. If the removal temperature is adjusted, it keeps
// its distance of 10 and goes from 190 to 188. `undefined` means that no command for it is
// expected.
test.each([
  ['changes with it', true, 200 - 2, 190 - 2],
  ['stays the same', false, 200 - 2, undefined],
])('when the target changes, the removal temperature %s', async (_, isAdjusted, target, removal) => {
  const { sent } = openKitchen();
  modalPortal.show('TargetTemperatureModal', { deviceId: 'hub', probeAddress: 'p' });
  await turnWheel('°F', 'ArrowDown', 'ArrowDown');
  // The box is checked when the dialog opens, so one click turns the adjustment off.
  if (!isAdjusted) await page.getByRole('checkbox').click();
  await button('Set').click();
  await expect.element(dialog).not.toBeInTheDocument();
  const moved = { condition: { internal_temp: { gte: removal } } };
  // The order counts: the target is changed first, and the removal temperature follows.
  expect(sent.map(([, data]) => data)).toEqual([
    { session_id: 'roast', target_temp: target },
    ...(removal ? [{ session_id: 'roast', notification_id: 'remove', update: moved }] : []),
  ]);
  // The message is about the removal temperature, so a change of the target alone shows none.
  expect(toasts.getShown()?.text1).toBe(isAdjusted ? 'Remove From Heat Temp Updated' : undefined);
});

test('if the hub refuses a target, the removal temperature stays, and a retry changes both', async () => {
  const refusedCommands = ['update-session'];
  const { sent } = openKitchen(refusedCommands);
  modalPortal.show('TargetTemperatureModal', { deviceId: 'hub', probeAddress: 'p' });
  await turnWheel('°F', 'ArrowDown');
  await button('Set').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  refusedCommands.pop();
  await button('Set').click();
  await expect.element(dialog).not.toBeInTheDocument();
  const target = { session_id: 'roast', target_temp: 199 };
  const update = { condition: { internal_temp: { gte: 189 } } };
  const removal = { session_id: 'roast', notification_id: 'remove', update };
  // The refused target is sent twice, and no removal command follows it. The retry then sends the
  // target once and moves the removal temperature from 190 to 189.
  expect(sent.map(([, data]) => data)).toEqual([target, target, removal]);
});

test('the user gets a message if the hub doesn’t adjust the removal temperature', async () => {
  const { sent } = openKitchen(['update-notification/cooking-state']);
  modalPortal.show('TargetTemperatureModal', { deviceId: 'hub', probeAddress: 'p' });
  await turnWheel('°F', 'ArrowDown');
  await button('Set').click();
  // The target itself was accepted, so the failure of the second part is reported in a toast.
  await expect.poll(() => toasts.getShown()?.text1).toBe('Command Failed');
  // The accepted target isn't sent again. Just the refused change of the removal temperature is
  // repeated.
  expect(sent.map(([command]) => command)).toEqual([
    'update-session',
    'update-notification/cooking-state',
    'update-notification/cooking-state',
  ]);
});
