import {
  getFlipTemp,
  getRemovalTemp,
  TRIGGER_START_ON_HEAT,
  TRIGGER_START_REST,
} from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';

/** Value of `trigger_cancel` that makes a hub drop the rule when the food comes off the heat. */
const AMBIENT_DROP_CANCEL = 16;

type Trigger = (value: number, isFirst: boolean) => Partial<CookingStateNotification>;

const atFoodTemperature: Trigger = (value, isFirst) => ({
  condition: { internal_temp: { gte: value } },
  trigger_start: isFirst ? TRIGGER_START_ON_HEAT : undefined,
});

/**
 * Conditions of the alert rules that the app creates itself, keyed by the alert's category. Rules of recipes and
 * presets bring their own conditions.
 */
const triggers = {
  [Category.REMOVE_FROM_HEAT]: atFoodTemperature,
  [Category.FLIP_FOOD]: atFoodTemperature,
  [Category.REST_TIME_COMPLETE]: (value) => ({ trigger_start: TRIGGER_START_REST, timer: value }),
  [Category.AMBIENT_RISE]: (value) => ({ condition: { ambient_temp: { gt: value } } }),
  [Category.AMBIENT_DROP]: (value) => ({
    condition: { ambient_temp: { lt: value } },
    ignore_on_start: true,
    trigger_cancel: AMBIENT_DROP_CANCEL,
  }),
} as const satisfies Record<number, Trigger>;

/** Category and value of an alert rule. The value is a temperature in °F, or a time in seconds. */
export interface AlertRuleRow {
  notification_category: keyof typeof triggers;
  value?: number;
}

/** Temperatures are in °F. */
export interface SetTempParams {
  targetTemp?: number;
  /** Temperature at which the food comes off the heat, if that is below the target. */
  removeTemp?: number;
  /** Resting time in minutes. */
  restTime?: number;
  hasFlipNotification?: boolean;
}

/** Returns the rules of a manual cook, in the order in which they should fire. */
export function generateCookingStateNotificationsPayload({
  setTempParams: { targetTemp, removeTemp, restTime, hasFlipNotification },
  initialTemperature,
}: {
  setTempParams: SetTempParams;
  initialTemperature?: number;
}): AlertRuleRow[] {
  const removeAt = getRemovalTemp({ removal: removeTemp, target: targetTemp });
  const rows: AlertRuleRow[] = [
    { notification_category: Category.REMOVE_FROM_HEAT, value: removeAt },
    { notification_category: Category.REST_TIME_COMPLETE, value: restTime && restTime * 60 },
  ];
  if (hasFlipNotification) {
    const value = removeAt && getFlipTemp(removeAt, initialTemperature);
    rows.unshift({ notification_category: Category.FLIP_FOOD, value });
  }
  return rows;
}

type Rule = CookingStateNotification;
/** Creates an alert rule with a new id. Unset fields are left out, as they must not be sent. */
const toRule = (fields: Partial<Rule>): Rule => ({
  notification_id: randomUuid(),
  ...omitUnset(fields),
});

/** Returns the rules with new ids. A hub finds its rules by their ids, so a rule that is sent again needs a new one. */
export const withNewIds = <Given extends object>(rules: readonly Given[]) =>
  rules.map((rule) => ({ ...rule, notification_id: randomUuid() }));

/**
 * Creates alert rules with the texts and sounds of their categories. Without the service's list of categories, the
 * rules still have their conditions and timers. Rows without a value are skipped. If the first row is skipped, no other
 * rule gets the start condition of a first rule.
 */
export function generateCookingStateNotifications({
  data,
  notificationCategories,
}: {
  data: readonly AlertRuleRow[];
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
}): CookingStateNotification[] {
  return data.flatMap(({ notification_category, value }, position) => {
    if (!value) return [];
    const category = notificationCategories?.find(
      (entry) => entry.notification_category === notification_category,
    );
    return toRule({
      notification_category,
      description: category?.description,
      reminder: category?.reminder_time || undefined,
      audio_clips: category?.audio_clips,
      ...triggers[notification_category](value, position === 0),
    });
  });
}

/** Limits for the temperature of the air around the food, in °F. 0 means no limit. */
interface SetTempData {
  ambientRise?: number;
  ambientDrop?: number;
}

export const generateSessionNotifications = ({
  setTempData: { ambientRise, ambientDrop },
  notificationCategories,
}: {
  setTempData: SetTempData;
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
}): CookingStateNotification[] =>
  generateCookingStateNotifications({
    data: [
      { notification_category: Category.AMBIENT_RISE, value: ambientRise },
      { notification_category: Category.AMBIENT_DROP, value: ambientDrop },
    ],
    notificationCategories,
  });

/**
 * Creates a rule that fires at a food temperature. `conditionExpr` is this temperature, or in favourites a formula that
 * calculates it from the initial temperature.
 */
export const generateTemperatureBasedNotification = ({
  notificationCategory,
  conditionExpr,
  isFirst,
}: {
  notificationCategory: NotificationCategoryRecord | undefined;
  conditionExpr: number | string;
  isFirst?: boolean;
}): CookingStateNotification =>
  toRule({
    notification_category: notificationCategory?.notification_category,
    description: notificationCategory?.description,
    reminder: notificationCategory?.reminder_time,
    audio_clips: notificationCategory?.audio_clips,
    condition: { internal_temp: { gte: conditionExpr } },
    trigger_start: isFirst ? TRIGGER_START_ON_HEAT : undefined,
  });
