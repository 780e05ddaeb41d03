import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import type { AlertConditionStatus, CookingStateNotification } from '@/state/device/cookReports';
import type { RecordedDataEntry } from '@/state/device/types';
import type { HubProcess } from '@/state/process/types';

/** Alert rules as stored or reported. The list may be missing, and entries may be empty. */
type Rules = readonly (CookingStateNotification | null | undefined)[] | null | undefined;

export interface AlertRuleQuery {
  notificationId: string | undefined;
  cookingStateNotifications: Rules;
}

export const findRuleIndex = ({ notificationId, cookingStateNotifications }: AlertRuleQuery) =>
  notificationId
    ? (cookingStateNotifications ?? []).findIndex((rule) => rule?.notification_id === notificationId)
    : -1;

export const isNotificationExist = ({
  notificationCategory,
  notifications,
}: {
  notificationCategory: number;
  notifications: Rules;
}): boolean => !!notifications?.some((rule) => rule?.notification_category === notificationCategory);

export const getCookingNotification = (search: AlertRuleQuery): CookingStateNotification | undefined =>
  search.cookingStateNotifications?.[findRuleIndex(search)] ?? undefined;

/** Id of the first rule of a category, or an empty string. */
export const getCookingNotificationId = ({
  notificationCategory,
  cookingStateNotifications,
}: {
  notificationCategory: number;
  cookingStateNotifications: Rules;
}): string =>
  cookingStateNotifications?.find((rule) => rule?.notification_category === notificationCategory)
    ?.notification_id ?? '';

/** Timer of a rule, in seconds. */
export const getNotificationTimer = (search: AlertRuleQuery) => getCookingNotification(search)?.timer;

/** Whether the air is currently too hot or too cold for this alert. */
export const isAirAlertActive = ({ condition_status, is_running }: AlertConditionStatus): boolean =>
  Boolean(condition_status && is_running);

export const isFirstEvent = (search: AlertRuleQuery): boolean => findRuleIndex(search) === 0;

/** Whether the cook has passed a rule: the current rule, `currentId`, comes after it. */
export function isPastEvent({
  currentId,
  ...search
}: AlertRuleQuery & { currentId: string | undefined }): boolean {
  const index = findRuleIndex(search);
  return index >= 0 && index < findRuleIndex({ ...search, notificationId: currentId });
}

/**
 * The last alert from the cook's own rules. Alerts about the air temperature arrive in the same field and are ignored.
 */
export function getTriggeredAlert(process: HubProcess | undefined): HubProcess['triggered_notification'] {
  const {
    triggered_notification: triggered,
    session_notifications,
    prevTriggeredNotificationId,
  } = process ?? {};
  const isAboutAir = session_notifications?.some(
    ({ notification_id }) => notification_id === triggered?.notification_id,
  );
  return isAboutAir ? { notification_id: prevTriggeredNotificationId } : triggered;
}

/**
 * Whether a hub has passed one of a cook's alerts, which then never sounds again. The food may still be colder than the
 * alert's temperature, because the alert may have been false.
 */
export function hasPassedAlert(process: HubProcess, { notification_id }: CookingStateNotification): boolean {
  const { cooking_state_notifications, state_notification } = process;
  const search = { notificationId: notification_id, cookingStateNotifications: cooking_state_notifications };
  return (
    getTriggeredAlert(process)?.notification_id === notification_id ||
    isPastEvent({ ...search, currentId: state_notification?.notification_id })
  );
}

/**
 * Returns the food temperature at which a rule fires. Undefined if it is 0, which means that there is none, or if it is
 * still a formula, as in favourites.
 */
export function getAlertTemperature(rule: CookingStateNotification | null | undefined): number | undefined {
  const gte = rule?.condition?.internal_temp?.gte;
  return typeof gte === 'number' ? gte || undefined : undefined;
}

function getAmbientLimit(rule: CookingStateNotification | null | undefined, side: 'gt' | 'lt') {
  const limits: { gt?: number; lt?: number } | undefined = rule?.condition?.ambient_temp;
  return limits?.[side] || undefined;
}

/**
 * Returns the settings from which the rules were created. If a category has several rules, the last one is used.
 * `restTime` is in seconds.
 */
export function parseCookingStateNotifications(rules: Rules) {
  const found: { removeTemp?: number; restTime?: number; flipNotification?: number } = {};
  for (const rule of rules ?? []) {
    const temperature = getAlertTemperature(rule);
    if (rule?.notification_category === Category.REMOVE_FROM_HEAT && temperature)
      found.removeTemp = temperature;
    if (rule?.notification_category === Category.FLIP_FOOD && temperature)
      found.flipNotification = temperature;
    if (rule?.notification_category === Category.REST_TIME_COMPLETE && rule.timer)
      found.restTime = rule.timer;
  }
  return found;
}

export function parseSessionNotifications(rules: Rules) {
  const found: { ambientRise?: number; ambientDrop?: number } = {};
  for (const rule of rules ?? []) {
    const rise = getAmbientLimit(rule, 'gt');
    const drop = getAmbientLimit(rule, 'lt');
    if (rule?.notification_category === Category.AMBIENT_RISE && rise) found.ambientRise = rise;
    if (rule?.notification_category === Category.AMBIENT_DROP && drop) found.ambientDrop = drop;
  }
  return found;
}

type RecordedCook = Pick<
  HubProcess,
  'type' | 'target_temp' | 'internal_temp' | 'cooking_state_notifications'
>;

export function getRecordedDataParams(cook: RecordedCook | null | undefined): RecordedDataEntry {
  const { type, target_temp, internal_temp, cooking_state_notifications: rules } = cook ?? {};
  const { removeTemp, restTime = 0 } = parseCookingStateNotifications(rules);
  const rests = isNotificationExist({
    notificationCategory: Category.REST_TIME_COMPLETE,
    notifications: rules,
  });
  return omitUnset({
    cookingCategory: type,
    target_temp: target_temp || undefined,
    internal_temp: internal_temp || undefined,
    remove_temp: removeTemp,
    resting_time: rests ? Math.floor(restTime / 60) : undefined,
  });
}
