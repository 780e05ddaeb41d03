import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { GCWarning, SectionPropertiesConditionEnum } from '@/state/guidedCooking/model';
import {
  guidedIdSelector,
  progressIndexSelector,
  sectionStartConditionSelector,
} from '@/state/guidedCooking/selectors';
import { applianceStateSelector, cookingSessionsSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { recipeOvenSelector } from '../engine/oven/recipeOven';
import { stepWarningSelector, WarningTextType } from '../shared/stepWarning';

type Warning = (typeof GCWarning)[keyof typeof GCWarning];

/** Whether the oven cooked for the recipe when it was heard last, and isn't heard now. */
export const isOvenLostSelector = (state: RootState, { recipeId }: { recipeId: string }): boolean =>
  recipeOvenSelector(state, { recipeId }) === DeviceState.COOKING_SESSION_RUNNING &&
  !isRecipeHeardSelector(state, { recipeId });

/** What keeps the recipe from going on; the first that holds. */
export function ovenWarningSelector(
  state: RootState,
  { recipeId }: { recipeId: string },
): Warning | undefined {
  const step = { recipeId, index: progressIndexSelector(state, { recipeId }) };
  const processId = guidedIdSelector(state, step);
  if (recipeOvenSelector(state, { recipeId }) === DeviceState.COOKING_SESSION_RUNNING) {
    const needsHeat =
      sectionStartConditionSelector(state, step)?.properties?.condition ===
      SectionPropertiesConditionEnum.PreheatDone;
    if (needsHeat && applianceStateSelector(state, { processId }) === ApplianceSessionState.PREHEAT) {
      return GCWarning.PREHEAT_NOT_FINISHED;
    }
    const [cook] = cookingSessionsSelector(state, { processId }) ?? [];
    const isPaused = cook?.state === SessionCookingState.PAUSE;
    if (isPaused && cook.operating_warning === OPERATING_WARNING.DOOR_OPEN) return GCWarning.CLOSE_DOOR;
  }
  const ofProbe = stepWarningSelector(state, step);
  return ofProbe === WarningTextType.NONE ? undefined : ofProbe;
}
