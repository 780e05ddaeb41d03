/*
 * Decides what the main button of an oven recipe's page looks like, says and does. useCTAButton
 * gathers the state of the page, the step and the oven, and reduces it to one variant. That
 * variant, after useVariantWithoutAppliance has had its say, selects the look, the text,
 * `disabled` and the action. A press either stays on the page (scrolling, drawers) or goes through
 * useStepActions, which advances the recipe in the store and shows a message if that fails.
 */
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
  hasOtherCookSelector,
  recipeOvenCookStateSelector,
  recipeOvenStateSelector,
} from '../engine/oven/recipeOven';
import { ovenStepCookStateSelector } from '../engine/steps/stepCook';
import { isAtStepSelector, needsEndConfirmationSelector } from '../engine/steps/stepEffects';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { useStepSelector } from '../shared/useForegroundStep';
import { useIsStepJustCompleted } from '../shared/useIsStepJustCompleted';
import { useStepActionKey } from '../shared/useStepActionKey';
import { applianceKindSelector, useStopConfirmation } from '../shared/useStopConfirmation';
import { useVariantWithoutAppliance } from '../shared/useVariantWithoutAppliance';
import {
  CTAButtonVariantMap,
  getOvenButtonText,
  getOvenButtonVariant,
  getOvenFlags,
  isOvenButtonDisabled,
  type OvenState,
} from './ovenButton';
import { isOvenCountingSelector } from './ovenCounting';
import { useOvenStep } from './useOvenStep';

/**
 * Gathers the oven's part of the input once per render. The variant, the flags and `disabled` all
 * use the same object, so they can't contradict each other about the oven.
 */
function useOvenState(): OvenState {
  const { recipeId, guidedId } = useOvenStep();
  return {
    deviceState: useAppSelector((root) => recipeOvenStateSelector(root, { recipeId })),
    state: useAppSelector((root) => recipeOvenCookStateSelector(root, { recipeId })),
    condition: useStepSelector(sectionStartConditionSelector)?.properties?.condition,
    isCountingDown: useAppSelector((root) => isOvenCountingSelector(root, { recipeId, guidedId })),
  };
}

/** Returns the page's button: its look, its text and its action, depending on the recipe and the oven. */
export function useCTAButton() {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingButtons' });
  const { currentStepIndex, snapCarouselLoading: isScrolling, isJumpStart } = useGuidedCookingPage();
  const { index, guidedId, deviceId } = useOvenStep();
  const oven = useOvenState();
  const isMarking = useStepSelector(markAsCompleteLoadingSelector);
  const isSettling = useIsStepJustCompleted(isScrolling);
  const isStepping = useStepSelector(handleStepActionsLoadingSelector);
  const method = useStepSelector(sectionCookingActionPropertiesSelector)?.cooking_method?.toString();
  const preheatMethod = useStepSelector(sectionPreheatDoneCookingMethodSelector)?.toString();
  const deviceUsed = useStepSelector(recipeDeviceUsedSelector);
  // Only the presence of a total time counts, so a total of 0 also means that the doneness is set.
  const hasDoneness = useAppSelector(
    (state) => totalTimeSelector(state, { recordedDataId: guidedId }) !== undefined,
  );
  const preheatPercent = useAppSelector(
    (state) => applianceSessionSelector(state, { processId: guidedId })?.state_progress_percent ?? 0,
  );

  // The hooks inside this object must run on each render in the same order. In `needsDoneness` the
  // hook therefore stands before `&&`: behind it, it would be skipped as soon as `hasDoneness` is
  // true.
  const cookVariant = getOvenButtonVariant(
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
        // A timer that is still `initial` only counts if it has finished.
        const timer = timerFromGuidedSessionSelector(state, step);
        return !!timer && (!timer.initial || !!timer.timerFinished);
      }),
      isScrolling,
      needsDoneness: useStepSelector(isSetDonenessSectionSelector) && !hasDoneness,
      isSmart: useStepSelector(isSmartStepSelector),
      cook: useStepSelector(ovenStepCookStateSelector),
      isLastStep: useStepSelector(isLastStepSelector),
    },
    oven,
  );
  // From here on use `variant`, not `cookVariant`. Otherwise the button could show one action and
  // perform another.
  const variant = useVariantWithoutAppliance(cookVariant);
  const { isRunning, isPreheating } = getOvenFlags(oven);
  const press = useButtonPress(variant);
  const actionKey = useStepActionKey(variant);
  // Scrolling and settling only disable the button. Running step actions and marking a step as
  // complete also make it busy.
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
    /** Progress of heating up, from 0 to 100. Undefined if the recipe doesn't wait for it. */
    percent: variant === CTA.SET_UNIT && isPreheating ? preheatPercent : undefined,
    /** Whether a press starts the oven's cook for the step, or continues it. */
    startsOven: variant === CTA.SET_UNIT && !isPreheating && !oven.isCountingDown,
    actionKey,
    press,
  };
}

