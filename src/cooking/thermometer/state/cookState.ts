import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { isWithinLimit, ST_TIMER_LIMIT, VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { getReading } from '@/base/catalogue/probeReadings';
import { LOW_BATTERY_THRESHOLD } from '@/base/catalogue/probes';
import { getTimeInSecond } from '@/base/time/timestamps';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getLastStep, getWarning, hasReachedEnd, isDone } from '@/state/process/cookEnd';
import { CookFate } from '@/state/process/fate';
import { CookLink, isCookLost } from '@/state/process/heard';
import { withoutEarlierCalls, withoutEmptyCalls } from '@/state/process/hubCalls';
import {
  getCookingNotification,
  getInternalTemp,
  getTrigger,
  isFirstEvent,
} from '@/state/process/readAlertRules';
import type { CookProcess } from '@/state/process/types';

/** What is known of a probe, its hub, the phone and the cook. Temperatures are in °F, times in seconds. */
export interface CookFacts {
  probe: {
    isSensorFail: boolean;
    isOverheat: boolean;
    /** It rests in a dock of the hub. */
    isDocked: boolean;
    /** Percent. */
    batteryLevel: number;
    internalTemp: number | undefined;
  };
  link: CookLink;
  hasTimeDrift: boolean;
  process: CookProcess | undefined;
  /** A process was there while the view was open. */
  hasSeenProcess: boolean;
  /** The user has ended the cook on this phone. */
  isEndedHere: boolean;
  showCookSummary: boolean;
  /** The hub has closed the cook while the called food was on the heat, and it still is. */
  isLeftOnHeat: boolean;
  /** What became of the cook when its hub had it no more. */
  fate: CookFate | undefined;
  /** What the food had when the cook came to its end; nothing when the phone has slept through that. */
  lastInternalTemp: number | undefined;
  /** An alert has come a moment ago, and may still be confirmed. */
  isTapWindowOpen: boolean;
  /** In ms, while a clock runs. */
  now: number | undefined;
}

/** An alert that nobody has been asked to confirm yet. */
export function getNewTrigger(process: CookProcess | undefined): string | undefined {
  const { notification_id: id, is_reminder } = getTrigger(process) ?? {};
  return is_reminder || id === process?.prevTriggeredNotificationId ? undefined : id;
}

