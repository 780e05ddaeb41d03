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

/** What a rule is about, with its temperature in degrees Fahrenheit or, for the rest, its seconds. */
export interface AlertRuleRow {
  notification_category?: number;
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

/** When the hub speaks up. Categories without an answer come from recipes, which bring their own conditions. */
function getTrigger(category: number, value: number, isFirst: boolean) {
  switch (category) {
    case Category.REMOVE_FROM_HEAT:
    case Category.FLIP_FOOD:
      return {
        condition: { internal_temp: { gte: value } },
        trigger_start: isFirst ? FIRST_TEMPERATURE_START : undefined,
      };
    case Category.REST_TIME_COMPLETE:
      return { trigger_start: REST_START, timer: value };
    case Category.AMBIENT_RISE:
      return { condition: { ambient_temp: { gt: value } } };
    case Category.AMBIENT_DROP:
      return {
        condition: { ambient_temp: { lt: value } },
        ignore_on_start: true,
        trigger_cancel: AMBIENT_DROP_CANCEL,
      };
    default:
      return undefined;
  }
}

type Rule = CookingStateNotification;
/** Unset fields are never sent. */
const toRule = (fields: Partial<Rule>): Rule => ({
  notification_id: randomUuid(),
  ...omitUnset(fields),
});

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
    if (!value || notification_category === undefined) return [];
    const category = notificationCategories?.find(
      (entry) => entry.notification_category === notification_category,
    );
    const trigger = getTrigger(notification_category, value, position === 0);
    return toRule({
      notification_category,
      description: category?.description,
      reminder: category?.reminder_time || undefined,
      audio_clips: trigger && category?.audio_clips,
      ...trigger,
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
