import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { applianceStateSelector, cookingStateNotificationsSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** Whether the oven is counting down to its next alert, or will continue once the user has turned the tray. */
export function isOvenCountingSelector(
  state: RootState,
  { recipeId, guidedId: processId }: { recipeId: string; guidedId: string },
): boolean {
  // Return false for a disconnected oven, which may have sent its alert by now. The user can then advance the recipe
  // manually.
  if (!isCookConnectedSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }))
    return false;
  const { is_running, remaining_time } = cookingStateNotificationsSelector(state, { processId }) ?? {};
  if (is_running) return !!remaining_time;
  const timer = activeStepActionTimerSelector(state, { recipeId });
  const isCooking = applianceStateSelector(state, { processId }) === ApplianceSessionState.COOKING;
  // Return true while the tray has to be turned, since pressing "Next" would end the baking.
  return isCooking && !!timer?.smart && !!timer.pause;
}
