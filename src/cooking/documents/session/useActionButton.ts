import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { useRecipeQuestion } from '@/cooking/setup/useEndQuestion';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  selectActiveTimer,
  selectConnectedDevice,
  selectCurrentStepNumber,
  selectCurrentStepTimer,
  selectIsLoading,
  selectSelectedProbe,
} from '@/state/guidedCookingV2/selectors';
import { useStable } from '@/ui/shared/useStable';
import { recipeKindSelector } from '../status/linkedAppliance';
import { isKeyAwaitedSelector } from '../status/recipeCook';
import { selectButtonType, selectEndsTooSoon, selectHasOvenCook, selectMustStop } from './actionButton';
import { useAttendedCookHandler } from './useAttendedCookHandler';
import { useEndRecipe } from './useEndRecipe';
import { useStepStart } from './useStepStart';

/** The one button of the player: what it is for, and what a press does. */
export function useActionButton(onChooseProbe?: () => void) {
  const { setViewIndex, confirmFood, startTimer, ...actions } = useSliceActions('GuidedCookingV2');
  const { stopTimer, cancelCook, advanceToNextStep } = actions;
  const endRecipe = useEndRecipe();
  const startCook = useStepStart(onChooseProbe);
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId ?? '');
  const { cancelAttendedCook } = useAttendedCookHandler();
  useApplianceStateHandler({ deviceId, hasActiveCook: useAppSelector(selectHasOvenCook) });
  const buttonType = useAppSelector(selectButtonType);
  const stepNumber = useAppSelector(selectCurrentStepNumber);
  const timer = useAppSelector(selectCurrentStepTimer);
  const activeTimer = useAppSelector(selectActiveTimer);
  const isLoading = useAppSelector(selectIsLoading);
  const mustStop = useAppSelector(selectMustStop);
  const endsTooSoon = useAppSelector(selectEndsTooSoon);

  // The appliance may move the recipe on, or end its cook, while somebody reads the question.
  const kind = useAppSelector(recipeKindSelector);
  const confirm = useRecipeQuestion(`${stepNumber} ${endsTooSoon}`, { kind, deviceId });
  const skip = useStable((from: number) => {
    // The question closes a moment after its step: a press on it then must not skip the next one.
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
        startCook();
        return;
      case 'insert_food':
      case 'off_heat':
        confirmFood();
        return;
      case 'start_timer':
        if (timer) startTimer({ timerId: timer.id });
        return;
      case 'done':
        endRecipe();
        return;
      case 'next':
        if (activeTimer) confirm(endsTooSoon ? 'skipTimerAndCook' : 'skipTimer', () => skip(stepNumber));
        else if (endsTooSoon) confirm('skipCooking', () => skip(stepNumber));
        else skip(stepNumber);
        return;
      default:
        buttonType satisfies never;
    }
  }
  return {
    buttonType,
    isDisabled: isLoading,
    isLoading,
    isWaitingForUserAction: useAppSelector(isKeyAwaitedSelector),
    hasProbeSelected: !!useAppSelector(selectSelectedProbe),
    onPress: press,
  };
}
