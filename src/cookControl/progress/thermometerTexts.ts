/*
 * Turns the state of a probe's cook into the texts and colors of its card. `readCook` first
 * reduces the hub's process and the link to a flat set of facts, and the other functions decide
 * from those facts alone, apart from the recipe's status and the clock. The current alert rule and
 * its neighbors in the plan drive most decisions, so the plan's order matters. A rule with a timer
 * gets a countdown from `getTimer`; other rules get an estimate from `getTimerText`, and never
 * both.
 */
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { isWithinLimit, ST_TIMER_LIMIT } from '@/base/catalogue/probeDisplay';
import { secondsToTimeText } from '@/base/time/durations';
import { getTimeInSecond } from '@/base/time/timestamps';
import type { Translate } from '@/i18n/i18n';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { CookConnection, isCookDisconnected } from '@/state/process/cookConnection';
import { getProbeWarning, isDone } from '@/state/process/cookEnd';
import { withoutFalseAlerts } from '@/state/process/hubAlerts';
import { getTriggeredAlert } from '@/state/process/readAlertRules';
import type { HubProcess } from '@/state/process/types';
import type { ColorName } from '@/ui/design/tokens/colors';

interface ThermometerData {
  process: HubProcess;
  link: CookConnection;
  /** Current time in ms. Undefined while no clock runs. */
  now: number | undefined;
}

type Texts = Translate<'common', 'thermometerProgress'>;

const { SENSOR_ERROR, SENSOR_LOST_COMM, LOW_PROBE_RSSI } = OPERATING_WARNING;

/**
 * Turns null into undefined, so that later comparisons with undefined cover both.
 */
const getCategory = (rule: CookingStateNotification | undefined) => rule?.notification_category ?? undefined;

/** Returns the state of a probe's cook: which of its alert rules is the current one, and which problems it has. */
function readCook({ process: reported, link }: ThermometerData) {
  // Has to come first: the rule, the warning and the fired alert below are read from the filtered
  // process.
  const process = withoutFalseAlerts(reported);
  const { cooking_state_notifications: plan, state_notification: state } = process;
  const warning = getProbeWarning(process);
  // Gives -1 if there is no plan or no match, and indexing the plan with -1 then yields undefined
  // rather than a rule.
  const find = (id: string | undefined) =>
    plan?.findIndex(({ notification_id }) => notification_id === id) ?? -1;
  const position = find(state?.notification_id);
  const current = plan?.[position];
  const fired = getTriggeredAlert(process);
  const isGuided = process.type === COOKING_CATEGORY.GUIDED_COOKING;
  // A weak signal is kept apart, since readings still arrive: it changes the border and some texts
  // but hides no time.
  const hasWarning = !!warning && warning !== LOW_PROBE_RSSI;
  // If the hub has sent a warning about the probe, show that instead of "disconnected": it is more precise.
  const isWarningShown = link === CookConnection.ProbeLost && hasWarning;
  // A recipe that isn't in session yet doesn't need the hub, so a broken link is no problem for
  // it.
  const isDisconnected = isCookDisconnected(link) && !isWarningShown && (!isGuided || !!process.inSession);
  const hasSensorFault = warning === SENSOR_ERROR || warning === SENSOR_LOST_COMM;
  // An unreported `is_running` is read in two ways: `isWaiting` treats it as not running,
  // `isTimerRunning` as running. `isAcknowledged` holds only until the hub reports a new remaining
  // time, and not for reminders.
  return {
    isGuided,
    isDisconnected,
    hasSensorFault,
    warning,
    isSignalWeak: warning === LOW_PROBE_RSSI,
    hasWarning,
    cannotMeasure: hasSensorFault || isDisconnected,
    isFirst: position === 0,
    isLast: !!plan && position === plan.length - 1,
    /**
     * Whether only the cook's last rule is left. It has no alert, and just closes the cook some minutes after its end.
     */
    isClosing: !!current && getCategory(current) === undefined && position === plan.length - 1,
    isDone: isDone(process),
    isWaiting: !state?.is_running && getCategory(current) !== undefined,
    timer: current?.timer,
    /** A timer counts as running if the hub doesn't report whether it is. */
    isTimerRunning: state?.is_running == null || !!state.is_running,
    category: getCategory(current),
    previousCategory: getCategory(plan?.[position - 1]),
    firedCategory: getCategory(plan?.[find(fired?.notification_id)]),
    isAcknowledged:
      !!process.confirmedEvent &&
      process.confirmedEvent === fired?.notification_id &&
      !state?.remaining_time &&
      !fired.is_reminder,
    remainingTime: state?.remaining_time,
    remainingCookingTime: process.remaining_cooking_time,
  };
}

type Cook = ReturnType<typeof readCook>;

/**
 * The first check that matches wins, so their order is part of the result: a broken link hides
 * warnings, and a warning hides a recipe's own status.
 */
