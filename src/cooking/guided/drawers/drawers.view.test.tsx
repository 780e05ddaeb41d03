/*
 * Opens the guided cooking drawers in a browser against a test store, and checks what they show,
 * store and send. Each test starts its own store with a prepared kitchen, opens a dialog through
 * `modalPortal`, then acts as the user or dispatches a report as a device would. Results are read
 * from the page, from the store's state or from the list of dispatched actions. Dialogs are closed
 * after each test because the portal is shared between them.
 */
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { totalTimeSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import type { slices } from '@/state/slices';
import { answerStatusRequests } from '@/testing/answerStatusRequests';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { createDonenessCommand, createGuidedKitchenState, createRecipe, guidedIds } from '../testing';

/**
 * Deliberately not in order of temperature, as the doneness levels of a step are sorted before
 * they are used.
 */
const steak = createDonenessCommand('Well Done', 'Medium Rare', 'Medium', 'Rare');

/**
 * Renders a fresh kitchen and returns its store. The options that aren't named here, such as
 * `done` and `isIdle`, go on to the kitchen's state; `report` is what a status request gets as its
 * answer.
 */
function start({
  doneness = steak,
  report,
  ...kitchen
}: {
  doneness?: typeof steak;
  /** The oven's response when the app requests its state. */
  report?: DeviceRecord;
  done?: number;
  isIdle?: boolean;
} = {}) {
  const recipe = createRecipe('chocolate-chip-cookies', doneness);
  // Gives the first ingredient a video, which the ingredient test plays. The change must come
  // before the store is created from the recipe.
  Object.assign(recipe.ingredients[0] ?? {}, { video: 'https://videos/flour.mp4' });
  const app = startTestStore<typeof slices>({
    state: createGuidedKitchenState({ recipe, ...kitchen }),
    families: [answerStatusRequests(report)],
  });
  renderView(<DialogStage store={app.store} />);
  return app;
}

/**
 * Exact matching matters: "Cooking" would otherwise also match longer texts that contain it.
 */
const text = (content: string) => page.getByText(content, { exact: true });
const expectClosed = () => expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
/**
 * Picks the cook updates out of the recorded actions, so the tests can count the commands meant
 * for the oven.
 */
const sent = ({ actions }: ReturnType<typeof start>) => actions.filter(deviceActionCreators.updateCook.match);

afterEach(closeDialogs);

test('the appliance drawer shows the given appliance, and follows its reports', async () => {
  const { dispatch } = start();
  modalPortal.show('ApplianceDrawer', { deviceId: 'cooker' });
  await expect.element(text('Building Pressure')).toBeVisible();
  const state = { operating_state: OPERATING_STATE.COOKING };
  // Stands in for a report from the cooker while the drawer is open. The new text must appear
  // without opening the drawer again.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state } }));
  await expect.element(text('Cooking')).toBeVisible();
  await text('Got it').click();
  await expectClosed();

  modalPortal.show('ApplianceDrawer', { deviceId: 'oven' });
  await expect.element(text('Oven & Co.')).toBeVisible();
  await expect.element(text('350°F')).toBeVisible();
});

test('a disconnected appliance doesn’t show its last state', async () => {
  const { dispatch } = start();
  modalPortal.show('ApplianceDrawer', { deviceId: 'cooker' });
  await expect.element(text('Building Pressure')).toBeVisible();
  // Changes the connection but not the cooker's state, so the old state is still in the store and
  // the drawer itself has to hide it.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { is_wifi_connected: 0 } }));
  await expect.element(text('Disconnected')).toBeVisible();
  await expect.element(text('Building Pressure')).not.toBeInTheDocument();
  await expect.element(text('Total Cook Time')).not.toBeInTheDocument();
});

// Both cases get the same refusal, and differ in the cooking time that the oven reports
// afterwards. With 900 s the change didn't happen: a toast appears and no time is stored. With 660
// s the oven already has the wanted time, so there is no toast and 660 is stored.
test.each([
  ['has to be repeated if it fails', 900, 'Command Failed', undefined],
  ['succeeds if the oven already reports the new time', 660, undefined, 660],
])('changing the doneness during a cook %s', async (_, cooking_time, failure, chosen) => {
  // Removes a toast left by an earlier case, which would otherwise be taken for this one's.
  toasts.hide();
  const settings = { cooking_methods: [{ method_id: 'bake', cooking_time }] };
  const app = start({ report: { cooking_sessions: [{ session_id: 'guided', settings }] } });
  const { promise } = modalPortal.show('DonenessDrawer', guidedIds);
  const slider = page.getByRole('slider');
  // The slider starts at Medium with 145°F, so choosing another level is a real change that needs
  // a command.
  await expect.element(slider).toHaveAttribute('aria-valuetext', 'Medium');
  await expect.element(text('145°F')).toBeVisible();
  await text('Med Rare').click();
  await expect.element(text('135°F')).toBeVisible();
  await page.getByRole('button', { name: 'Next' }).click();

  await expect.poll(() => sent(app)).toHaveLength(1);
  const [command] = sent(app);
  // The command carries the time of the chosen level, 660 s, for the running session and its
  // method. The request id is generated, so just its type is checked.
  expect(command?.payload).toEqual({
    deviceId: 'oven',
    sessionId: 'guided',
    requestId: expect.any(String),
    data: { method_id: 'bake', settings: { cooking_time: 660 } },
  });

  // The response must be stored under a key made from the command's own request id and the device,
  // or the drawer would go on waiting.
  const requestId = commandResponseKey(command?.payload.requestId ?? '', 'oven');
  const answer = (status: { loading: boolean; error?: PromiseError }) =>
    app.dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
  // Responses arrive in two steps. While the first one says loading, the button must be disabled
  // so that a second press can't send the command again.
  answer({ loading: true });
  await expect.element(page.getByRole('button', { name: 'Next' })).toBeDisabled();
  answer({ loading: false, error: getPromiseError('Refused') });
  // Resolves when the dialog is finished, in the failed case too. The checks below need the
  // outcome to be settled.
  await promise;
  expect(toasts.getShown()?.text1).toBe(failure);
  expect(totalTimeSelector(app.getState(), { recordedDataId: 'guided' })).toBe(chosen);
  // Still one command: the drawer doesn't repeat it by itself after the refusal.
  expect(sent(app)).toHaveLength(1);
});

// A level's own time is stored unchanged, and a missing one is stored as 0.
test.each([
  [600, 600],
  // If a level has no time, the recipe's steps define it.
  [undefined, 0],
])(
  'before the oven has started, a doneness level with %s s is only stored',
  async (total_time, storedTime) => {
    const doneness = createDonenessCommand('Rare');
    // Assigning an undefined `total_time` overwrites whatever time the helper gave the level,
    // which makes the second case a level without a time.
    Object.assign(doneness.properties?.doneness_list?.[0] ?? {}, { total_time });
    const app = start({ isIdle: true, doneness });
    const { promise } = modalPortal.show('DonenessDrawer', guidedIds);
    await expect.element(text('125°F')).toBeVisible();
    // With a single level there is nothing to choose, so no slider is shown, but the user still
    // confirms the level.
    await expect.element(page.getByRole('slider')).not.toBeInTheDocument();
    await page.getByRole('button', { name: 'Next' }).click();
    await promise;
    expect(totalTimeSelector(app.getState(), { recordedDataId: 'guided' })).toBe(storedTime);
    // An idle oven has no cook to change, so nothing may be sent.
    expect(sent(app)).toEqual([]);
  },
);

// Nothing is clicked here. If the dialog waited for an answer, the promise wouldn't resolve and
// the test would time out.
test('the question about the doneness closes automatically if the recipe has no doneness levels', async () => {
  start({ doneness: createDonenessCommand() });
  await modalPortal.show('DonenessDrawer', guidedIds).promise;
});

test('only the ingredients of the current step can be ticked off', async () => {
  // With two steps done, brown sugar belongs to an earlier step and is ticked and locked, while
  // the chocolate chips can be ticked off now.
  const { getState } = start({ done: 2 });
  modalPortal.show('IngredientDrawer', { recipeId: 'recipe' });
  const box = (name: string) => page.getByRole('checkbox', { name });
  await expect.element(box('1/2 c brown sugar')).toBeChecked();
  await expect.element(box('1/2 c brown sugar')).toBeDisabled();
  await box('3/4 c chocolate chips').click();
  await expect.element(box('3/4 c chocolate chips')).toBeChecked();

  await page.getByRole('button', { name: 'Play video: flour' }).click();
  await expectClosed();
  // Playing a video closes the drawer and puts the ingredient's URL in the store. The value is
  // polled because it may be set after the click returns.
  await expect.poll(() => getState().GuidedCooking.ingredientVideoSource).toBe('https://videos/flour.mp4');
});

test('a probe only shows the target temperature that was set for it', async () => {
  const { dispatch } = start();
  // Adds a second probe that isn't the selected one, for the last part of the test.
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'other', probe: { name: 'Probe 2' } }));
  modalPortal.show('ProbeInfoDrawer', { probeAddress: 'probe' });
  // 134.5 °F, rounded up.
  await expect.element(text('135°F')).toBeVisible();
  await expect.element(text('145°F')).toBeVisible();
  // The probe's readings arrive through the hub, so disconnecting the hub must replace the reading
  // with dashes although the probe itself hasn't changed.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected: 0 } }));
  await expect.element(text('---')).toBeVisible();
  await expect.element(text('135°F')).not.toBeInTheDocument();
  dialogs.hideAll();
  await expectClosed();
  modalPortal.show('ProbeInfoDrawer', { probeAddress: 'other' });
  await expect.element(text('Probe 2')).toBeVisible();
  // The target in the store belongs to the first probe, so the second probe's drawer must leave
  // the row out.
  await expect.element(text('Target Temp')).not.toBeInTheDocument();
});
