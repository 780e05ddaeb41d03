import { ApplianceSessionState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { getProgressPercent } from '@/base/getProgressPercent';
import { getDayNumber } from '@/base/time/days';
import { roundToMinutes } from '@/base/time/durations';
import { formatClockTime } from '@/base/time/timestamps';
import { formatDate, formatTimeOfDay } from '@/i18n/dates';
import { i18n, type Translate } from '@/i18n/i18n';
import { getLanguageRules } from '@/i18n/languages';
import type { OvenProcess } from '@/state/process/types';
import { type ActiveCook, isTimeLeft, MAX_IDLE_TIME } from './activeCook';

interface CookBarData {
  cook: ActiveCook;
  process: OvenProcess | undefined;
  /** Current temperature of the cook's probe, in °F. */
  internalTemp?: number;
}

type Texts = Translate<'components', 'ovenActiveCook'>;

const { PREHEAT, PREHEAT_DONE, PAUSE, ERROR, COOKING } = ApplianceSessionState;
const { REST, COOKING_DONE } = SessionCookingState;
const beforeCooking: readonly unknown[] = [PREHEAT, PREHEAT_DONE, PAUSE, ERROR];

const getSession = (process: OvenProcess | undefined) => process?.cookingSessions?.[0] ?? {};

/** Returns the relative lengths of the progress bar's segments. */
export const getSegments = (process: OvenProcess | undefined): number[] =>
  getSession(process).cooking_progress?.map(([length]) => length) ?? [1];

/** Returns the current segment of the progress bar, and how much of it is complete. */
export function getSegmentProgress({ cook, process, internalTemp }: CookBarData) {
  const { state, cooking_progress: progress = [], initial_temp, temp_based, settings } = getSession(process);
  const appliance = process?.applianceSession?.state;
  const current = progress.findIndex(([, percent]) => percent < 100);
  const isResting = state === REST;

  function getIndex() {
    if (beforeCooking.includes(appliance) || progress.length === 0) return 0;
    // If all segments are complete, return the index after the last one, which fills the whole bar.
    if (current < 0) return progress.length;
    return isResting || state === COOKING_DONE ? progress.length - 1 : current;
  }
  function getProgress() {
    if (appliance !== COOKING && !isResting) return undefined;
    const target = settings?.probe?.target_temp;
    const isProbes = cook.isProbeActive && !!temp_based;
    if (isProbes && target && internalTemp !== undefined && initial_temp) {
      return getProgressPercent(initial_temp, internalTemp, target);
    }
    return progress[current]?.[1];
  }
  return { currentIndex: getIndex(), currentProgress: getProgress() };
}

/** Returns the text beside the bar: how long the cook takes, when it ends, or that it is paused. */
export function getBarText({ cook, process }: CookBarData, t: Texts): string {
  const { state, remaining_cooking_time: cookSec, state_notification } = getSession(process);
  if (cook.hasError || cook.isPaused || cook.isCookingTimerPaused) return t('paused');
  if (cook.isPreheating || state_notification) {
    const val = cook.isPreheating ? cook.currentCookSetting?.cooking_time : cookSec;
    if (isTimeLeft(val)) return t('common:cookTime', { val, smallestUnit: 'minute' });
  }
  function formatEnd(seconds: number) {
    // Count from the time of the report. Otherwise the end would move while no reports arrive.
    const reportedAt = process?.timestamp ?? 0;
    const end = new Date(reportedAt + seconds * 1000);
    const { hasShortClock } = getLanguageRules(i18n.language);
    const time = hasShortClock ? formatClockTime(end) : formatTimeOfDay(end, i18n.language);
    // Add the weekday if the cook ends on another day: dehydrating takes days.
    const isToday = getDayNumber(end) === getDayNumber(reportedAt);
    return isToday ? time : `${formatDate(end, i18n.language, { weekday: 'short' })} ${time}`;
  }
  if (isTimeLeft(cookSec)) return formatEnd(cookSec);
  return state === REST ? formatEnd(cook.stateRemainingTime) : t('loadingCookTime');
}

const isSoon = (seconds: number | undefined): seconds is number => !!seconds && seconds <= MAX_IDLE_TIME;

/** Returns the seconds for which the oven still waits for the user. Undefined if the wait is longer than a minute. */
export function getOvenWaitTime({ cook, process }: CookBarData): number | undefined {
  if (!cook.isActiveStep) return undefined;
  const { last_notification, ack_remaining_time: ackSec } = getSession(process).state_notification ?? {};
  if (last_notification && isSoon(ackSec)) return ackSec;
  return !cook.isRemoveFood && isSoon(cook.stateRemainingTime) ? cook.stateRemainingTime : undefined;
}

/**
 * Returns the estimated minutes until the oven is hot or the food is done, as text. Empty if the card shows an exact
 * timer.
 */
export function getEstimatedTime({ cook, process }: CookBarData, t: Texts): string {
  const isProbes = cook.isProbeActive && !!getSession(process).temp_based;
  if (!cook.isPreheating && !isProbes) return '';
  const count = roundToMinutes(cook.stateNotificationRemainingTime || cook.stateRemainingTime);
  // Use the singular if the last unit is 1: "1 hr", but "1 hr, 20 mins".
  const isLastUnitSingular = (count % 60 || count / 60) === 1;
  return t(isLastUnitSingular ? 'estimatedTime_one' : 'estimatedTime', {
    count,
    from: 'minutes',
    style: 'short',
    smallestUnit: 'minute',
  });
}
