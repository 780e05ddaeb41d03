/*
 * Checks which buttons a cook offers, both in the row below its card and on the card of the
 * current step. `read` builds the session, derives the cook with the real `getActiveCook`, and
 * adds the user's relation to the cook. Many rows combine two conditions on purpose, to pin down
 * which one the functions test first.
 */
import { expect, test } from 'vitest';
import { OPERATING_ERROR as Failure, OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState as Appliance,
  StateReason as Reason,
  SessionCookingState as State,
} from '@/base/catalogue/ovenStates';
import type { CookingMethodSettings, OvenSession } from '@/state/device/cookReports';
import { getActiveCook } from './activeCook';
import { getButtonRow, getStepButtons, type RowButton } from './cookButtons';

const bake = { cooking_method: 'METHOD_BAKE' };
const toast = { cooking_method: 'METHOD_TOAST' };

interface Report extends OvenSession {
  appliance?: string;
  hasStep?: boolean;
  method?: CookingMethodSettings;
  isAlone?: boolean;
  mayJoin?: boolean;
  isLoadingPeople?: boolean;
}

/**
 * `isJoined` is derived, so that a user can't be both joined and allowed to join. `isAlone` stands
 * for the remaining case, a user who only watches. A row's own `settings` replace the ones built
 * from `method`.
 */
function read({ appliance, hasStep, method = bake, ...report }: Report) {
  const { isAlone = false, mayJoin = false, isLoadingPeople = false, ...rest } = report;
  const session = { settings: { cooking_methods: [method] }, ...rest };
  const process = { applianceSession: { state: appliance }, cookingSessions: [session] };
  const cook = getActiveCook({
    process,
    isConnected: true,
    hasShownConfetti: undefined,
    hasStep: !!hasStep,
  });
  return { cook, session, isJoined: !isAlone && !mayJoin, mayJoin, isLoadingPeople };
}

const idle = { operating_warning: Warning.IDLE_WARNING };

// Loading hides the offer to join, and that offer hides the buttons for an error. Errors are
// handled before the check for watchers. With `local_ack_timer` set, 'here' disappears, because
// the answer has to be given on the oven.
test.each<[string, Report, RowButton[]]>([
  ['whose participants are still loading', { isLoadingPeople: true, mayJoin: true }, ['spinner']],
  ['that the user may join', { mayJoin: true, operating_error: Failure.OVERHEAT }, ['join']],
  ['that stopped because the oven overheated', { operating_error: Failure.OVERHEAT }, ['support', 'close']],
  ['that ended because nobody confirmed it', { operating_error: Failure.ABORT_ON_NACK }, ['close']],
  ['that asks whether the user is still there', idle, ['end', 'here']],
  ['that has to be confirmed on the oven', { ...idle, local_ack_timer: 60 }, ['end']],
  ['that runs', {}, ['end']],
  ['that the user can only watch', { isAlone: true }, []],
  ['that has to be confirmed, but that the user can only watch', { isAlone: true, ...idle }, []],
])('buttons below the card of a cook %s', (_, report, buttons) => {
  expect(getButtonRow(read(report))).toEqual(buttons);
});

/**
 * Works only together with two cooking methods in the settings, which the row below supplies.
 */
const second = { state: State.PAUSE, state_reason: Reason.WAITING_APPLIANCE_START };

// Toast keeps minus and plus even with a step to confirm, whereas a cook adjusted in seconds gives
// way to the step and to preheating. A watcher gets no buttons, not even for toast, since that is
// checked first.
test.each<[string, Report, ReturnType<typeof getStepButtons>]>([
  ['of another user', { isAlone: true, method: toast }, undefined],
  ['that toasts', { method: toast, hasStep: true }, { left: 'minus', right: 'plus' }],
  [
    'that is adjusted in seconds',
    { method: { ...bake, adjust_in_seconds: 1 } },
    { left: 'minus', right: 'plus' },
  ],
  [
    'that is adjusted in seconds, during preheating',
    { method: { ...bake, adjust_in_seconds: 1 }, appliance: Appliance.PREHEAT },
    undefined,
  ],
  [
    'that is adjusted in seconds, with a step to confirm',
    { method: { ...bake, adjust_in_seconds: 1 }, hasStep: true },
    { right: 'next' },
  ],
  ['that needs no action', {}, undefined],
  [
    'that waits for the food',
    { hasStep: true, state_reason: Reason.WAITING_FOOD_INSERTION },
    { left: 'wait', right: 'next' },
  ],
  [
    'that is done',
    { hasStep: true, state: State.COOKING_DONE, state_reason: Reason.WAITING_FOOD_REMOVAL },
    { left: 'cookOn', right: 'next' },
  ],
  [
    'whose second method waits to be started',
    { hasStep: true, ...second, settings: { cooking_methods: [bake, toast] } },
    { right: 'start' },
  ],
])('buttons for the current step of a cook %s', (_, report, buttons) => {
  // `toEqual` ignores properties that are undefined, so a row may leave out `left` although the
  // function returns the key.
  expect(getStepButtons(read(report))).toEqual(buttons);
});
