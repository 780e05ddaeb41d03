/*
 * Checks how selectors turn a recipe's probe commands into alerts for the hub, the step that the
 * food has reached, and the actions that were missed. Each test calls `openKitchen`, which builds
 * a fresh store with one session, then passes its state to selectors from `alertSelectors` or
 * `thermometerSelectors`. The session, the cook and the recorded readings share the key "g", so
 * one set of ids finds all of them. How many steps are done determines the current step, and with
 * it which alerts still lie ahead.
 */
import { expect, test } from 'vitest';
import type { CookProcess } from '@/state/process/types';
import type { Recipe, RecipeCommand, RecipeStep } from '@/state/recipe/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import * as alerts from './alertSelectors';
import { buildGuidedSession } from './session';
import * as thermometer from './thermometerSelectors';

const createCommand = (command: string, properties?: RecipeCommand['properties']) => ({
  command,
  properties,
});
/**
 * Builds an alert with untidy input: the category is a string, and the text has spaces around it
 * and ends in "?!". The tests expect the number 0 and "Take it out?". As `more` is spread last, a
 * property given as undefined removes the default.
 */
const alert = (target: string, more?: RecipeCommand['properties']) =>
  createCommand('set_cooking_state_notification', {
    notification_category: '0',
    description: ' Take it out?!  ',
    condition: { internal_temp: { gte: `expr(${target})` } },
    ...more,
  });

/**
 * The position in this list is the step's index. Step 2 starts the session and has an alert, and
 * step 3 has two alerts, the second with a category that the store doesn't contain.
 */
const stepActions = [
  [createCommand('record_probe_data', { probe_data: ['internal_temp'] })],
  [createCommand('set_doneness')],
  [createCommand('th_start_session'), alert('initial_temp + 10')],
  [alert('target_temp - 5', { percent: 80 }), alert('target_temp', { notification_category: 99 })],
  [createCommand('set_session_notification_resting_time', { notification_category: 2, timer: 300 })],
];
const steak = {
  recipe_id: 'steak',
  steps: stepActions.map((actions) => ({ section_id: 'probe', actions }) as RecipeStep),
  sections: [{ section_id: 'probe', model_number: 'TV12-4D-HUB', steps: [0, 1, 2, 3, 4] }],
} as unknown as Recipe;

/**
 * Both the recorded data and the cook are stored under the session's `guidedId`, "g".
 */
const ids = { recipeId: 'steak', recordedDataId: 'g', processId: 'g' };

interface Situation {
  /**
   * Number of steps that are completed, counted from the first. With 3, steps 0 to 2 are done and
   * step 3 is the current one.
   */
  done?: number;
  cook?: CookProcess;
  /**
   * Readings and temperatures of the probe. If omitted, the store has no entry for the cook at
   * all, which stands for the time before the first reading.
   */
  recorded?: object;
  recipe?: Recipe;
}

/**
 * A different `recipe` only replaces the copy in the session. It still runs under the id "steak",
 * so `ids` fits every situation.
 */
function openKitchen({ done = 0, cook = {}, recorded, recipe = steak }: Situation) {
  // The length comes from `steak`, even for a shorter recipe. The tests that pass their own recipe
  // leave `done` at 0, so the surplus entries are all false.
  const progress = steak.steps.map((_, index) => index < done);
  const { getState } = startTestStore<typeof slices>({
    state: {
      Device: {
        recordedData: recorded ? { g: recorded } : {},
        notificationCategories: [
          { notification_category: 0, audio_clips: ['remove'] },
          { notification_category: 1, audio_clips: ['flip'] },
          { notification_category: 2 },
        ],
      },
      Process: { uniqueProcesses: { g: cook } },
      GuidedCooking: {
        activeRecipes: { steak: { recipeId: 'steak', guidedId: 'g', deviceTypes: [] } },
        guidedSessions: {
          g: buildGuidedSession({ guidedId: 'g', recipeId: 'steak', recipe, progress }),
        },
      },
    },
  });
  return getState();
}

