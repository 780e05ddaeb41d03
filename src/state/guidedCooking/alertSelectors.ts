import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { randomUuid } from '@/base/randomIds';
import { createSelector } from '@/state/access/createSelector';
import { workOutRules } from '@/state/device/alertFormulas';
import type { CookingStateNotification } from '@/state/device/cookReports';
import {
  notificationCategoriesSelector,
  recordedInternalTempSelector,
  recordedRemoveTempSelector,
  recordedTargetTempSelector,
} from '@/state/device/selectors';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { RecipeStep } from '@/state/recipe/types';
import { GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS, type GuidedStepAction } from './model';
import { progressIndexSelector, recipeStepsSelector } from './selectors';
import { findAction } from './steps';

/** Seconds until an alert that nobody confirms sounds again. */
export const REMINDER_SEC = 60;
/** Where an alert without a place stands on the probe's dial. */
const END_OF_DIAL = 99.99;

interface ActionOfStep extends GuidedStepAction {
  /** The step that it belongs to, from 0. */
  index: number;
}

const listActions = (steps: readonly RecipeStep[], wanted: string): ActionOfStep[] =>
  steps.flatMap(({ actions = [] }, index) =>
    actions.filter(({ command }) => command === wanted).map((action) => ({ ...action, index })),
  );

export const cookingStateNotificationStepActionsSelector = createSelector(
  [recipeStepsSelector],
  (steps) => steps && listActions(steps, COMMANDS.SET_COOKING_STATE_NOTIFICATION),
);
export const sessionNotificationStepActionsSelector = createSelector(
  [recipeStepsSelector],
  (steps) => steps && listActions(steps, COMMANDS.SET_SESSION_NOTIFICATION_AMBIENT),
);

const findCategory = (categories: readonly NotificationCategoryRecord[], number: unknown) =>
  categories.find(({ notification_category }) => notification_category === Number(number));

/** What all alerts of a category have in common; nothing for one that hubs don't know. */
export function startRule(
  categories: readonly NotificationCategoryRecord[],
  number: unknown,
  step_index: number,
): CookingStateNotification | undefined {
  const category = findCategory(categories, number);
  if (!category) return undefined;
  const { audio_clips } = category;
  return { notification_id: randomUuid(), notification_category: Number(number), step_index, audio_clips };
}

/**
 * What each alert says, by its number. Food that no alert calls off the heat comes off with the last one, also when that says
 * something that the app doesn't know.
 */
function readCategories(actions: readonly GuidedStepAction[], known: readonly NotificationCategoryRecord[]) {
  const numbers = actions.map(({ properties }) => {
    const category = findCategory(known, properties?.notification_category);
    return category?.audio_clips && category.notification_category;
  });
  const last = numbers.pop();
  return [
    ...numbers,
    numbers.includes(Category.REMOVE_FROM_HEAT) ? last : (last ?? Category.REMOVE_FROM_HEAT),
  ];
}

/** A recipe that calls for nothing has its food called off the heat all the same, at the step after the start of its cook. */
function findAlerts(steps: readonly RecipeStep[]): ActionOfStep[] {
  const alerts = listActions(steps, COMMANDS.SET_COOKING_STATE_NOTIFICATION);
  const [start] = listActions(steps, COMMANDS.START_SESSION);
  if (alerts.length > 0 || !start) return alerts;
  const index = Math.min(start.index + 1, steps.length - 1);
  return [{ command: COMMANDS.SET_COOKING_STATE_NOTIFICATION, index }];
}

const AT_REMOVAL = { internal_temp: { gte: 'expr(remove_temp)' } };

/** The alerts that the hub raises on the food's way, one after the other, with numbers in place of their formulas. */
export const cookingStateNotificationsSelector = createSelector(
  [
    recipeStepsSelector,
    recordedTargetTempSelector,
    recordedInternalTempSelector,
    recordedRemoveTempSelector,
    notificationCategoriesSelector,
  ],
  (steps, targetTemp, initialTemp, removeTemp, categories) => {
    if (!steps || !targetTemp || !removeTemp || (initialTemp ?? undefined) === undefined) return undefined;
    // Without them there would be no alert at all, and the food would cook on unheard.
    if (categories.length === 0) return undefined;
    const actions = findAlerts(steps);
    const said = readCategories(actions, categories);
    const rules = actions.flatMap(({ properties = {}, index }, place) => {
      const rule = startRule(categories, said[place], index);
      const isRemoval = said[place] === Category.REMOVE_FROM_HEAT;
      const { condition = isRemoval ? AT_REMOVAL : undefined, estimated_time } = properties;
      if (!rule || !condition) return [];
      const description = properties.description?.trim().replace(/[?!.]$/, '') || undefined;
      return { ...rule, description, reminder: REMINDER_SEC, condition, estimated_time };
    });
    return workOutRules(rules, { initialTemp, targetTemp, removeTemp });
  },
);

/** Those of the step at which the recipe is and of later ones. */
export const futureCookingStateNotificationsSelector = createSelector(
  [cookingStateNotificationsSelector, progressIndexSelector],
  (rules, progressIndex) => rules?.filter(({ step_index = -1 }) => step_index >= progressIndex),
);

/** The alerts for the end of the rest. */
export const setStateRestingTimeNotificationSelector = createSelector(
  [
    recipeStepsSelector,
    recordedTargetTempSelector,
    recordedInternalTempSelector,
    notificationCategoriesSelector,
  ],
  (steps, targetTemp, initialTemp, categories) => {
    if (!steps || !targetTemp || (initialTemp ?? undefined) === undefined) return undefined;
    if (categories.length === 0) return undefined;
    return steps.flatMap(({ actions }, index): CookingStateNotification[] => {
      const { notification_category, timer } =
        findAction(actions, COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME)?.properties ?? {};
      if (!notification_category || !timer) return [];
      const rule = startRule(categories, notification_category, index);
      return rule ? [{ ...rule, description: 'Resting', timer }] : [];
    });
  },
);

const NO_MARKS: { percentage: number }[] = [];

/** Where the probe's dial shows the alerts, in percent of its arc. */
export const markValuesSelector = createSelector(
  [
    cookingStateNotificationStepActionsSelector,
    recordedTargetTempSelector,
    recordedInternalTempSelector,
    recordedRemoveTempSelector,
  ],
  (actions, ...temperatures) =>
    !actions || temperatures.some((temperature) => (temperature ?? undefined) === undefined)
      ? NO_MARKS
      : actions.map(({ properties }) => ({ percentage: properties?.percent ?? END_OF_DIAL })),
);
