/*
 * Tests a recipe session through its hooks, on a store filled by createPlayingState: moving
 * between steps, the steps' timers, and the main button of useActionButton. The button's type is
 * checked first for various steps and appliances. Later tests press it and look for a dialog, a
 * cook command or a change of step. Dialogs are observed with a spy on modalPortal.show and never
 * answered, so the tests see the state before the user's choice.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { useCurrentStep, useStep } from '@/cooking/unused/useStep';
import { useCurrentStepTimer, useStepTimerByNumber, useViewedStepTimer } from '@/cooking/unused/useStepTimer';
import { useAppSelector } from '@/state/access/hooks';
import { selectCurrentStepNumber } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { braisedBeef } from '../samples/braisedBeef';
import { grilledChicken } from '../samples/grilledChicken';
import { salmon } from '../samples/salmon';
import { createPlayingState, type PlayingOptions } from '../testing';
import { useActiveTimer } from './stepTimers';
import { useActionButton } from './useActionButton';

/**
 * The salmon recipe is only a default: a recipe in playing replaces it because it is spread later.
 */
const start = (playing: Partial<PlayingOptions>) =>
  startTestStore({ state: createPlayingState({ recipe: salmon, ...playing }) });

test('the recipe can go to the next and the previous step, but not beyond the last and the first', () => {
  const hook = renderHook(start({ step: 6 }), () => ({ ...useCurrentStep(), fourth: useStep(4) }));
  const changeStep = (action: 'goToNextStep' | 'goToPreviousStep' | 'completeStep') => {
    act(() => hook.current[action]());
    return hook.current.currentStepNumber;
  };
  expect(hook.current).toMatchObject({ totalSteps: 7, hasTimer: true, hasApplianceInstruction: false });
  expect(hook.current.fourth).toMatchObject({ step: { section: 'Roast' }, isCompleted: true });
  // The array's elements are evaluated in order: the first call goes from step 6 to 7, the second
  // has to stay at 7, and isLastStep is read after both.
  expect([changeStep('goToNextStep'), changeStep('goToNextStep'), hook.current.isLastStep]).toEqual([
    7,
    7,
    true,
  ]);
  expect([changeStep('goToPreviousStep'), changeStep('completeStep')]).toEqual([6, 7]);
  act(() => hook.current.goToStep(1));
  expect([hook.current.isFirstStep, changeStep('goToPreviousStep')]).toEqual([true, 1]);
});

test('a step’s timer returns its times and progress, and can be started and changed', () => {
  const paused = { status: 'paused', remainingSeconds: 45 } as const;
  // The recipe is at step 4 while step 1 is on screen and step 6 has the paused timer, so each of
  // the hooks has to find its timer in a different way.
  const hook = renderHook(start({ step: 4, viewed: 1, timers: { 6: paused } }), () => ({
    current: useCurrentStepTimer(),
    viewed: useViewedStepTimer(),
    sixth: useStepTimerByNumber(6),
    active: useActiveTimer(),
  }));
  const { current, viewed, sixth, active } = hook.current;
  expect(current).toMatchObject({ formattedTime: '25:00', progress: 0, isIdle: true });
  // Without a timer the status is undefined, so even isIdle is false, and a duration of 0 gives
  // progress 0 instead of a division by zero.
  expect(viewed).toMatchObject({ hasTimer: false, formattedTime: '0:00', progress: 0, isIdle: false });
  // Of 90 seconds 45 remain, so the progress is 1 - 45 / 90 = 0.5.
  expect(sixth).toMatchObject({ formattedTime: '0:45', formattedDuration: '1:30', progress: 0.5 });
  expect(active.timer).toBe(sixth.timer);

  // The viewed step has no timer, so this call must do nothing and the paused timer stays the
  // active one.
  act(() => viewed.startTimer());
  expect(hook.current.active.timer).toBe(sixth.timer);
  act(() => current.startTimer());
  // A running timer takes precedence over a paused one.
  expect(hook.current.active).toMatchObject({ timer: { stepNumber: 4 }, isRunning: true });
  // Taking 60 seconds off shortens the duration from 90 to 30, while the remaining 45 stop at 0
  // instead of going negative. Progress is then 1 - 0 / 30 = 1.
  act(() => sixth.adjustTimer(-60));
  expect(hook.current.sixth).toMatchObject({ remainingSeconds: 0, formattedDuration: '0:30', progress: 1 });
});

