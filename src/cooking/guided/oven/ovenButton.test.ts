/*
 * Checks the decisions behind the oven recipe's button: what it does, whether it can be pressed
 * and what it says. The button functions are pure, so their tests pass plain objects, starting
 * from a step that can simply be completed and changing single facts. The selectors for counting
 * and warnings need a whole state, which comes from a test store filled with baking options.
 * Because the button's rules are ordered, one test checks their precedence and a table covers the
 * combinations.
 */
import { expect, test } from 'vitest';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionCookingState } from '@/base/catalogue/ovenStates';
import { CTAVariantEnum as CTA, GCWarning } from '@/state/guidedCooking/model';
import { StepCookState } from '@/state/guidedCooking/stepCookState';
import { startTestStore } from '@/testing/testStore';
import {
  getOvenButtonText,
  getOvenButtonVariant,
  isOvenButtonDisabled,
  type OvenState,
  type RecipeState,
} from './ovenButton';
import { isOvenCountingSelector } from './ovenCounting';
import { ovenWarningSelector } from './ovenWarning';
import { type BakingOptions, createBakingState, ids } from './testing';

const standby = { deviceState: 'DEV_STATE_STANDBY', isCountingDown: false };
/**
 * Describes a running oven. The short name gets the prefix of the appliance states, so PREHEAT
 * becomes APPL_STATE_PREHEAT. Later fields override the defaults, such as isCountingDown.
 */
const cook = (state: string, more?: Partial<OvenState>): OvenState => ({
  deviceState: 'DEV_STATE_COOKING_SESSION_RUNNING',
  state: `APPL_STATE_${state}`,
  isCountingDown: false,
  ...more,
});
/**
 * Marks a section that waits for a hot oven. Without it, the preheating states don't affect the
 * button.
 */
const whenHot = { condition: 'preheat_done' };

/** A step that can simply be completed. */
const plain: RecipeState = {
  isJumpStart: false,
  isLinking: false,
  mustBeLinked: true,
  isLinked: true,
  isLookAhead: false,
  isShown: true,
  isSettling: false,
  isMarking: false,
  hasFailed: false,
  isPendingStart: false,
  isTimerStep: false,
  hasTimer: false,
  isScrolling: false,
  needsDoneness: false,
  isSmart: false,
  isLastStep: false,
};

/** For each rule, the fact that makes it match. Each rule must win against all rules below it. */
const rules: [keyof RecipeState, boolean, string][] = [
  ['isJumpStart', true, CTA.JUMP_START],
  ['isLinking', true, CTA.CONNECTING],
  ['isLinked', false, CTA.NOT_LINKED],
  ['isLookAhead', true, CTA.LOOK_AHEAD_LINK],
  ['isShown', false, CTA.BACK_TO_CURRENT],
  ['hasFailed', true, CTA.TRY_AGAIN],
  ['isTimerStep', true, CTA.START_TIMER],
  ['needsDoneness', true, CTA.SET_DONENESS],
  ['isSmart', true, CTA.SET_UNIT],
  ['isLastStep', true, CTA.LAST_STEP],
];

test('the first matching rule decides what the button does', () => {
  // Starts with the facts of all listed rules set at once, so that each rule competes with all
  // those after it.
  const input = { ...plain, ...Object.fromEntries(rules.map(([name, value]) => [name, value])) };
  // Reads the variant, then puts that rule's fact back to its plain value before the next round.
  // The first round finds JUMP_START. With isJumpStart false again, the second finds CONNECTING,
  // and so on until nothing matches and NEXT is left. The callback changes the shared input, so
  // the order of the table matters.
  const found = rules.map(([name]) => {
    const variant = getOvenButtonVariant(input, standby);
    Object.assign(input, { [name]: plain[name] });
    return variant;
  });
  expect([...found, getOvenButtonVariant(input, standby)]).toEqual([
    ...rules.map(([, , variant]) => variant),
    CTA.NEXT,
  ]);
});

// Each row changes a few facts of the plain step and pairs them with an oven. The rows cover
// exceptions inside the rules as well as their order. For example, hasFailed alone would give
// TRY_AGAIN, but isPendingStart switches that rule off and the next one gives SLIDE_TO_SKIP. In
// the row with isLastStep, the preheating oven wins because its rule comes before LAST_STEP.
test.each<[string, string, Partial<RecipeState>, OvenState]>([
  ['the page is advancing to the next step', CTA.NEXT, { isShown: false, isSettling: true }, standby],
  ['the page is advancing to a timer’s step', CTA.NEXT, { isTimerStep: true, isSettling: true }, standby],
  ['a step is being completed', CTA.NEXT, { isShown: false, isMarking: true }, standby],
  [
    'the appliance waits for its Start button',
    CTA.SLIDE_TO_SKIP,
    { hasFailed: true, isPendingStart: true },
    standby,
  ],
  ['the step’s timer is running or over', CTA.NEXT, { isTimerStep: true, hasTimer: true }, standby],
  ['the section needs the oven, which is idle', CTA.SET_UNIT, { cook: StepCookState.None }, standby],
  ['the oven is off after the baking', CTA.NEXT, { cook: StepCookState.Done }, standby],
  ['the oven stopped before the food was done', CTA.SET_UNIT, { cook: StepCookState.EndedEarly }, standby],
  ['the section’s cook is running', CTA.NEXT, { cook: StepCookState.Cooking }, cook('COOKING')],
  [
    'the section has to preheat a cold oven',
    CTA.SET_UNIT,
    { cook: StepCookState.None },
    { ...standby, ...whenHot },
  ],
  ['the oven preheats for the section', CTA.SET_UNIT, { isLastStep: true }, cook('PREHEAT', whenHot)],
  ['the oven preheats, but the section doesn’t wait for it', CTA.NEXT, {}, cook('PREHEAT')],
  ['the oven is hot', CTA.SET_UNIT, {}, cook('PREHEAT_DONE', whenHot)],
])('when %s: %s', (_, variant, step, oven) => {
  expect(getOvenButtonVariant({ ...plain, ...step }, oven)).toBe(variant);
});

