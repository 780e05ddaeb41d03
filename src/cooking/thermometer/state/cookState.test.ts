import { describe, expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getStepStatuses } from '@/cooking/thermometer/page/useThermometerOverview';
import { cookAt, rules } from '@/cooking/thermometer/testing';
import { getStore } from '@/state/access/store';
import { isLastCookingNotification } from '@/state/process/cookEnd';
import { CookFate } from '@/state/process/fate';
import type { CookProcess } from '@/state/process/types';
import { startTestStore } from '@/testing/testStore';
import { selectProbeFacts } from './cookFacts';
import { getCookingStateCategory } from './cookingStateCategory';
import { type CookFacts, getNewTrigger, judgeCook } from './cookState';

const probe: CookFacts['probe'] = {
  isSensorFail: false,
  isOverheat: false,
  isDocked: false,
  batteryLevel: 90,
  internalTemp: 70,
};

function judge({ probe: changes, ...facts }: Partial<Omit<CookFacts, 'probe'>> & { probe?: object }) {
  return judgeCook({
    probe: { ...probe, ...changes },
    link: 'heard',
    hasTimeDrift: false,
    process: undefined,
    hasSeenProcess: false,
    isEndedHere: false,
    showCookSummary: false,
    isLeftOnHeat: false,
    fate: undefined,
    lastInternalTemp: undefined,
    isTapWindowOpen: false,
    now: undefined,
    ...facts,
  });
}

test('the food keeps its last temperature when its cook is over and the probe lies on the table', () => {
  const over = { showCookSummary: true, lastInternalTemp: 141 };
  expect(judge(over).internalTemp).toBe(141);
  expect(judge({ ...over, showCookSummary: false }).internalTemp).toBe(70);
  expect(judge({ showCookSummary: true }).internalTemp).toBeUndefined();
});

test.each([
  ['heard', 120, 900],
  ['awaited', 120, 900],
  ['applianceLost', undefined, undefined],
  ['probeLost', undefined, undefined],
] as const)('a cook whose link is "%s" reads %s, and takes another %s s', (link, temperature, time) => {
  const process = { ...cookAt('remove', true), internal_temp: 120, remaining_cooking_time: 900 };
  const cook = judge({ link, process });
  expect([cook.internalTemp, cook.estimatedRemainingTime]).toEqual([temperature, time]);
  // How far it has come isn't forgotten.
  expect(cook.measuredTemp).toBe(120);
  // A probe without a cook is heard by the phone itself.
  expect(judge({ link }).internalTemp).toBe(70);
});

test('a cook whose probe has a broken sensor reads nothing, though the probe keeps its last temperature', () => {
  const probes = { steel: { internal_temp: 120, is_sensor_fail: true } };
  startTestStore({ state: { Device: { accessories: { probes } } } });
  const state = getStore().getState();
  const process = cookAt('remove', true);
  const cook = judge({ process, probe: selectProbeFacts(state, { deviceId: 'hub', probeAddress: 'steel' }) });
  expect([cook.internalTemp, cook.measuredTemp, cook.isSensorFail]).toEqual([undefined, undefined, true]);
});

/** Without a rest, on the grill. */
const burger: CookProcess = {
  ...cookAt('closing', true, { remaining: 290, triggered: 'remove' }),
  cooking_state_notifications: [rules.remove, rules.closing],
  internal_temp: 140,
  ambient_temp: 400,
};

/** By a recipe that has no other alert. */
const chicken: CookProcess = {
  ...cookAt('remove', false, { triggered: 'remove' }),
  type: COOKING_CATEGORY.GUIDED_COOKING,
  cooking_state_notifications: [rules.remove],
  internal_temp: 160,
  ambient_temp: 425,
};

const flags = [
  'isStart',
  'isTapToContinue',
  'isResting',
  'isFinished',
  'isCookEndedUnexpectedly',
  'isCookInterrupted',
  'isCookUnclear',
] as const;

