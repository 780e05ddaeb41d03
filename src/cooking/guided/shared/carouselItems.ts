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
import { hasOwnCookSelector, recipeCookerSelector } from './recipeCooker';

/** A step, or the cooker's stage in its place. */
export interface CarouselItem extends RecipeStep {
  hasMagicStack?: true;
}

/** Of the carousel. The cooker's stage has one before the step that comes next, and counts as that step. */
export interface CarouselPage {
  /** From 0. */
  stepIndex: number;
  step: CarouselItem;
}

/** Whether the cooker's stage has a page among the recipe's steps. */
export function hasStagePageSelector(state: RootState, props: { recipeId: string }): boolean {
  const guidedId = guidedIdSelector(state, props);
  const isRunning = !!guidedId && magicStackGuidedIdSelector(state) === guidedId;
  return isRunning && progressIndexSelector(state, props) > 0;
}

/** The cooker has a stage to work on that has no page yet, as when the app was opened in the middle of it. */
export function lacksStagePageSelector(state: RootState, props: { recipeId: string }): boolean {
  const guidedId = guidedIdSelector(state, props);
  if (!guidedId || magicStackGuidedIdSelector(state) === guidedId) return false;
  const deviceId = currentDeviceIdSelector(state, props);
  const cookingMethod = cookingMethodSelector(state, { deviceId });
  const operatingState = recipeCookerSelector(state, props);
  if (shouldSetMagicStackGuidedId({ operatingState, cookingMethod: Number(cookingMethod) })) return true;
  // What was cooked under pressure or in steam may be kept warm.
  if (operatingState === OPERATING_STATE.KEEP_WARM) return false;
  // Water has to boil first, or somebody to press the cooker's key.
  const index = progressIndexSelector(state, props) - 1;
  return hasOwnCookSelector(state, props) && isMagicStackStepSelector(state, { ...props, index });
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

/** Pages aren't counted like steps while the cooker's stage is among them. */
export const findPage = (pages: readonly CarouselPage[], stepIndex: number, isPastStage = false): number =>
  pages.findIndex((page) => page.stepIndex === stepIndex && !(isPastStage && page.step.hasMagicStack));
