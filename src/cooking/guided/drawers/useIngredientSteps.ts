/*
 * Prepares the ingredient lists of a recipe for display, one section per step, and finds the step
 * that the user has reached. Both come from the store by recipeId.
 */
import { useMemo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  ingredientsStepsSelector,
  progressIndexSelector,
  recipeStepSelector,
} from '@/state/guidedCooking/selectors';

/** Returns a recipe's ingredients by step, and the number of its current step. */
export function useIngredientSteps(recipeId: string) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const steps = useAppSelector((state) => ingredientsStepsSelector(state, { recipeId }));
  // Progress is stored as an index into the steps, so the step at that index is looked up for its
  // own step_number. Without such a step the result is 0.
  const currentStep = useAppSelector((state) => {
    const index = progressIndexSelector(state, { recipeId });
    return recipeStepSelector(state, { recipeId, index })?.step_number ?? 0;
  });
  const sectionData = useMemo(
    () =>
      (steps ?? []).map(({ position, step_number = 0, data }) => ({
        key: position,
        name: t('step', { number: position }),
        step_number,
        data,
      })),
    [steps, t],
  );
  return { sectionData, currentStep };
}
