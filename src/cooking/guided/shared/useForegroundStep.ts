import { useAppSelector } from '@/state/access/hooks';
import { foregroundRecipeIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';

/** Returns the id of the open recipe, and the index of its current step. */
export function useForegroundStep() {
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const index = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  return { recipeId, index };
}

/** Returns a selector's result for the current step of the open recipe. */
export function useStepSelector<Value>(
  selector: (state: RootState, step: { recipeId: string; index: number }) => Value,
): Value {
  const step = useForegroundStep();
  return useAppSelector((state) => selector(state, step));
}
