import {
  FIRST_TEMPERATURE_START,
  getFlipTemp,
  getRemovalTemp,
  REST_START,
} from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';

/** Tells the hub to give up a rule when the food comes off the heat. */
const AMBIENT_DROP_CANCEL = 16;

type Trigger = (value: number, isFirst: boolean) => Partial<CookingStateNotification>;

const atFoodTemperature: Trigger = (value, isFirst) => ({
  condition: { internal_temp: { gte: value } },
  trigger_start: isFirst ? FIRST_TEMPERATURE_START : undefined,
});

/**
 * When the hub speaks up, by what the rule is about: a category that the app makes rules of has its row here. Those of recipes and
 * presets bring their own conditions.
 */
const triggers = {
  [Category.REMOVE_FROM_HEAT]: atFoodTemperature,
  [Category.FLIP_FOOD]: atFoodTemperature,
  [Category.REST_TIME_COMPLETE]: (value) => ({ trigger_start: REST_START, timer: value }),
  [Category.AMBIENT_RISE]: (value) => ({ condition: { ambient_temp: { gt: value } } }),
  [Category.AMBIENT_DROP]: (value) => ({
    condition: { ambient_temp: { lt: value } },
    ignore_on_start: true,
    trigger_cancel: AMBIENT_DROP_CANCEL,
  }),
} as const satisfies Record<number, Trigger>;

/** What a rule is about, with its temperature in degrees Fahrenheit or, for the rest, its seconds. */
export interface AlertRuleRow {
  notification_category: keyof typeof triggers;
  value?: number;
}

/** Temperatures in degrees Fahrenheit. */
export interface SetTempParams {
  targetTemp?: number;
  /** Where the food leaves the heat earlier than at its target. */
  removeTemp?: number;
  /** Minutes. */
  restTime?: number;
  hasFlipNotification?: boolean;
}

/** The rules of a manual cook, in the order in which they are expected to fire. */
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
/** Unset fields are never sent. */
const toRule = (fields: Partial<Rule>): Rule => ({
  notification_id: randomUuid(),
  ...omitUnset(fields),
});

/** A hub finds a rule by its id, so that one that is given again needs another. */
export const withNewIds = <Given extends object>(rules: readonly Given[]) =>
  rules.map((rule) => ({ ...rule, notification_id: randomUuid() }));

/**
 * Rules with the texts and sounds of their categories. Without the service's list they still have what counts: their
 * conditions and timers. A row without a value makes no rule but keeps its place.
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

/** The limits of the air around the food, in degrees Fahrenheit; 0 for none. */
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

/** One rule at a temperature of the food, which in a favourite may be a formula over its initial one. */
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
    trigger_start: isFirst ? FIRST_TEMPERATURE_START : undefined,
  });
