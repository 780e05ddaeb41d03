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
  isCallAwaitedSelector,
  shouldExecuteMissingStepActionsSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { isAtStepSelector } from '../engine/steps/endedCooks';
import { GCModalVariantEnum, useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { isUnderPressureSelector } from '../shared/recipeCooker';
import { useForegroundStep } from '../shared/useForegroundStep';
import { useStepDeed } from '../shared/useStepDeed';
import { useStopQuestion } from '../shared/useStopQuestion';
import { getCTAButtonColor, getCTAButtonVariant, shouldCTADisabled } from './cta';
import { failedStepSelector } from './stepToSend';
import type { CTAState } from './useCTA';

/** A slide or a filling button stands in its place. */
const elsewhere: readonly string[] = [CTA.SLIDE_TO_SKIP, CTA.SLIDE_TO_END, CTA.PROGRESS];
const idle: readonly string[] = [CTA.CONNECTING, CTA.CONNECTED, CTA.SET_DONENESS, ...elsewhere];

/** What is asked about the cook of a recipe's step. */
function useProbeStep(
  step: ReturnType<typeof useForegroundStep>,
  selector: typeof isCallAwaitedSelector,
): boolean {
  return useAppSelector((state) => {
    const guidedId = guidedIdSelector(state, step);
    const ids = { recordedDataId: guidedId, processId: guidedId };
    return selector(state, { ...step, guidedId, ...ids });
  });
}

/** The button that moves the recipe on by a press. */
export function CTAStandard({ variant, text }: CTAState) {
  const page = useGuidedCookingPage();
  const { currentStepIndex, setCurrentStepIndex, setJumpStart, snapCarouselLoading } = page;
  const { handleStepActions, handleLookAheadLink, finishLastStep, updateTopLevelValueByKey } =
    useSliceActions('GuidedCooking');
  const step = useForegroundStep();
  const { recipeId, index } = step;
  const isAsking = useAppSelector(openModalUpdateRequestSelector) !== undefined;
  const isWorking = useAppSelector((state) => handleStepActionsLoadingSelector(state, step));
  // A step that waits for the pot's key doesn't hold up a person who wants to be elsewhere.
  const isBusy = isWorking && variant !== CTA.JUMP_START && variant !== CTA.BACK_TO_CURRENT;
  const isLinking = useAppSelector((state) => linkDeviceLoadingSelector(state, step));
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, step));
  const isSetDonenessStep = useAppSelector((state) => isSetDonenessStepSelector(state, step));
  const isThere = useAppSelector((state) => isAtStepSelector(state, { recipeId, index: currentStepIndex }));
  const isMissing = useProbeStep(step, shouldExecuteMissingStepActionsSelector);
  const isCallAwaited = useProbeStep(step, isCallAwaitedSelector);
  const askToStop = useStopQuestion(step);
  const deed = useStepDeed(variant);
  const failedIndex = useAppSelector((state) => failedStepSelector(state, step));

  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, step));
  const isUnderPressure = useAppSelector((state) => isUnderPressureSelector(state, step));
  const isOffline = useAppSelector(
    (state) => !!isWifiRequiredSelector(state, { deviceId }) && !isInternetReachableSelector(state),
  );

  // There the appliance moves the recipe on. A person who wants to be elsewhere can go all the same.
  const isMovedOn = isCallAwaited || isUnderPressure;
  const isHidden = isFinished || elsewhere.includes(variant) || (isMovedOn && variant !== CTA.JUMP_START);
  if (isHidden && variant !== CTA.BACK_TO_CURRENT) return null;

  const goOn = (how: { isApplianceLeft?: boolean } = {}) =>
    handleStepActions({ recipeId, index, executeOnlyMissedInSectionActions: isMissing, ...how });
  function askForAppliance() {
    page.openModal(GCModalVariantEnum.Connectivity);
    page.noteApplianceQuestion();
  }
  function press() {
    switch (variant) {
      case CTA.NOT_LINKED:
        return askForAppliance();
      case CTA.LOOK_AHEAD_LINK:
        askForAppliance();
        return handleLookAheadLink({ recipeId, index });
      case CTA.READ_ON:
        return setCurrentStepIndex(currentStepIndex + 1);
      case CTA.BACK_TO_CURRENT:
        return setCurrentStepIndex(index);
      case CTA.JUMP_START:
        // A jump would end what cooks there.
        if (isThere) return setJumpStart(false);
        if (isAsking) return;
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
        if (isMissing || variant === CTA.START_TIMER) return goOn();
        return askToStop(goOn);
    }
  }
  const color = variant === CTA.NEXT && isSetDonenessStep ? 'primary' : getCTAButtonColor({ variant });
  return (
    <DeprecatedButton
      variant={getCTAButtonVariant({ variant })}
      color={isBusy ? 'lowEmphasis' : color}
      hasShadow={false}
      disabled={shouldCTADisabled({ variant }) || isOffline || isBusy || isLinking || snapCarouselLoading}
      deed={deed}
      place={`${currentStepIndex} ${text}`}
      onPress={press}
    >
      {text}
    </DeprecatedButton>
  );
}
