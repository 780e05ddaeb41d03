/*
 * Turns an oven's process into the texts, icon and colours of its progress display. readCook first
 * merges the reports of the appliance and its cooking session into one flat object, from which the
 * other functions derive their part. Errors come first throughout: they replace the status and
 * suppress the sub-status, the timer and the estimate. Times are held in seconds, except for the
 * clock values in milliseconds, which getTimer converts.
 */
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { SessionCookingState, ApplianceSessionState as State } from '@/base/catalogue/ovenStates';
import { roundToMinutes, secondsToTime } from '@/base/time/durations';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import { ErrorTypeEnum, getCookingErrorType } from '@/devices/alerts/cookErrors/errorTypes';
import { formatCookTime } from '@/i18n/formatCookTime';
import type { Translate } from '@/i18n/i18n';
import type { OvenProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ProgressVariant } from './progressColors';

interface OvenData {
  process: OvenProcess;
  isConnected: boolean;
  /** Current time in ms. */
  now: number;
}

type Texts = Translate<'common', 'ovenProgress'>;

/**
 * Longest time that the catalogue allows for keeping warm, shown as the total in that state.
 */
const KEEP_WARM_SEC = cookingFunctions[CookingMethod.KeepWarm].settings.cooking_time?.max;

/**
 * Reported values may be missing or of another type, and count as 0 then, so that sums stay
 * numbers.
 */
const toNumber = (value: unknown) => (typeof value === 'number' ? value : 0);

function readCook({ process, isConnected }: OvenData) {
  // Only the first cooking session is read. A missing or empty list gives an empty session, whose
  // fields are all undefined.
  const { applianceSession, cookingSessions: [session = {}] = [] } = process;
  const { operating_error: operatingError, operating_warning: operatingWarning } = session;
  const probeStatus = toNumber(session.probe_status);
  const cook = readActiveCook(process);
  const { isPaused, isProbeActive, currentCookSetting, stateRemainingTime } = cook;
  return {
    isPaused,
    /** Whether the cooking timer is paused. This also happens while the oven waits for the user. */
    isClockHeld: cook.isCookingTimerPaused,
    isProbeCook: isProbeActive && !!session.temp_based,
    method: currentCookSetting,
    remaining: stateRemainingTime,
    elapsed: toNumber(applianceSession?.state_elapsed_time),
    percentage: toNumber(applianceSession?.state_progress_percent),
    state: applianceSession?.state,
    isResting: session.state === SessionCookingState.REST,
    operatingError,
    operatingWarning,
    probeStatus,
    errorType: getCookingErrorType({ operatingError, operatingWarning, isConnected, probeStatus }),
  };
}

/**
 * Derived from readCook, so a field added there is available to the functions below.
 */
type Cook = ReturnType<typeof readCook>;

/**
 * The first match wins, so an operating error is still named when the connection is lost as well.
 */
function getErrorText(cook: Cook, t: Texts): string | undefined {
  const { operatingError, operatingWarning, probeStatus } = cook;
  if (operatingError) return t('operatingError', { operatingError });
  // Check for probe errors before checking for a pause: with some of them the oven continues to cook by time.
  if (operatingWarning === OPERATING_WARNING.PROBE_WARNING && probeStatus)
    return t('probeError', { probeStatus });
  // A warning counts only during a pause. Otherwise the check of the connection follows.
  if (cook.isPaused && operatingWarning) return t('operatingWarning', { operatingWarning });
  return cook.errorType === ErrorTypeEnum.LostConnection ? t('disconnected') : undefined;
}

function getStatus(cook: Cook, t: Texts): string | undefined {
  const { state: applianceState, method } = cook;
  const errorText = getErrorText(cook, t);
  // Without a state from the appliance there is only the error text, which may be undefined.
  if (errorText || !applianceState) return errorText;
  // While the oven cooks with a known method, the method is named and isResting is not considered.
  if (applianceState === State.COOKING && method) {
    return t('ovenCookingMethod', { cookingMethod: method.cooking_method });
  }
  return cook.isResting ? t('resting') : t('ovenApplianceState', { applianceState });
}

