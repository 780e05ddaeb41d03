import { expect, test } from 'vitest';
import { ApplianceSessionState as State, StateReason } from '@/base/catalogue/ovenStates';
import { i18n } from '@/i18n/i18n';
import type { CookingMethodSettings, CookingSession } from '@/state/device/cookReports';
import { readCookPosition } from './cookPosition';
import { getCookSteps, getCookStepTexts } from './cookSteps';

const t = i18n.bind('components', 'cookSteps');
const words = { t, tempUnit: undefined };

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
const broil: CookingMethodSettings = {
  method_id: 'second',
  cooking_method: 'METHOD_BROIL',
  temp_level: 1,
  cooking_time: 600,
};

interface Report extends CookingSession {
  appliance?: string;
  methods?: CookingMethodSettings[];
  leftSec?: number;
}

const read = ({ appliance, methods = [bake, roast], leftSec = 0, settings, ...session }: Report) =>
  readCookPosition({
    applianceSession: { state: appliance, state_remaining_time: leftSec },
    cookingSessions: [
      { method_id: 'first', ...session, settings: { ...settings, cooking_methods: methods } },
    ],
  });

const second = { method_id: 'second' };

test.each<[string, Report, string[]]>([
  ['waits for its start', { appliance: State.ATTENDED_BLOCK }, ['future', 'future', 'future', 'future']],
  ['starts later', { appliance: State.DELAY_START }, ['future', 'future', 'future', 'future']],
  ['preheats', { appliance: State.PREHEAT }, ['current', 'future', 'future', 'future']],
  ['wants the food', { appliance: State.PREHEAT_DONE }, ['past', 'current', 'future', 'future']],
  ['cooks first', { appliance: State.COOKING }, ['past', 'past', 'future', 'future']],
  ['cooks again', { appliance: State.COOKING, ...second }, ['past', 'past', 'current', 'current']],
  ['is done', { appliance: State.DONE, ...second }, ['past', 'past', 'current', 'past']],
  ['has one method', { appliance: State.COOKING, methods: [broil] }, ['current']],
  ['has one method and is done', { appliance: State.DONE, methods: [broil] }, ['past']],
  ['broils at last', { appliance: State.COOKING, methods: [bake, broil] }, ['past', 'past', 'future']],
])('the steps of a cook that %s', (_, report, types) => {
  const steps = getCookSteps({ cook: read(report), ageSec: 0, ...words });
  expect(steps.map(({ type }) => type)).toEqual(types);
});

test.each<[string, Report, string[]]>([
  [
    'is counted from its report',
    { appliance: State.COOKING, ...second, leftSec: 660, remaining_cooking_time: 660 },
    ['Cook Complete 10m'],
  ],
  [
    'of a first method is not that of the cook',
    { appliance: State.COOKING, leftSec: 660, remaining_cooking_time: 1260 },
    ['Start 2nd cook 10m', 'Cook Complete 20m'],
  ],
  [
    'of the preheating is not that of the cook',
    { appliance: State.PREHEAT, leftSec: 180, remaining_cooking_time: 2460 },
    ['Cook Complete 40m'],
  ],
  ['is not told while the oven does not know it', { appliance: State.COOKING, leftSec: 360_000 }, []],
])('the time %s', (_, report, expected) => {
  const steps = getCookSteps({ cook: read(report), ageSec: 60, ...words });
  expect(steps.flatMap(({ title, time }) => (time ? `${title} ${time}` : []))).toEqual(expected);
});

const categories = {
  insert_food_time: { notification_category: 15, description: 'insert your food' },
  remove_food_time: { notification_category: 18, description: 'remove your food' },
  flip_food_time: { notification_category: 22, description: 'flip your food' },
};

function describe(report: Report) {
  const cook = read(report);
  const find = (name: string | undefined) => categories[name as keyof typeof categories];
  return getCookStepTexts({
    cook,
    lastCategory: find(cook.lastCategory),
    nextCategory: find(cook.nextCategory),
    ...words,
  });
}

const cooking = { appliance: State.COOKING, remaining_cooking_time: 900 };
const flipAhead = { state_notification: { notification_id: 'flip', remaining_time: 300 } };
const secondAwaited = {
  appliance: State.PAUSE,
  ...second,
  state_reason: StateReason.WAITING_APPLIANCE_START,
};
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
    'wants the food',
    { appliance: State.PREHEAT_DONE },
    {
      activeStepTitle: 'Insert Food',
      activeStepDescription: 'Open the oven door and insert your food.',
      upNextCopy: 'Roast',
      remainingToCopy: undefined,
    },
  ],
  [
    'comes to an alert',
    { ...cooking, ...flipAhead },
    { upNextCopy: 'Flip Your Food', remainingToCopy: 'Flip Your Food', isStateNotificationTimeValid: true },
  ],
  [
    'ends before its alert',
    { ...cooking, ...flipAhead, remaining_cooking_time: 200 },
    { upNextCopy: 'Roast', remainingToCopy: undefined, isStateNotificationTimeValid: false },
  ],
  [
    'waits at an alert',
    { ...cooking, state_notification: { last_notification: 'flip', remaining_time: 0 } },
    { notificationTitle: 'Flip Your Food', activeStepTitle: 'Flip Your Food', remainingToCopy: undefined },
  ],
  [
    'waits for somebody to start the second method',
    { ...secondAwaited, methods: [bake, broil] },
    {
      activeStepTitle: 'Broil',
      activeStepDescription: 'Start Broil • 10m • High',
      upNextCopy: 'Cook Complete',
    },
  ],
  [
    'goes by the food’s temperature',
    { ...secondAwaited, temp_based: 1, settings: { probe: { probe_address: 'p1', target_temp: 145 } } },
    { activeStepDescription: 'Start Roast • 145°F • 400°F' },
  ],
  ['wants the food out', waitsForRemoval, { activeStepTitle: 'Remove Food', upNextCopy: 'Remove Food' }],
  [
    'lets the food rest',
    { ...waitsForRemoval, state: 'SESSION_STATE_RESTING', state_reason: 0 },
    { activeStepTitle: undefined, upNextCopy: undefined },
  ],
  ['has nothing after it', { ...cooking, methods: [bake] }, { upNextCopy: 'Cook Complete' }],
])('the words for a cook that %s', (_, report, expected) => {
  expect(describe(report)).toMatchObject(expected);
});
