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
import { recipeCookerSelector } from '../shared/recipeCooker';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { useReadersVariant } from '../shared/useReadersVariant';
import { useRecentMark } from '../shared/useRecentMark';
import { getCTAButtonText, getCTAVariant } from './cta';
import { dueStepSelector, isSentInVainSelector } from './stepToSend';

const LINKED_TEXT_MS = 2000;
/** No step of the recipe. */
const ELSEWHERE = -1;

/** Whether the page shows where the recipe has come to: the cooker's stage while that has a page, else the step. */
export function useIsDueShown(): boolean {
  const { currentStepIndex, isPastStage } = useGuidedCookingPage();
  const { recipeId, index } = useForegroundStep();
  const hasStagePage = useAppSelector((state) => hasStagePageSelector(state, { recipeId }));
  return currentStepIndex === index && !(isPastStage && hasStagePage);
}

/** Whether a link was asked for and hasn't come, and whether one came a moment ago. */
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
    // Another appliance may have taken the place of the first.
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

/** Whether somebody is asked to send the step again. The worker's word is taken once, and goes with its step. */
function useSendButton(): boolean {
  const { index } = useForegroundStep();
  const [askedAt, setAskedAt] = useState<number>();
  usePageRequest('showSendButtonUpdateRequest', (isAsked) => setAskedAt(isAsked ? index : undefined));
  const isInVain = useStepSelector(isSentInVainSelector);
  return askedAt === index || isInVain;
}

/** The store knows the page's button, too. Nothing on the page goes by that: it would come a drawing late. */
function useToldCTA({ variant, text }: CTAState) {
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

/** What the page's button is for, and what it says. Only the button itself may ask: this also sends steps. */
export function useCTA(): CTAState {
  const { snapCarouselLoading, isJumpStart } = useGuidedCookingPage();
  const { recipeId, index: progressIndex } = useForegroundStep();
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const operatingState = useStepSelector(recipeCookerSelector);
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
    currentIndex: useIsDueShown() ? progressIndex : ELSEWHERE,
    progressIndex,
    markAsCompleteLoading: useRecentMark(snapCarouselLoading),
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
  const variant = useReadersVariant(cookVariant);
  const text = getCTAButtonText({
    variant,
    deviceName: useAppSelector((state) => deviceNameSelector(state, { deviceId })),
    modelNumber: useStepSelector(recipeSectionModelNumberSelector),
    nextStepModelNumber: useStepSelector(recipeNextStepSectionModelNumberSelector),
    isSetDonenessStep: useStepSelector(isSetDonenessStepSelector),
  });
  useToldCTA({ variant, text });
  useAutomaticSteps(showSendButton);
  return { variant, text };
}

/** Sends the cooker what the step cooks, without a press, whenever the cooker is idle. */
function useAutomaticSteps(showSendButton: boolean) {
  const { handleStepActions } = useSliceActions('GuidedCooking');
  const { recipeId, index } = useForegroundStep();
  const due = useAppSelector((state) => dueStepSelector(state, { recipeId, index, showSendButton }));
  // A person who answers the question whether to try again has sent the step by that.
  const askedAt = useRef<number>(undefined);
  const send = useEffectEvent((step: Parameters<typeof handleStepActions>[0]) => {
    if (askedAt.current !== index) handleStepActions(step);
  });
  useEffect(() => {
    if (due === -1) return;
    send({ recipeId, index: due, ...(due !== index && { bypassStepSnapping: true }) });
  }, [due, recipeId, index]);
  useEffect(() => {
    askedAt.current = showSendButton ? index : undefined;
  }, [showSendButton, index]);
}
