import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector, optionalTimerFinishedSelector } from '@/state/globalTimer/selectors';
import { type CTAVariant, UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  isLastStepSelector,
  isLinkedToGuidedCookingSelector,
  isOptionalTimerStepSelector,
  isPressureCookingStepSelector,
  isSearSauteSectionSelector,
  isSetDonenessStepSelector,
  isSmartStepSelector,
  linkDeviceLoadingSelector,
  recipeNextStepSectionModelNumberSelector,
  recipeSectionModelNumberSelector,
  shouldBeLinkedToGuidedCookingSelector,
  shouldLookAheadLinkToGuidedCookingSelector,
} from '@/state/guidedCooking/selectors';
import { usePageRequest } from '../drawers/usePageRequest';
import { isProbeDueSelector } from '../engine/steps/stepCook';
import { hasStagePageSelector } from '../shared/carouselItems';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { recipeCookerStateSelector } from '../shared/recipeCooker';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { useIsStepJustCompleted } from '../shared/useIsStepJustCompleted';
import { useVariantWithoutAppliance } from '../shared/useVariantWithoutAppliance';
import { getCTAButtonText, getCTAVariant } from './cta';
import { canResendStepSelector, stepToSendSelector } from './stepToSend';

const LINKED_TEXT_MS = 2000;
/** Index that stands for a page other than the recipe's current one. */
const ELSEWHERE = -1;

/**
 * Whether the page shows where the recipe is: the page of the cooker's stage if there is one, or else the current step.
 */
export function useIsCurrentPageShown(): boolean {
  const { currentStepIndex, isPastStage } = useGuidedCookingPage();
  const { recipeId, index } = useForegroundStep();
  const hasStagePage = useAppSelector((state) => hasStagePageSelector(state, { recipeId }));
  return currentStepIndex === index && !(isPastStage && hasStagePage);
}

/** Returns whether an appliance is being linked, and whether one was linked a moment ago. */
function useLinkTexts(isCurrentlyLinking: boolean, isLinked: boolean) {
  const [showConnectingText, setConnecting] = useState(false);
  const [showLinkedText, setLinked] = useState(isLinked);
  const [seen, setSeen] = useState({ isCurrentlyLinking, isLinked });
  if (seen.isCurrentlyLinking !== isCurrentlyLinking || seen.isLinked !== isLinked) {
    setSeen({ isCurrentlyLinking, isLinked });
    if (isLinked && !seen.isLinked) {
      setLinked(true);
      setConnecting(false);
    } else if (isCurrentlyLinking) setConnecting(true);
    // If the recipe already had an appliance, only stop showing that the new one is being linked.
    else if (isLinked) setConnecting(false);
  }
  useEffect(() => {
    if (!isLinked) return;
    const timer = setTimeout(() => {
      setLinked(false);
      setConnecting(false);
    }, LINKED_TEXT_MS);
    return () => clearTimeout(timer);
  }, [isLinked]);
  return { showConnectingText, showLinkedText };
}

/**
 * Whether to show a button that sends the step's cook again. Sagas can also request this button, but only for the
 * current step.
 */
function useSendButton(): boolean {
  const { index } = useForegroundStep();
  const [requestedIndex, setRequestedIndex] = useState<number>();
  usePageRequest('showSendButtonUpdateRequest', (isRequested) =>
    setRequestedIndex(isRequested ? index : undefined),
  );
  const canResend = useStepSelector(canResendStepSelector);
  return requestedIndex === index || canResend;
}

/** Copies the button's state to the store. The page must not read it from there: it would be one render late. */
function useStoreCTA({ variant, text }: CTAState) {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  useEffect(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.CTAVariant, value: variant });
  }, [variant, updateTopLevelValueByKey]);
  useEffect(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.CTAButtonText, value: text });
  }, [text, updateTopLevelValueByKey]);
}

export interface CTAState {
  variant: CTAVariant;
  text: string;
}

/**
 * Returns the variant and the text of the page's button. Call it only in that button, because it also sends steps to
 * the cooker.
 */
export function useCTA(): CTAState {
  const { snapCarouselLoading, isJumpStart } = useGuidedCookingPage();
  const { recipeId, index: progressIndex } = useForegroundStep();
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const operatingState = useStepSelector(recipeCookerStateSelector);
  const isCurrentlyLinking = useStepSelector(linkDeviceLoadingSelector);
  const isLinkedToGuidedCooking = useStepSelector(isLinkedToGuidedCookingSelector);
  const showSendButton = useSendButton();

  const cookVariant = getCTAVariant({
    isJumpStart,
    isCurrentlyLinking,
    ...useLinkTexts(isCurrentlyLinking, isLinkedToGuidedCooking),
    isLinkedToGuidedCooking,
    shouldBeLinkedToGuidedCooking: useStepSelector(shouldBeLinkedToGuidedCookingSelector),
    shouldLookAheadLinkToGuidedCooking: useStepSelector(shouldLookAheadLinkToGuidedCookingSelector),
    currentIndex: useIsCurrentPageShown() ? progressIndex : ELSEWHERE,
    progressIndex,
    markAsCompleteLoading: useIsStepJustCompleted(snapCarouselLoading),
    showSendButton,
    operatingState: operatingState ?? 0,
    isProbeDue: useStepSelector(isProbeDueSelector),
    isOptionalTimerStep: useStepSelector(isOptionalTimerStepSelector),
    timer: useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 })),
    optionalTimerFinished: useStepSelector(optionalTimerFinishedSelector),
    snapCarouselLoading,
    isSmartStep: useStepSelector(isSmartStepSelector),
    isPressureCookingStep: useStepSelector(isPressureCookingStepSelector),
    isSearSauteStep: useStepSelector(isSearSauteSectionSelector),
    isLastStep: useStepSelector(isLastStepSelector),
  });
  const variant = useVariantWithoutAppliance(cookVariant);
  const text = getCTAButtonText({
    variant,
    deviceName: useAppSelector((state) => deviceNameSelector(state, { deviceId })),
    modelNumber: useStepSelector(recipeSectionModelNumberSelector),
    nextStepModelNumber: useStepSelector(recipeNextStepSectionModelNumberSelector),
    isSetDonenessStep: useStepSelector(isSetDonenessStepSelector),
  });
  useStoreCTA({ variant, text });
  useAutomaticSteps(showSendButton);
  return { variant, text };
}

/** Sends the step's cook to the cooker automatically whenever the cooker is idle. */
function useAutomaticSteps(showSendButton: boolean) {
  const { handleStepActions } = useSliceActions('GuidedCooking');
  const { recipeId, index } = useForegroundStep();
  const stepToSend = useAppSelector((state) =>
    stepToSendSelector(state, { recipeId, index, showSendButton }),
  );
  // Index of the step for which the user is asked whether to try again. The user's press sends the step, so it must not
  // be sent automatically, too.
  const promptedIndex = useRef<number>(undefined);
  const send = useEffectEvent((step: Parameters<typeof handleStepActions>[0]) => {
    if (promptedIndex.current !== index) handleStepActions(step);
  });
  useEffect(() => {
    if (stepToSend === -1) return;
    send({ recipeId, index: stepToSend, ...(stepToSend !== index && { bypassStepSnapping: true }) });
  }, [stepToSend, recipeId, index]);
  useEffect(() => {
    promptedIndex.current = showSendButton ? index : undefined;
  }, [showSendButton, index]);
}
