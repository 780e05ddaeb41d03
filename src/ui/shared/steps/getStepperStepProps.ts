import type { IconName } from '@/ui/design/controls/Icon';

export type CurrentStepState = 'current' | 'error' | 'completed';
export type StepState = CurrentStepState | 'upcoming';

interface Place {
  /** From 0. */
  index: number;
  /** From 1. */
  currentStep: number;
  currentStepState: CurrentStepState;
}

export interface StepperStepProps {
  /** From 1. */
  stepNumber: number;
  stepState: StepState;
  iconName?: IconName;
}

/** What the circle of a step shows. A completed flow shows all of its steps alike. */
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
