/*
 * Checks the step list and the oven page texts against reports shaped like those of an oven. Each
 * row gives a partial report, which `read` completes and passes through the real readCookPosition,
 * so the tests cover reading and wording together. The first two tables check the types and times
 * of getCookSteps, and the last one checks getCookStepTexts through `describe`.
 */
import { expect, test } from 'vitest';
import { ApplianceSessionState as State, StateReason } from '@/base/catalogue/ovenStates';
import { i18n } from '@/i18n/i18n';
import type { CookingMethodSettings, OvenSession } from '@/state/device/cookReports';
import { readCookPosition } from './cookPosition';
import { getCookSteps, getCookStepTexts } from './cookSteps';

/**
 * Binds the app's real translations, so the expected strings below change with the wording.
 */
const t = i18n.bind('components', 'cookSteps');
/**
 * Without a unit, the expected temperatures are in °F, such as 145°F.
 */
const textOptions = { t, tempUnit: undefined };

/**
 * The only method with an alert rule. Its id `flip` is what the reports below refer to, and
 * readCookPosition looks up the category through it.
 */
const bake: CookingMethodSettings = {
  method_id: 'first',
  cooking_method: 'METHOD_BAKE',
  target_cavity_temp: 350,
  cooking_time: 1800,
  cooking_state_notifications: [{ notification_id: 'flip', notification_category: 'flip_food_time' }],
};
const roast: CookingMethodSettings = {
  method_id: 'second',
  cooking_method: 'METHOD_ROAST',
  target_cavity_temp: 400,
  cooking_time: 600,
};
/**
 * Has a level in place of a cavity temperature, so it adds neither preheating steps nor a step of
 * its own to the list.
 */
const broil: CookingMethodSettings = {
  method_id: 'second',
  cooking_method: 'METHOD_BROIL',
  temp_level: 1,
  cooking_time: 600,
};

interface Report extends OvenSession {
  /**
   * State of the oven itself. It has its own name because `state` in a report is that of the
   * cooking session.
   */
  appliance?: string;
  methods?: CookingMethodSettings[];
  /**
   * Seconds until the oven's state ends, unlike `remaining_cooking_time`, which covers the whole
   * cook.
   */
  remainingSec?: number;
}

/**
 * The session is spread after the default method id, so a row can move the cook to the second
 * method. The methods are written last into the settings, so a row can add a probe or a rest time
 * without losing them.
 */
const read = ({ appliance, methods = [bake, roast], remainingSec = 0, settings, ...session }: Report) =>
  readCookPosition({
    applianceSession: { state: appliance, state_remaining_time: remainingSec },
    cookingSessions: [
      { method_id: 'first', ...session, settings: { ...settings, cooking_methods: methods } },
    ],
  });

const second = { method_id: 'second' };

// Types are listed in the order of the steps: preheating, inserting the food, the second method,
// completion. A lone broil leaves only the completion, and a bake followed by a broil leaves out
// the second method's step.
test.each<[string, Report, string[]]>([
  [
    'waits for the Start button',
    { appliance: State.ATTENDED_BLOCK },
    ['future', 'future', 'future', 'future'],
  ],
  ['starts later', { appliance: State.DELAY_START }, ['future', 'future', 'future', 'future']],
  ['preheats', { appliance: State.PREHEAT }, ['current', 'future', 'future', 'future']],
  ['waits for the food', { appliance: State.PREHEAT_DONE }, ['past', 'current', 'future', 'future']],
  ['runs its first method', { appliance: State.COOKING }, ['past', 'past', 'future', 'future']],
  ['runs its second method', { appliance: State.COOKING, ...second }, ['past', 'past', 'current', 'current']],
  ['is done', { appliance: State.DONE, ...second }, ['past', 'past', 'current', 'past']],
  ['has only one method', { appliance: State.COOKING, methods: [broil] }, ['current']],
  ['has only one method and is done', { appliance: State.DONE, methods: [broil] }, ['past']],
  ['ends with a broil', { appliance: State.COOKING, methods: [bake, broil] }, ['past', 'past', 'future']],
])('steps of a cook that %s', (_, report, types) => {
  const steps = getCookSteps({ cook: read(report), ageSec: 0, ...textOptions });
  expect(steps.map(({ type }) => type)).toEqual(types);
});

