import { expect, test } from 'vitest';
import { OPERATING_ERROR as Failure, OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState as Appliance,
  StateReason as Reason,
  SessionCookingState as State,
} from '@/base/catalogue/ovenStates';
import type { CookingMethodSettings, CookingSession } from '@/state/device/cookReports';
import { getActiveCook } from './activeCook';
import { getButtonRow, getStepButtons, type RowButton } from './cookButtons';

const bake = { cooking_method: 'METHOD_BAKE' };
const toast = { cooking_method: 'METHOD_TOAST' };

interface Report extends CookingSession {
  appliance?: string;
  hasStep?: boolean;
  method?: CookingMethodSettings;
  isAlone?: boolean;
  mayJoin?: boolean;
  isLoadingPeople?: boolean;
}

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

test.each<[string, Report, RowButton[]]>([
  ['of which nobody knows yet whose it is', { isLoadingPeople: true, mayJoin: true }, ['spinner']],
  ['that the user may join', { mayJoin: true, operating_error: Failure.OVERHEAT }, ['join']],
  ['that needs a repair', { operating_error: Failure.OVERHEAT }, ['support', 'close']],
  ['that nobody looked after', { operating_error: Failure.ABORT_ON_NACK }, ['close']],
  ['that asks whether somebody is there', idle, ['end', 'here']],
  ['that asks for a press on the oven', { ...idle, local_ack_timer: 60 }, ['end']],
  ['that runs', {}, ['end']],
  ['that the user only watches', { isAlone: true }, []],
  ['that asks, while the user only watches', { isAlone: true, ...idle }, []],
])('the buttons under a cook %s', (_, report, buttons) => {
  expect(getButtonRow(read(report))).toEqual(buttons);
});

const second = { state: State.PAUSE, state_reason: Reason.WAITING_APPLIANCE_START };

test.each<[string, Report, ReturnType<typeof getStepButtons>]>([
  ['of somebody else', { isAlone: true, method: toast }, undefined],
  ['that toasts', { method: toast, hasStep: true }, { left: 'minus', right: 'plus' }],
  ['of a few seconds', { method: { ...bake, adjust_in_seconds: 1 } }, { left: 'minus', right: 'plus' }],
  [
    'of a few seconds that preheats',
    { method: { ...bake, adjust_in_seconds: 1 }, appliance: Appliance.PREHEAT },
    undefined,
  ],
  [
    'of a few seconds at a step',
    { method: { ...bake, adjust_in_seconds: 1 }, hasStep: true },
    { right: 'next' },
  ],
  ['that needs nobody', {}, undefined],
  [
    'that wants the food',
    { hasStep: true, state_reason: Reason.WAITING_FOOD_INSERTION },
    { left: 'wait', right: 'next' },
  ],
  [
    'that is done',
    { hasStep: true, state: State.COOKING_DONE, state_reason: Reason.WAITING_FOOD_REMOVAL },
    { left: 'cookOn', right: 'next' },
  ],
  [
    'whose second method waits',
    { hasStep: true, ...second, settings: { cooking_methods: [bake, toast] } },
    { right: 'start' },
  ],
])('the buttons for the step of a cook %s', (_, report, buttons) => {
  expect(getStepButtons(read(report))).toEqual(buttons);
});
