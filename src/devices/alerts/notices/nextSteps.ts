import { isKnownTime } from '@/base/catalogue/probeDisplay';
import type { CookingStateNotification, HubSession } from '@/state/device/cookReports';
import { getCookingNotification, getInternalTemp } from '@/state/process/readAlertRules';
import type { CookProcess } from '@/state/process/types';

export interface ComingStep {
  rule: CookingStateNotification;
  /** Seconds from the report on. Only the current step can be without. */
  dueSec: number | undefined;
}

/** Seconds that the food needs for a degree more, once the current step is over. */
function getPace(session: HubSession, process: CookProcess, current: CookingStateNotification) {
  const { remaining_time: stepSec, remaining_cooking_time: cookSec } = session;
  const { target_temp: target, internal_temp: internal } = { ...process, ...session };
  const next = getInternalTemp(current);
  if (!isKnownTime(stepSec) || !next) return undefined;
  if (isKnownTime(cookSec) && cookSec > stepSec && target && target > next) {
    return (cookSec - stepSec) / (target - next);
  }
  return internal !== undefined && internal < next ? stepSec / (next - internal) : undefined;
}

/** Seconds that a step takes after the one before it. */
function foreseeLength(
  { timer, estimated_time, ...rule }: CookingStateNotification,
  degrees: number | undefined,
  pace: number | undefined,
): number | undefined {
  if (timer) return timer;
  if (!rule.condition?.internal_temp) return undefined;
  const lengths = [degrees !== undefined && pace !== undefined && degrees * pace, estimated_time];
  const known = lengths.filter((length) => typeof length === 'number');
  // A recipe may know of a hotter fire by then. Food that is called too early can go on.
  return known.length > 0 ? Math.max(0, Math.min(...known)) : undefined;
}

/**
 * The step of a hub's cook that comes next, and those after it as far as the phone can tell when they come: up to one that waits
 * for somebody.
 */
export function foreseeSteps(session: HubSession, process: CookProcess): ComingStep[] {
  const { cooking_state_notifications: rules = [] } = process;
  const notificationId = session.cooking_state_notification_id;
  const current = getCookingNotification({ notificationId, cookingStateNotifications: rules });
  if (!current) return [];
  const pace = getPace(session, process, current);
  let dueSec = [session.remaining_time, session.remaining_cooking_time].find(isKnownTime);
  const steps: ComingStep[] = [{ rule: current, dueSec }];
  if (!isKnownTime(session.remaining_time)) return steps;
  let temperature = getInternalTemp(current);
  for (const rule of rules.slice(rules.indexOf(current) + 1)) {
    const next = getInternalTemp(rule);
    const degrees = next && temperature ? next - temperature : undefined;
    const length = rule.trigger_start ? undefined : foreseeLength(rule, degrees, pace);
    if (length === undefined || dueSec === undefined) break;
    dueSec += Math.round(length);
    steps.push({ rule, dueSec });
    temperature = next ?? temperature;
  }
  return steps;
}
