import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { FOOD_READING_TOLERANCE, ON_HEAT_MIN_AIR_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { isKnownTime } from '@/base/catalogue/probeDisplay';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { isProbeOutsideFood } from './foodPeak';
import { wasLastAlertForFood, withoutFalseAlerts } from './hubAlerts';
import { getAlertTemperature, getTriggeredAlert, hasPassedAlert } from './readAlertRules';
import type { HubProcess, SessionDetail } from './types';

export interface ExpectedEnd {
  /** The expected time of the end, in ms. */
  at: number;
  /** Whether the time is only an estimate, because it depends on how fast the food heats, or on when the user acts. */
  isEstimate: boolean;
}

interface LastRuleQuery {
  /** Id of the alert rule that the hub has reached. */
  notificationId: string | undefined;
  cookingStateNotifications: readonly CookingStateNotification[] | undefined;
  remainingTime: number | undefined;
  triggeredNotificationId: string | undefined;
  isReminder: boolean | number | undefined;
}

/** Returns the last rule with an alert. After it, there is only the timer that closes the cook. */
export const findLastAlertRule = (rules: readonly CookingStateNotification[] = []) =>
  rules.findLast((rule) => rule.notification_category != null);

/** Whether a cook has reached its end. */
export function isLastCookingNotification({
  notificationId,
  cookingStateNotifications: rules = [],
  remainingTime,
  triggeredNotificationId,
  isReminder,
}: LastRuleQuery): boolean {
  if (!notificationId) return false;
  const final = rules.at(-1);
  // If the final rule is a timer, the cook has ended: the timer only starts when the food is hot enough. A recipe may
  // end with a temperature alert instead, which still has to fire.
  if (final?.notification_id === notificationId && getAlertTemperature(final) === undefined) return true;
  const last = findLastAlertRule(rules)?.notification_id;
  return !remainingTime && !isReminder && triggeredNotificationId === last && notificationId === last;
}

/** Expected time from the last report to the end of a cook, in seconds. Undefined if unknown. */
function getSecondsLeft({
  cooking_state_notifications: rules = [],
  state_notification,
  remaining_cooking_time,
}: HubProcess): number | undefined {
  const { notification_id, is_running, remaining_time } = state_notification ?? {};
  if (!is_running || !remaining_time) return undefined;
  if (notification_id === findLastAlertRule(rules)?.notification_id) return remaining_time;
  const step = rules.findIndex((rule) => rule.notification_id === notification_id);
  if (step < 0 || !remaining_cooking_time) return undefined;
  // Add the timers of the later rules: once the food is hot enough, it rests.
  const timers = rules.slice(step + 1).map((rule) => (rule.notification_category == null ? 0 : rule.timer));
  return timers.reduce<number>((sum, seconds = 0) => sum + seconds, remaining_cooking_time);
}

/** Expected end of a hub's cook, based on the hub's last report. Undefined if unknown. */
export function getExpectedEnd(reported: HubProcess): ExpectedEnd | undefined {
  const process = withoutFalseAlerts(reported);
  const left = getSecondsLeft(process);
  if (!isKnownTime(left) || process.timestamp === undefined) return undefined;
  const last = findLastAlertRule(process.cooking_state_notifications);
  const isResting = process.state_notification?.notification_id === last?.notification_id && !!last?.timer;
  return { at: process.timestamp + left * 1000, isEstimate: !isResting };
}

const findLastTemperatureRule = (rules: readonly CookingStateNotification[] = []) =>
  rules.findLast((rule) => getAlertTemperature(rule) !== undefined);

/** Whether the last temperature alert for the food has fired. After it, the food only has to rest, if at all. */
export function hasRemovalAlertFired(process: HubProcess): boolean {
  const last = findLastTemperatureRule(process.cooking_state_notifications);
  return !!last && hasPassedAlert(withoutFalseAlerts(process), last);
}

/**
 * Whether a hub has no more alerts for a cook. The cook may not be over: the hub keeps it for a while, and the food may
 * still be on the heat.
 */
export function hasFiredAllAlerts(process: HubProcess): boolean {
  const { cooking_state_notifications, state_notification, ...cook } = withoutFalseAlerts(process);
  const triggered = getTriggeredAlert(cook);
  return isLastCookingNotification({
    notificationId: state_notification?.notification_id,
    cookingStateNotifications: cooking_state_notifications,
    remainingTime: state_notification?.remaining_time,
    triggeredNotificationId: triggered?.notification_id,
    isReminder: triggered?.is_reminder,
  });
}

/**
 * Whether all rules of a cook are known. Over Bluetooth, a hub reports them one by one, and the timer that closes the
 * cook comes last.
 */
export const hasAllRules = ({ type, cooking_state_notifications: rules }: HubProcess): boolean =>
  type === COOKING_CATEGORY.GUIDED_COOKING || rules?.at(-1)?.notification_category == null;

/**
 * Whether food has left the heat after its last alert: it has rested, the user has confirmed the alert, or the air
 * around the food is cold.
 */
function isOffHeat(process: HubProcess): boolean {
  const { cooking_state_notifications: rules, ambient_temp: air } = process;
  if (!findLastAlertRule(rules)) return false;
  return (
    getUnconfirmedAlertTemp(process) === undefined || air === undefined || air < ON_HEAT_MIN_AIR_TEMPERATURE
  );
}

interface Readings {
  internal_temp?: number;
  ambient_temp?: number;
}

/**
 * Whether food is still on the heat after an alert at the temperature `alertTemperature`. The air is then hot and
 * warmer than the food, and the food hasn't cooled.
 */
export const isStillOnHeat = (
  { internal_temp: food = 0, ambient_temp: air = 0 }: Readings,
  alertTemperature: number,
) => air >= ON_HEAT_MIN_AIR_TEMPERATURE && food < air && food > alertTemperature - FOOD_READING_TOLERANCE;

/**
 * Temperature of the last alert, if that is the one to take the food off the heat. Undefined once the user has
 * confirmed the alert.
 */
export function getUnconfirmedAlertTemp({ cooking_state_notifications: rules, confirmedEvent }: HubProcess) {
  const last = findLastAlertRule(rules);
  return confirmedEvent === last?.notification_id ? undefined : getAlertTemperature(last);
}

/**
 * Whether a hub's cook is done: its last alert has fired and the food is off the heat, so the user has nothing left to
 * do.
 */
export const isDone = (process: HubProcess): boolean =>
  hasFiredAllAlerts(process) && hasAllRules(process) && isOffHeat(process);

/**
 * Whether the food was done when its hub deleted the cook, judging by the last report. If the food may still have been
 * on the heat, it only counts as done if the last alert was for the food and not for hot air.
 */
export const wasDoneWhenDeleted = (process: HubProcess): boolean =>
  hasFiredAllAlerts(process) &&
  (isDone(process) ||
    !findLastTemperatureRule(process.cooking_state_notifications) ||
    wasLastAlertForFood(process));

/**
 * Returns a cook's probe warning. A probe outside the food causes no warning in these cases:
 * - It is in cold air. Users often start the cook before they insert the probe.
 * - It was in its dock and hasn't reported an air temperature since.
 * - The last temperature alert has fired. The user may be carving the food.
 */
export function getProbeWarning(process: HubProcess): number | undefined {
  const {
    operating_warning,
    wasDocked,
    ambient_temp: air = wasDocked ? 0 : ON_HEAT_MIN_AIR_TEMPERATURE,
  } = process;
  const isHarmless =
    isProbeOutsideFood(process) && (air < ON_HEAT_MIN_AIR_TEMPERATURE || hasRemovalAlertFired(process));
  return isHarmless ? OPERATING_WARNING.NONE : operating_warning;
}

/**
 * Whether food that only had to rest has finished by now. Needed because the phone may have been asleep at that moment.
 */
export function hasRested(process: HubProcess, now: number): boolean {
  const end = getExpectedEnd(process);
  return !!end && !end.isEstimate && end.at <= now;
}

/**
 * Temperature of the food at the end of the cook, but at least the temperature of the last alert. The last reading may
 * be too low: the hub sends it after the alert, the phone may have been asleep, or the user has already taken the probe
 * out.
 */
function getFinalTemp(process: HubProcess | undefined): number | undefined {
  if (!process || !hasFiredAllAlerts(process)) return undefined;
  const { internal_temp, cooking_state_notifications } = process;
  const awaited = getAlertTemperature(findLastTemperatureRule(cooking_state_notifications));
  return awaited === undefined ? internal_temp : Math.max(internal_temp ?? awaited, awaited);
}

interface End {
  process: HubProcess | undefined;
  probeAddress: string;
  /** These values come from the data that this phone has recorded. */
  removeTemp: number | undefined;
  restingMinutes: number | undefined;
  now: number;
}

/** Returns the summary of a hub's cook. The app keeps it, because the hub deletes the cook. */
export const getCookSummary = ({
  process,
  probeAddress,
  removeTemp,
  restingMinutes,
  now,
}: End): Omit<SessionDetail, 'sessionId'> => ({
  showCookSummary: true,
  subDeviceId: probeAddress,
  sessionName: process?.name,
  sessionDescription: process?.description as string | undefined,
  restTime: restingMinutes && restingMinutes * 60,
  removeTemp,
  targetTemp: process?.target_temp,
  internalTemp: getFinalTemp(process),
  timestamp: now,
});
