import { useAppSelector } from '@/state/access/hooks';
import { foregroundRecipeIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';

/** The recipe on the screen, and the step at which it is. */
export function useForegroundStep() {
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const index = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  return { recipeId, index };
}

/** Tells of the step for the recipe on the screen. */
export function useStepSelector<Value>(
  selector: (state: RootState, step: { recipeId: string; index: number }) => Value,
): Value {
  const step = useForegroundStep();
  return useAppSelector((state) => selector(state, step));
}
