import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { isWithinLimit, ST_TIMER_LIMIT, VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { getValidReading } from '@/base/catalogue/probeReadings';
import { LOW_BATTERY_THRESHOLD } from '@/base/catalogue/probes';
import { getTimeInSecond } from '@/base/time/timestamps';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { CookConnection, isCookDisconnected } from '@/state/process/cookConnection';
import { findLastAlertRule, getProbeWarning, hasFiredAllAlerts, isDone } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import { withoutFalseAlerts, withoutReplacedAlerts } from '@/state/process/hubAlerts';
import {
  getAlertTemperature,
  getCookingNotification,
  getTriggeredAlert,
  isFirstEvent,
} from '@/state/process/readAlertRules';
import type { HubProcess } from '@/state/process/types';

/** What is known of a probe, its hub, the phone and the cook. Temperatures are in °F, times in seconds. */
export interface CookStateInput {
  probe: {
    isSensorFail: boolean;
    isOverheat: boolean;
    isDocked: boolean;
    /** In percent. */
    batteryLevel: number;
    internalTemp: number | undefined;
  };
  link: CookConnection;
  hasTimeDrift: boolean;
  process: HubProcess | undefined;
  /** Whether the cook was running at some time while the view was open. */
  hasSeenProcess: boolean;
  /** Whether the user has ended the cook on this phone. */
  isEndedHere: boolean;
  showCookSummary: boolean;
  /** Whether the food is still on the heat after its removal alert, although the hub has closed the cook. */
  isLeftOnHeat: boolean;
  /** Outcome of a cook that the hub no longer has. */
  outcome: CookOutcome | undefined;
  /** Temperature of the food at the end of the cook. Undefined if the phone was asleep then. */
  lastInternalTemp: number | undefined;
  /** Whether an alert was raised so recently that the user can still confirm it. */
  isTapWindowOpen: boolean;
  /** In ms. Undefined while no timer is running. */
  now: number | undefined;
}

/** Id of an alert that the user hasn't been asked to confirm yet. */
export function getNewAlertId(process: HubProcess | undefined): string | undefined {
  const { notification_id: id, is_reminder } = getTriggeredAlert(process) ?? {};
  return is_reminder || id === process?.prevTriggeredNotificationId ? undefined : id;
}

const toNumber = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** Returns what the hub reports about a cook's rules. */
function readRules({ process, now }: CookStateInput) {
  const triggered = getTriggeredAlert(process);
  const {
    cooking_state_notifications: rules,
    state_notification: state,
    prevTriggeredNotificationId,
    timestamp,
  } = process ?? {};
  const findRule = (notificationId: string | undefined) =>
    getCookingNotification({ notificationId, cookingStateNotifications: rules });
  const stateRule = findRule(state?.notification_id);
  const stateCategory = toNumber(stateRule?.notification_category);
  const triggeredCategory = toNumber(findRule(triggered?.notification_id)?.notification_category);
  const remainingTime = state?.remaining_time;

  const isAboutRemoval =
    triggeredCategory === Category.REMOVE_FROM_HEAT ||
    stateCategory === Category.REMOVE_FROM_HEAT ||
    stateCategory === Category.REST_TIME_COMPLETE;
  const isRemovalReached = isAboutRemoval && !remainingTime;

  let actionCategory = triggeredCategory;
  if (isRemovalReached) actionCategory = Category.REMOVE_FROM_HEAT;
  else if (remainingTime)
    actionCategory = toNumber(findRule(prevTriggeredNotificationId)?.notification_category);

  const hasTimer = !!stateRule?.timer && !!remainingTime;
  const reportedAt = timestamp ?? now ?? 0;
  return {
    stateRule,
    stateCategory,
    triggeredCategory,
    isRemovalReached,
    actionCategory,
    /** Negative if the hub hasn't reported since the time ran out. */
    timerInSeconds: hasTimer
      ? getTimeInSecond({
          remainingSecond: remainingTime,
          currentTimestamp: now ?? reportedAt,
          stateTimestamp: reportedAt,
          timerLimit: ST_TIMER_LIMIT,
        })
      : undefined,
  };
}

/**
 * Whether the app, the hub or the probe is disconnected. With `isCloudLost`, the hub itself may be fine: only the phone
 * has lost its connection to the cloud.
 */
function getDisconnection(link: CookConnection) {
  return {
    isAppDisconnected: link === CookConnection.PhoneOffline,
    isHubDisconnected: link === CookConnection.ApplianceLost,
    isCloudLost: link === CookConnection.CloudLost,
    isProbeDisconnected: link === CookConnection.ProbeLost,
    isDisconnected: isCookDisconnected(link),
  };
}

/** Replaces the removal alert, because hubs forget it when they close a cook. */
const missingRemovalAlert: CookingStateNotification = {
  notification_id: 'forgotten',
  notification_category: Category.REMOVE_FROM_HEAT,
};

/**
 * State of a probe's cook, for everything that the app shows of it. Several flags can be true at the same time. Each
 * view decides which of them comes first.
 */
export function deriveCookState({ process: reported, ...rest }: CookStateInput) {
  const process = reported && withoutReplacedAlerts(withoutFalseAlerts(reported));
  const input = { ...rest, process };
  const { probe, showCookSummary } = input;
  const triggered = getTriggeredAlert(process);
  const { cooking_state_notifications: cookingStateNotifications, state_notification: state } = process ?? {};
  const warning = process && getProbeWarning(process);
  const { stateRule, stateCategory, triggeredCategory, actionCategory, ...rules } = readRules(input);
  // Whether the removal alert is outdated. When food goes back to the heat, its hub still has the first removal alert
  // for a moment. Only recipes have two removal alerts on purpose.
  const isOldRemovalAlert =
    triggeredCategory === Category.REMOVE_FROM_HEAT &&
    triggered?.notification_id !== state?.notification_id &&
    process?.type !== COOKING_CATEGORY.GUIDED_COOKING;
  const isBackOnHeat =
    !!triggered?.notification_id &&
    (triggeredCategory === undefined || isOldRemovalAlert) &&
    stateCategory === Category.REMOVE_FROM_HEAT;
  // Remaining time of the whole cook. Some hubs no longer report it after their first alert. For food that is back on
  // the heat, use the remaining time of the current rule instead.
  const remainingCookingTime =
    process?.remaining_cooking_time || (isBackOnHeat ? state?.remaining_time : undefined);
  // Whether the food is on the heat although the hub has closed the cook. False if the hub was switched off, because it
  // can't report the food any more.
  const isStillOnHeat = !process && input.isLeftOnHeat && input.link !== CookConnection.ApplianceLost;
  // Whether the cook is over. If all alerts have fired, this is also the case when the probe is back in its dock, even
  // if its last reading was in hot air.
  const isOver = !!process && (isDone(process) || (probe.isDocked && hasFiredAllAlerts(process)));
  const isFinished = process ? isOver : showCookSummary && !isStillOnHeat;
  // Rule of the hub's last alert, if all alerts have fired but the food may still be on the heat. Otherwise undefined.
  const lastFiredRule =
    process && !isFinished && hasFiredAllAlerts(process)
      ? findLastAlertRule(cookingStateNotifications)
      : undefined;
  const finalAlertRule = isStillOnHeat ? missingRemovalAlert : lastFiredRule;
  const isRemovalReached = !!finalAlertRule || rules.isRemovalReached;
  const hasDisappeared = !process && !input.isEndedHere && !isFinished && !isStillOnHeat;
  const isInterrupted = input.outcome === CookOutcome.Lost;
  const isUnclear = input.outcome === CookOutcome.Unknown;
  const isResting = stateCategory === Category.REST_TIME_COMPLETE && !!state?.is_running;
  // Whether the cook is at its start. If a recipe has only one alert, its rule stays the first one after the alert. So
  // check that the alert hasn't been raised yet.
  const isStart =
    isFirstEvent({ notificationId: state?.notification_id, cookingStateNotifications }) &&
    !state?.is_running &&
    triggered?.notification_id !== state?.notification_id;

  const isConfirmed = !!process?.confirmedEvent && process.confirmedEvent === triggered?.notification_id;
  const needsConfirmation =
    triggeredCategory !== undefined &&
    !isBackOnHeat &&
    input.isTapWindowOpen &&
    !isRemovalReached &&
    !isConfirmed;
  // Whether the hub waits for the user. It then reports `is_running` as 0. If the value is missing, the hub isn't
  // waiting.
  const isWaiting = state?.is_running != null && !state.is_running && stateCategory !== undefined;
  const isTapToContinue =
    !isFinished && !isStart && !isResting && (!!finalAlertRule || needsConfirmation || isWaiting);

  // After the cook, use the last temperature of the food, because the probe may be on the table.
  const measuredTemp = getValidReading(
    isFinished && (input.lastInternalTemp || !process)
      ? input.lastInternalTemp
      : process?.internal_temp || probe.internalTemp,
  );
  // Whether the readings are outdated. Without a running cook they aren't, because the phone may receive them from the
  // probe itself.
  const isOld = !!process && !isFinished && isCookDisconnected(input.link);

  const isReached = (measuredTemp ?? 0) >= (getAlertTemperature(stateRule) ?? Number.POSITIVE_INFINITY);
  const times = { remainingCookingTime, remainingTime: state?.remaining_time };
  return {
    /** Undefined while the cook is disconnected. */
    internalTemp: isOld ? undefined : measuredTemp,
    /** The last temperature, however old it is. */
    measuredTemp,
    internalTempGte: getAlertTemperature(stateRule),
    timerInSeconds: finalAlertRule ? undefined : rules.timerInSeconds,
    notificationTimer: stateRule?.timer,
    remainingTime: state?.remaining_time,
    cookingStateNotifications: isStillOnHeat ? [missingRemovalAlert] : cookingStateNotifications,
    // If the food must still be removed from the heat, use the removal alert instead of the rule that closes the cook.
    stateNotificationId: finalAlertRule?.notification_id ?? state?.notification_id,
    stateNotificationCategory: stateCategory,
    stateNotificationIsRunning: state?.is_running,
    triggeredNotificationId: finalAlertRule?.notification_id ?? triggered?.notification_id,
    // If the last alert is unknown, for example after a restart over Bluetooth, use the step that the hub is waiting
    // for.
    actionNotificationCategory:
      toNumber(finalAlertRule?.notification_category) ??
      actionCategory ??
      (isTapToContinue ? stateCategory : undefined),
    isTriggeredNotification:
      isTapToContinue ||
      (!!triggered?.notification_id &&
        triggered.notification_id === state?.notification_id &&
        !triggered.is_reminder),
    isRemovalReached,

    isSensorFail: probe.isSensorFail || warning === OPERATING_WARNING.SENSOR_ERROR,
    isOverheat: probe.isOverheat || warning === OPERATING_WARNING.SENSOR_OVERHEAT,
    isInsertionWarning: warning === OPERATING_WARNING.IMPROPER_PROBE_INSERTION,
    isLowBattery:
      (probe.batteryLevel >= 0 && probe.batteryLevel <= LOW_BATTERY_THRESHOLD) ||
      warning === OPERATING_WARNING.LOW_PROBE_BATTERY,
    isCharging: probe.isDocked,
    ...getDisconnection(input.link),
    hasTimeDrift: input.hasTimeDrift,

    isStart,
    isResting,
    isFinished,
    /** Whether the hub no longer has the cook, so that only a summary is left. */
    isSummary: (isFinished || isStillOnHeat) && !process,
    isTapToContinue,
    isCookEndedUnexpectedly: (input.hasSeenProcess || !!input.outcome) && hasDisappeared,
    isCookInterrupted: isInterrupted && hasDisappeared,
    /** Whether it is unknown how the cook ended. Another user may have ended it, or the hub may have lost power. */
    isCookUnclear: isUnclear && hasDisappeared,
    // Whether the remaining time is still being calculated. False if the temperature is already reached, for example
    // because the probe is still in the previous food.
    isCalculating: !isReached && (!remainingCookingTime || !isWithinLimit(times)),
    estimatedRemainingTime:
      !isOld && remainingCookingTime && remainingCookingTime < VALID_COOK_TIME_LIMIT_SEC
        ? remainingCookingTime
        : undefined,
  };
}

export type DerivedCookState = ReturnType<typeof deriveCookState>;
