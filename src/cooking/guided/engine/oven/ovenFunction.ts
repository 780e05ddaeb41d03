import {
  isLastStepIndexOfSectionSelector,
  isNextSectionEndCookingSelector,
  sectionCookingActionPropertiesByIdSelector,
  sectionCookingActionPropertiesSelector,
  sectionStartConditionSelector,
} from '@/state/guidedCooking/selectors';
import type { CommandProperties } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';

interface Step {
  recipeId: string;
  index: number;
}

/** What the oven is started with for a step: by its own section, or by the one for whose heat that waits. */
export function stepFunctionSelector(state: RootState, step: Step): CommandProperties | undefined {
  const { cooking_func_id: cookingFuncId } = sectionStartConditionSelector(state, step)?.properties ?? {};
  return (
    sectionCookingActionPropertiesSelector(state, step) ??
    sectionCookingActionPropertiesByIdSelector(state, { recipeId: step.recipeId, cookingFuncId })
  );
}

/** With the step the oven's cook is over, too. */
export const endsOvenCookSelector = (state: RootState, step: Step): boolean =>
  isLastStepIndexOfSectionSelector(state, step) && isNextSectionEndCookingSelector(state, step);
