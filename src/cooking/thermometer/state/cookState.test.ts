/*
 * Checks how a snapshot of the probe, its link, the hub's report and the app's own facts becomes
 * the flags, temperatures and times that the views show. Most tests call `deriveCook`, which fills
 * in a quiet default input, so a row names just the facts that matter to it. Some pass the derived
 * state on to `getStepStatuses` or `getCookingStateCategory`, to check that these agree with it.
 * `getNewAlertId` and `isLastCookingNotification` are tested directly, without a derived state.
 */
import { describe, expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getStepStatuses } from '@/cooking/thermometer/page/useThermometerOverview';
import { createCookAtRule, steakAlertRules } from '@/cooking/thermometer/testing';
import { getStore } from '@/state/access/store';
import { isLastCookingNotification } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import type { CookProcess } from '@/state/process/types';
import { startTestStore } from '@/testing/testStore';
import { selectProbeState } from './cookFacts';
import { getCookingStateCategory } from './cookingStateCategory';
import { type CookStateInput, deriveCookState, getNewAlertId } from './cookState';

/**
 * The reading of 70 differs from the temperatures that the tests give to a process or a finished
 * cook, such as 120 and 141. A result therefore shows which source was used.
 */
const probe: CookStateInput['probe'] = {
  isSensorFail: false,
  isOverheat: false,
  isDocked: false,
  batteryLevel: 90,
  internalTemp: 70,
};

/**
 * Merges the probe's changes separately, so that a row can change one reading and keep the others.
 * The remaining facts are spread last and replace the defaults, even where a row passes undefined.
 */
function deriveCook({
  probe: changes,
  ...facts
}: Partial<Omit<CookStateInput, 'probe'>> & { probe?: object }) {
  return deriveCookState({
    probe: { ...probe, ...changes },
    link: 'connected',
    hasTimeDrift: false,
    process: undefined,
    hasSeenProcess: false,
    isEndedHere: false,
    showCookSummary: false,
    isLeftOnHeat: false,
    outcome: undefined,
    lastInternalTemp: undefined,
    isTapWindowOpen: false,
    now: undefined,
    ...facts,
  });
}

test('after the cook, the food keeps its last temperature even if the probe cools down', () => {
  const over = { showCookSummary: true, lastInternalTemp: 141 };
  expect(deriveCook(over).internalTemp).toBe(141);
  expect(deriveCook({ ...over, showCookSummary: false }).internalTemp).toBe(70);
  // With no process and no stored temperature, the result must be undefined. Falling back to the
  // probe's 70 could show the temperature of a table as that of the food.
  expect(deriveCook({ showCookSummary: true }).internalTemp).toBeUndefined();
});

// An awaited link still counts as connected. Losing the hub or the probe makes the readings of a
// running cook outdated, which hides both the temperature and the estimate.
test.each([
  ['connected', 120, 900],
  ['awaited', 120, 900],
  ['applianceLost', undefined, undefined],
  ['probeLost', undefined, undefined],
] as const)(
  'with the link "%s", the temperature is %s and the remaining time is %s s',
  (link, temperature, time) => {
    const process = { ...createCookAtRule('remove', true), internal_temp: 120, remaining_cooking_time: 900 };
    const cook = deriveCook({ link, process });
    expect([cook.internalTemp, cook.estimatedRemainingTime]).toEqual([temperature, time]);
    // The progress still needs the last temperature.
    expect(cook.measuredTemp).toBe(120);
    // Without a cook, the reading is still used, because the phone may receive it from the probe itself.
    expect(deriveCook({ link }).internalTemp).toBe(70);
  },
);

// `deriveCookState` passes `isSensorFail` on but doesn't use it to hide a reading. It falls back
// to the probe's temperature when the process has none, so `selectProbeState` has to leave out the
// stored 120.
test('a probe with a broken sensor has no temperature, although its last temperature is stored', () => {
  const probes = { steel: { internal_temp: 120, is_sensor_fail: true } };
  startTestStore({ state: { Device: { accessories: { probes } } } });
  const state = getStore().getState();
  const process = createCookAtRule('remove', true);
  const cook = deriveCook({
    process,
    probe: selectProbeState(state, { deviceId: 'hub', probeAddress: 'steel' }),
  });
  expect([cook.internalTemp, cook.measuredTemp, cook.isSensorFail]).toEqual([undefined, undefined, true]);
});

