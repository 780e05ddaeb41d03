import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { ProbeDisplay } from '@/base/catalogue/probeDisplay';
import { isAirWrong } from '@/state/process/readAlertRules';
import type { CookProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { TypographyMode } from '@/ui/design/tokens/typography';

/** A headline of words. */
export interface Words {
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
  /** Leaves more room on narrow phones. */
  isSmall?: boolean;
}

interface CardContent {
  /** What is seen first: words, or a temperature with the cook's target, alone, or missing. */
  headline?: Words | 'progress' | 'reading' | 'noReading';
  /** Below it: a text, what the cook is called, or how to get live readings. */
  status?:
    | 'charging'
    | 'disconnected'
    | 'goToCook'
    | 'goToRecipe'
    | 'liveReading'
    | 'undockProbe'
    | 'cookName'
    | 'hint';
  /** Without it the colour of a cook's texts. */
  statusColor?: ColorName;
  /** What a full card has beside the headline. */
  action?: 'done' | 'time' | 'timePill';
  /** What a full card has in its last corner. */
  footer?: 'ambient' | 'progress';
}

const linked = (text: Words['text']): Words => ({ text, color: 'textSecondary' });
const error = (text: Words['text'], color: ColorName = 'textDestructiveSecondary'): Words => ({
  text,
  color,
  icon: 'caution',
});
const action = (text: Words['text'], color: ColorName, mode: TypographyMode = 'bold'): Words => ({
  text,
  color,
  mode,
  isSmall: true,
});
/** What keeps a probe from telling a temperature of now. */
export const probeFailures = { disconnected: error('disconnected'), sensorFail: error('sensorFail') };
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

  // What was around the food is as old as the food's own temperature.
  errorDisconnected: { headline: probeFailures.disconnected, status: 'cookName' },
  errorOverheat: { headline: error('overheat', 'textDestructionPrimary'), ...inError },
  errorSensorFail: { headline: probeFailures.sensorFail, ...inError },
  errorInsertionWarning: { headline: error('insertionWarning'), ...inError },
  errorOverheatNoSession: { headline: error('overheat', 'textDestructionPrimary') },
  errorSensorFailNoSession: { headline: probeFailures.sensorFail },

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

/** What a cook's time depends on. Times are in seconds. */
interface CookTimes {
  timerInSeconds: number | undefined;
  isResting: boolean;
  isCalculating: boolean;
  /** The cook's page has something to say of what comes next. */
  hasNextStep: boolean;
  /** Until the next step. */
  remainingTime: number | undefined;
}

const COUNTDOWN = {
  minutesDisplay: 'always',
  minutes: 'numeric',
  seconds: '2-digit',
  secondsDisplay: 'always',
} as const;

/** The text that says how long a cook goes on, or until when. */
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

/** Which way the air around the food has gone too far. */
export type AmbientAlert = 'rise' | 'drop' | undefined;

export function getAmbientAlert(session: CookProcess | undefined): AmbientAlert {
  const running = session?.session_notification_status?.find(isAirWrong);
  const rule = session?.session_notifications?.find(
    ({ notification_id }) => notification_id === running?.notification_id,
  );
  if (rule?.notification_category === Category.AMBIENT_RISE) return 'rise';
  return rule?.notification_category === Category.AMBIENT_DROP ? 'drop' : undefined;
}
