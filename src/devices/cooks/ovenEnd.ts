import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { ApplianceSession, CookingSession } from '@/state/device/cookReports';

const { TERMINATED, COMPLETE } = SessionCookingState;

/**
 * Whether an oven that has ended a cook with an error had called somebody to food that was done. An oven that nobody heard when the food
 * was to be turned gives the same reason.
 */
function hasCalledToDoneFood({ state, state_reason, state_notification: call, settings }: CookingSession) {
  const isUnheard =
    state === TERMINATED && state_reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  // The time of food with a probe in it says nothing.
  if (!isUnheard || !call || call.remaining_time || settings?.probe?.probe_address) return false;
  const { cooking_time: cookSec = 0, cooking_state_notifications: alerts = [] } =
    settings?.cooking_methods?.at(-1) ?? {};
  const last = alerts.at(-1)?.notification_id;
  const calledSec = alerts.reduce((sum, { timer = 0 }) => sum + timer, 0);
  return !!last && [call.notification_id, call.last_notification].includes(last) && calledSec >= cookSec;
}

interface OvenReport {
  applianceSession?: ApplianceSession;
  cookingSessions: CookingSession[];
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
    ...(applianceSession && { applianceSession: { ...applianceSession, state: ApplianceSessionState.DONE } }),
  };
}