function getStatus(cook: Cook, gcStatus: string | undefined, t: Texts): string | undefined {
  const { warning, category } = cook;
  const nameOf = (notificationCategory: number | string) =>
    t('components:thermometerActiveCook.notificationCategory', { notificationCategory });
  if (cook.isDisconnected) return t('disconnected');
  if (cook.hasWarning) return t('operatingWarning', { context: warning });
  if (cook.isGuided) return gcStatus;
  if (cook.isDone) return t('complete');
  if (cook.isWaiting && cook.isFirst) return t('placeFood');
  // The hub is already at the next rule but hasn't started it, so the user still has to do what
  // the previous one asked for. With "remove" waiting, the card says to flip the food.
  if (cook.isWaiting && cook.previousCategory !== undefined) return nameOf(cook.previousCategory);
  if (cook.isAcknowledged && cook.firedCategory !== undefined) return nameOf(cook.firedCategory);
  // The closing rule has no name of its own, so the one before it supplies the text.
  if (cook.isClosing && cook.previousCategory !== undefined) return nameOf(cook.previousCategory);
  // On the way to the removal alert there is nothing to announce, which leaves room for the hint
  // about a weak signal. Other statuses take precedence over that hint.
  if (category === undefined || category === Category.REMOVE_FROM_HEAT) {
    return cook.isSignalWeak ? t('operatingWarning', { context: warning }) : undefined;
  }
  if (cook.isLast) return t('complete');
  return category === Category.REST_TIME_COMPLETE ? t('resting') : nameOf(category);
}

/** Returns the text for the remaining time of the food. Undefined if the hub can't estimate it. */
function getTimerText(cook: Cook, t: Texts): string | undefined {
  const { remainingTime, remainingCookingTime } = cook;
  // A recipe needs both times, and the one until the alert mustn't be zero. Other cooks have no
  // estimate once they reach the last rule.
  const hasNoEstimate = cook.isGuided ? remainingCookingTime === undefined || !remainingTime : cook.isLast;
  if (hasNoEstimate || cook.timer || cook.cannotMeasure) return undefined;
  if (!isWithinLimit({ remainingCookingTime, remainingTime })) return t('calculating');
  // The time until the alert is preferred, but without a category there is no alert to wait for.
  // If it is 0 and the cooking time is 3900, the second is used and gives "1 h 5 m".
  const candidates = [cook.category === undefined ? undefined : remainingTime, remainingCookingTime];
  const seconds = candidates.find((time) => isWithinLimit({ remainingTime: time }));
  if (!seconds) return undefined;
  if (seconds < 60) return t('leftThanAMinute');
  const time = secondsToTimeText(seconds, {
    displayAtLeastOneMinute: true,
    compact: true,
    roundMinute: true,
  });
  return t('timeRemain', { time });
}

/** Returns the countdown to an alert that comes at a certain time. Undefined if no countdown is running. */
function getTimer(cook: Cook, { process, now }: ThermometerData): string | undefined {
  if (!cook.timer || !cook.isTimerRunning || cook.isLast || cook.isDisconnected) return undefined;
  // Without a clock or a report time, the age of the remaining time is unknown.
  if (!now || !process.timestamp) return undefined;
  // The reported value is reduced by the report's age: 309 seconds reported 10 seconds ago give
  // 299, shown as "04m 59s". Values beyond the limit give no countdown.
  const seconds = getTimeInSecond({
    remainingSecond: cook.remainingTime,
    currentTimestamp: now,
    stateTimestamp: process.timestamp,
    timerLimit: ST_TIMER_LIMIT,
  });
  return seconds === undefined ? undefined : secondsToTimeText(seconds, { showSeconds: true });
}

function getBorderColor({ isDisconnected, hasWarning, isSignalWeak }: Cook): ColorName {
  if (isDisconnected || hasWarning) return 'borderDestructivePrimary';
  return isSignalWeak ? 'borderDestructiveSecondary' : 'borderSecondary';
}

export function getThermometerCookTexts(data: ThermometerData, t: Texts) {
  const cook = readCook(data);
  // The status turns red for any problem except a weak signal, but temperature and time only if
  // the probe can't measure. Other warnings leave those two in their normal colors.
  const colorOf = (isBad: boolean, color: ColorName): ColorName => (isBad ? 'textDestructionPrimary' : color);
  return {
    status: getStatus(cook, data.process.gcStatus, t),
    timer: getTimer(cook, data),
    timerText: getTimerText(cook, t),
    /** Whether the probe's last reading is current. */
    isMeasuring: !cook.cannotMeasure,
    statusColor: colorOf(cook.isDisconnected || cook.hasWarning, 'textPrimary'),
    subStatusColor: colorOf(cook.cannotMeasure, 'textPrimary'),
    timerColor: colorOf(cook.cannotMeasure, 'surfaceAccent'),
    borderColor: getBorderColor(cook),
  };
}