// Each report is 60 seconds old. In the second row, 660 - 60 = 600 seconds gives 10m until the
// second method, and 1260 - 60 = 1200 seconds gives 20m until the end.
test.each<[string, Report, string[]]>([
  [
    'counts down from the time of its report',
    { appliance: State.COOKING, ...second, remainingSec: 660, remaining_cooking_time: 660 },
    ['Cook Complete 10m'],
  ],
  [
    'of the first method isn’t that of the whole cook',
    { appliance: State.COOKING, remainingSec: 660, remaining_cooking_time: 1260 },
    ['Start 2nd cook 10m', 'Cook Complete 20m'],
  ],
  [
    'of preheating isn’t that of the whole cook',
    { appliance: State.PREHEAT, remainingSec: 180, remaining_cooking_time: 2460 },
    ['Cook Complete 40m'],
  ],
  ['isn’t shown while the oven doesn’t know it', { appliance: State.COOKING, remainingSec: 360_000 }, []],
])('the remaining time %s', (_, report, expected) => {
  const steps = getCookSteps({ cook: read(report), ageSec: 60, ...textOptions });
  // Steps without a time are dropped, so an empty list means that no step shows one.
  expect(steps.flatMap(({ title, time }) => (time ? `${title} ${time}` : []))).toEqual(expected);
});

const categories = {
  insert_food_time: { notification_category: 15, description: 'insert your food' },
  remove_food_time: { notification_category: 18, description: 'remove your food' },
  flip_food_time: { notification_category: 22, description: 'flip your food' },
};

function describe(report: Report) {
  const cook = read(report);
  // A missing or unlisted name gives undefined, which stands for a cook without such an alert.
  const findCategory = (name: string | undefined) => categories[name as keyof typeof categories];
  return getCookStepTexts({
    cook,
    lastCategory: findCategory(cook.lastCategory),
    nextCategory: findCategory(cook.nextCategory),
    ...textOptions,
  });
}

const cooking = { appliance: State.COOKING, remaining_cooking_time: 900 };
/**
 * The alert is due in 300 seconds. That is before the end of a cook with 900 seconds left, but not
 * of one with 200, so the same alert counts as ahead in one row and not in the other.
 */
const flipAhead = { state_notification: { notification_id: 'flip', remaining_time: 300 } };
/**
 * The method id must be that of the second method, because the start reason alone doesn't make
 * readCookPosition report that the second one is awaited.
 */
const secondAwaited = {
  appliance: State.PAUSE,
  ...second,
  state_reason: StateReason.WAITING_APPLIANCE_START,
};
/**
 * With a single method, the first is also the last. Together with the rest time, this makes
 * removing the food the next step.
 */
const waitsForRemoval = {
  appliance: State.DONE,
  methods: [bake],
  state: 'SESSION_STATE_COOKING_DONE',
  state_reason: StateReason.WAITING_FOOD_REMOVAL,
  settings: { rest_time: 300 },
};

test.each<[string, Report, ReturnType<typeof describe> | object]>([
  ['preheats', { appliance: State.PREHEAT }, { upNextCopy: 'Insert Food', activeStepTitle: undefined }],
  [
    'waits for the food',
    { appliance: State.PREHEAT_DONE },
    {
      activeStepTitle: 'Insert Food',
      activeStepDescription: 'Open the oven door and insert your food.',
      upNextCopy: 'Roast',
      remainingToCopy: undefined,
    },
  ],
  [
    'has an alert ahead',
    { ...cooking, ...flipAhead },
    { upNextCopy: 'Flip Your Food', remainingToCopy: 'Flip Your Food', isStateNotificationTimeValid: true },
  ],
  [
    'ends before its alert',
    { ...cooking, ...flipAhead, remaining_cooking_time: 200 },
    { upNextCopy: 'Roast', remainingToCopy: undefined, isStateNotificationTimeValid: false },
  ],
  [
    'waits for the user at an alert',
    { ...cooking, state_notification: { last_notification: 'flip', remaining_time: 0 } },
    { notificationTitle: 'Flip Your Food', activeStepTitle: 'Flip Your Food', remainingToCopy: undefined },
  ],
  [
    'waits for the user to start the second method',
    { ...secondAwaited, methods: [bake, broil] },
    {
      activeStepTitle: 'Broil',
      activeStepDescription: 'Start Broil • 10m • High',
      upNextCopy: 'Cook Complete',
    },
  ],
  [
    'ends at a food temperature',
    { ...secondAwaited, temp_based: 1, settings: { probe: { probe_address: 'p1', target_temp: 145 } } },
    { activeStepDescription: 'Start Roast • 145°F • 400°F' },
  ],
  [
    'waits for the food to be taken out',
    waitsForRemoval,
    { activeStepTitle: 'Remove Food', upNextCopy: 'Remove Food' },
  ],
  [
    'lets the food rest',
    { ...waitsForRemoval, state: 'SESSION_STATE_RESTING', state_reason: 0 },
    { activeStepTitle: undefined, upNextCopy: undefined },
  ],
  ['has no further step', { ...cooking, methods: [bake] }, { upNextCopy: 'Cook Complete' }],
])('texts for a cook that %s', (_, report, expected) => {
  // Compares only the texts that a row lists, so each row can leave out those it isn't about.
  expect(describe(report)).toMatchObject(expected);
});