const bake = {
  instruction_type: 'START_COOK',
  device_category: 'TV11',
  appliance_code: 'tv11_smart_oven',
  function_code: 'bake',
  parameters: { temperature_f: 350 },
};
/**
 * The merge is shallow: parameters passed in replace those of bake entirely, including its
 * temperature. The second step keeps the first from being the last one, so its fallback button is
 * 'next' and not 'done'.
 */
const describeStep = (instruction: object) => ({
  'torvel:instructions': [{ steps: [{ appliance_instruction: { ...bake, ...instruction } }, 'Eat.'] }],
});
const oven = { appliance: 'oven', step: 1 } as const;

// A waiting oven only gives 'waiting' if the cook command was sent for this step. The rack light
// gives 'next' even without an oven, so that instruction must not count as something to cook.
test.each<[string, object, Partial<PlayingOptions>, string]>([
  ['an idle oven', {}, oven, 'start_cooking'],
  ['an oven that waits for its Start button', {}, { ...oven, state: 'ATTENDED_BLOCK' }, 'next'],
  [
    'an oven that waits for its Start button to begin the step',
    {},
    { ...oven, state: 'ATTENDED_BLOCK', linked: { hasSentCookCommand: true } },
    'waiting',
  ],
  ['an oven that is preheating', {}, { ...oven, state: 'PREHEAT' }, 'next'],
  ['no oven', {}, { step: 1 }, 'link_device'],
  ['a cooker in place of the oven', {}, { ...oven, appliance: 'cooker' }, 'link_device'],
  ['a rack that only lights up', { function_code: 'set_rack_led' }, { step: 1 }, 'next'],
  ['a function that no oven has', { function_code: 'juggle' }, oven, 'next'],
])('the main button has the right function for a step with %s', (_, instruction, playing, buttonType) => {
  const app = start({ recipe: describeStep(instruction), ...playing });
  expect(renderHook(app, useActionButton).current.buttonType).toBe(buttonType);
});

const rice = {
  device_category: 'TP21',
  appliance_code: 'tp21_smart_cooker',
  parameters: { cooking_method: 'METHOD_RICE' },
};
const untilHot = { instruction_type: 'START_COOK', parameters: { target_temp_f: 145 } };
const toast = { function_code: 'toast', parameters: {} };
interface StepOptions {
  untilHot?: object;
}
const setTime = ['TimePickerDrawer', 'Set Time'];

test.each<[string, object, Partial<PlayingOptions>, (string | undefined)[]]>([
  ['has a time', { parameters: { duration_minutes: 9 } }, oven, []],
  ['ends by itself', toast, oven, []],
  ['has no time', {}, oven, setTime],
  ['has no time, on a cooker', rice, { ...oven, appliance: 'cooker' }, setTime],
  ['needs a probe, but none is selected', { untilHot }, oven, ['InfoDrawer', 'No Probe Selected']],
])(
  'only missing information is asked for before the start of a cook that %s',
  (_, { untilHot: probe, ...own }: StepOptions, playing, expectedDialog) => {
    const show = vi.spyOn(modalPortal, 'show');
    const recipe = describeStep(own);
    // The probe instruction sits next to the appliance instruction in the step, not inside it, so
    // describeStep can't add it. It is undefined in rows without untilHot.
    Object.assign(recipe['torvel:instructions'][0]?.steps[0] ?? {}, { probe_instruction: probe });
    const app = start({ recipe, ...playing });
    const hook = renderHook(app, () => useActionButton(() => undefined));
    act(() => hook.current.onPress());
    // The empty default allows for a dialog that was never shown: name and title are then
    // undefined, and the filter below leaves an empty array to compare.
    const [[name, props] = []] = show.mock.calls as [string, { title: string }][];
    expect([name, props?.title].filter(Boolean)).toEqual(expectedDialog);
    // The command must be sent exactly when nothing is asked; an open dialog holds it back.
    expect(app.actions.some(v2.sendCookCommand.match)).toBe(expectedDialog.length === 0);
  },
);

