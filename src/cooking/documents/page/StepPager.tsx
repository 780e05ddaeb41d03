import type { ReactNode } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import {
  selectCurrentStepNumber,
  selectInstructions,
  selectStepProgress,
} from '@/state/guidedCookingV2/selectors';
import type { StepProgressEntry } from '@/state/guidedCookingV2/types';
import { PagingCarousel } from '@/ui/shared/carousel/PagingCarousel';
import { useStepPages } from '../session/useStepPages';

interface StepProps {
  stepProgress: StepProgressEntry | undefined;
  /** Whether the recipe is at this step. The user can also read other steps. */
  isCurrent: boolean;
  totalSteps: number;
}

interface Props {
  renderStep: (step: FlattenedStep, stepProps: StepProps) => ReactNode;
}

/** Shows the recipe's steps as pages. Opens each step that the recipe reaches, and the user can swipe to read ahead. */
export function StepPager({ renderStep }: Props) {
  const pages = useStepPages();
  const steps = useAppSelector(selectInstructions);
  const currentStepNumber = useAppSelector(selectCurrentStepNumber);
  const progress = useAppSelector(selectStepProgress);
  if (steps.length === 0) return null;
  return (
    <PagingCarousel
      {...pages}
      items={steps}
      getKey={({ step_number }) => String(step_number)}
      renderItem={(step) =>
        renderStep(step, {
          stepProgress: progress.find(({ stepNumber }) => stepNumber === step.step_number),
          isCurrent: step.step_number === currentStepNumber,
          totalSteps: steps.length,
        })
      }
    />
  );
}