/** A cook on the grill, without a rest. */
const burger: CookProcess = {
  ...createCookAtRule('closing', true, { remaining: 290, triggered: 'remove' }),
  cooking_state_notifications: [steakAlertRules.remove, steakAlertRules.closing],
  internal_temp: 140,
  ambient_temp: 400,
};

/** A recipe's cook with a single alert. */
const chicken: CookProcess = {
  ...createCookAtRule('remove', false, { triggered: 'remove' }),
  type: COOKING_CATEGORY.GUIDED_COOKING,
  cooking_state_notifications: [steakAlertRules.remove],
  internal_temp: 160,
  ambient_temp: 425,
};

/**
 * The filter below keeps this order, so the expected lists must follow it too. Several flags can
 * be true at once: an interrupted cook, for example, has also ended unexpectedly.
 */
const flags = [
  'isStart',
  'isTapToContinue',
  'isResting',
  'isFinished',
  'isCookEndedUnexpectedly',
  'isCookInterrupted',
  'isCookUnclear',
] as const;

// Many rows differ from a neighbour by a single fact, which shows what decides the state. The
// burger is finished once its probe is docked, but otherwise waits for the user. A dismissed cook
// with food on the heat also waits, unless its hub is off. The open tap window in the first and
// the resting row shows that starting and resting rule out a confirmation. `isEndedHere` keeps a
// cook that this phone ended from being reported as an unexpected end.
test.each<[string, Parameters<typeof deriveCook>[0], string[]]>([
  ['not on the heat yet', { process: createCookAtRule('remove', false), isTapWindowOpen: true }, ['isStart']],
  ['on the heat', { process: createCookAtRule('remove', true, { remaining: 900 }) }, []],
  [
    'at its removal temperature',
    { process: createCookAtRule('rest', false, { triggered: 'remove' }) },
    ['isTapToContinue'],
  ],
  [
    'resting, soon after its alert',
    {
      process: createCookAtRule('rest', true, { remaining: 600, triggered: 'remove' }),
      isTapWindowOpen: true,
    },
    ['isResting'],
  ],
  [
    'rested',
    { process: createCookAtRule('closing', true, { remaining: 300, triggered: 'rest' }) },
    ['isFinished'],
  ],
  [
    'past its alert, with the hot probe in the dock',
    { process: burger, probe: { isDocked: true } },
    ['isFinished'],
  ],
  ['past its alert, but still on the heat', { process: burger }, ['isTapToContinue']],
  ['past the only alert of its recipe', { process: chicken }, ['isTapToContinue']],
  ['dismissed by the hub', { showCookSummary: true, hasSeenProcess: true }, ['isFinished']],
  [
    'dismissed by the hub while the food was on the heat',
    { showCookSummary: true, isLeftOnHeat: true, hasSeenProcess: true },
    ['isTapToContinue'],
  ],
  [
    'dismissed while the food was on the heat, by a hub that is now off',
    { showCookSummary: true, isLeftOnHeat: true, link: 'applianceLost' },
    ['isFinished'],
  ],
  ['ended by another phone', { hasSeenProcess: true }, ['isCookEndedUnexpectedly']],
  [
    'lost in a power cut of its hub before the user opens the app',
    { outcome: CookOutcome.Lost },
    ['isCookEndedUnexpectedly', 'isCookInterrupted'],
  ],
  [
    'gone when the phone reconnects',
    { hasSeenProcess: true, outcome: CookOutcome.Unknown },
    ['isCookEndedUnexpectedly', 'isCookUnclear'],
  ],
  [
    'ended by another user before this user opens the app',
    { outcome: CookOutcome.Ended },
    ['isCookEndedUnexpectedly'],
  ],
  ['ended by this phone', { hasSeenProcess: true, isEndedHere: true }, []],
  ['unknown to the app', {}, []],
])('state of a cook that is %s', (_, changes, expected) => {
  const cook = deriveCook(changes);
  expect(flags.filter((flag) => cook[flag])).toEqual(expected);
});

