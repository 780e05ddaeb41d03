import { SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { CookingSession } from '@/state/device/cookReports';

/**
 * Whether an oven that has ended a cook with an error had called somebody to food that was done. Nobody came, so it gave up, but nothing is
 * lost: the food has had its whole time. An oven that nobody heard when the food was to be turned gives the same reason.
 */
export function hasCalledToDoneFood(cook: CookingSession | undefined): boolean {
  const { state, state_reason, state_notification: call, settings } = cook ?? {};
  const isUnheard =
    state === SessionCookingState.TERMINATED &&
    state_reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  // The time of food with a probe in it says nothing.
  if (!isUnheard || !call || call.remaining_time || settings?.probe?.probe_address) return false;
  const { cooking_time: cookSec = 0, cooking_state_notifications: alerts = [] } =
    settings?.cooking_methods?.at(-1) ?? {};
  const last = alerts.at(-1)?.notification_id;
  const calledSec = alerts.reduce((sum, { timer = 0 }) => sum + timer, 0);
  return !!last && [call.notification_id, call.last_notification].includes(last) && calledSec >= cookSec;
}
