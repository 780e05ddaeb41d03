import { createSelector } from '@/state/access/createSelector';
import { fieldSelectorsOf } from '@/state/access/fieldSelectors';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { deviceDeviceSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import {
  createAlertRule,
  REMINDER_SEC,
  sessionNotificationStepActionsSelector,
} from '@/state/guidedCooking/alertSelectors';
import { createRequestStateSelector, page, section } from '@/state/guidedCooking/selectors';
import type { RecipeCommand, RecipeCondition, RecipeSection } from '@/state/recipe/types';

// Exports for guided cooking that nothing in the app uses.

export const cancelDeviceStateSelector = createRequestStateSelector('cancelDeviceState');

export const createGuidedSessionStateSelector = createRequestStateSelector('createGuidedSessionState');

export const deleteGuidedSessionStateSelector = createRequestStateSelector('deleteGuidedSessionState');

export const CTAVariantSelector = page('CTAVariant');

export const CTAButtonTextSelector = page('CTAButtonText');

export const connectOverlayOpenSelector = page('connectOverlayOpen');

export const guidedCookingPageErrorMessageUpdateRequestSelector = page(
  'guidedCookingPageErrorMessageUpdateRequest',
);

export const scaleDrawerUpdateRequestSelector = page('scaleDrawerUpdateRequest');

export const temperatureStatusDrawerUpdateSelector = page('temperatureStatusDrawerUpdateRequest');

export const probeButtonDrawerUpdateSelector = page('probeButtonDrawerUpdateRequest');

export const hubDeviceSelector = deviceDeviceSelector;

export const hubDeviceNameSelector = fieldSelectorsOf(hubDeviceSelector)('device_name');

export const recipeSectionActionsSelector = section('sections_recipes_actions');

/** Category of alerts for which the recipe specifies none. */
const AMBIENT_CATEGORY = 10;

/** Alerts about the air temperature around the food, which the hub checks during the whole cook. */
export const sessionNotificationsSelector = createSelector(
  [sessionNotificationStepActionsSelector, notificationCategoriesSelector],
  (actions, categories) =>
    actions?.flatMap(({ properties, index }): CookingStateNotification[] => {
      if (!properties) return [];
      const { min_ambient_temp, max_ambient_temp, condition } = properties;
      if (min_ambient_temp === undefined || max_ambient_temp === undefined || !condition) return [];
      const rule = createAlertRule(categories, properties.notification_category ?? AMBIENT_CATEGORY, index);
      return rule?.audio_clips ? [{ ...rule, reminder: REMINDER_SEC, condition }] : [];
    }),
);

export interface StepTimerAction {
  value: RecipeCommand;
}

/** The condition that ends an oven's step automatically. */
export interface StepContinueCondition {
  value: RecipeCondition;
}

export type SectionAction = NonNullable<RecipeSection['sections_recipes_actions']>[number];

export type SectionCondition = NonNullable<RecipeSection['sections_recipes_conditions']>[number];

export const StepConditionCodeEnum = { AutoContinue: 'auto_continue' } as const;

export const GUIDED_COOKING_DEVICE_COMMANDS = {
  LINK: 'link',
  UNLINK: 'unlink',
  CANCEL: 'cancel',
  PAUSE: 'pause',
  RESUME: 'resume',
  START: 'start',
} as const;

export const PROBE_TEMPERATURE_DRAWER_CONTENT = 'Tap on a temperature to learn more';
