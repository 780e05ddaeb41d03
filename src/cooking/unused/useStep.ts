import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  selectCurrentStep,
  selectCurrentStepNumber,
  selectIsStepCompleted,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import {
  selectCurrentStepHasApplianceInstruction,
  selectCurrentStepHasTimer,
  selectCurrentStepIngredients,
  selectStepByNumber,
  selectStepIngredients,
} from '@/state/unused/documentSelectors';

/** The step that is being done, which may be another than the one on screen. */
export function useCurrentStep() {
  const { goToStep, advanceToNextStep } = useSliceActions('GuidedCookingV2');
  const currentStepNumber = useAppSelector(selectCurrentStepNumber);
  const totalSteps = useAppSelector(selectTotalSteps);
  const go = (stepNumber: number) => {
    goToStep({ stepNumber });
  };
  return {
    currentStep: useAppSelector(selectCurrentStep),
    currentStepNumber,
    currentStepIngredients: useAppSelector(selectCurrentStepIngredients),
    totalSteps,
    isFirstStep: currentStepNumber === 1,
    isLastStep: currentStepNumber === totalSteps,
    hasApplianceInstruction: useAppSelector(selectCurrentStepHasApplianceInstruction),
    hasTimer: useAppSelector(selectCurrentStepHasTimer),
    /** Goes there without a word about the steps between. A number that the recipe hasn't changes nothing. */
    goToStep: go,
    goToNextStep: () => go(currentStepNumber + 1),
    goToPreviousStep: () => go(currentStepNumber - 1),
    /** Marks the step done and goes on. */
    completeStep: () => {
      advanceToNextStep();
    },
  };
}

export const useStep = (stepNumber: number) => ({
  step: useAppSelector(selectStepByNumber(stepNumber)),
  ingredients: useAppSelector(selectStepIngredients(stepNumber)),
  isCompleted: useAppSelector(selectIsStepCompleted(stepNumber)),
});
