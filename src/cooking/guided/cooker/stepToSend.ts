import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { operatingStateSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  deleteGuidedSessionLoadingSelector,
  inSectionSearSauteIndexSelector,
  isLinkedToGuidedCookingSelector,
  isPressureCookingStepSelector,
  isRecipeFinishedSelector,
  isSearSauteSectionSelector,
  lostStepSelector,
  markAsCompleteLoadingSelector,
} from '@/state/guidedCooking/selectors';
import { stepUses } from '@/state/guidedCooking/stepCook';
import type { RootState } from '@/state/slices';
import { stepCookSelector, stepStageSelector } from '../engine/steps/stepCook';
import { shouldSendPressureCookParameters, shouldSendSearSauteParameters } from './cta';

interface Step {
  recipeId: string;
  index: number;
}

/** The step that the cooker gets without a press, as it is idle; -1 when there is none. */
export function dueStepSelector(
  state: RootState,
  { showSendButton, ...step }: Step & { showSendButton: boolean },
): number {
  // Somebody has taken the cooker out of the recipe, and was asked about that.
  if (!isLinkedToGuidedCookingSelector(state, step)) return -1;
  const deviceId = currentDeviceIdSelector(state, step);
  const searSauteIndex = inSectionSearSauteIndexSelector(state, step);
  const sending = {
    operatingState: operatingStateSelector(state, { deviceId }),
    isPressureCookingStep: isPressureCookingStepSelector(state, step),
    markAsCompleteLoading: markAsCompleteLoadingSelector(state, step),
    deleteGuidedSessionLoading: deleteGuidedSessionLoadingSelector(state, step),
    isRecipeFinished: isRecipeFinishedSelector(state, step),
    showSendButton,
  };
  const isDue =
    shouldSendSearSauteParameters({ ...sending, searSauteIndex, progressIndex: step.index }) ||
    shouldSendPressureCookParameters(sending);
  const index = failedStepSelector(state, step);
  return isDue && stepStageSelector(state, { ...step, index }) === CookStage.NotSent ? index : -1;
}

/** Whether the cooker has no more what the step cooks, and the food isn't done: the page then asks whether to send it again. */
export function isSentInVainSelector(state: RootState, step: Step): boolean {
  if (lostStepSelector(state, step) !== undefined) return true;
  const isCooked = isPressureCookingStepSelector(state, step) || isSearSauteSectionSelector(state, step);
  if (!isCooked) return false;
  const sent = { ...step, index: failedStepSelector(state, step) };
  if (stepStageSelector(state, sent) !== CookStage.Over) return false;
  return stepUses[stepCookSelector(state, sent)].offers === 'start';
}

/** What the cooker didn't begin or has forgotten: the step, or the searing that its section goes on with. */
export function failedStepSelector(state: RootState, step: Step): number {
  const lostStep = lostStepSelector(state, step);
  if (lostStep !== undefined) return lostStep;
  const searIndex = inSectionSearSauteIndexSelector(state, step);
  return searIndex === -1 || isPressureCookingStepSelector(state, step)
    ? step.index
    : Math.min(searIndex, step.index);
}

/** The searing of the step's section that somebody has stopped for good, and may want to go on with; -1 without one. */
export function coldPanSelector(state: RootState, step: Step): number {
  const index = inSectionSearSauteIndexSelector(state, step);
  const isOfStep = index !== -1 && index <= step.index && !isPressureCookingStepSelector(state, step);
  if (!isOfStep || isRecipeFinishedSelector(state, step)) return -1;
  const isOver = stepStageSelector(state, { ...step, index }) === CookStage.Over;
  return isOver && !isSentInVainSelector(state, step) ? index : -1;
}
