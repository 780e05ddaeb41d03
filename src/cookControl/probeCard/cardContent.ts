import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { ProbeDisplay } from '@/base/catalogue/probeDisplay';
import { isAirAlertActive } from '@/state/process/readAlertRules';
import type { HubProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { TypographyMode } from '@/ui/design/tokens/typography';

/** A headline that consists of words, not temperatures. */
export interface HeadlineText {
  text:
    | 'cookComplete'
    | 'disconnected'
    | 'insertionWarning'
    | 'inUseWithMiniOven'
    | 'notificationCategoryApplianceCards'
    | 'overheat'
    | 'placeFood'
    | 'probeCharging'
    | 'readyToCook'
    | 'recipeInProgress'
    | 'recipeUnavailable'
    | 'resting'
    | 'sensorFail';
  color: ColorName;
  mode?: TypographyMode;
  icon?: IconName;
  /** Whether to use a smaller text size on narrow phones. */
  isSmall?: boolean;
}

interface CardContent {
  /**
   * The headline: words or temperatures. "reading" is the probe's temperature, "progress" also shows the cook's target,
   * and "noReading" is a placeholder.
   */
  headline?: HeadlineText | 'progress' | 'reading' | 'noReading';
  /** Text below the headline. "cookName" is the name of the cook, "hint" says how to get live readings. */
  status?:
    | 'charging'
    | 'disconnected'
    | 'goToCook'
    | 'goToRecipe'
    | 'liveReading'
    | 'undockProbe'
    | 'cookName'
    | 'hint';
  /** Colour of the text below the headline. By default it depends on the cook. */
  statusColor?: ColorName;
  /** Shown beside the headline of a full card. */
  action?: 'done' | 'time' | 'timePill';
  /** Shown in the bottom right corner of a full card. */
  footer?: 'ambient' | 'progress';
}

const linked = (text: HeadlineText['text']): HeadlineText => ({ text, color: 'textSecondary' });
const error = (text: HeadlineText['text'], color: ColorName = 'textDestructiveSecondary'): HeadlineText => ({
  text,
  color,
  icon: 'caution',
});
const action = (
  text: HeadlineText['text'],
  color: ColorName,
  mode: TypographyMode = 'bold',
): HeadlineText => ({
  text,
  color,
  mode,
  isSmall: true,
});
/** Headlines for failures after which the probe's last temperature is outdated. */
export const probeFailureHeadlines = { disconnected: error('disconnected'), sensorFail: error('sensorFail') };
const inError = { status: 'cookName', footer: 'ambient' } as const;
const cooking = { headline: 'progress', status: 'cookName', action: 'timePill', footer: 'ambient' } as const;

export const cardContents: Readonly<Record<ProbeDisplay, CardContent>> = {
  cookingWithOtherDevice: {
    headline: linked('inUseWithMiniOven'),
    status: 'goToCook',
    statusColor: 'textAccent',
  },
  gcLinked: { headline: linked('recipeInProgress'), status: 'goToRecipe', statusColor: 'textAccent' },
  gcUnavailable: { headline: linked('recipeUnavailable') },

  // No footer: the air temperature would be outdated, as the probe is disconnected.
  errorDisconnected: { headline: probeFailureHeadlines.disconnected, status: 'cookName' },
  errorOverheat: { headline: error('overheat', 'textDestructionPrimary'), ...inError },
  errorSensorFail: { headline: probeFailureHeadlines.sensorFail, ...inError },
  errorInsertionWarning: { headline: error('insertionWarning'), ...inError },
  errorOverheatNoSession: { headline: error('overheat', 'textDestructionPrimary') },
  errorSensorFailNoSession: { headline: probeFailureHeadlines.sensorFail },

  actionUndockProbe: { headline: action('probeCharging', 'textSecondary'), status: 'undockProbe' },
  actionStart: {
    headline: action('placeFood', 'textAccent'),
    status: 'cookName',
    action: 'done',
    footer: 'ambient',
  },
  actionTapToContinue: {
    headline: action('notificationCategoryApplianceCards', 'textAccent'),
    status: 'cookName',
    action: 'done',
    footer: 'ambient',
  },
  actionFinished: {
    headline: action('cookComplete', 'textPrimary', 'regular'),
    status: 'cookName',
    footer: 'progress',
  },
  actionResting: {
    headline: action('resting', 'textPrimary', 'regular'),
    status: 'cookName',
    action: 'time',
    footer: 'progress',
  },

  cookingActive: cooking,
  cookingCalculating: cooking,

  liveReading: { headline: 'reading', status: 'liveReading', statusColor: 'textSecondary' },
  disconnected: { headline: 'noReading', status: 'disconnected', statusColor: 'textSecondary' },
  charging: { status: 'charging', statusColor: 'textPrimary' },
  standby: {
    headline: action('readyToCook', 'textSecondary'),
    status: 'hint',
    statusColor: 'textSecondary',
  },
};

/** What the text for a cook's time depends on. Times are in seconds. */
interface CookTimes {
  timerInSeconds: number | undefined;
  isResting: boolean;
  isCalculating: boolean;
  hasNextStep: boolean;
  /** Time until the next step. */
  remainingTime: number | undefined;
}

const COUNTDOWN = {
  minutesDisplay: 'always',
  minutes: 'numeric',
  seconds: '2-digit',
  secondsDisplay: 'always',
} as const;

/** Returns the text for the remaining time of a cook or step. Undefined if there is none to show. */
export function getTimeText({ timerInSeconds, remainingTime: time, ...cook }: CookTimes) {
  if (timerInSeconds !== undefined && cook.isResting) {
    return { key: 'timer', values: { time: Math.max(0, timerInSeconds), ...COUNTDOWN } } as const;
  }
  if (timerInSeconds !== undefined) {
    if (time === undefined) return undefined;
    return { key: 'timerAction', values: { time, ...COUNTDOWN, largestUnit: 'minute' } } as const;
  }
  if (cook.isCalculating) return { key: 'calculating' } as const;
  if (!cook.hasNextStep || time === undefined) return undefined;
  if (time >= 0 && time < 60) return { key: 'estimatedLessThanMinuteAction' } as const;
  return {
    key: 'estimatedAction',
    values: { time, smallestUnit: 'minute', minutesDisplay: 'always' },
  } as const;
}

/** Whether the air around the food has become too hot or too cold. */
export type AmbientAlert = 'rise' | 'drop' | undefined;

export function getAmbientAlert(session: HubProcess | undefined): AmbientAlert {
  const running = session?.session_notification_status?.find(isAirAlertActive);
  const rule = session?.session_notifications?.find(
    ({ notification_id }) => notification_id === running?.notification_id,
  );
  if (rule?.notification_category === Category.AMBIENT_RISE) return 'rise';
  return rule?.notification_category === Category.AMBIENT_DROP ? 'drop' : undefined;
}
