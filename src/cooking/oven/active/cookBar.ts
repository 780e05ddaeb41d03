import { ApplianceSessionState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { getShare } from '@/base/getShare';
import { dayOf } from '@/base/time/days';
import { roundToMinutes } from '@/base/time/durations';
import { formatClockTime } from '@/base/time/timestamps';
import { formatDate, formatTimeOfDay } from '@/i18n/dates';
import { i18n, type Translate } from '@/i18n/i18n';
import { rulesOf } from '@/i18n/languages';
import type { CookProcess } from '@/state/process/types';
import { type ActiveCook, isTimeLeft, MAX_IDLE_TIME } from './activeCook';

interface Facts {
  cook: ActiveCook;
  process: CookProcess | undefined;
  /** What the cook's probe measures now. */
  internalTemp?: number;
}

type Texts = Translate<'components', 'ovenActiveCook'>;

const { PREHEAT, PREHEAT_DONE, PAUSE, ERROR, COOKING } = ApplianceSessionState;
const { REST, COOKING_DONE } = SessionCookingState;
const beforeCooking: readonly unknown[] = [PREHEAT, PREHEAT_DONE, PAUSE, ERROR];

const getSession = (process: CookProcess | undefined) => process?.cookingSessions?.[0] ?? {};

/** The relative lengths of the cook's stretches. */
export const getSegments = (process: CookProcess | undefined): number[] =>
  getSession(process).cooking_progress?.map(([length]) => length) ?? [1];

/** How far the cook has come: the stretch under way, and how much of that is done. */
export function getCookPosition({ cook, process, internalTemp }: Facts) {
  const { state, cooking_progress: progress = [], initial_temp, temp_based, settings } = getSession(process);
  const appliance = process?.applianceSession?.state;
  const current = progress.findIndex(([, percent]) => percent < 100);
  const isResting = state === REST;

  function getIndex() {
    if (beforeCooking.includes(appliance) || progress.length === 0) return 0;
    // All are done, which fills the whole bar.
    if (current < 0) return progress.length;
    return isResting || state === COOKING_DONE ? progress.length - 1 : current;
  }
  function getProgress() {
    if (appliance !== COOKING && !isResting) return undefined;
    const target = settings?.probe?.target_temp;
    const isProbes = cook.isProbeActive && !!temp_based;
    if (isProbes && target && internalTemp !== undefined && initial_temp) {
      return getShare(initial_temp, internalTemp, target);
    }
    return progress[current]?.[1];
  }
  return { currentIndex: getIndex(), currentProgress: getProgress() };
}

/** The few words beside the bar: how long the cook takes, or when it ends. */
export function getBarText({ cook, process }: Facts, t: Texts): string {
  const { state, remaining_cooking_time: cookSec, state_notification } = getSession(process);
  if (cook.hasError || cook.isPaused || cook.isCookingTimerPaused) return t('paused');
  if (cook.isPreheating || state_notification) {
    const val = cook.isPreheating ? cook.currentCookSetting?.cooking_time : cookSec;
    if (isTimeLeft(val)) return t('common:cookTime', { val, smallestUnit: 'minute' });
  }
  function formatEnd(seconds: number) {
    // From the report on: the end must not move while nothing is heard.
    const reportedAt = process?.timestamp ?? 0;
    const end = new Date(reportedAt + seconds * 1000);
    const { hasShortClock } = rulesOf(i18n.language);
    const time = hasShortClock ? formatClockTime(end) : formatTimeOfDay(end, i18n.language);
    // Drying takes days.
    const isToday = dayOf(end) === dayOf(reportedAt);
    return isToday ? time : `${formatDate(end, i18n.language, { weekday: 'short' })} ${time}`;
  }
  if (isTimeLeft(cookSec)) return formatEnd(cookSec);
  return state === REST ? formatEnd(cook.stateRemainingTime) : t('loadingCookTime');
}

const isSoon = (seconds: number | undefined): seconds is number => !!seconds && seconds <= MAX_IDLE_TIME;

/** Seconds that the oven still waits for the user, once they are few. */
export function getActiveStepTime({ cook, process }: Facts): number | undefined {
  if (!cook.isActiveStep) return undefined;
  const { last_notification, ack_remaining_time: ackSec } = getSession(process).state_notification ?? {};
  if (last_notification && isSoon(ackSec)) return ackSec;
  return !cook.isRemoveFood && isSoon(cook.stateRemainingTime) ? cook.stateRemainingTime : undefined;
}

/** In how many minutes the oven is hot or the food done; nothing where a clock tells it to the second. */
export function getEstimatedTime({ cook, process }: Facts, t: Texts): string {
  const isProbes = cook.isProbeActive && !!getSession(process).temp_based;
  if (!cook.isPreheating && !isProbes) return '';
  const count = roundToMinutes(cook.stateNotificationRemainingTime || cook.stateRemainingTime);
  // "1 hr, 20 mins", but "1 hr": the last unit takes the plural.
  const isLastOne = (count % 60 || count / 60) === 1;
  return t(isLastOne ? 'estimatedTime_one' : 'estimatedTime', {
    count,
    from: 'minutes',
    style: 'short',
    smallestUnit: 'minute',
  });
}