// The two rows reach the removal alert in different ways. While the process exists, it is the last
// alert rule of the cook. After the hub has dismissed the cook, a substitute removal alert takes
// its place. Both must lead to the same step, not to the rule that closes the cook.
test.each([
  ['called', { process: burger }],
  ['dismissed by its hub', { showCookSummary: true, isLeftOnHeat: true }],
])('for a burger that is %s while on the heat, the current step is the removal', (_, changes) => {
  expect(getStepStatuses(deriveCook(changes))).toEqual(['past', 'current', 'future']);
});

test.each<[CookStateInput['link'], string[]]>([
  ['connected', []],
  ['awaited', []],
  ['phoneOffline', ['isAppDisconnected', 'isDisconnected']],
  ['cloudLost', ['isCloudLost', 'isDisconnected']],
  ['applianceLost', ['isHubDisconnected', 'isDisconnected']],
  ['probeLost', ['isProbeDisconnected', 'isDisconnected']],
])('with the link "%s", the disconnection flags are %j', (link, expected) => {
  const cook = deriveCook({ link });
  // Picks the flags by their names, so a new flag with a matching name is checked as well. The
  // expected lists follow the order of the properties in the derived state, where `isDisconnected`
  // comes after the specific flags.
  const isOfflineFlag = (flag: keyof typeof cook) =>
    cook[flag] === true && /Disconnected|CloudLost/.test(flag);
  expect((Object.keys(cook) as (keyof typeof cook)[]).filter(isOfflineFlag)).toEqual(expected);
});

// The limit itself counts as low, and so does an empty battery at 0, which must not be mistaken
// for a missing value.
test.each([
  [5, true],
  [6, false],
  [0, true],
])('a battery at %i percent is low: %s', (batteryLevel, expected) => {
  expect(deriveCook({ probe: { batteryLevel } }).isLowBattery).toBe(expected);
});

describe('times', () => {
  const now = 1_000_000;
  // The report's timestamp is in ms, while the remaining time is in seconds. The timer is
  // undefined unless the current rule has a timer and the reported time isn't 0, hence the rest
  // rule with 120 s.
  const step = (secondsAgo: number): CookProcess => ({
    ...createCookAtRule('rest', true, { remaining: 120 }),
    timestamp: now - secondsAgo * 1000,
  });
  // The age of the report is subtracted: 120 - 30 = 90, and 120 - 150 = -30. The negative value
  // must survive, because the progress uses it to tell that the rest has run over.
  test.each([
    [30, 90],
    [150, -30],
  ])('a step with 120 s reported %i s ago has %i s left', (secondsAgo, expected) => {
    expect(deriveCook({ process: step(secondsAgo), now }).timerInSeconds).toBe(expected);
  });

  // A missing time and a time of 0 both mean that there is no estimate yet. 400,000 s is too long
  // to show in either row, but the app only counts it as still being calculated when the step has
  // no time left. The two results are therefore decided separately.
  test.each([
    [undefined, 600, true, undefined],
    [0, 600, true, undefined],
    [1200, 0, false, 1200],
    [400_000, 600, false, undefined],
    [400_000, 0, true, undefined],
  ])(
    'with %s s left for the cook and %i s for the step',
    (remaining_cooking_time, remaining, isCalculating, estimate) => {
      const cook = deriveCook({
        process: { ...createCookAtRule('remove', true, { remaining }), remaining_cooking_time },
      });
      expect([cook.isCalculating, cook.estimatedRemainingTime]).toEqual([isCalculating, estimate]);
    },
  );
});

