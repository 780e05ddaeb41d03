/*
 * Derives from the store what holds up an oven recipe, for the message above the button and for
 * tests. The warning selector looks at the recipe's current step and checks the running oven
 * first, for heating and then for an open door. If neither applies, it asks the shared step
 * warning. Disconnection is a separate selector, since it concerns the connection rather than the
 * step.
 */
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { GCWarning, SectionPropertiesConditionEnum } from '@/state/guidedCooking/model';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import {
  guidedIdSelector,
  progressIndexSelector,
  sectionStartConditionSelector,
} from '@/state/guidedCooking/selectors';
import { applianceStateSelector, cookingSessionsSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { recipeOvenStateSelector } from '../engine/oven/recipeOven';
import { stepWarningSelector, WarningTextType } from '../shared/stepWarning';

type Warning = (typeof GCWarning)[keyof typeof GCWarning];

/** Whether the oven was cooking for the recipe by its last report, and is disconnected now. */
export const isOvenDisconnectedSelector = (state: RootState, { recipeId }: { recipeId: string }): boolean =>
  recipeOvenStateSelector(state, { recipeId }) === DeviceState.COOKING_SESSION_RUNNING &&
  !isRecipeConnectedSelector(state, { recipeId });

/** Returns what keeps the recipe from continuing. The first matching warning wins. */
export function ovenWarningSelector(
  state: RootState,
  { recipeId }: { recipeId: string },
): Warning | undefined {
  // Uses the recipe's progress, not the page on display. Callers that show the warning have to
  // compare the pages themselves.
  const step = { recipeId, index: progressIndexSelector(state, { recipeId }) };
  const processId = guidedIdSelector(state, step);
  if (recipeOvenStateSelector(state, { recipeId }) === DeviceState.COOKING_SESSION_RUNNING) {
    const needsHeat =
      sectionStartConditionSelector(state, step)?.properties?.condition ===
      SectionPropertiesConditionEnum.PreheatDone;
    // Heating up holds the recipe back only if the section's start condition asks for a finished
    // preheat.
    if (needsHeat && applianceStateSelector(state, { processId }) === ApplianceSessionState.PREHEAT) {
      return GCWarning.PREHEAT_NOT_FINISHED;
    }
    // Only the first session is examined. With no sessions, cook is undefined and the door check
    // is skipped.
    const [cook] = cookingSessionsSelector(state, { processId }) ?? [];
    const isPaused = cook?.state === SessionCookingState.PAUSE;
    if (isPaused && cook.operating_warning === OPERATING_WARNING.DOOR_OPEN) return GCWarning.CLOSE_DOOR;
  }
  // This is also reached when the oven isn't running. NONE becomes undefined, so callers have a
  // single value for "no warning".
  const probeWarning = stepWarningSelector(state, step);
  return probeWarning === WarningTextType.NONE ? undefined : probeWarning;
}
