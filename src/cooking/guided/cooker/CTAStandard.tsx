import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isWifiRequiredSelector } from '@/state/device/selectors';
import {
  CTAVariantEnum as CTA,
  UpdateTopLevelKeys as Keys,
  ModalVariantEnum,
} from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  guidedIdSelector,
  handleStepActionsLoadingSelector,
  isRecipeFinishedSelector,
  isSetDonenessStepSelector,
  linkDeviceLoadingSelector,
  openModalUpdateRequestSelector,
} from '@/state/guidedCooking/selectors';
import {
  isAlertAwaitedSelector,
  shouldExecuteMissingStepActionsSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { isAtStepSelector } from '../engine/steps/stepEffects';
import { GCModalVariantEnum, useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { isUnderPressureSelector } from '../shared/recipeCooker';
import { useForegroundStep } from '../shared/useForegroundStep';
import { useStepActionKey } from '../shared/useStepActionKey';
import { useStopConfirmation } from '../shared/useStopConfirmation';
import { getCTAButtonColor, getCTAButtonVariant, shouldCTADisabled } from './cta';
import { stepToResendSelector } from './stepToSend';
import type { CTAState } from './useCTA';

/** Variants for which the page shows a slider, or a button that fills up with a timer, instead of this button. */
const elsewhere: readonly string[] = [CTA.SLIDE_TO_SKIP, CTA.SLIDE_TO_END, CTA.PROGRESS];
const idle: readonly string[] = [CTA.CONNECTING, CTA.CONNECTED, CTA.SET_DONENESS, ...elsewhere];

/** Returns the result of a selector that needs the step and the ids of its cook. */
function useProbeStep(
  step: ReturnType<typeof useForegroundStep>,
  selector: typeof isAlertAwaitedSelector,
): boolean {
  return useAppSelector((state) => {
    const guidedId = guidedIdSelector(state, step);
    const ids = { recordedDataId: guidedId, processId: guidedId };
    return selector(state, { ...step, guidedId, ...ids });
  });
}

/** Button that advances the recipe with a simple press. */
export function CTAStandard({ variant, text }: CTAState) {
  const page = useGuidedCookingPage();
  const { currentStepIndex, setCurrentStepIndex, setJumpStart, snapCarouselLoading } = page;
  const { handleStepActions, handleLookAheadLink, finishLastStep, updateTopLevelValueByKey } =
    useSliceActions('GuidedCooking');
  const step = useForegroundStep();
  const { recipeId, index } = step;
  const isModalRequested = useAppSelector(openModalUpdateRequestSelector) !== undefined;
  const isWorking = useAppSelector((state) => handleStepActionsLoadingSelector(state, step));
  // Disable the button while its press is handled. While a step waits for the cooker's Start button, the user can still
  // go to another step.
  const isBusy = isWorking && variant !== CTA.JUMP_START && variant !== CTA.BACK_TO_CURRENT;
  const isLinking = useAppSelector((state) => linkDeviceLoadingSelector(state, step));
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, step));
  const isSetDonenessStep = useAppSelector((state) => isSetDonenessStepSelector(state, step));
  const isCurrentStepShown = useAppSelector((state) =>
    isAtStepSelector(state, { recipeId, index: currentStepIndex }),
  );
  const isMissing = useProbeStep(step, shouldExecuteMissingStepActionsSelector);
  const isAlertAwaited = useProbeStep(step, isAlertAwaitedSelector);
  const confirmStop = useStopConfirmation(step);
  const actionKey = useStepActionKey(variant);
  const failedIndex = useAppSelector((state) => stepToResendSelector(state, step));

  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, step));
  const isUnderPressure = useAppSelector((state) => isUnderPressureSelector(state, step));
  const isOffline = useAppSelector(
    (state) => !!isWifiRequiredSelector(state, { deviceId }) && !isInternetReachableSelector(state),
  );

  // Whether the appliance advances the recipe itself, so that no button is needed. The user can still jump to another
  // step.
  const advancesAutomatically = isAlertAwaited || isUnderPressure;
  const isHidden =
    isFinished || elsewhere.includes(variant) || (advancesAutomatically && variant !== CTA.JUMP_START);
  if (isHidden && variant !== CTA.BACK_TO_CURRENT) return null;

  const runStepActions = (options: { isApplianceLeft?: boolean } = {}) =>
    handleStepActions({ recipeId, index, executeOnlyMissedInSectionActions: isMissing, ...options });
  function requestAppliance() {
    page.openModal(GCModalVariantEnum.Connectivity);
    page.markApplianceRequested();
  }
  function press() {
    switch (variant) {
      case CTA.NOT_LINKED:
        return requestAppliance();
      case CTA.LOOK_AHEAD_LINK:
        requestAppliance();
        return handleLookAheadLink({ recipeId, index });
      case CTA.READ_ON:
        return setCurrentStepIndex(currentStepIndex + 1);
      case CTA.BACK_TO_CURRENT:
        return setCurrentStepIndex(index);
      case CTA.JUMP_START:
        // Don't jump if the recipe is already at this step: a jump would end its cook.
        if (isCurrentStepShown) return setJumpStart(false);
        if (isModalRequested) return;
        return updateTopLevelValueByKey({
          key: Keys.OpenModalUpdateRequest,
          value: ModalVariantEnum.JUMP_START,
        });
      case CTA.LAST_STEP:
        finishLastStep({ recipeId });
        return updateTopLevelValueByKey({ key: Keys.IsRecipeFinished, value: true });
      case CTA.TRY_AGAIN:
        updateTopLevelValueByKey({ key: Keys.ShowSendButtonUpdateRequest, value: false });
        updateTopLevelValueByKey({ key: Keys.GuidedCookingPageErrorMessageUpdateRequest, value: '' });
        return handleStepActions({
          recipeId,
          index: failedIndex,
          bypassStepSnapping: failedIndex !== index,
          executeOnlyMissedInSectionActions: isMissing,
        });
      default:
        if (idle.includes(variant)) return;
        if (isMissing || variant === CTA.START_TIMER) return runStepActions();
        return confirmStop(runStepActions);
    }
  }
  const color = variant === CTA.NEXT && isSetDonenessStep ? 'primary' : getCTAButtonColor({ variant });
  return (
    <DeprecatedButton
      variant={getCTAButtonVariant({ variant })}
      color={isBusy ? 'lowEmphasis' : color}
      hasShadow={false}
      disabled={shouldCTADisabled({ variant }) || isOffline || isBusy || isLinking || snapCarouselLoading}
      actionKey={actionKey}
      stepKey={`${currentStepIndex} ${text}`}
      onPress={press}
    >
      {text}
    </DeprecatedButton>
  );
}