test.each<[string, Parameters<typeof judge>[0], string[]]>([
  ['before it is on the heat', { process: cookAt('remove', false), isTapWindowOpen: true }, ['isStart']],
  ['on the heat', { process: cookAt('remove', true, { remaining: 900 }) }, []],
  ['at its temperature', { process: cookAt('rest', false, { triggered: 'remove' }) }, ['isTapToContinue']],
  [
    'resting, the alert still fresh',
    { process: cookAt('rest', true, { remaining: 600, triggered: 'remove' }), isTapWindowOpen: true },
    ['isResting'],
  ],
  ['rested', { process: cookAt('closing', true, { remaining: 300, triggered: 'rest' }) }, ['isFinished']],
  ['called, its probe still hot in the dock', { process: burger, probe: { isDocked: true } }, ['isFinished']],
  ['called, and still on the heat', { process: burger }, ['isTapToContinue']],
  ['called by a recipe’s only alert', { process: chicken }, ['isTapToContinue']],
  ['put away by the hub', { showCookSummary: true, hasSeenProcess: true }, ['isFinished']],
  [
    'put away by the hub with the food on the heat',
    { showCookSummary: true, isLeftOnHeat: true, hasSeenProcess: true },
    ['isTapToContinue'],
  ],
  [
    'put away with the food on the heat by a hub that is off since',
    { showCookSummary: true, isLeftOnHeat: true, link: 'applianceLost' },
    ['isFinished'],
  ],
  ['ended by another phone', { hasSeenProcess: true }, ['isCookEndedUnexpectedly']],
  [
    'lost with the power of its hub, before somebody looks',
    { fate: CookFate.Lost },
    ['isCookEndedUnexpectedly', 'isCookInterrupted'],
  ],
  [
    'gone when the phone is back',
    { hasSeenProcess: true, fate: CookFate.Unknown },
    ['isCookEndedUnexpectedly', 'isCookUnclear'],
  ],
  ['ended by somebody else before a person looks', { fate: CookFate.Ended }, ['isCookEndedUnexpectedly']],
  ['ended by this phone', { hasSeenProcess: true, isEndedHere: true }, []],
  ['never there', {}, []],
])('a cook that is %s', (_, facts, expected) => {
  const cook = judge(facts);
  expect(flags.filter((flag) => cook[flag])).toEqual(expected);
});

test.each([
  ['called', { process: burger }],
  ['put away by its hub', { showCookSummary: true, isLeftOnHeat: true }],
])('a burger that is %s while it is on the heat is at its removal', (_, facts) => {
  expect(getStepStatuses(judge(facts))).toEqual(['past', 'current', 'future']);
});

test.each<[CookFacts['link'], string[]]>([
  ['heard', []],
  ['awaited', []],
  ['phoneOffline', ['isAppDisconnected', 'isDisconnected']],
  ['cloudLost', ['isHubDisconnected', 'isHubUnheard', 'isDisconnected']],
  ['applianceLost', ['isHubDisconnected', 'isDisconnected']],
  ['probeLost', ['isProbeDisconnected', 'isDisconnected']],
])('the page of a cook whose link is "%s" says %j', (link, expected) => {
  const cook = judge({ link });
  const isSaid = (flag: keyof typeof cook) => cook[flag] === true && /Disconnected|Unheard/.test(flag);
  expect((Object.keys(cook) as (keyof typeof cook)[]).filter(isSaid)).toEqual(expected);
});

test.each([
  [5, true],
  [6, false],
  [0, true],
])('a battery at %i percent is low: %s', (batteryLevel, expected) => {
  expect(judge({ probe: { batteryLevel } }).isLowBattery).toBe(expected);
});

describe('times', () => {
  const now = 1_000_000;
  const step = (secondsAgo: number): CookProcess => ({
    ...cookAt('rest', true, { remaining: 120 }),
    timestamp: now - secondsAgo * 1000,
  });
  test.each([
    [30, 90],
    [150, -30],
  ])('a step with 120 s reported %i s ago has %i s left', (secondsAgo, expected) => {
    expect(judge({ process: step(secondsAgo), now }).timerInSeconds).toBe(expected);
  });

  test.each([
    [undefined, 600, true, undefined],
    [0, 600, true, undefined],
    [1200, 0, false, 1200],
    [400_000, 600, false, undefined],
    [400_000, 0, true, undefined],
  ])('%s s of cooking, %i s of the step', (remaining_cooking_time, remaining, isCalculating, estimate) => {
    const cook = judge({ process: { ...cookAt('remove', true, { remaining }), remaining_cooking_time } });
    expect([cook.isCalculating, cook.estimatedRemainingTime]).toEqual([isCalculating, estimate]);
  });
});

describe('an alert to confirm', () => {
  const flip = { notification_id: 'flip', notification_category: Category.FLIP_FOOD };
  const process: CookProcess = {
    ...cookAt('remove', true, { remaining: 900 }),
    cooking_state_notifications: [flip, rules.remove, rules.closing],
    triggered_notification: { notification_id: 'flip', is_reminder: 0 },
  };
  const noted = { ...process, prevTriggeredNotificationId: 'flip' };

  test('is asked for by its name until the time is up or somebody has confirmed it', () => {
    const cook = judge({ process: noted, isTapWindowOpen: true });
    expect([cook.isTapToContinue, cook.actionNotificationCategory]).toEqual([true, Category.FLIP_FOOD]);
    expect(judge({ process: noted }).isTapToContinue).toBe(false);
    const confirmed = { ...noted, confirmedEvent: 'flip' };
    expect(judge({ process: confirmed, isTapWindowOpen: true }).isTapToContinue).toBe(false);
  });

  test.each<[string, CookProcess, string | undefined]>([
    ['is new', process, 'flip'],
    ['is known', noted, undefined],
    [
      'is a reminder',
      { ...process, triggered_notification: { notification_id: 'flip', is_reminder: 1 } },
      undefined,
    ],
    ['is about the air', { ...process, session_notifications: [flip] }, undefined],
    ['does not exist', {}, undefined],
  ])('%s', (_, cook, expected) => {
    expect(getNewTrigger(cook)).toBe(expected);
  });
});

