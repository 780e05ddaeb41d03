import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { FOOD_READING_TOLERANCE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { hasReachedTemperature, isPeakUnknown } from './foodPeak';
import { getAlertTemperature, hasPassedAlert } from './readAlertRules';
import type { HubProcess } from './types';

/**
 * Decides which alerts of a hub are false. Hubs measure the temperature around their probe, and also alert if that is
 * hot air, for example while the user moves the meat. Such an alert is false unless the food itself has reached the
 * temperature. If the food's temperature is unknown, the alert counts as correct.
 */

/** The temperature alerts that have fired. */
const listFiredAlerts = (process: HubProcess) =>
  (process.cooking_state_notifications ?? []).filter(
    (rule) => getAlertTemperature(rule) !== undefined && hasPassedAlert(process, rule),
  );

/** Whether the last temperature alert was for the food, wherever the probe is now. */
export const wasLastAlertForFood = (process: HubProcess): boolean =>
  hasReachedTemperature(getAlertTemperature(listFiredAlerts(process).at(-1)), process.peak);

/**
 * Whether the last alert is doubtful: it fired while the phone was asleep, and the probe now reads a lower temperature.
 * The alert counts as correct for now, but the next report may show that the food is raw.
 */
export function isLastAlertDoubtful(process: HubProcess): boolean {
  const { internal_temp: food = Number.POSITIVE_INFINITY } = process;
  const alertTemperature = getAlertTemperature(listFiredAlerts(process).at(-1)) ?? 0;
  return isPeakUnknown(process) && food < alertTemperature - FOOD_READING_TOLERANCE;
}

/**
 * Returns the next alert for the food if the hub has already sounded it by mistake, for example in hot air. Undefined
 * if the last alert that sounded was correct.
 */
export function findFalseAlert(process: HubProcess): CookingStateNotification | undefined {
  if (isPeakUnknown(process)) return undefined;
  const firedAlerts = listFiredAlerts(process);
  return firedAlerts[
    firedAlerts.findLastIndex((rule) => hasReachedTemperature(getAlertTemperature(rule), process.peak)) + 1
  ];
}

/** Returns a hub's cook as if its false alerts hadn't fired, because they still have to fire for the food. */
export function withoutFalseAlerts(process: HubProcess): HubProcess {
  const next = findFalseAlert(process);
  if (!next) return process;
  const state_notification = { notification_id: next.notification_id, is_running: 1 };
  return { ...process, state_notification, triggered_notification: undefined };
}

export const isRemovalAlert = ({ notification_category }: CookingStateNotification): boolean =>
  notification_category === Category.REMOVE_FROM_HEAT;

/**
 * Returns earlier alerts to take the food off the heat that were replaced by a later one, with the rules that followed
 * them. Empty for recipes, which may have several such alerts on purpose.
 */
export const listReplacedAlerts = ({ cooking_state_notifications: rules = [], type }: HubProcess) =>
  type === COOKING_CATEGORY.GUIDED_COOKING
    ? []
    : rules.slice(rules.findIndex(isRemovalAlert), rules.findLastIndex(isRemovalAlert));

/**
 * Returns a cook without replaced alerts. A hub deletes the old alert a little after it has received the new one, and
 * the user should see only one.
 */
export function withoutReplacedAlerts(process: HubProcess): HubProcess {
  const { cooking_state_notifications: rules = [], state_notification: state } = process;
  const earlier = listReplacedAlerts(process);
  if (earlier.length === 0) return process;
  const isAtEarlier = earlier.some(({ notification_id }) => notification_id === state?.notification_id);
  const latest = rules.findLast(isRemovalAlert)?.notification_id;
  return {
    ...process,
    cooking_state_notifications: rules.filter((rule) => !earlier.includes(rule)),
    ...(isAtEarlier && latest && { state_notification: { notification_id: latest, is_running: 1 } }),
  };
}