/**
 * These lead to another page or to the choice of an oven, so they don't have to wait for the
 * current one.
 */
const alwaysPossible = [CTA.BACK_TO_CURRENT, CTA.NOT_LINKED];
/**
 * The order matters: filtering keeps it, and the comparison below expects the same sequence.
 */
const all = [CTA.SET_UNIT, CTA.NEXT, ...alwaysPossible];

// Lists the variants that stay enabled when no press is being processed. Waiting for the Start
// button, heating for the section and counting down each block SET_UNIT and NEXT. PREHEAT_DONE
// ends the waiting, so everything is enabled again.
test.each<[string, OvenState, string[]]>([
  ['is cold', { ...standby, ...whenHot }, all],
  ['waits for its Start button', cook('ATTENDED_BLOCK'), alwaysPossible],
  ['preheats for the section', cook('PREHEAT', whenHot), alwaysPossible],
  ['is hot', cook('PREHEAT_DONE', whenHot), all],
  ['counts down', cook('COOKING', { ...whenHot, isCountingDown: true }), alwaysPossible],
  ['is done with a section that began with preheating', cook('DONE', whenHot), all],
])('which buttons are enabled while the oven %s', (_, oven, open) => {
  expect(all.filter((variant) => !isOvenButtonDisabled(variant, oven, false))).toEqual(open);
  // A busy page disables even the variants that don't depend on the oven, which keeps a second
  // press from being handled during the first.
  expect(all.filter((variant) => !isOvenButtonDisabled(variant, oven, true))).toEqual([]);
});

// An idle oven has to preheat for baking, while a running one goes straight to cooking. The method
// of a preheated section serves as a fallback, so it yields the same two texts. An empty result
// means that no button is shown.
test.each<[string, Parameters<typeof getOvenButtonText>[0], object, string]>([
  ['preheats first', CTA.SET_UNIT, { method: 'METHOD_BAKE' }, 'startPreheat'],
  ['runs', CTA.SET_UNIT, { method: 'METHOD_BAKE', isRunning: true }, 'startCooking METHOD_BAKE'],
  ['toasts', CTA.SET_UNIT, { method: 'METHOD_TOAST' }, 'startCooking METHOD_TOAST'],
  [
    'is heating for the section',
    CTA.SET_UNIT,
    { preheatMethod: 'METHOD_ROAST', isRunning: true },
    'startCooking METHOD_ROAST',
  ],
  ['has cooled down before the section', CTA.SET_UNIT, { preheatMethod: 'METHOD_ROAST' }, 'startPreheat'],
  ['has nothing to cook in a smart step', CTA.SET_UNIT, {}, 'next'],
  ['isn’t selected', CTA.NOT_LINKED, { shortCode: 'SO' }, 'selectDevice SO'],
  ['isn’t named in the recipe', CTA.NOT_LINKED, {}, ''],
  ['waits for its Start button', CTA.SLIDE_TO_SKIP, {}, ''],
])('what the button says when the appliance %s', (_, variant, options, text) => {
  // Stands in for the translation function by joining the key and the inserted values. The
  // expected text thus proves both: startCooking with METHOD_BAKE becomes "startCooking
  // METHOD_BAKE".
  const t = (key: string, values: object = {}) => [key, ...Object.values(values)].join(' ');
  expect(getOvenButtonText(variant, { t: t as never, isRunning: false, ...options })).toBe(text);
});

// The first row counts because a running notification has 40 seconds left. The second has no
// running notification but a paused smart timer during cooking, which counts too. The offline row
// repeats the 40 seconds to show that the connection is checked first.
test.each<[string, BakingOptions, boolean]>([
  ['counts', { cook: { state_notification: { is_running: 1, remaining_time: 40 } } }, true],
  ['waits for the user to turn the tray', { timer: { smart: true, pause: true } }, true],
  ['is done with the step', { timer: { smart: true, timerFinished: true } }, false],
  [
    'is offline',
    { isConnected: false, cook: { state_notification: { is_running: 1, remaining_time: 40 } } },
    false,
  ],
])('whether “Next” would end the baking too early when the oven %s', (_, baking, isCounting) => {
  const { getState } = startTestStore({
    state: createBakingState({ done: 6, state: 'COOKING', ...baking }) as never,
  });
  expect(isOvenCountingSelector(getState(), ids)).toBe(isCounting);
});

/**
 * A pause alone gives no warning about the door. The session needs this operating warning as well.
 */
const openDoor = { state: SessionCookingState.PAUSE, operating_warning: OPERATING_WARNING.DOOR_OPEN };
test.each<[string, BakingOptions, string | undefined]>([
  ['is heating', { done: 4, state: 'PREHEAT' }, GCWarning.PREHEAT_NOT_FINISHED],
  ['has paused because its door is open', { done: 5, state: 'PAUSE', cook: openDoor }, GCWarning.CLOSE_DOOR],
  ['is baking', { done: 5, state: 'COOKING' }, undefined],
])('what the recipe asks the user to wait for or to do while the oven %s', (_, baking, warning) => {
  const { getState } = startTestStore({ state: createBakingState(baking) as never });
  expect(ovenWarningSelector(getState(), ids)).toBe(warning);
});
