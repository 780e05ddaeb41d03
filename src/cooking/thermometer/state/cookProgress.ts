import { useMemo } from 'react';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getProgressPercent } from '@/base/getProgressPercent';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getAlertTemperature } from '@/state/process/readAlertRules';
import type { DerivedCookState } from './cookState';

type Steps = readonly CookingStateNotification[];

export type CookProgressInput = Pick<
  DerivedCookState,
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
  /** Temperature of the food when the cook began, in °F. */
  initialInternalTemp: number | undefined;
};

export interface ThermometerCookProgress {
  /** Relative widths of the steps. */
  segments: number[];
  /** Index of the current step. Equals the number of steps when the cook is finished. */
  currentIndex: number;
  /** Progress of the current step, in percent. */
  currentProgress: number;
  isProbeActive: boolean;
}

/** Rules that raise an alert. The rule that closes the cook isn't a step. */
export const getAlertSteps = (rules: Steps = []): Steps =>
  rules.filter((rule) => rule.notification_category != null);

/** Returns the width of each step: its rise in temperature, or 1 for a step without one. */
export function getStepWidths(steps: Steps, initialTemp: number | undefined): number[] {
  if (steps.length === 0) return [1];
  const removal = steps.find((step) => step.notification_category === Category.REMOVE_FROM_HEAT);
  if (initialTemp === undefined || getAlertTemperature(removal) === undefined) return steps.map(() => 1);
  let reached = initialTemp;
  return steps.map((step) => {
    const temperature = getAlertTemperature(step);
    if (step.timer || temperature === undefined) return 1;
    const climb = temperature - reached;
    reached = temperature;
    return Math.max(climb, 1);
  });
}

const positionOf = (steps: Steps, id: string | undefined) =>
  id ? steps.findIndex(({ notification_id }) => notification_id === id) : -1;

function getIndex(steps: Steps, cook: CookProgressInput): number {
  const { stateNotificationId, triggeredNotificationId, isTriggeredNotification, isFinished } = cook;
  if (isFinished) return steps.length;
  if (!stateNotificationId) return 0;
  const done = isTriggeredNotification ? positionOf(steps, triggeredNotificationId) : -1;
  // If the last alert is unknown, for example after a restart over Bluetooth, use the rule that the hub is following.
  return done >= 0 ? done + 1 : Math.max(0, positionOf(steps, stateNotificationId));
}

function getProgress(steps: Steps, index: number, cook: CookProgressInput): number {
  const { measuredTemp, internalTempGte, notificationTimer, timerInSeconds, stateNotificationId } = cook;
  if (cook.isStart) return 0;
  if (cook.isFinished || cook.isSummary) return 100;
  if (steps[positionOf(steps, stateNotificationId)]?.timer) {
    if (timerInSeconds === undefined) return 0;
    return getProgressPercent(0, (notificationTimer ?? 0) - timerInSeconds, notificationTimer ?? 0);
  }
  const base =
    getAlertTemperature(steps.slice(0, index).findLast(getAlertTemperature)) ?? cook.initialInternalTemp;
  if (base === undefined || measuredTemp === undefined || internalTempGte === undefined) return 0;
  return getProgressPercent(base, measuredTemp, internalTempGte);
}

export function getCookProgress(steps: Steps, cook: CookProgressInput) {
  const currentIndex = getIndex(steps, cook);
  return {
    currentIndex,
    currentProgress: getProgress(steps, currentIndex, cook),
    isProbeActive: !cook.isFinished,
  };
}

/** Returns a cook's progress: the widths of its steps, the current step, and the progress of that step. */
export function useThermometerActiveCookProgress(cook: CookProgressInput): ThermometerCookProgress {
  const { cookingStateNotifications, initialInternalTemp } = cook;
  const steps = useMemo(() => getAlertSteps(cookingStateNotifications), [cookingStateNotifications]);
  const segments = useMemo(() => getStepWidths(steps, initialInternalTemp), [steps, initialInternalTemp]);
  return { segments, ...getCookProgress(steps, cook) };
}
