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

interface StepFacts {
  stepProgress: StepProgressEntry | undefined;
  /** The step that is being done. */
  isCurrent: boolean;
  totalSteps: number;
}

interface Props {
  renderStep: (step: FlattenedStep, facts: StepFacts) => ReactNode;
}

/** The recipe's steps side by side. They follow the recipe, and a person who swipes on can read ahead. */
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
