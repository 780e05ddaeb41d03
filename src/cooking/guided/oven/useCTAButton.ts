import { useState } from 'react';
import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { operatingStateSelector, totalTimeSelector } from '@/state/device/selectors';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import { CTAVariantEnum as CTA, UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  handleStepActionsLoadingSelector,
  handleStepActionsStateSelector,
  isLastStepSelector,
  isLinkedToGuidedCookingSelector,
  isSetDonenessSectionSelector,
  isSmartStepSelector,
  isTimerStepSelector,
  linkDeviceLoadingSelector,
  markAsCompleteLoadingSelector,
  recipeDeviceUsedSelector,
  sectionCookingActionPropertiesSelector,
  sectionPreheatDoneCookingMethodSelector,
  sectionStartConditionSelector,
  shouldBeLinkedToGuidedCookingSelector,
  shouldLookAheadLinkToGuidedCookingSelector,
  showSendButtonUpdateRequestSelector,
} from '@/state/guidedCooking/selectors';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import { applianceSessionSelector } from '@/state/process/selectors';
import { showOvenInUse } from '@/ui/design/toast/showCommandFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import {
  recipeOvenCookSelector,
  recipeOvenSelector,
  worksForOthersSelector,
} from '../engine/oven/recipeOven';
import { hasTimeLeftSelector, isAtStepSelector } from '../engine/steps/endedCooks';
import { ovenStepCookSelector } from '../engine/steps/stepCook';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { useStepSelector } from '../shared/useForegroundStep';
import { useReadersVariant } from '../shared/useReadersVariant';
import { useRecentMark } from '../shared/useRecentMark';
import { useStepDeed } from '../shared/useStepDeed';
import { applianceKindSelector, useStopQuestion } from '../shared/useStopQuestion';
import {
  CTAButtonVariantMap,
  getOvenButtonText,
  getOvenVariant,
  isOvenButtonDisabled,
  judgeOven,
  type OvenFacts,
} from './ovenButton';
import { isOvenCountingSelector } from './ovenCounting';
import { useOvenStep } from './useOvenStep';

/** The oven's part in the section. */
function useOvenFacts(): OvenFacts {
  const { recipeId, guidedId } = useOvenStep();
  return {
    deviceState: useAppSelector((root) => recipeOvenSelector(root, { recipeId })),
    state: useAppSelector((root) => recipeOvenCookSelector(root, { recipeId })),
    condition: useStepSelector(sectionStartConditionSelector)?.properties?.condition,
    isCountingDown: useAppSelector((root) => isOvenCountingSelector(root, { recipeId, guidedId })),
  };
}

/** The one button of the page: what it is for, what it says and what a press does all follow from where things stand. */
export function useCTAButton() {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingButtons' });
  const { currentStepIndex, snapCarouselLoading: isScrolling, isJumpStart } = useGuidedCookingPage();
  const { index, guidedId, deviceId } = useOvenStep();
  const oven = useOvenFacts();
  const isMarking = useStepSelector(markAsCompleteLoadingSelector);
  const isSettling = useRecentMark(isScrolling);
  const isStepping = useStepSelector(handleStepActionsLoadingSelector);
  const method = useStepSelector(sectionCookingActionPropertiesSelector)?.cooking_method?.toString();
  const preheatMethod = useStepSelector(sectionPreheatDoneCookingMethodSelector)?.toString();
  const deviceUsed = useStepSelector(recipeDeviceUsedSelector);
  const hasDoneness = useAppSelector(
    (state) => totalTimeSelector(state, { recordedDataId: guidedId }) !== undefined,
  );
  const preheatPercent = useAppSelector(
    (state) => applianceSessionSelector(state, { processId: guidedId })?.state_progress_percent ?? 0,
  );

  const cookVariant = getOvenVariant(
    {
      isJumpStart,
      isLinking: useStepSelector(linkDeviceLoadingSelector),
      mustBeLinked: useStepSelector(shouldBeLinkedToGuidedCookingSelector),
      isLinked: useStepSelector(isLinkedToGuidedCookingSelector),
      isLookAhead: useStepSelector(shouldLookAheadLinkToGuidedCookingSelector),
      isShown: currentStepIndex === index,
      isSettling,
      isMarking,
      hasFailed: !!useAppSelector(showSendButtonUpdateRequestSelector),
      isPendingStart: useAppSelector(
        (state) => operatingStateSelector(state, { deviceId }) === OPERATING_STATE.PENDING_COOKING,
      ),
      isTimerStep: useStepSelector(isTimerStepSelector),
      hasTimer: useStepSelector((state, step) => {
        const timer = timerFromGuidedSessionSelector(state, step);
        return !!timer && (!timer.initial || !!timer.timerFinished);
      }),
      isScrolling,
      needsDoneness: useStepSelector(isSetDonenessSectionSelector) && !hasDoneness,
      isSmart: useStepSelector(isSmartStepSelector),
      cook: useStepSelector(ovenStepCookSelector),
      isLastStep: useStepSelector(isLastStepSelector),
    },
    oven,
  );
  const variant = useReadersVariant(cookVariant);
  const { isRunning, isPreheating } = judgeOven(oven);
  const press = useButtonPress(variant);
  const deed = useStepDeed(variant);
  return {
    variant: CTAButtonVariantMap[variant],
    text: getOvenButtonText(variant, {
      t,
      shortCode: getShortCode(DeviceModelCategoryMap[deviceUsed ?? '']),
      method,
      preheatMethod,
      isRunning,
    }),
    disabled: isOvenButtonDisabled(variant, oven, isScrolling || isSettling || isMarking || isStepping),
    isBusy: isStepping || isMarking,
    /** How hot the oven is, from 0 to 100, while somebody waits for that. */
    percent: variant === CTA.SET_UNIT && isPreheating ? preheatPercent : undefined,
    /** The oven has no cook for the step, or waits to go on with it. */
    startsOven: variant === CTA.SET_UNIT && !isPreheating && !oven.isCountingDown,
    deed,
    press,
  };
}