test('the hub gets the alerts from the current step on, with numbers instead of formulas', () => {
  // The reading of 0 must count as a reading. It makes "initial_temp + 10" 10, and "target_temp -
  // 5" becomes 135 - 5 = 130.
  const recorded = { internal_temp: 0, target_temp: 135, remove_temp: 130 };
  const state = openKitchen({ done: 3, recorded });
  // The list still contains step 2, although step 3 is the current one. The alert at 135 is absent
  // because of its category 99.
  const all = alerts.cookingStateNotificationsSelector(state, ids);
  expect(all?.map(({ step_index, condition }) => [step_index, condition?.internal_temp?.gte])).toEqual([
    [2, 10],
    [3, 130],
  ]);
  // Step 2 is completed, so its alert is gone here. The sound comes from the store's category 0,
  // and the reminder is added by the selector, as the recipe has none.
  expect(alerts.futureCookingStateNotificationsSelector(state, ids)).toMatchObject([
    {
      step_index: 3,
      notification_category: 0,
      description: 'Take it out?',
      audio_clips: ['remove'],
      reminder: 60,
    },
  ]);
  // The command has no description, so the text "Resting" comes from the selector, while the timer
  // of 300 is taken from the command.
  expect(alerts.setStateRestingTimeNotificationSelector(state, ids)).toMatchObject([
    { step_index: 4, description: 'Resting', timer: 300 },
  ]);
  // There are three marks, one more than the hub has alerts. The value 80 is the `percent` of the
  // first alert in step 3; the other two alerts have no percentage.
  expect(alerts.markValuesSelector(state, ids).map(({ percentage }) => percentage)).toEqual([
    99.99, 80, 99.99,
  ]);
});

// Each row holds the changes to the removal alert, the changes to the recorded doneness, and the
// temperature expected. Normally that is the removal temperature of 130. If it is undefined or 0,
// the target temperature of 135 takes its place, since food must never count as done at 0.
test.each<[string, RecipeCommand['properties'], object, object]>([
  ['has no text', { description: undefined }, {}, { gte: 130 }],
  ['has an empty text', { description: ' ' }, {}, { gte: 130 }],
  ['has a category that the app doesn’t know', { notification_category: 99 }, {}, { gte: 130 }],
  ['has no temperature', { condition: undefined }, {}, { gte: 130 }],
  ['is for a doneness without a removal temperature', {}, { remove_temp: undefined }, { gte: 135 }],
  ['is for a doneness with a removal temperature of 0', {}, { remove_temp: 0 }, { gte: 135 }],
])('food is removed from the heat after an alert that %s', (_case, properties, doneness, internal_temp) => {
  // The flip alert is valid in every row. It has to stay first and unchanged while the alert after
  // it is repaired.
  const flip = alert('initial_temp + 10', { notification_category: 1 });
  const actions = [flip, alert('remove_temp', properties)];
  const recipe = { ...steak, steps: actions.map((action) => ({ actions: [action] })) } as unknown as Recipe;
  // `doneness` comes last so that an explicit undefined overrides the 130.
  const recorded = { internal_temp: 0, target_temp: 135, remove_temp: 130, ...doneness };
  // Even the row with category 99 has to end with category 0. In `steak` such an alert is dropped
  // instead, but there another alert already has category 0.
  const rules = alerts.cookingStateNotificationsSelector(openKitchen({ recorded, recipe }), ids);
  expect(rules).toMatchObject([
    { notification_category: 1 },
    { notification_category: 0, step_index: 1, condition: { internal_temp } },
  ]);
  // An empty description would make the hub announce nothing.
  expect(rules?.[1]?.description).not.toBe('');
});

