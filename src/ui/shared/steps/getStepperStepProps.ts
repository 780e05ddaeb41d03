import type { IconName } from '@/ui/design/controls/Icon';

export type CurrentStepState = 'current' | 'error' | 'completed';
export type StepperStepState = CurrentStepState | 'upcoming';

interface Place {
  /** Index of the step to show. The first step is 0. */
  index: number;
  /** Number of the current step. The first step is 1. */
  currentStep: number;
  currentStepState: CurrentStepState;
}

export interface StepperStepProps {
  /** Number of the step. The first step is 1. */
  stepNumber: number;
  stepState: StepperStepState;
  iconName?: IconName;
}

/**
 * Returns the number, the state and the icon for the circle of a step. When the whole process is complete, all steps
 * look the same.
 */
export function getStepperStepProps({ index, currentStep, currentStepState }: Place): StepperStepProps {
  const stepNumber = index + 1;
  if (currentStepState === 'completed') return { stepNumber, stepState: 'current', iconName: 'checkMark' };
  if (stepNumber < currentStep) return { stepNumber, stepState: 'completed', iconName: 'checkMark' };
  if (stepNumber > currentStep) return { stepNumber, stepState: 'upcoming' };
  return {
    stepNumber,
    stepState: currentStepState,
    iconName: currentStepState === 'error' ? 'closeX' : undefined,
  };
}
