import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { cookingMethodSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  guidedIdSelector,
  isMagicStackStepSelector,
  magicStackGuidedIdSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import type { RecipeStep } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { shouldSetMagicStackGuidedId } from './applianceStage';
import { hasRecipeCookSelector, recipeCookerStateSelector } from './recipeCooker';

/** A step, or the stage that the cooker goes through between two steps, such as cooking under pressure. */
export interface CarouselItem extends RecipeStep {
  hasMagicStack?: true;
}

/** Page of the carousel. The page of a cooker's stage has the index of the step after it. */
export interface CarouselPage {
  stepIndex: number;
  step: CarouselItem;
}

export function hasStagePageSelector(state: RootState, props: { recipeId: string }): boolean {
  const guidedId = guidedIdSelector(state, props);
  const isRunning = !!guidedId && magicStackGuidedIdSelector(state) === guidedId;
  return isRunning && progressIndexSelector(state, props) > 0;
}

/**
 * Whether the page of the cooker's stage is still missing, for example because the app was opened during that stage.
 */
export function isStagePageMissingSelector(state: RootState, props: { recipeId: string }): boolean {
  const guidedId = guidedIdSelector(state, props);
  if (!guidedId || magicStackGuidedIdSelector(state) === guidedId) return false;
  const deviceId = currentDeviceIdSelector(state, props);
  const cookingMethod = cookingMethodSelector(state, { deviceId });
  const operatingState = recipeCookerStateSelector(state, props);
  if (shouldSetMagicStackGuidedId({ operatingState, cookingMethod: Number(cookingMethod) })) return true;
  // No page is needed for food that is kept warm, because it is done.
  if (operatingState === OPERATING_STATE.KEEP_WARM) return false;
  // The page is also needed before the stage begins, while water comes to the boil or the cooker waits for its Start
  // button.
  const index = progressIndexSelector(state, props) - 1;
  return hasRecipeCookSelector(state, props) && isMagicStackStepSelector(state, { ...props, index });
}

interface Recipe {
  steps: readonly RecipeStep[];
  progressIndex: number;
  hasStagePage: boolean;
}

export function getStepPages({ steps, progressIndex, hasStagePage }: Recipe): readonly CarouselPage[] {
  const pages: CarouselPage[] = steps.map((step, stepIndex) => ({ step, stepIndex }));
  const running = steps[progressIndex - 1];
  if (!hasStagePage || !running || progressIndex >= steps.length) return pages;
  const step_id = `${running.step_id}-stage`;
  const step = { ...running, step_id, video: '', description: '', hasMagicStack: true as const };
  return [
    ...pages.slice(0, progressIndex),
    { step, stepIndex: progressIndex },
    ...pages.slice(progressIndex),
  ];
}

/** Returns the index of a step's page. It differs from the step's index if the cooker's stage has a page before it. */
export const findPageIndex = (
  pages: readonly CarouselPage[],
  stepIndex: number,
  isPastStage = false,
): number =>
  pages.findIndex((page) => page.stepIndex === stepIndex && !(isPastStage && page.step.hasMagicStack));
