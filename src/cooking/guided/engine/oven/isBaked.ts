import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import {
  isLastStepIndexOfSectionSelector,
  isNextSectionEndCookingSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';

interface Step {
  recipeId: string;
  index: number;
}

/** With the step the oven's cook is over, too. */
export const endsOvenCookSelector = (state: RootState, step: Step): boolean =>
  isLastStepIndexOfSectionSelector(state, step) && isNextSectionEndCookingSelector(state, step);

/** The time in the oven is over, and the recipe needs it no more: somebody may have switched it off already. */
export function isBakedSelector(state: RootState, step: Step): boolean {
  const { smart, timerFinished } = timerFromGuidedSessionSelector(state, step) ?? {};
  return !!smart && !!timerFinished && endsOvenCookSelector(state, step);
}
