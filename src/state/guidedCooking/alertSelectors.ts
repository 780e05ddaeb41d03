import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { randomUuid } from '@/base/randomIds';
import { createSelector } from '@/state/access/createSelector';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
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
import { findStepAction } from './steps';

/** Seconds after which an unconfirmed alert sounds again. */
export const REMINDER_SEC = 60;
/** Position on the probe's dial for alerts that don't specify one, in percent of the dial's arc. */
const END_OF_DIAL = 99.99;

interface ActionOfStep extends GuidedStepAction {
  /** Index of the action's step. */
  index: number;
}

const listActions = (steps: readonly RecipeStep[], wantedCommand: string): ActionOfStep[] =>
  steps.flatMap(({ actions = [] }, index) =>
    actions.filter(({ command }) => command === wantedCommand).map((action) => ({ ...action, index })),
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

/**
 * Creates an alert with the values that all alerts of its category share. Undefined if hubs don't know the category.
 */
export function createAlertRule(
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
 * Returns the category of each alert, or undefined if hubs don't know the category. If the last alert has an unknown
 * category, it becomes the alert to remove the food from the heat, unless an earlier alert already asks for that.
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

/**
 * Returns the recipe's alerts. A recipe without alerts gets one to remove the food from the heat, at the step after the
 * start of its cook.
 */
function findAlerts(steps: readonly RecipeStep[]): ActionOfStep[] {
  const alerts = listActions(steps, COMMANDS.SET_COOKING_STATE_NOTIFICATION);
  const [start] = listActions(steps, COMMANDS.START_SESSION);
  if (alerts.length > 0 || !start) return alerts;
  const index = Math.min(start.index + 1, steps.length - 1);
  return [{ command: COMMANDS.SET_COOKING_STATE_NOTIFICATION, index }];
}

const AT_REMOVAL = { internal_temp: { gte: 'expr(remove_temp)' } };

/** The alerts of the hub's cook, in order. Their formulas are replaced by numbers. */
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
    // Return undefined until the categories are loaded. With an empty list, the cook would start without any alert.
    if (categories.length === 0) return undefined;
    const actions = findAlerts(steps);
    const actionCategories = readCategories(actions, categories);
    const rules = actions.flatMap(({ properties = {}, index }, place) => {
      const rule = createAlertRule(categories, actionCategories[place], index);
      const isRemoval = actionCategories[place] === Category.REMOVE_FROM_HEAT;
      const { condition = isRemoval ? AT_REMOVAL : undefined, estimated_time } = properties;
      if (!rule || !condition) return [];
      const description = properties.description?.trim().replace(/[?!.]$/, '') || undefined;
      return { ...rule, description, reminder: REMINDER_SEC, condition, estimated_time };
    });
    return evaluateAlertRules(rules, { initialTemp, targetTemp, removeTemp });
  },
);

/** The alerts of the recipe's current step and later ones. */
export const futureCookingStateNotificationsSelector = createSelector(
  [cookingStateNotificationsSelector, progressIndexSelector],
  (rules, progressIndex) => rules?.filter(({ step_index = -1 }) => step_index >= progressIndex),
);

/** The alert rules for the end of the resting time. */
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
        findStepAction(actions, COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME)?.properties ?? {};
      if (!notification_category || !timer) return [];
      const rule = createAlertRule(categories, notification_category, index);
      return rule ? [{ ...rule, description: 'Resting', timer }] : [];
    });
  },
);

const NO_MARKS: { percentage: number }[] = [];

/** Positions of the alerts on the probe's dial, in percent of its arc. */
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
