import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { applianceStateSelector, cookingStateNotificationsSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** The oven counts down to the next thing that it says, or will go on with that when somebody has turned the tray. */
export function isOvenCountingSelector(
  state: RootState,
  { recipeId, guidedId: processId }: { recipeId: string; guidedId: string },
): boolean {
  const { is_running, remaining_time } = cookingStateNotificationsSelector(state, { processId }) ?? {};
  if (is_running) return !!remaining_time;
  const timer = activeStepActionTimerSelector(state, { recipeId });
  const isCooking = applianceStateSelector(state, { processId }) === ApplianceSessionState.COOKING;
  // Whoever pressed "Next" for the tray would end the baking.
  return isCooking && !!timer?.smart && !!timer.pause;
}
