import { getFlipFormula, getRemovalTemp, TRIGGER_START_ON_HEAT } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { isDeepEqual } from '@/base/isDeepEqual';
import { generateTemperatureBasedNotification } from '@/devices/cooks/alertRules';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';
import { isNotificationExist } from '@/state/process/readAlertRules';
import type { FavoriteData } from './editorParams';

type Rule = CookingStateNotification;

interface RuleEdit {
  update: 'remove_temp' | 'flip';
  notifications: readonly Rule[] | undefined;
  /** New removal temperature in °F. For `flip`, 1 if the food should be flipped, otherwise 0. */
  value: number;
  notificationCategories: readonly NotificationCategoryRecord[];
  /** Temperature at which the food leaves the heat, in °F. */
  removeTemp?: number;
}

/**
 * Returns the rule for the flip alert. Its temperature is a formula, because the food's initial temperature is only
 * known when the cook starts.
 */
const createFlipRule = (removeTemp: number, categories: readonly NotificationCategoryRecord[]): Rule =>
  generateTemperatureBasedNotification({
    // If the category isn't loaded, create the rule without its text. The hub still sounds the alert.
    notificationCategory: categories.find(
      ({ notification_category }) => notification_category === Category.FLIP_FOOD,
    ) ?? { notification_category: Category.FLIP_FOOD },
    conditionExpr: getFlipFormula(removeTemp),
    isFirst: true,
  });

/**
 * Makes the first rule wait until the food is on the heat, if the rule has a temperature. Later temperature rules don't
 * wait. Rules without a temperature don't change.
 */
function startWithFirst(rules: readonly Rule[]): Rule[] {
  return rules.map(({ trigger_start, ...rule }, index) => {
    const isTemperature = !!rule.condition?.internal_temp;
    if (!isTemperature) return { ...rule, ...(trigger_start !== undefined && { trigger_start }) };
    return index === 0 ? { ...rule, trigger_start: trigger_start ?? TRIGGER_START_ON_HEAT } : rule;
  });
}

/** Returns the alert rules of a thermometer's favourite after one change. */
export function updateThermometerNotifications({
  update,
  notifications = [],
  value,
  notificationCategories,
  removeTemp,
}: RuleEdit): Rule[] {
  const others = notifications.filter(
    ({ notification_category }) => notification_category !== Category.FLIP_FOOD,
  );
  const flips = notifications.length - others.length;
  if (update === 'remove_temp') {
    return notifications.map((rule) => {
      if (rule.notification_category === Category.FLIP_FOOD) {
        // Keep the flip rules of food that is flipped several times: their temperatures are fixed.
        return flips > 1 ? rule : createFlipRule(value, notificationCategories);
      }
      return rule.notification_category === Category.REMOVE_FROM_HEAT
        ? { ...rule, condition: { internal_temp: { gte: value } } }
        : rule;
    });
  }
  if (!value) return startWithFirst(others);
  // Don't add a second flip alert if the user presses "On" twice.
  if (!removeTemp || flips > 0) return [...notifications];
  return startWithFirst([createFlipRule(removeTemp, notificationCategories), ...others]);
}

/** Default preheating time in seconds. */
const PREHEAT_TIME = 180;

interface Edit {
  data: FavoriteData;
  field: string;
  value: string | number;
}

export function changeCookerSetting({ data, field, value }: Edit): FavoriteData {
  const next: FavoriteData = { ...data, [field]: value };
  if (field !== 'preheat_enabled') return next;
  // Keep the preheating time if preheating was already on. It may be 0, because some cookers include it in the cooking
  // time.
  const known = data.preheat_enabled ? data.preheat_time : undefined;
  return { ...next, preheat_time: value ? (known ?? PREHEAT_TIME) : 0 };
}

/** Returns a thermometer's favourite with one changed setting and the resulting alert rules. */
export function changeThermometerSetting({
  data,
  field,
  value,
  notificationCategories,
}: Edit & Pick<RuleEdit, 'notificationCategories'>): FavoriteData {
  const { notifications, target_temp: target = 0, remove_temp: removal } = data;
  const next: FavoriteData = { ...data, [field]: value };
  const rules = { notifications, notificationCategories };
  const removedAt = getRemovalTemp({ removal, target });
  if (field === 'flip') {
    const edit = { update: 'flip', value: Number(value), removeTemp: removedAt } as const;
    return { ...next, notifications: updateThermometerNotifications({ ...rules, ...edit }) };
  }
  if (field !== 'target_temp' && field !== 'remove_temp') return next;
  // Change the removal temperature together with the target if both were equal, or if the removal temperature would now
  // be above the target.
  if (field === 'target_temp' && removal && (removal === target || removal > Number(value))) {
    next.remove_temp = value;
  }
  const removeAt = getRemovalTemp({ removal: next.remove_temp, target: next.target_temp });
  if (removeAt === removedAt) return next;
  const edit = { update: 'remove_temp', value: Number(removeAt) } as const;
  return { ...next, notifications: updateThermometerNotifications({ ...rules, ...edit }) };
}

/**
 * Returns the settings that the user sees, for comparing favourites. Alert rules are left out, because they get new ids
 * whenever they are created. A setting without a value counts as off.
 */
function getVisible({ notifications, flip: _flip, ...settings }: FavoriteData) {
  const flip = isNotificationExist({ notificationCategory: Category.FLIP_FOOD, notifications });
  return Object.fromEntries(Object.entries({ ...settings, flip }).filter(([, value]) => value));
}

export const hasSameVisibleSettings = (some: FavoriteData, other: FavoriteData): boolean =>
  isDeepEqual(getVisible(some), getVisible(other));