// Expected are the step after the press and the number of dialogs. From step 3 the recipe moves on
// to 4 without a question; at step 4 it stays there, because the question is still open.
test.each([
  ['continues isn’t asked to confirm', 3, [4, 0]],
  ['ends with the step is asked to confirm', 4, [4, 1]],
])('a user who advances while the oven preheats for a cook that %s', (_, step, expected) => {
  const show = vi.spyOn(modalPortal, 'show');
  const hook = renderHook(start({ step, appliance: 'oven', state: 'PREHEAT' }), () => ({
    ...useActionButton(),
    step: useAppSelector(selectCurrentStepNumber),
  }));
  expect(hook.current.isDisabled).toBe(false);
  act(() => hook.current.onPress());
  expect([hook.current.step, show.mock.calls.length]).toEqual(expected);
});

// The running timer belongs to step 4 in both rows, yet the question must also come up at step 3.
// Only the label of the first button differs.
test.each([
  ['continues', 3, 'Skip'],
  ['ends as well', 4, 'Skip & Stop Cook'],
])('the question about skipping a timer says whether the cook %s', (_, step, button) => {
  const show = vi.spyOn(modalPortal, 'show');
  const running = { status: 'running', remainingSeconds: 45 } as const;
  const hook = renderHook(
    start({ step, timers: { 4: running }, appliance: 'oven', state: 'COOKING' }),
    useActionButton,
  );
  act(() => hook.current.onPress());
  const buttons = [expect.objectContaining({ children: button }), expect.anything()];
  expect(show).toHaveBeenCalledWith('InfoDrawer', expect.objectContaining({ title: 'Skip Timer?', buttons }));
});

test.each<[string, Partial<PlayingOptions>, string]>([
  ['an oven', { step: 4, appliance: 'oven', state: 'COOKING' }, 'The oven is'],
  [
    'a cooker',
    { recipe: braisedBeef, step: 6, appliance: 'cooker', cook: { operating_state: 4 } },
    'The cooker is',
  ],
  [
    'a grill',
    { recipe: grilledChicken, step: 9, appliance: 'hub', linked: { isProbeCooking: true } },
    'Your food',
  ],
])('the question about skipping the cook of %s names what is cooking', (_, playing, text) => {
  const show = vi.spyOn(modalPortal, 'show');
  // The step's timer is already finished, so that the question is about the cook and not about
  // skipping the timer.
  const timers = { [playing.step ?? 0]: { status: 'finished' } as const };
  const hook = renderHook(start({ ...playing, timers }), useActionButton);
  act(() => hook.current.onPress());
  const question = expect.objectContaining({ bodyText: expect.stringContaining(text) });
  expect(show).toHaveBeenLastCalledWith('InfoDrawer', question);
});

// Step 7 is the last one of the default recipe. Ending it asks for confirmation in both states,
// and only the text depends on whether the oven still cooks.
test.each([
  ['COOKING', /^The oven is still cooking/],
  ['DONE', /^Are you sure/],
])('the question about ending a recipe mentions a running cook: oven state %s', (state, text) => {
  const show = vi.spyOn(modalPortal, 'show');
  const hook = renderHook(start({ step: 7, appliance: 'oven', state }), useActionButton);
  act(() => hook.current.onPress());
  const question = expect.objectContaining({ bodyText: expect.stringMatching(text) });
  expect(show).toHaveBeenLastCalledWith('InfoDrawer', question);
});

test('there is no question about stopping an oven that is done, even after a cook with a probe', () => {
  const show = vi.spyOn(modalPortal, 'show');
  // The probe is still marked as cooking although the oven is DONE. The oven's state has to decide
  // here, or the user would be asked to stop a cook that is over.
  const linked = { isProbeCooking: true };
  const timers = { 4: { status: 'finished' } } as const;
  const hook = renderHook(
    start({ step: 4, timers, appliance: 'oven', state: 'DONE', linked }),
    useActionButton,
  );
  act(() => void hook.current.onPress());
  expect(show).not.toHaveBeenCalled();
});