/** Gives the recipe's step to its worker, and says when the oven didn't do its part. */
function useStepActions(): (how?: { isApplianceLeft?: boolean }) => void {
  const { handleStepActions } = useSliceActions('GuidedCooking');
  const { recipeId, index, deviceId } = useOvenStep();
  const failure = useStepSelector(handleStepActionsStateSelector)?.error;
  // An earlier visit's failure was told then.
  const [isAsked, setAsked] = useState(false);
  const isTaken = useStepSelector(worksForOthersSelector);
  const show = isTaken ? showOvenInUse : undefined;
  useErrorToast({ error: isAsked ? failure : undefined, deviceId, show });
  return (how) => {
    setAsked(true);
    handleStepActions({ recipeId, index, ...how });
  };
}

function useButtonPress(variant: string): () => void {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.jumpStart' });
  const { currentStepIndex, setCurrentStepIndex, setJumpStart, noteApplianceQuestion } =
    useGuidedCookingPage();
  const goOn = useStepActions();
  const { handleLookAheadLink, registerDevice, setInitialIndex, updateTopLevelValueByKey } =
    useSliceActions('GuidedCooking');
  const { recipeId, index, guidedId, deviceId } = useOvenStep();
  const askToStop = useStopQuestion({ recipeId, index });
  const isThere = useAppSelector((state) => isAtStepSelector(state, { recipeId, index: currentStepIndex }));
  const context = useStepSelector((state, step) =>
    hasTimeLeftSelector(state, step) ? applianceKindSelector(state, step) : undefined,
  );

  function selectDevice() {
    noteApplianceQuestion();
    modalPortal.show('SelectDeviceDrawer', {
      modelNumber: 'TV11',
      onDeviceSelected: ({ device_id }) => {
        if (!device_id) return;
        registerDevice({ recipeId, deviceId: device_id, jumpStartMode: false, index: 0 });
      },
    });
  }
  const askToJump = () =>
    modalPortal.show('InfoDrawer', {
      title: t('title'),
      bodyText: t('body', { context }),
      buttons: [
        {
          children: t('button1'),
          variant: 'primary',
          deed: 'jump',
          closeOnPress: true,
          onPress: () => {
            setInitialIndex({ recipeId, index: currentStepIndex });
            setJumpStart(false);
          },
        },
        { children: t('button2'), variant: 'transparent', closeOnPress: true },
      ],
    });

  return () => {
    switch (variant) {
      case CTA.JUMP_START:
        // A jump would end what bakes there.
        if (isThere) setJumpStart(false);
        else askToJump();
        return;
      case CTA.NOT_LINKED:
        selectDevice();
        return;
      case CTA.LOOK_AHEAD_LINK:
        selectDevice();
        handleLookAheadLink({ recipeId, index });
        return;
      case CTA.READ_ON:
        setCurrentStepIndex(currentStepIndex + 1);
        return;
      case CTA.BACK_TO_CURRENT:
        setCurrentStepIndex(index);
        return;
      case CTA.SET_DONENESS:
        modalPortal.show('DonenessDrawer', { recipeId, guidedId, deviceId });
        return;
      case CTA.TRY_AGAIN:
        updateTopLevelValueByKey({ key: UpdateTopLevelKeys.ShowSendButtonUpdateRequest, value: false });
        goOn();
        return;
      case CTA.START_TIMER:
        goOn();
        return;
      default:
        askToStop(goOn);
    }
  };
}
