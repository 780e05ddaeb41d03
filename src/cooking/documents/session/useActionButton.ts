import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { useAttendedCookHandler } from '@/cooking/guided/useAttendedCookHandler';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceCategoryIdSelector,
  deviceDeviceStateSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import {
  selectActiveTimer,
  selectConnectedDevice,
  selectCurrentApplianceInstruction,
  selectCurrentStep,
  selectCurrentStepNumber,
  selectCurrentStepTimer,
  selectCurrentViewIndex,
  selectHasSentCookCommand,
  selectIsDeviceConnected,
  selectIsLoading,
  selectIsProbeCooking,
  selectIsStepCompleted,
  selectIsTV12OnlyRecipe,
  selectSelectedProbe,
  selectSession,
  selectShouldEndCookingSessionOnAdvance,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { useStable } from '@/ui/shared/useStable';
import { canSendStep } from '../appliances/deviceAdapters';
import { type ButtonFacts, getButtonType } from './buttonType';
import { useConfirmation, useEndRecipe } from './useConfirmation';

const busyOvenStates: readonly (string | undefined)[] = [
  ApplianceSessionState.COOKING,
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
  ApplianceSessionState.KEEP_WARM,
  ApplianceSessionState.PAUSE,
];
const busyCookerStates: readonly (number | undefined)[] = [
  OPERATING_STATE.COOKING,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.KEEP_WARM,
  OPERATING_STATE.RELEASE_PRESSURE,
  OPERATING_STATE.STOP,
];

/** Who cooks the step. One that nobody can be told is done by hand. */
function selectCook(state: RootState): ButtonFacts['cook'] {
  const step = selectCurrentStep(state);
  if (!step || !canSendStep(step)) return undefined;
  // The last step stays when its cook has begun, and isn't cooked again.
  const isLast = step.step_number === selectTotalSteps(state);
  if (isLast && selectIsStepCompleted(step.step_number)(state)) return undefined;
  if (step.appliance_instruction) return 'appliance';
  return selectIsTV12OnlyRecipe(state) ? 'probe' : undefined;
}

/** A recipe may go from one appliance to another, which then has to be linked. */
function selectIsLinked(state: RootState): boolean {
  const deviceId = selectConnectedDevice(state)?.deviceId;
  const wanted = getDeviceCategory(selectCurrentApplianceInstruction(state)?.device_category);
  const isRight = !wanted || deviceCategoryIdSelector(state, { deviceId }) === wanted;
  return isRight && selectIsDeviceConnected(state);
}

/** What the linked appliance does, for the recipe or for somebody else. */
function useAppliance() {
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId ?? '');
  const ovenState = useAppSelector(
    (state) => processByDeviceIdSelector(state, { deviceId })?.applianceSession?.state,
  );
  const cookerState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const isOwnCook = useAppSelector((state) => {
    const sessionId = selectSession(state)?.id;
    return !!sessionId && processByDeviceIdSelector(state, { deviceId })?.guidedId === sessionId;
  });
  const isRunning = useAppSelector(
    (state) => deviceDeviceStateSelector(state, { deviceId }) === DeviceState.COOKING_SESSION_RUNNING,
  );
  const hasSentCook = useAppSelector(selectHasSentCookCommand);
  const { isWaitingForUserAction, cancelAttendedCook } = useAttendedCookHandler();
  useApplianceStateHandler({ deviceId, hasActiveCook: isOwnCook && isRunning });

  const isBlocked = ovenState === ApplianceSessionState.ATTENDED_BLOCK;
  const isBusy = busyOvenStates.includes(ovenState) || busyCookerStates.includes(cookerState);
  return {
    isFree: !isBusy && !isBlocked && cookerState !== OPERATING_STATE.PENDING_COOKING,
    isWaiting: isWaitingForUserAction || (hasSentCook && isOwnCook && isBlocked),
    isCookingRecipe: isBusy && isOwnCook,
    cancelAttendedCook,
  };
}

/** The one button of the player: what it is for, and what a press does. */
export function useActionButton() {
  const { setViewIndex, sendCookCommand, startTimer, stopTimer, cancelCook, advanceToNextStep } =
    useSliceActions('GuidedCookingV2');
  const confirm = useConfirmation();
  const endRecipe = useEndRecipe();
  const { isFree, isWaiting, isCookingRecipe, cancelAttendedCook } = useAppliance();
  const stepNumber = useAppSelector(selectCurrentStepNumber);
  const viewIndex = useAppSelector(selectCurrentViewIndex);
  const totalSteps = useAppSelector(selectTotalSteps);
  const timer = useAppSelector(selectCurrentStepTimer);
  const activeTimer = useAppSelector(selectActiveTimer);
  const isLoading = useAppSelector(selectIsLoading);
  const hasProbe = !!useAppSelector(selectSelectedProbe);
  const isProbeCooking = useAppSelector(selectIsProbeCooking);
  const endsCook = useAppSelector(selectShouldEndCookingSessionOnAdvance);
  const mustStop = endsCook && (isCookingRecipe || isProbeCooking);

  const buttonType = getButtonType({
    isOnScreen: viewIndex === stepNumber - 1,
    isLastStep: stepNumber === totalSteps,
    cook: useAppSelector(selectCook),
    isLinked: useAppSelector(selectIsLinked),
    isWaiting,
    isFree,
    hasProbe,
    isProbeCooking,
    hasIdleTimer: timer?.status === 'idle',
  });

  /** Leaves the step that the question was about; the appliance may have done so while somebody read it. */
  const skip = useStable((from: number) => {
    if (from !== stepNumber) return;
    if (activeTimer) stopTimer({ timerId: activeTimer.id });
    if (mustStop) cancelCook();
    advanceToNextStep();
  });

  function press() {
    switch (buttonType) {
      case 'back_to_current':
        setViewIndex({ index: stepNumber - 1 });
        return;
      case 'link_device':
        return;
      case 'waiting':
        cancelAttendedCook();
        return;
      case 'start_cooking':
        sendCookCommand();
        return;
      case 'start_timer':
        if (timer) startTimer({ timerId: timer.id });
        return;
      case 'done':
        endRecipe();
        return;
      default:
        if (activeTimer) confirm('skipTimer', () => skip(stepNumber));
        else if (mustStop) confirm('skipCooking', () => skip(stepNumber));
        else advanceToNextStep();
    }
  }
  return {
    buttonType,
    isDisabled: isLoading,
    isLoading,
    isWaitingForUserAction: isWaiting,
    hasProbeSelected: hasProbe,
    onPress: press,
  };
}
