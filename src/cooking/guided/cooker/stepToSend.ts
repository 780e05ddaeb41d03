import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { operatingStateSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  deleteGuidedSessionLoadingSelector,
  inSectionSearSauteIndexSelector,
  interruptedStepSelector,
  isLinkedToGuidedCookingSelector,
  isPressureCookingStepSelector,
  isRecipeFinishedSelector,
  isSearSauteSectionSelector,
  markAsCompleteLoadingSelector,
} from '@/state/guidedCooking/selectors';
import { stepCookRules } from '@/state/guidedCooking/stepCookState';
import type { RootState } from '@/state/slices';
import { stepCookStageSelector, stepCookStateSelector } from '../engine/steps/stepCook';
import { shouldSendPressureCookParameters, shouldSendSearSauteParameters } from './cta';

interface Step {
  recipeId: string;
  index: number;
}

/** Index of the step whose cook has to be sent to the idle cooker automatically. -1 if there is none. */
export function stepToSendSelector(
  state: RootState,
  { showSendButton, ...step }: Step & { showSendButton: boolean },
): number {
  // Send nothing if the user has taken the cooker out of the recipe. An alert asks whether to link it again.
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
  const shouldSend =
    shouldSendSearSauteParameters({ ...sending, searSauteIndex, progressIndex: step.index }) ||
    shouldSendPressureCookParameters(sending);
  const index = stepToResendSelector(state, step);
  return shouldSend && stepCookStageSelector(state, { ...step, index }) === CookStage.NotSent ? index : -1;
}

/**
 * Whether the step's cook ended on the cooker before the food was done. The page then offers to send the step again.
 */
export function canResendStepSelector(state: RootState, step: Step): boolean {
  if (interruptedStepSelector(state, step) !== undefined) return true;
  const isCooked = isPressureCookingStepSelector(state, step) || isSearSauteSectionSelector(state, step);
  if (!isCooked) return false;
  const sent = { ...step, index: stepToResendSelector(state, step) };
  if (stepCookStageSelector(state, sent) !== CookStage.Over) return false;
  return stepCookRules[stepCookStateSelector(state, sent)].buttonAction === 'start';
}

/**
 * Index of the step to send again: the step whose cook was lost, or else the section's searing step, or the current
 * step.
 */
export function stepToResendSelector(state: RootState, step: Step): number {
  const interruptedStep = interruptedStepSelector(state, step);
  if (interruptedStep !== undefined) return interruptedStep;
  const searIndex = inSectionSearSauteIndexSelector(state, step);
  return searIndex === -1 || isPressureCookingStepSelector(state, step)
    ? step.index
    : Math.min(searIndex, step.index);
}

/**
 * Index of the section's searing step if the user has ended the searing, not just paused it. Otherwise -1. The toolbar
 * then offers to resume the searing.
 */
export function stoppedSearStepSelector(state: RootState, step: Step): number {
  const index = inSectionSearSauteIndexSelector(state, step);
  const isOfStep = index !== -1 && index <= step.index && !isPressureCookingStepSelector(state, step);
  if (!isOfStep || isRecipeFinishedSelector(state, step)) return -1;
  const isOver = stepCookStageSelector(state, { ...step, index }) === CookStage.Over;
  return isOver && !canResendStepSelector(state, step) ? index : -1;
}
