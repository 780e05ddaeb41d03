import { operatingStateSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  deleteGuidedSessionLoadingSelector,
  inSectionSearSauteIndexSelector,
  isLinkedToGuidedCookingSelector,
  isPressureCookingStepSelector,
  isRecipeFinishedSelector,
  lostStepSelector,
  markAsCompleteLoadingSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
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
  if (shouldSendSearSauteParameters({ ...sending, searSauteIndex, progressIndex: step.index })) {
    return searSauteIndex;
  }
  return shouldSendPressureCookParameters(sending) ? step.index : -1;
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
