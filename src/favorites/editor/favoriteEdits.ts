import { FIRST_TEMPERATURE_START, getFlipFormula, getRemovalTemp } from '@/base/catalogue/heatRemoval';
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
  /** A temperature in °F, or whether the food is to be turned. */
  value: number;
  notificationCategories: readonly NotificationCategoryRecord[];
  /** Where the food leaves the heat. */
  removeTemp?: number;
}

/** Worked out when the cook starts, when it is known how cold the food is. */
const createFlipRule = (removeTemp: number, categories: readonly NotificationCategoryRecord[]): Rule =>
  generateTemperatureBasedNotification({
    // A hub's alert sounds without its words, too.
    notificationCategory: categories.find(
      ({ notification_category }) => notification_category === Category.FLIP_FOOD,
    ) ?? { notification_category: Category.FLIP_FOOD },
    conditionExpr: getFlipFormula(removeTemp),
    isFirst: true,
  });

/** Only the first rule waits until the food is on the heat. */
function startWithFirst(rules: readonly Rule[]): Rule[] {
  return rules.map(({ trigger_start, ...rule }, index) => {
    const isTemperature = !!rule.condition?.internal_temp;
    if (!isTemperature) return { ...rule, ...(trigger_start !== undefined && { trigger_start }) };
    return index === 0 ? { ...rule, trigger_start: trigger_start ?? FIRST_TEMPERATURE_START } : rule;
  });
}

/** The alert rules of a thermometer's favourite after one change. */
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
        // Food that is turned more than once has temperatures of its own for that.
        return flips > 1 ? rule : createFlipRule(value, notificationCategories);
      }
      return rule.notification_category === Category.REMOVE_FROM_HEAT
        ? { ...rule, condition: { internal_temp: { gte: value } } }
        : rule;
    });
  }
  if (!value) return startWithFirst(others);
  // A person who presses "On" twice still wants to be told once.
  if (!removeTemp || flips > 0) return [...notifications];
  return startWithFirst([createFlipRule(removeTemp, notificationCategories), ...others]);
}

/** So long a cooker heats up where nobody says for how long, in seconds. */
const PREHEAT_TIME = 180;

interface Edit {
  data: FavoriteData;
  field: string;
  value: string | number;
}

/** A cooker's favourite with one changed setting. */
export function changeCookerSetting({ data, field, value }: Edit): FavoriteData {
  const next: FavoriteData = { ...data, [field]: value };
  if (field !== 'preheat_enabled') return next;
  // A person who presses "On" again changes nothing: the time may be a part of the cook already.
  const known = data.preheat_enabled ? data.preheat_time : undefined;
  return { ...next, preheat_time: value ? (known ?? PREHEAT_TIME) : 0 };
}

/** A thermometer's favourite with one changed setting, and with the alerts that follow from it. */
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
  // Food leaves the heat at its target at the latest.
  if (field === 'target_temp' && removal && (removal === target || removal > Number(value))) {
    next.remove_temp = value;
  }
  const removeAt = getRemovalTemp({ removal: next.remove_temp, target: next.target_temp });
  if (removeAt === removedAt) return next;
  const edit = { update: 'remove_temp', value: Number(removeAt) } as const;
  return { ...next, notifications: updateThermometerNotifications({ ...rules, ...edit }) };
}

/**
 * What a person sees of the settings. Alert rules follow from the temperatures, and get new ids whenever they are made;
 * a setting that was never touched is off.
 */
function getVisible({ notifications, flip: _flip, ...settings }: FavoriteData) {
  const flip = isNotificationExist({ notificationCategory: Category.FLIP_FOOD, notifications });
  return Object.fromEntries(Object.entries({ ...settings, flip }).filter(([, value]) => value));
}

export const isSameFavorite = (some: FavoriteData, other: FavoriteData): boolean =>
  isDeepEqual(getVisible(some), getVisible(other));