test.each([
  ['in the middle of a cook waits for the user', { process: cookAt('remove', true) }, 'actionRequired'],
  ['after it leaves the summary as it is', { showCookSummary: true }, 'normal'],
])('a probe that is docked %s', (_, facts, category) => {
  const cook = judge({ ...facts, probe: { isDocked: true } });
  expect(getCookingStateCategory({ ...cook, showInsertionWarning: false })).toBe(category);
});

test.each([
  ['has forgotten it', false],
  ['still has it for a moment', true],
])('food that goes back to the heat is done with its first call when its hub %s', (_, hasFirstCall) => {
  const again = { ...rules.remove, notification_id: 'again' };
  const process: CookProcess = {
    ...cookAt('remove', true, { triggered: 'remove' }),
    cooking_state_notifications: [...(hasFirstCall ? [rules.remove] : []), again, rules.rest, rules.closing],
    state_notification: { notification_id: 'again', is_running: 1, remaining_time: 340 },
    remaining_cooking_time: 0,
  };
  const cook = judge({ process, isTapWindowOpen: true });
  expect([cook.isTapToContinue, cook.isCalculating, cook.estimatedRemainingTime]).toEqual([
    false,
    false,
    340,
  ]);
  // A recipe may have people take the food out twice.
  const recipe = judge({
    process: { ...process, type: COOKING_CATEGORY.GUIDED_COOKING },
    isTapWindowOpen: true,
  });
  expect(recipe.isTapToContinue).toBe(hasFirstCall);
});

test.each([
  ['in the food before reads what the next one is to get', { peak: 0, internal_temp: 140 }, ['remove']],
  ['was in the fire has its alert once, while its hub gets that anew', { peak: 60 }, ['again']],
])('a probe that %s', (_, facts, expected) => {
  const again = { ...rules.remove, notification_id: 'again' };
  const process: CookProcess = {
    ...cookAt('closing', true, { triggered: 'remove', remaining: 280 }),
    cooking_state_notifications: [rules.remove, rules.closing, ...(facts.peak ? [again, rules.rest] : [])],
    ...facts,
  };
  const cook = judge({ process });
  const shown = cook.cookingStateNotifications?.filter(({ condition }) => condition);
  expect(shown?.map(({ notification_id }) => notification_id)).toEqual(expected);
  expect([cook.stateNotificationId, cook.isCalculating]).toEqual([expected[0], !!facts.peak]);
});

test('a step that waits has a name, also when nobody knows what came before', () => {
  const wrap = { notification_id: 'wrap', notification_category: Category.WRAP_FOOD_IN_FOIL };
  const process: CookProcess = {
    cooking_state_notifications: [rules.remove, wrap, rules.closing],
    state_notification: { notification_id: 'wrap', is_running: 0, remaining_time: 0 },
  };
  const { isTapToContinue, actionNotificationCategory } = judge({ process });
  expect([isTapToContinue, actionNotificationCategory]).toEqual([true, Category.WRAP_FOOD_IN_FOIL]);
});

test('an alert about the air changes nothing of the cook', () => {
  const waiting = cookAt('rest', false, { triggered: 'remove' });
  const air = { notification_id: 'air', notification_category: Category.AMBIENT_RISE };
  const warned: CookProcess = {
    ...waiting,
    prevTriggeredNotificationId: 'remove',
    session_notifications: [air],
    triggered_notification: { notification_id: 'air', is_reminder: 0 },
  };
  expect(judge({ process: warned })).toEqual(judge({ process: waiting }));
});

test.each([
  ['the closing timer runs', 'closing', 'rest', 0, 300, true],
  ['the last alert has spoken', 'rest', 'rest', 0, 0, true],
  ['it has only reminded', 'rest', 'rest', 1, 0, false],
  ['it still has time', 'rest', 'rest', 0, 10, false],
  ['it spoke for an earlier rule', 'remove', 'rest', 0, 0, false],
])(
  'the end of a cook when %s',
  (_, notificationId, triggeredNotificationId, isReminder, remainingTime, expected) => {
    const cookingStateNotifications = Object.values(rules);
    const question = { notificationId, triggeredNotificationId, isReminder, remainingTime };
    expect(isLastCookingNotification({ ...question, cookingStateNotifications })).toBe(expected);
    expect(isLastCookingNotification({ ...question, cookingStateNotifications: [] })).toBe(false);
  },
);
