import { isKnownTime } from '@/base/catalogue/probeDisplay';
import type { CookingStateNotification, HubSession } from '@/state/device/cookReports';
import { getAlertTemperature, getCookingNotification } from '@/state/process/readAlertRules';
import type { HubProcess } from '@/state/process/types';

export interface UpcomingStep {
  rule: CookingStateNotification;
  /** Seconds from the report until the step is due. Only undefined for the current step. */
  dueSec: number | undefined;
}

/** Returns how many seconds the food needs for each further degree after the current step. */
function getPace(session: HubSession, process: HubProcess, current: CookingStateNotification) {
  const { remaining_time: stepSec, remaining_cooking_time: cookSec } = session;
  const { target_temp: target, internal_temp: internal } = { ...process, ...session };
  const next = getAlertTemperature(current);
  if (!isKnownTime(stepSec) || !next) return undefined;
  if (isKnownTime(cookSec) && cookSec > stepSec && target && target > next) {
    return (cookSec - stepSec) / (target - next);
  }
  return internal !== undefined && internal < next ? stepSec / (next - internal) : undefined;
}

/** Returns the seconds between the previous step and this one. Undefined if unknown. */
function predictStepDuration(
  { timer, estimated_time, ...rule }: CookingStateNotification,
  degrees: number | undefined,
  pace: number | undefined,
): number | undefined {
  if (timer) return timer;
  if (!rule.condition?.internal_temp) return undefined;
  const lengths = [degrees !== undefined && pace !== undefined && degrees * pace, estimated_time];
  const known = lengths.filter((length) => typeof length === 'number');
  // Take the shortest estimate. The food's current pace may be too slow, because a recipe may expect a hotter fire by
  // then. An alert that is too early does no harm: the food can continue to cook.
  return known.length > 0 ? Math.max(0, Math.min(...known)) : undefined;
}

/**
 * Returns the next step of a hub's cook, and the later ones that can be predicted. A step that waits for the user ends
 * the list.
 */
export function predictSteps(session: HubSession, process: HubProcess): UpcomingStep[] {
  const { cooking_state_notifications: rules = [] } = process;
  const notificationId = session.cooking_state_notification_id;
  const current = getCookingNotification({ notificationId, cookingStateNotifications: rules });
  if (!current) return [];
  const pace = getPace(session, process, current);
  let dueSec = [session.remaining_time, session.remaining_cooking_time].find(isKnownTime);
  const steps: UpcomingStep[] = [{ rule: current, dueSec }];
  if (!isKnownTime(session.remaining_time)) return steps;
  let temperature = getAlertTemperature(current);
  for (const rule of rules.slice(rules.indexOf(current) + 1)) {
    const next = getAlertTemperature(rule);
    const degrees = next && temperature ? next - temperature : undefined;
    const length = rule.trigger_start ? undefined : predictStepDuration(rule, degrees, pace);
    if (length === undefined || dueSec === undefined) break;
    dueSec += Math.round(length);
    steps.push({ rule, dueSec });
    temperature = next ?? temperature;
  }
  return steps;
}
