/*
 * Runs the preparation checklist in a browser, first inside the drawer with a real store, then on
 * its own with ticks in local state. The drawer's tests prepare a state, open the drawer through
 * `modalPortal` and compare the store and the recorded actions with what is on screen. The later
 * tests use `Checklist` to pass props that the drawer doesn't set, such as a device or another
 * view to scroll.
 */
import { type ComponentProps, useState } from 'react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { getPromiseError } from '@/base/errors';
import { calculatorActionCreators } from '@/state/calculator/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import type { slices } from '@/state/slices';
import { closeDialogs, DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { type CheckedSteps, toggleStep } from './preparation';
import { TimesTempsPrepView, type TimesTempsPrepViewProps } from './TimesTempsPrepView';
import { createPreparationState, sessionId } from './testing';

// Load the dialog here, so that loading it doesn't count towards a test's time limit.
await preloadDialogs('CookInstructionsDrawer');

const steps = ['Rinse the rice.', 'Add water.', 'Close the lid.'].map((description) => ({ description }));
const tip = 'Leave the lid closed.';

/**
 * The stage has to be rendered before a dialog is shown, since the dialogs appear in it.
 */
function start(state?: object) {
  const app = startTestStore<typeof slices>({ state });
  renderView(<DialogStage store={app.store} />);
  return app;
}

/**
 * `getFetches` filters the recorded actions anew on each call, so it also sees fetches made after
 * opening.
 */
function open(state: object) {
  const app = start(state);
  modalPortal.show('CookInstructionsDrawer', { deviceId: 'cooker' });
  return { ...app, getFetches: () => app.actions.filter(actions.retrieveSingleProcessInstructions.match) };
}

/**
 * Finds a step's card by part of its text, since the card has the role of a checkbox.
 */
const step = (name: RegExp) => page.getByRole('checkbox', { name });
const isOpen = () => page.getByRole('dialog').elements().length > 0;

afterEach(closeDialogs);

test('ticks are saved with the cook, and the drawer closes when the cook’s instructions are deleted', async () => {
  const { getState, getFetches, dispatch } = open(createPreparationState({ steps, tip }, { 0: true }));
  await expect.element(step(/Rinse/)).toBeChecked();
  await expect.element(step(/Add water/)).toHaveAttribute('aria-current', 'step');
  await expect.element(page.getByText(tip)).toBeVisible();

  const getTicks = () => getState().Process.uniqueProcessesInstructions[sessionId];
  await step(/Close/).click();
  // The update leaves `resultNodeId` in place beside the new ticks. The cook needs it to find its
  // steps.
  expect(getTicks()).toEqual({ resultNodeId: 'result', checkedSteps: { 0: true, 2: true } });
  await step(/Close/).click();
  // Taking a tick away stores false instead of removing the entry.
  expect(getTicks()?.checkedSteps).toEqual({ 0: true, 2: false });

  // The steps were in the store from the start, so opening the drawer must not request them.
  expect(getFetches()).toEqual([]);
  // Deleting the instructions takes the steps away from a drawer that has already shown them,
  // which is its signal to close.
  dispatch(actions.deleteProcessInstructions(sessionId));
  await expect.poll(isOpen).toBe(false);
});

test('missing steps are fetched, and the user can retry after a failure', async () => {
  const { getFetches, dispatch } = open(createPreparationState());
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  // No server answers here, so the failure is dispatched by hand to end the loading state.
  dispatch(actions.retrieveSingleProcessInstructionsFailed(getPromiseError(new Error('Away'))));
  await page.getByRole('button', { name: 'try again.' }).click();
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  // One fetch comes from opening the drawer and one from the retry, both for the same session.
  expect(getFetches().map(({ payload }) => payload)).toEqual([{ sessionId }, { sessionId }]);

  // The steps arrive as a calculator node whose id matches the cook's `resultNodeId`, which is
  // enough for the drawer to show them.
  const result = { node_id: 'result', name: 'results', data: { results: { steps } } };
  dispatch(calculatorActionCreators.getCalculatorNodesSuccess({ result }));
  await expect.element(step(/Rinse/)).toBeVisible();
});

const preset = { path: 'beef/results', version: '1', calculator_type: 'ASC' };
/**
 * The inner node has the id 'x', so the cook can be matched with the session's `resultNodeId` by
 * `result_node_id` alone.
 */
const pastCook = {
  result_node_id: 'result',
  result_node: { node_id: 'x', name: 'x', data: { results: { steps } } },
};
// Each case gives the session's instructions and the part of the state that holds the steps: the
// calculator's nodes by path for a preset, the history for an earlier cook.
test.each([
  [
    'a preset',
    { preset },
    {
      Calculator: {
        calculatorNodesByPath: {
          '': {
            [preset.path]: {
              node_id: 'y',
              name: 'y',
              data: { results: { pre_cook_instructions: steps } },
            },
          },
        },
      },
    },
  ],
  [
    'an earlier cook',
    { resultNodeId: 'result' },
    { History: { cookAgainResult: { 'TP21-6-WIFI': [pastCook] } } },
  ],
])('the drawer shows the steps of a cook that was started from %s', async (_, instructions, state) => {
  const cook = createPreparationState();
  // Replaces the prepared instructions before the store starts, so that the steps can't be found
  // in the usual way.
  cook.Process.uniqueProcessesInstructions[sessionId] = instructions as never;
  open({ ...cook, ...state });
  await expect.element(step(/Rinse/)).toBeVisible();
});

/**
 * Plays the parent's part: it keeps the ticks and passes them back after each press. Without that
 * the cards would never change.
 */
function Checklist({
  initial = {},
  ...props
}: Partial<TimesTempsPrepViewProps> & { initial?: CheckedSteps }) {
  const [checkedSteps, setCheckedSteps] = useState(initial);
  return (
    <PortalDrawer size="large" noScrollView={true}>
      <TimesTempsPrepView
        {...props}
        checkedSteps={checkedSteps}
        onStepPress={(index) => setCheckedSteps(toggleStep(checkedSteps, index))}
      />
    </PortalDrawer>
  );
}

function openChecklist(props: ComponentProps<typeof Checklist>) {
  start();
  dialogs.show(() => <Checklist {...props} />, { hideBackdrop: true });
}

test('pressing a button in a step doesn’t tick the step', async () => {
  // Stubs the first two calls, so the scale doesn't open. Later calls reach the real `show`, which
  // the explanation of indirect heat needs, so both scales have to be pressed before it.
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValueOnce({} as never)
    .mockReturnValueOnce({} as never);
  onTestFinished(() => show.mockRestore());
  openChecklist({
    steps: [
      { description: 'Weigh the rice.', data: { weight: 480, is_indirect_heat: true } },
      { description: 'Weigh the beans.', data: { weight: 120 } },
      { description: 'Turn a burner off.', data: { is_indirect_heat: true } },
    ],
    device: { device_id: 'cooker' },
  });
  const scales = page.getByRole('button', { name: 'Weigh' });
  // The second scale is pressed first, which shows that each button uses its own step's weight:
  // 120 gives half a cup and 480 gives two.
  await scales.nth(1).click();
  await scales.nth(0).click();
  const drawerProps = { deviceId: 'cooker', context: 'times_temps_steps' };
  expect(show.mock.calls).toEqual([
    ['ScaleDrawer', { ...drawerProps, target: 120, scaleText: '0.50 cup' }],
    ['ScaleDrawer', { ...drawerProps, target: 480, scaleText: '2.00 cups' }],
  ]);

  // The first step is marked for indirect heat as well, but its weight takes precedence, so just
  // one button has this name.
  await page.getByRole('button', { name: 'INDIRECT HEAT ZONE' }).click();
  await page.getByRole('button', { name: 'Got It' }).click();
  await expect.element(page.getByText(/turn the burners/)).not.toBeInTheDocument();
  expect(page.getByRole('checkbox', { checked: true }).elements()).toEqual([]);
});

// Ticking the second step leads to the first, and ticking the first leads to the third. After the
// third nothing is left, so three presses scroll twice.
test('each tick scrolls to the first step without a tick', async () => {
  const scrollTo = vi.fn();
  // The extra height of 1000 keeps the targets above 0. Without it the place of the first step
  // would be cut off at 0.
  openChecklist({ steps, scrollRef: { current: { scrollTo } }, scrollExtraHeight: 1000 });
  const getPlaces = () => scrollTo.mock.calls.map(([{ y }]) => y);
  await step(/Add water/).click();
  await step(/Rinse/).click();
  await step(/Close/).click();
  const [first, last] = getPlaces();
  expect(first).toBeGreaterThan(0);
  expect(last).toBeGreaterThan(first + 100);
  expect(getPlaces()).toHaveLength(2);
});

// The second step starts collapsed because the first one is next. Ticking the first opens it, the
// user can still close it, and pressing the toggle doesn't tick the step.
test('a collapsed picture opens when its step is next', async () => {
  const image = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" id="lid.gif"/>';
  openChecklist({
    steps: steps.map((one, index) => (index === 1 ? { ...one, image } : one)),
    isStepsCollapsible: true,
  });
  const toggle = page.getByRole('button', { name: 'Details: Step 2' });
  await expect.element(toggle).toHaveAttribute('aria-expanded', 'false');
  await step(/Rinse/).click();
  await expect.element(toggle).toHaveAttribute('aria-expanded', 'true');
  await toggle.click();
  await expect.element(toggle).toHaveAttribute('aria-expanded', 'false');
  await expect.element(step(/Add water/)).not.toBeChecked();
});
