import { expect, test } from 'vitest';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { StepCook } from '@/state/guidedCooking/stepCook';
import { startTestStore } from '@/testing/testStore';
import {
  getOvenButtonText,
  getOvenVariant,
  isOvenButtonDisabled,
  type OvenFacts,
  type StepFacts,
} from './ovenButton';
import { isOvenCountingSelector } from './ovenCounting';
import { type Baking, describeBaking, ids } from './testing';

const standby = { deviceState: 'DEV_STATE_STANDBY', isCountingDown: false };
const cook = (state: string, more?: Partial<OvenFacts>): OvenFacts => ({
  deviceState: 'DEV_STATE_COOKING_SESSION_RUNNING',
  state: `APPL_STATE_${state}`,
  isCountingDown: false,
  ...more,
});
const whenHot = { condition: 'preheat_done' };

/** Nothing is in the way of the step. */
const plain: StepFacts = {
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

/** Everything that a rule asks for at once: each rule must win against all below it. */
const rules: [keyof StepFacts, boolean, string][] = [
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

test('the first rule that holds says what the button is for', () => {
  const facts = { ...plain, ...Object.fromEntries(rules.map(([name, value]) => [name, value])) };
  const found = rules.map(([name]) => {
    const variant = getOvenVariant(facts, standby);
    Object.assign(facts, { [name]: plain[name] });
    return variant;
  });
  expect([...found, getOvenVariant(facts, standby)]).toEqual([
    ...rules.map(([, , variant]) => variant),
    CTA.NEXT,
  ]);
});

test.each<[string, string, Partial<StepFacts>, OvenFacts]>([
  ['the page is on its way to the next step', CTA.NEXT, { isShown: false, isSettling: true }, standby],
  ['a step is being completed', CTA.NEXT, { isShown: false, isMarking: true }, standby],
  [
    'the appliance waits for its own key',
    CTA.SLIDE_TO_SKIP,
    { hasFailed: true, isPendingStart: true },
    standby,
  ],
  ['the step’s timer runs or is over', CTA.NEXT, { isTimerStep: true, hasTimer: true }, standby],
  ['the section cooks, and the oven doesn’t', CTA.SET_UNIT, { cook: StepCook.None }, standby],
  ['the oven is off after the baking', CTA.NEXT, { cook: StepCook.Done }, standby],
  ['the oven gave up before the food was done', CTA.SET_UNIT, { cook: StepCook.EndedEarly }, standby],
  ['the section cooks already', CTA.NEXT, { cook: StepCook.Cooking }, cook('COOKING')],
  ['the section waits for a cold oven', CTA.SET_UNIT, { cook: StepCook.None }, { ...standby, ...whenHot }],
  ['it heats', CTA.SET_UNIT, { isLastStep: true }, cook('PREHEAT', whenHot)],
  ['it heats, and nobody waits for that', CTA.NEXT, {}, cook('PREHEAT')],
  ['it is hot', CTA.SET_UNIT, {}, cook('PREHEAT_DONE', whenHot)],
])('when %s: %s', (_, variant, step, oven) => {
  expect(getOvenVariant({ ...plain, ...step }, oven)).toBe(variant);
});

const away = [CTA.BACK_TO_CURRENT, CTA.NOT_LINKED];
const all = [CTA.SET_UNIT, CTA.NEXT, ...away];

test.each<[string, OvenFacts, string[]]>([
  ['is cold', { ...standby, ...whenHot }, all],
  ['waits for somebody to press Start', cook('ATTENDED_BLOCK'), away],
  ['heats for the section', cook('PREHEAT', whenHot), away],
  ['is hot', cook('PREHEAT_DONE', whenHot), all],
  ['counts down', cook('COOKING', { ...whenHot, isCountingDown: true }), away],
  ['is done with a section that waited for its heat', cook('DONE', whenHot), all],
])('what can be pressed while the oven %s', (_, oven, open) => {
  expect(all.filter((variant) => !isOvenButtonDisabled(variant, oven, false))).toEqual(open);
  expect(all.filter((variant) => !isOvenButtonDisabled(variant, oven, true))).toEqual([]);
});

test.each<[string, Parameters<typeof getOvenButtonText>[0], object, string]>([
  ['preheats first', CTA.SET_UNIT, { method: 'METHOD_BAKE' }, 'startPreheat'],
  ['runs', CTA.SET_UNIT, { method: 'METHOD_BAKE', isRunning: true }, 'startCooking METHOD_BAKE'],
  ['toasts', CTA.SET_UNIT, { method: 'METHOD_TOAST' }, 'startCooking METHOD_TOAST'],
  [
    'heats for the section',
    CTA.SET_UNIT,
    { preheatMethod: 'METHOD_ROAST', isRunning: true },
    'startCooking METHOD_ROAST',
  ],
  ['got cold before the section', CTA.SET_UNIT, { preheatMethod: 'METHOD_ROAST' }, 'startPreheat'],
  ['cooks nothing in a smart step', CTA.SET_UNIT, {}, 'next'],
  ['isn’t chosen', CTA.NOT_LINKED, { shortCode: 'SO' }, 'selectDevice SO'],
  ['is none that the recipe names', CTA.NOT_LINKED, {}, ''],
  ['waits for its own key', CTA.SLIDE_TO_SKIP, {}, ''],
])('what the button says when the appliance %s', (_, variant, words, text) => {
  const t = (key: string, values: object = {}) => [key, ...Object.values(values)].join(' ');
  expect(getOvenButtonText(variant, { t: t as never, isRunning: false, ...words })).toBe(text);
});

test.each<[string, Baking, boolean]>([
  ['counts', { cook: { state_notification: { is_running: 1, remaining_time: 40 } } }, true],
  ['waits for somebody to turn the tray', { timer: { smart: true, pause: true } }, true],
  ['is done with the step', { timer: { smart: true, timerFinished: true } }, false],
  [
    'isn’t heard any more',
    { isHeard: false, cook: { state_notification: { is_running: 1, remaining_time: 40 } } },
    false,
  ],
])('whether the baking would end too soon by “Next” when the oven %s', (_, baking, isCounting) => {
  const { getState } = startTestStore({
    state: describeBaking({ done: 6, state: 'COOKING', ...baking }) as never,
  });
  expect(isOvenCountingSelector(getState(), ids)).toBe(isCounting);
});
