import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isCookHeardSelector } from '@/state/process/heard';
import { applianceStateSelector, cookingStateNotificationsSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** The oven counts down to the next thing that it says, or will go on with that when somebody has turned the tray. */
export function isOvenCountingSelector(
  state: RootState,
  { recipeId, guidedId: processId }: { recipeId: string; guidedId: string },
): boolean {
  // By now it may have called, and the recipe waits for its word: a person who stands there can go on by hand.
  if (!isCookHeardSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) })) return false;
  const { is_running, remaining_time } = cookingStateNotificationsSelector(state, { processId }) ?? {};
  if (is_running) return !!remaining_time;
  const timer = activeStepActionTimerSelector(state, { recipeId });
  const isCooking = applianceStateSelector(state, { processId }) === ApplianceSessionState.COOKING;
  // A person who pressed "Next" for the tray would end the baking.
  return isCooking && !!timer?.smart && !!timer.pause;
}
