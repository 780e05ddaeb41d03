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

/**
 * Returns the oven's settings for a step. They are defined in the step's own section. If the step only waits for the
 * hot oven, they are defined in the section that heats it.
 */
export function stepOvenSettingsSelector(state: RootState, step: Step): CommandProperties | undefined {
  const { cooking_func_id: cookingFuncId } = sectionStartConditionSelector(state, step)?.properties ?? {};
  return (
    sectionCookingActionPropertiesSelector(state, step) ??
    sectionCookingActionPropertiesByIdSelector(state, { recipeId: step.recipeId, cookingFuncId })
  );
}

interface OvenTime {
  /** Remaining time of the cook, in seconds. */
  cookingTime: number;
  /**
   * Seconds of the next timed step that the oven had cooked before an interruption. Negative if the user had added more
   * time than the oven had cooked.
   */
  spentSec: number;
}

/** Returns the oven's time for the recipe's current step. After a jump ahead, the steps before count as done. */
export function ovenTimeSelector(state: RootState, { recipeId, index }: Step): OvenTime {
  const { cooking_func_id: cookingFuncId, cooking_method: method } =
    stepOvenSettingsSelector(state, { recipeId, index }) ?? {};
  const functionProps = { recipeId, cookingFuncId };
  const chosen =
    hasDonenessSelector(state, functionProps) &&
    totalTimeSelector(state, { recordedDataId: guidedIdSelector(state, { recipeId }) });
  const longest = cookingFunctions[method as CookingMethod]?.settings.cooking_time?.max ?? 0;
  const whole = chosen || accumulatedCookingTimeSelector(state, functionProps) || longest;
  const done = accumulatedCookingTimeSelector(state, { ...functionProps, before: index }) ?? 0;
  const left = whole > done ? whole - done : whole;
  const { functionId, leftSec = left, index: endedAt } = endedCookSelector(state, { recipeId }) ?? {};
  // Time that was left when the cook was interrupted. If the user has jumped ahead since then, less time may be needed.
  const rest = endedAt === index ? leftSec : Math.min(left, leftSec);
  const cookingTime = functionId === cookingFuncId ? rest : left;
  return { cookingTime, spentSec: left - cookingTime };
}

export const endsOvenCookSelector = (state: RootState, step: Step): boolean =>
  isLastStepIndexOfSectionSelector(state, step) && isNextSectionEndCookingSelector(state, step);