test('a recipe without alerts gets one to remove the food from the heat', () => {
  // Two timer steps follow the start of the session, so the expected index 1 shows that the added
  // alert goes to the earlier one.
  const actions = [
    createCommand('th_start_session'),
    createCommand('execute_timer'),
    createCommand('execute_timer'),
  ];
  const recipe = { ...steak, steps: actions.map((action) => ({ actions: [action] })) } as unknown as Recipe;
  const recorded = { internal_temp: 0, target_temp: 135, remove_temp: 130 };
  expect(alerts.cookingStateNotificationsSelector(openKitchen({ recorded, recipe }), ids)).toMatchObject([
    { notification_category: 0, step_index: 1, condition: { internal_temp: { gte: 130 } } },
  ]);
});

test('there are no alerts before the first reading of the probe', () => {
  const state = openKitchen({});
  // The two selectors express "nothing yet" differently: undefined for the hub's alerts, an empty
  // list for the marks.
  expect(alerts.cookingStateNotificationsSelector(state, ids)).toBeUndefined();
  expect(alerts.markValuesSelector(state, ids)).toEqual([]);
});

/**
 * Steps 2 and 4 have alerts. Step 3 has none, which lets the cases below test a step between two
 * alerts.
 */
const rules = [
  { notification_id: 'a', step_index: 2 },
  { notification_id: 'b', step_index: 4 },
];
// The columns after the name are the completed steps, the alert's id, its remaining time and the
// expected step. A pending alert of step 4 means that the food has reached step 3, and an ended
// one means step 5, one past the last index. The result is -1 if that is not beyond the current
// step: at step 3 with "b" pending, 3 is no progress.
test.each([
  ['the alert of a later step has begun', 2, 'b', 120, 3],
  ['its own alert is pending', 2, 'a', 120, -1],
  ['the last alert is pending', 4, 'b', 30, -1],
  ['the last alert has ended', 4, 'b', 0, 5],
  ['the next alert is pending, at a step without one', 3, 'b', 30, -1],
  ['the next alert has ended, at a step without one', 3, 'b', 0, 5],
  ['its own alert and the last one have ended', 2, 'b', 0, 5],
  ['the recipe is past the last alert', 5, 'b', 0, -1],
])(
  'the step that the food has reached when %s (step %i)',
  (_case, done, notificationId, remaining_time, reached) => {
    const state_notification = { notification_id: notificationId, remaining_time };
    const state = openKitchen({ done, cook: { cooking_state_notifications: rules, state_notification } });
    expect(thermometer.reachedStepSelector(state, { ...ids, notificationId })).toBe(reached);
  },
);

/**
 * A complete set of readings with a selected doneness, so neither reading the probe nor choosing a
 * doneness is missing.
 */
const recorded = { internal_temp: 0, target_temp: 135, remove_temp: 130, doneness: 'Medium' };
// The commands expected are those of steps 0 to 2, in recipe order. After a jump, the reading and
// the doneness are due again although both are recorded. A finished cook misses nothing, even
// without recorded data.
test.each<[string, Situation, string[]]>([
  [
    'nothing has been done',
    {},
    ['record_probe_data', 'set_doneness', 'th_start_session', 'set_cooking_state_notification'],
  ],
  [
    'the probe has been read and no doneness is selected',
    { recorded: { internal_temp: 40 } },
    ['set_doneness', 'th_start_session', 'set_cooking_state_notification'],
  ],
  ['the hub is cooking', { recorded, cook: { inSession: true } }, []],
  [
    'a jump to another step has ended the session',
    { recorded, cook: { inSession: true, jumpStarted: true } },
    ['record_probe_data', 'set_doneness'],
  ],
  ['the food is done', { cook: { finishedSuccessfully: true } }, []],
])('the missed actions of the probe when %s', (_case, situation, commands) => {
  const state = openKitchen({ done: 3, ...situation });
  const props = { ...ids, index: 3 };
  // Step 3 is excluded: its two alerts would otherwise add more notification commands to the first
  // row.
  const missed = thermometer.incompletePreviousStepActionsSelector(state, props);
  // An empty list is required where nothing is missing, because undefined would not equal [].
  expect(missed?.map(({ command }) => command)).toEqual(commands);
  expect(thermometer.shouldExecuteMissingStepActionsSelector(state, props)).toBe(commands.length > 0);
});
