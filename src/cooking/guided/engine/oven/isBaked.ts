import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import {
  isLastStepIndexOfSectionSelector,
  isNextSectionEndCookingSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';

/** The time in the oven is over, and the recipe needs it no more: somebody may have switched it off already. */
export function isBakedSelector(state: RootState, step: { recipeId: string; index: number }): boolean {
  const { smart, timerFinished } = timerFromGuidedSessionSelector(state, step) ?? {};
  return (
    !!smart &&
    !!timerFinished &&
    isLastStepIndexOfSectionSelector(state, step) &&
    isNextSectionEndCookingSelector(state, step)
  );
}
