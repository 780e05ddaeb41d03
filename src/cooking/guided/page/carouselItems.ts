import type { RecipeStep } from '@/state/recipe/types';

/** A step, or the page of the cooker's stage, which stands before the step that comes next. */
export interface CarouselItem extends RecipeStep {
  hasMagicStack?: true;
}

interface Pages {
  steps: readonly RecipeStep[];
  progressIndex: number;
  /** The recipe whose cooker's stage has a page. */
  magicStackGuidedId: string;
  guidedId: string;
}

export function getCarouselItems({
  steps,
  progressIndex,
  magicStackGuidedId,
  guidedId,
}: Pages): readonly CarouselItem[] {
  const running = steps[progressIndex - 1];
  if (!guidedId || magicStackGuidedId !== guidedId || !running || progressIndex >= steps.length) return steps;
  const stage: CarouselItem = {
    ...running,
    step_id: `${running.step_id}-stage`,
    video: '',
    description: '',
    hasMagicStack: true,
  };
  return [...steps.slice(0, progressIndex), stage, ...steps.slice(progressIndex)];
}