const toNumber = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** What the hub says of a cook's rules. */
function readRules({ process, now }: CookFacts) {
  const triggered = getTrigger(process);
  const {
    cooking_state_notifications: rules,
    state_notification: state,
    prevTriggeredNotificationId,
    timestamp,
  } = process ?? {};
  const find = (notificationId: string | undefined) =>
    getCookingNotification({ notificationId, cookingStateNotifications: rules });
  const stateRule = find(state?.notification_id);
  const stateCategory = toNumber(stateRule?.notification_category);
  const triggeredCategory = toNumber(find(triggered?.notification_id)?.notification_category);
  const remainingTime = state?.remaining_time;

  const isAboutRemoval =
    triggeredCategory === Category.REMOVE_FROM_HEAT ||
    stateCategory === Category.REMOVE_FROM_HEAT ||
    stateCategory === Category.REST_TIME_COMPLETE;
  const isRemovalReached = isAboutRemoval && !remainingTime;

  let actionCategory = triggeredCategory;
  if (isRemovalReached) actionCategory = Category.REMOVE_FROM_HEAT;
  else if (remainingTime) actionCategory = toNumber(find(prevTriggeredNotificationId)?.notification_category);

  const hasTimer = !!stateRule?.timer && !!remainingTime;
  const reportedAt = timestamp ?? now ?? 0;
  return {
    stateRule,
    stateCategory,
    triggeredCategory,
    isRemovalReached,
    actionCategory,
    /** Below 0 when the hub has said nothing since the time ran out. */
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
 * Which of app, hub and probe is lost, at most one. A hub that is unheard has lost nothing: it's the phone's link to the cloud
 * that is down.
 */
function findDisconnection(link: CookLink) {
  return {
    isAppDisconnected: link === CookLink.PhoneOffline,
    isHubDisconnected: link === CookLink.ApplianceLost || link === CookLink.CloudLost,
    isHubUnheard: link === CookLink.CloudLost,
    isProbeDisconnected: link === CookLink.ProbeLost,
    isDisconnected: isCookLost(link),
  };
}

/** Hubs that close a cook forget the call, too. */
const forgottenCall: CookingStateNotification = {
  notification_id: 'forgotten',
  notification_category: Category.REMOVE_FROM_HEAT,
};

/**
 * All that the app says of one probe's cook. The flags don't exclude each other: what a view shows of them follows the
 * view's own order.
 */
export function judgeCook({ process: reported, ...rest }: CookFacts) {
  const process = reported && withoutEarlierCalls(withoutEmptyCalls(reported));
  const facts = { ...rest, process };
  const { probe, showCookSummary } = facts;
  const triggered = getTrigger(process);
  const { cooking_state_notifications: cookingStateNotifications, state_notification: state } = process ?? {};
  const warning = process && getWarning(process);
  const { stateRule, stateCategory, triggeredCategory, actionCategory, ...rules } = readRules(facts);
  // Food goes back to the heat, and its hub forgets the first call a little later. Only recipes mean to call twice.
  const isPastCall =
    triggeredCategory === Category.REMOVE_FROM_HEAT &&
    triggered?.notification_id !== state?.notification_id &&
    process?.type !== COOKING_CATEGORY.GUIDED_COOKING;
  const isBack =
    !!triggered?.notification_id &&
    (triggeredCategory === undefined || isPastCall) &&
    stateCategory === Category.REMOVE_FROM_HEAT;
  // Hubs may count only until their first call.
  const remainingCookingTime =
    process?.remaining_cooking_time || (isBack ? state?.remaining_time : undefined);
  // A hub that was switched off tells nothing of the food any more.
  const isLeft = !process && facts.isLeftOnHeat && facts.link !== CookLink.ApplianceLost;
  // The air around a probe that is back in its dock takes a while to cool.
  const isOver = !!process && (isDone(process) || (probe.isDocked && hasReachedEnd(process)));
  const isFinished = process ? isOver : showCookSummary && !isLeft;
  // The hub has called for the last time, and closes the cook while the food may burn.
  const calledStep =
    process && !isFinished && hasReachedEnd(process) ? getLastStep(cookingStateNotifications) : undefined;
  const lastCall = isLeft ? forgottenCall : calledStep;
  const isRemovalReached = !!lastCall || rules.isRemovalReached;
  const isGone = !process && !facts.isEndedHere && !isFinished && !isLeft;
  const isInterrupted = facts.fate === CookFate.Lost;
  const isUnclear = facts.fate === CookFate.Unknown;
  const isResting = stateCategory === Category.REST_TIME_COMPLETE && !!state?.is_running;
  // A recipe's only alert stays the first one when it has sounded.
  const isStart =
    isFirstEvent({ notificationId: state?.notification_id, cookingStateNotifications }) &&
    !state?.is_running &&
    triggered?.notification_id !== state?.notification_id;

  const isConfirmed = !!process?.confirmedEvent && process.confirmedEvent === triggered?.notification_id;
  const isAsked =
    triggeredCategory !== undefined && !isBack && facts.isTapWindowOpen && !isRemovalReached && !isConfirmed;
  // Hubs say 0 for false; one that says nothing isn't standing still.
  const isWaiting = state?.is_running != null && !state.is_running && stateCategory !== undefined;
  const isTapToContinue = !isFinished && !isStart && !isResting && (!!lastCall || isAsked || isWaiting);

  // Later the probe lies on the table.
  const measuredTemp = getReading(
    isFinished && (facts.lastInternalTemp || !process)
      ? facts.lastInternalTemp
      : process?.internal_temp || probe.internalTemp,
  );
  // A probe without a cook may be heard by the phone itself.
  const isOld = !!process && !isFinished && isCookLost(facts.link);

  const isReached = (measuredTemp ?? 0) >= (getInternalTemp(stateRule) ?? Number.POSITIVE_INFINITY);
  const times = { remainingCookingTime, remainingTime: state?.remaining_time };
  return {
    /** Nothing while nobody hears the cook. */
    internalTemp: isOld ? undefined : measuredTemp,
    /** The last one, however old. */
    measuredTemp,
    internalTempGte: getInternalTemp(stateRule),
    timerInSeconds: lastCall ? undefined : rules.timerInSeconds,
    notificationTimer: stateRule?.timer,
    remainingTime: state?.remaining_time,
    cookingStateNotifications: isLeft ? [forgottenCall] : cookingStateNotifications,
    // The rule that closes a cook says nothing of food that is still to come off the heat.
    stateNotificationId: lastCall?.notification_id ?? state?.notification_id,
    stateNotificationCategory: stateCategory,
    stateNotificationIsRunning: state?.is_running,
    triggeredNotificationId: lastCall?.notification_id ?? triggered?.notification_id,
    // After a restart over Bluetooth nobody knows what spoke up last.
    actionNotificationCategory:
      toNumber(lastCall?.notification_category) ??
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
    ...findDisconnection(facts.link),
    hasTimeDrift: facts.hasTimeDrift,

    isStart,
    isResting,
    isFinished,
    /** The hub has forgotten it since. */
    isSummary: (isFinished || isLeft) && !process,
    isTapToContinue,
    isCookEndedUnexpectedly: (facts.hasSeenProcess || !!facts.fate) && isGone,
    isCookInterrupted: isInterrupted && isGone,
    /** Somebody may have ended it, or the hub was without power. */
    isCookUnclear: isUnclear && isGone,
    // No time is left for a probe that is still in the food before.
    isCalculating: !isReached && (!remainingCookingTime || !isWithinLimit(times)),
    estimatedRemainingTime:
      !isOld && remainingCookingTime && remainingCookingTime < VALID_COOK_TIME_LIMIT_SEC
        ? remainingCookingTime
        : undefined,
  };
}

export type CookJudgement = ReturnType<typeof judgeCook>;
