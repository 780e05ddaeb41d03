import { useMemo } from 'react';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getShare } from '@/base/getShare';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getInternalTemp } from '@/state/process/readAlertRules';
import type { CookJudgement } from './cookState';

type Steps = readonly CookingStateNotification[];

export type CookProgressFacts = Pick<
  CookJudgement,
  | 'cookingStateNotifications'
  | 'isTriggeredNotification'
  | 'triggeredNotificationId'
  | 'stateNotificationId'
  | 'measuredTemp'
  | 'internalTempGte'
  | 'timerInSeconds'
  | 'notificationTimer'
  | 'isStart'
  | 'isFinished'
  | 'isSummary'
> & {
  /** When the cook began. */
  initialInternalTemp: number | undefined;
};

export interface ThermometerCookProgress {
  /** Relative widths of the steps. */
  segments: number[];
  /** The number of steps when the cook is finished. */
  currentIndex: number;
  /** Of the step under way, in percent. */
  currentProgress: number;
  isProbeActive: boolean;
}

/** The rules that say something. The one that closes the cook is no step. */
export const getSteps = (rules: Steps = []): Steps =>
  rules.filter((rule) => rule.notification_category != null);

/** Each step is as wide as its climb in temperature. */
export function getStepWidths(steps: Steps, initialTemp: number | undefined): number[] {
  if (steps.length === 0) return [1];
  const removal = steps.find((step) => step.notification_category === Category.REMOVE_FROM_HEAT);
  if (initialTemp === undefined || getInternalTemp(removal) === undefined) return steps.map(() => 1);
  let reached = initialTemp;
  return steps.map((step) => {
    const temperature = getInternalTemp(step);
    if (step.timer || temperature === undefined) return 1;
    const climb = temperature - reached;
    reached = temperature;
    return Math.max(climb, 1);
  });
}

const positionOf = (steps: Steps, id: string | undefined) =>
  id ? steps.findIndex(({ notification_id }) => notification_id === id) : -1;

function getIndex(steps: Steps, facts: CookProgressFacts): number {
  const { stateNotificationId, triggeredNotificationId, isTriggeredNotification, isFinished } = facts;
  if (isFinished) return steps.length;
  if (!stateNotificationId) return 0;
  const done = isTriggeredNotification ? positionOf(steps, triggeredNotificationId) : -1;
  // After a restart over Bluetooth nobody knows what spoke up last.
  return done >= 0 ? done + 1 : Math.max(0, positionOf(steps, stateNotificationId));
}

function getProgress(steps: Steps, index: number, facts: CookProgressFacts): number {
  const { measuredTemp, internalTempGte, notificationTimer, timerInSeconds, stateNotificationId } = facts;
  if (facts.isStart) return 0;
  if (facts.isFinished || facts.isSummary) return 100;
  if (steps[positionOf(steps, stateNotificationId)]?.timer) {
    if (timerInSeconds === undefined) return 0;
    return getShare(0, (notificationTimer ?? 0) - timerInSeconds, notificationTimer ?? 0);
  }
  const base = getInternalTemp(steps.slice(0, index).findLast(getInternalTemp)) ?? facts.initialInternalTemp;
  if (base === undefined || measuredTemp === undefined || internalTempGte === undefined) return 0;
  return getShare(base, measuredTemp, internalTempGte);
}

export function getCookProgress(steps: Steps, facts: CookProgressFacts) {
  const currentIndex = getIndex(steps, facts);
  return {
    currentIndex,
    currentProgress: getProgress(steps, currentIndex, facts),
    isProbeActive: !facts.isFinished,
  };
}

/** How far a cook has come, step by step. */
export function useThermometerActiveCookProgress(facts: CookProgressFacts): ThermometerCookProgress {
  const { cookingStateNotifications, initialInternalTemp } = facts;
  const steps = useMemo(() => getSteps(cookingStateNotifications), [cookingStateNotifications]);
  const segments = useMemo(() => getStepWidths(steps, initialInternalTemp), [steps, initialInternalTemp]);
  return { segments, ...getCookProgress(steps, facts) };
}
