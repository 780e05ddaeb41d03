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

/** Returns the recipe's current step, which may differ from the step on screen, and functions to go to other steps. */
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
    /** Goes to a step without asking about the steps in between. Does nothing if the recipe has no such step. */
    goToStep: go,
    goToNextStep: () => go(currentStepNumber + 1),
    goToPreviousStep: () => go(currentStepNumber - 1),
    /** Completes the step and continues with the next one. */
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
