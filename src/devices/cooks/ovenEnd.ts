import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { ApplianceSession, CookingSession } from '@/state/device/cookReports';

const { TERMINATED, COMPLETE } = SessionCookingState;
const { PREHEAT, PREHEAT_DONE, DONE } = ApplianceSessionState;

const getAlerts = ({ settings }: CookingSession) =>
  settings?.cooking_methods?.at(-1)?.cooking_state_notifications ?? [];

/** Whether an oven tells of its last alert, to which it counts down or has called. */
function isAtLastAlert(cook: CookingSession): boolean {
  const { notification_id, last_notification } = cook.state_notification ?? {};
  const last = getAlerts(cook).at(-1)?.notification_id;
  return !!last && [notification_id, last_notification].includes(last);
}

/**
 * Whether an oven that has ended a cook with an error had called somebody to food that was done. An oven that nobody heard when the food
 * was to be turned gives the same reason.
 */
function hasCalledToDoneFood(cook: CookingSession): boolean {
  const { state, state_reason, state_notification: call, settings } = cook;
  const isUnheard =
    state === TERMINATED && state_reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  // The time of food with a probe in it says nothing.
  if (!isUnheard || !call || call.remaining_time || settings?.probe?.probe_address) return false;
  const { cooking_time: cookSec = 0 } = settings?.cooking_methods?.at(-1) ?? {};
  const calledSec = getAlerts(cook).reduce((sum, { timer = 0 }) => sum + timer, 0);
  return isAtLastAlert(cook) && calledSec >= cookSec;
}

interface OvenReport {
  applianceSession?: ApplianceSession;
  cookingSessions: CookingSession[];
}

/** Whether somebody still had to put the food in or to turn it, by what an oven last told: it gives up when nobody comes. */
export function needsSomebody({ applianceSession, cookingSessions = [] }: Partial<OvenReport>): boolean {
  const [cook] = cookingSessions;
  const state = applianceSession?.state;
  if (!cook || state === PREHEAT || state === PREHEAT_DONE) return !!cook;
  return !!cook.state_notification && getAlerts(cook).length > 0 && !isAtLastAlert(cook);
}

/**
 * What an oven reports, as people have to understand it. One that has called somebody to done food, and nobody came, gives up and reports an
 * error, but nothing is lost: the food has had its whole time.
 */
export function readOvenReport<Report extends OvenReport>(report: Report): Report {
  const { applianceSession, cookingSessions } = report;
  const [cook, ...others] = cookingSessions;
  if (!cook || !hasCalledToDoneFood(cook)) return report;
  return {
    ...report,
    cookingSessions: [{ ...cook, state: COMPLETE, operating_error: 0 }, ...others],
    ...(applianceSession && { applianceSession: { ...applianceSession, state: DONE } }),
  };
}