describe('an alert to confirm', () => {
  const flip = { notification_id: 'flip', notification_category: Category.FLIP_FOOD };
  // The hub already follows the removal rule while the flip alert is still the last one raised.
  // The 900 s left matter: with no time left, the removal would count as reached and take the
  // place of the flip.
  const process: CookProcess = {
    ...createCookAtRule('remove', true, { remaining: 900 }),
    cooking_state_notifications: [flip, steakAlertRules.remove, steakAlertRules.closing],
    triggered_notification: { notification_id: 'flip', is_reminder: 0 },
  };
  // While the current rule has time left, the category of the action is looked up by the
  // previously triggered id. Without this id, the flip would have no name in the first test below.
  const noted = { ...process, prevTriggeredNotificationId: 'flip' };

  test('can be confirmed until its time is up or the user has confirmed it', () => {
    const cook = deriveCook({ process: noted, isTapWindowOpen: true });
    expect([cook.isTapToContinue, cook.actionNotificationCategory]).toEqual([true, Category.FLIP_FOOD]);
    expect(deriveCook({ process: noted }).isTapToContinue).toBe(false);
    // The confirmation holds for one alert id, so confirming the flip doesn't confirm a later
    // alert.
    const confirmed = { ...noted, confirmedEvent: 'flip' };
    expect(deriveCook({ process: confirmed, isTapWindowOpen: true }).isTapToContinue).toBe(false);
  });

  // Reminders, alerts already noted and alerts listed in `session_notifications` yield no id. An
  // empty process also gives undefined, because both ids are missing and thus equal.
  test.each<[string, CookProcess, string | undefined]>([
    ['a new alert', process, 'flip'],
    ['an alert that was shown before', noted, undefined],
    [
      'a reminder',
      { ...process, triggered_notification: { notification_id: 'flip', is_reminder: 1 } },
      undefined,
    ],
    ['an alert about the air temperature', { ...process, session_notifications: [flip] }, undefined],
    ['no alert', {}, undefined],
  ])('is new or not: %s', (_, cook, expected) => {
    expect(getNewAlertId(cook)).toBe(expected);
  });
});

test.each([
  ['during a cook waits for the user', { process: createCookAtRule('remove', true) }, 'actionRequired'],
  ['after a cook doesn’t change the summary', { showCookSummary: true }, 'normal'],
])('a probe that is docked %s', (_, changes, category) => {
  const cook = deriveCook({ ...changes, probe: { isDocked: true } });
  expect(getCookingStateCategory({ ...cook, showInsertionWarning: false })).toBe(category);
});

test.each([
  ['has deleted it', false],
  ['still has it for a moment', true],
])('food back on the heat no longer has its first alert when the hub %s', (_, hasFirstAlert) => {
  const again = { ...steakAlertRules.remove, notification_id: 'again' };
  // The last alert is `remove`, but the hub now follows `again`, another removal rule. The food
  // counts as back on the heat whether the old alert can't be found any more or is merely
  // outdated. The cook's own time of 0 is then replaced by the 340 s of the current rule, so
  // nothing is left to calculate.
  const process: CookProcess = {
    ...createCookAtRule('remove', true, { triggered: 'remove' }),
    cooking_state_notifications: [
      ...(hasFirstAlert ? [steakAlertRules.remove] : []),
      again,
      steakAlertRules.rest,
      steakAlertRules.closing,
    ],
    state_notification: { notification_id: 'again', is_running: 1, remaining_time: 340 },
    remaining_cooking_time: 0,
  };
  const cook = deriveCook({ process, isTapWindowOpen: true });
  expect([cook.isTapToContinue, cook.isCalculating, cook.estimatedRemainingTime]).toEqual([
    false,
    false,
    340,
  ]);
  // A recipe may ask the user to remove the food twice.
  const recipe = deriveCook({
    process: { ...process, type: COOKING_CATEGORY.GUIDED_COOKING },
    isTapWindowOpen: true,
  });
  // In a recipe, a different removal alert isn't treated as outdated. If its rule is still in the
  // list, the user can confirm it. If the rule is gone, there is no category to confirm.
  expect(recipe.isTapToContinue).toBe(hasFirstAlert);
});

