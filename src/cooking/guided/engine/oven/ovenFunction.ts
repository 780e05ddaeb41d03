import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { totalTimeSelector } from '@/state/device/selectors';
import {
  accumulatedCookingTimeSelector,
  endedCookSelector,
  guidedIdSelector,
  hasDonenessSelector,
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

interface OvenTime {
  /** What of the cook is still to come, in seconds. */
  cookingTime: number;
  /** What of the next timed step the oven had cooked already when something interrupted it; below 0 where people had added more. */
  spentSec: number;
}

/** What the oven gets for the step at which the recipe is. A person who jumps ahead has done the steps before. */
export function ovenTimeSelector(state: RootState, { recipeId, index }: Step): OvenTime {
  const { cooking_func_id: cookingFuncId, cooking_method: method } =
    stepFunctionSelector(state, { recipeId, index }) ?? {};
  const ofFunction = { recipeId, cookingFuncId };
  const chosen =
    hasDonenessSelector(state, ofFunction) &&
    totalTimeSelector(state, { recordedDataId: guidedIdSelector(state, { recipeId }) });
  const longest = cookingFunctions[method as CookingMethod]?.settings.cooking_time?.max ?? 0;
  const whole = chosen || accumulatedCookingTimeSelector(state, ofFunction) || longest;
  const done = accumulatedCookingTimeSelector(state, { ...ofFunction, before: index }) ?? 0;
  const left = whole > done ? whole - done : whole;
  const { functionId, leftSec = left, index: endedAt } = endedCookSelector(state, { recipeId }) ?? {};
  // A person who has jumped ahead since needs less of it.
  const rest = endedAt === index ? leftSec : Math.min(left, leftSec);
  const cookingTime = functionId === cookingFuncId ? rest : left;
  return { cookingTime, spentSec: left - cookingTime };
}

/** With the step the oven's cook is over, too. */
export const endsOvenCookSelector = (state: RootState, step: Step): boolean =>
  isLastStepIndexOfSectionSelector(state, step) && isNextSectionEndCookingSelector(state, step);
