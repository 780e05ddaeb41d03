/*
 * Fills in the progress bar that the thermometer content leaves at zero, and switches to the step
 * of the running rule.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import type { LiveActivityContentState } from '@/platform/liveActivities/types';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { CookProcess, HubProcess } from '@/state/process/types';
import { getLiveActivityStep } from './content';
import { getRuleTemperature, getSegmentsForProgressBar } from './segments';

/**
 * A division of 0 by 0 gives NaN, which counts as 0 here.
 */
const toPercent = (share: number) => Math.round(Math.min(1, Math.max(0, share || 0)) * 100);

/** Returns how much of the hub's current step is done, in percent. */
function getStepProgress(rule: CookingStateNotification | undefined, from: number, process: HubProcess) {
  // With a timer of 600 and 150 left, the step is at 75 percent. Without a remaining time it is at
  // 0.
  if (rule?.timer)
    return toPercent(1 - (process.state_notification?.remaining_time ?? rule.timer) / rule.timer);
  return toPercent(((process.internal_temp ?? from) - from) / (getRuleTemperature(rule) - from));
}

/**
 * Adds the progress of a thermometer's cook to the content of its live activity. Ovens report their progress
 * themselves.
 */
export function addThermometerProgress(
  content: LiveActivityContentState,
  process: CookProcess,
  initialTemp: number | undefined,
): LiveActivityContentState {
  const { cooking_state_notifications: rules = [], state_notification, isJoinedCook } = process;
  if (!thermometerTypes.includes(process.model_number ?? '') || isJoinedCook) return content;
  const current = rules.findIndex(
    ({ notification_id }) => notification_id === state_notification?.notification_id,
  );
  if (current < 0) return content;
  // A step starts at the last temperature reached before it. Earlier timers have none and are
  // skipped.
  const from = getRuleTemperature(rules.slice(0, current).findLast(getRuleTemperature)) || (initialTemp ?? 0);
  // Uses the initial temperature, since widths based on the current one would shift as the food
  // warms.
  const widths = getSegmentsForProgressBar({ ...process, internal_temp: initialTemp });
  const progressBar = widths.map((width, index): [number, number] => {
    if (index !== current) return [width, index < current ? 100 : 0];
    return [width, getStepProgress(rules[index], from, process)];
  });
  if (!state_notification?.is_running) return { ...content, progressBar };
  // A hub's rule has its category as a number, so no category list is needed.
  const nextStep = getLiveActivityStep(rules[current], state_notification.remaining_time);
  return { ...content, progressBar, currentStep: undefined, nextStep };
}