// In both rows the hub reports the closing rule, with `remove` as the last alert. A truthy `peak`
// also adds the replacement alert and a rest, as if the hub were halfway through swapping its
// rules.
test.each([
  [
    'is still hot from earlier food shows the alerts of the next food',
    { peak: 0, internal_temp: 140 },
    ['remove'],
  ],
  ['was on the heat shows its removal alert once, even while the hub replaces it', { peak: 60 }, ['again']],
])('a probe that %s', (_, changes, expected) => {
  const again = { ...steakAlertRules.remove, notification_id: 'again' };
  const process: CookProcess = {
    ...createCookAtRule('closing', true, { triggered: 'remove', remaining: 280 }),
    cooking_state_notifications: [
      steakAlertRules.remove,
      steakAlertRules.closing,
      ...(changes.peak ? [again, steakAlertRules.rest] : []),
    ],
    ...changes,
  };
  const cook = deriveCook({ process });
  // Rules without a condition are left out, so that the comparison is about the removal alerts.
  // Showing both `remove` and `again` would present the same removal twice.
  const shown = cook.cookingStateNotifications?.filter(({ condition }) => condition);
  expect(shown?.map(({ notification_id }) => notification_id)).toEqual(expected);
  // The current step must be the removal alert that is left, not the reported closing rule.
  // Calculating stops once the alert's temperature is reached, as with the reading of 140 in the
  // first row.
  expect([cook.stateNotificationId, cook.isCalculating]).toEqual([expected[0], !!changes.peak]);
});

test('a waiting step has a name, even if the alert before it is unknown', () => {
  const wrap = { notification_id: 'wrap', notification_category: Category.WRAP_FOOD_IN_FOIL };
  // No alert has been triggered, so the action's name can only come from the rule that the hub is
  // waiting at. The wrap comes second because a waiting first rule would count as the start of the
  // cook, which needs no tap.
  const process: CookProcess = {
    cooking_state_notifications: [steakAlertRules.remove, wrap, steakAlertRules.closing],
    state_notification: { notification_id: 'wrap', is_running: 0, remaining_time: 0 },
  };
  const { isTapToContinue, actionNotificationCategory } = deriveCook({ process });
  expect([isTapToContinue, actionNotificationCategory]).toEqual([true, Category.WRAP_FOOD_IN_FOIL]);
});

test('an alert about the ambient temperature doesn’t change the cook’s state', () => {
  const waiting = createCookAtRule('rest', false, { triggered: 'remove' });
  const air = { notification_id: 'air', notification_category: Category.AMBIENT_RISE };
  // The air alert has taken the place of the removal alert in `triggered_notification`. The last
  // alert of the cook must then come from `prevTriggeredNotificationId`, or the two states would
  // differ in their triggered id.
  const warned: CookProcess = {
    ...waiting,
    prevTriggeredNotificationId: 'remove',
    session_notifications: [air],
    triggered_notification: { notification_id: 'air', is_reminder: 0 },
  };
  expect(deriveCook({ process: warned })).toEqual(deriveCook({ process: waiting }));
});

// The closing rule marks the end even with 300 s left. The last alert rule does so only if it is
// itself the triggered alert, isn't a reminder and has no time left. Each of the last three rows
// breaks one of these conditions.
test.each([
  ['the closing timer runs', 'closing', 'rest', 0, 300, true],
  ['the last alert has sounded', 'rest', 'rest', 0, 0, true],
  ['the last alert was only a reminder', 'rest', 'rest', 1, 0, false],
  ['the last alert still has time left', 'rest', 'rest', 0, 10, false],
  ['the last alert belongs to an earlier rule', 'remove', 'rest', 0, 0, false],
])(
  'whether a cook is at its end when %s',
  (_, notificationId, triggeredNotificationId, isReminder, remainingTime, expected) => {
    // The order of the list comes from the property order of `steakAlertRules`, so the fixture
    // must keep its rules in the order of the cook.
    const cookingStateNotifications = Object.values(steakAlertRules);
    const alert = { notificationId, triggeredNotificationId, isReminder, remainingTime };
    expect(isLastCookingNotification({ ...alert, cookingStateNotifications })).toBe(expected);
    expect(isLastCookingNotification({ ...alert, cookingStateNotifications: [] })).toBe(false);
  },
);