/** Returns a function that advances the recipe. Shows a message if the oven doesn't do its part. */
function useStepActions(): (how?: { isApplianceLeft?: boolean }) => void {
  const { handleStepActions } = useSliceActions('GuidedCooking');
  const { recipeId, index, deviceId } = useOvenStep();
  const failure = useStepSelector(handleStepActionsStateSelector)?.error;
  // Only show failures of presses on this page. Earlier ones have already been shown.
  const [wasPressed, setPressed] = useState(false);
  // If the step's oven has another cook, the toast is replaced by the message that the oven is in
  // use.
  const hasOtherCook = useStepSelector(hasOtherCookSelector);
  const show = hasOtherCook ? showOvenInUse : undefined;
  useErrorToast({ error: wasPressed ? failure : undefined, deviceId, show });
  // The flag is set before the action is dispatched, so a failure of this very press is shown.
  return (how) => {
    setPressed(true);
    handleStepActions({ recipeId, index, ...how });
  };
}

function useButtonPress(variant: string): () => void {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.jumpStart' });
  const { currentStepIndex, setCurrentStepIndex, setJumpStart, markApplianceRequested } =
    useGuidedCookingPage();
  const runStepActions = useStepActions();
  const { handleLookAheadLink, registerDevice, setInitialIndex, updateTopLevelValueByKey } =
    useSliceActions('GuidedCooking');
  const { recipeId, index, guidedId, deviceId } = useOvenStep();
  const confirmStop = useStopConfirmation({ recipeId, index });
  // Asks about the page on screen (`currentStepIndex`), not about the step that the recipe has
  // reached (`index`). The two differ while the user reads ahead or back.
  const isCurrentStepShown = useAppSelector((state) =>
    isAtStepSelector(state, { recipeId, index: currentStepIndex }),
  );
  // The kind of appliance, for the text that warns of ending its cook. Undefined if the step needs
  // no such confirmation, and the text then gets no context.
  const context = useStepSelector((state, step) =>
    needsEndConfirmationSelector(state, step) ? applianceKindSelector(state, step) : undefined,
  );

  // Lets the user choose an oven for the recipe. The page is told of the request before the drawer
  // opens, and the recipe only gets the device in the callback.
  function selectDevice() {
    markApplianceRequested();
    modalPortal.show('SelectDeviceDrawer', {
      modelNumber: 'TV11',
      onDeviceSelected: ({ device_id }) => {
        // Without an id there is nothing to register, so the recipe stays without an oven.
        if (!device_id) return;
        registerDevice({ recipeId, deviceId: device_id, jumpStartMode: false, index: 0 });
      },
    });
  }
  // Asks before the recipe jumps to the page on screen. The second button only closes the drawer,
  // so jump start stays on and the user can choose another page.
  const confirmJump = () =>
    modalPortal.show('InfoDrawer', {
      title: t('title'),
      bodyText: t('body', { context }),
      buttons: [
        {
          children: t('button1'),
          variant: 'primary',
          actionKey: 'jump',
          closeOnPress: true,
          onPress: () => {
            // The page that was on screen when the button was pressed, as this function keeps the
            // index of that render.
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
        // Don't jump if the recipe is already at this step: a jump would end its cook.
        if (isCurrentStepShown) setJumpStart(false);
        else confirmJump();
        return;
      case CTA.NOT_LINKED:
        selectDevice();
        return;
      case CTA.LOOK_AHEAD_LINK:
        selectDevice();
        // Sent right after the drawer is requested, without waiting for the user to choose an
        // oven.
        handleLookAheadLink({ recipeId, index });
        return;
      case CTA.READ_ON:
        // Only turns the page. The recipe's current step stays the same, so on the next page
        // `isShown` is false unless that page is the current step.
        setCurrentStepIndex(currentStepIndex + 1);
        return;
      case CTA.BACK_TO_CURRENT:
        // If the recipe is at index 2 and the user has read on to 4, this returns to 2.
        setCurrentStepIndex(index);
        return;
      case CTA.SET_DONENESS:
        modalPortal.show('DonenessDrawer', { recipeId, guidedId, deviceId });
        return;
      case CTA.TRY_AGAIN:
        // Clears the flag behind `hasFailed` first, so the button no longer counts as failed while
        // the step is tried again.
        updateTopLevelValueByKey({ key: UpdateTopLevelKeys.ShowSendButtonUpdateRequest, value: false });
        runStepActions();
        return;
      case CTA.START_TIMER:
        runStepActions();
        return;
      default:
        // All other variants advance the recipe, which may end a cook. The function is therefore
        // handed over instead of being called, and the confirmation decides when it runs.
        confirmStop(runStepActions);
    }
  };
}