function getSubStatus(cook: Cook, t: Texts): string | undefined {
  // A cook by probe ends at a temperature and not after a set time, so it has no total.
  // getOvenCookTexts offers an estimate for it instead.
  if (cook.isProbeCook || cook.errorType) return undefined;
  switch (cook.state) {
    case State.PAUSE:
    case State.ATTENDED_BLOCK:
    case State.ERROR:
      // These states show the time that was set, not the sum of elapsed and remaining time.
      return t('totalTime', { time: formatCookTime(cook.method?.cooking_time ?? 0) });
    case State.DELAY_START:
    case State.COOKING:
      // For example, 300 seconds elapsed and 900 remaining give a total of 1200.
      return t('totalTime', { time: formatCookTime(cook.elapsed + cook.remaining) });
    case State.PREHEAT:
      return t('percentage', { percentage: cook.percentage });
    case State.KEEP_WARM:
      return t('keepWarmTotalTime', { time: KEEP_WARM_SEC, style: 'short', smallestUnit: 'hour' });
    case State.PREHEAT_DONE:
      return t('complete');
    default:
      return '';
  }
}

const countingStates: readonly (string | undefined)[] = [State.COOKING, State.DELAY_START];

function getTimer(cook: Cook, { process, now }: OvenData): string | undefined {
  const { type, timestamp } = process;
  // A guided recipe gets no timer from here, and neither does a cook with an error.
  if (type === COOKING_CATEGORY.GUIDED_COOKING || cook.state === State.ERROR || cook.errorType)
    return undefined;
  // Both times are rounded down before they are subtracted, so the timer moves on whole seconds of
  // the clock. With now at 10900 and a report at 8100, the difference is 10 - 8 = 2, and 60
  // remaining seconds become 58. While the clock is held the difference is 0, so the reported time
  // stands still.
  const toSeconds = (time: number) => Math.floor(time / 1000);
  // Seconds since the oven's last report. A report without a time stamp counts as current.
  const sinceReport = timestamp && !cook.isClockHeld ? toSeconds(now) - toSeconds(timestamp) : 0;
  // Keeping warm counts up from the elapsed time, while the other states count down.
  if (cook.state === State.KEEP_WARM) return secondsToTime(cook.elapsed + sinceReport);
  // Resting is reported by the cooking session, not by the appliance's state, so it is checked
  // separately.
  const isCounting = countingStates.includes(cook.state) || cook.isResting;
  return isCounting ? secondsToTime(cook.remaining - sinceReport) : undefined;
}

export function getOvenCookTexts(data: OvenData, t: Texts) {
  const cook = readCook(data);
  const { errorType, state, method, remaining } = cook;
  // A pause or the ERROR state changes only the variant of the icon. The colour of the status
  // depends on errorType alone.
  const isInTrouble = !!errorType || state === State.ERROR || state === State.PAUSE;
  // Whether to show an estimated time. Food that is done has none, unless it still has to rest.
  const isEstimated = cook.isProbeCook && !errorType && (state !== State.DONE || remaining > 0);
  // The wider type allows a lookup by any string and makes the result optional, so an unknown or
  // missing method gives no icon.
  const functions: Partial<Record<string, { icon: IconName }>> = cookingFunctions;
  const minutes = { count: roundToMinutes(remaining), from: 'minutes', smallestUnit: 'minute' };
  return {
    status: getStatus(cook, t),
    statusColor: (errorType ? 'textDestructionPrimary' : 'textPrimary') satisfies ColorName as ColorName,
    subStatus: getSubStatus(cook, t),
    icon: functions[method?.cooking_method ?? '']?.icon,
    iconVariant: (isInTrouble ? 'secondary' : 'primary') satisfies ProgressVariant as ProgressVariant,
    timer: getTimer(cook, data),
    isProbeCook: cook.isProbeCook,
    estimatedTime: isEstimated ? t('estimatedTime', minutes) : undefined,
  };
}
