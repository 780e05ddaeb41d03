/*
 * Turns the state of a guided recipe into one button: which type it has, whether it is disabled,
 * and what a press does. The type comes from a selector, and the press handler switches on it, so
 * label and action follow the same value. Starting a cook, ending the recipe and cancelling an
 * attended cook are left to other hooks. Skipping a step is handled here, with a question first if
 * a timer or a cook would be cut short.
 */
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { useRecipeConfirmation } from '@/cooking/setup/useEndConfirmation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  selectActiveTimer,
  selectConnectedDevice,
  selectCurrentStepNumber,
  selectCurrentStepTimer,
  selectIsLoading,
  selectSelectedProbe,
} from '@/state/guidedCookingV2/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { recipeApplianceKindSelector } from '../status/linkedAppliance';
import { isStartPressAwaitedSelector } from '../status/recipeCook';
import {
  selectButtonType,
  selectHasOvenCook,
  selectMustStopAppliance,
  selectWouldEndCookEarly,
} from './actionButton';
import { useAttendedCookHandler } from './useAttendedCookHandler';
import { useEndRecipe } from './useEndRecipe';
import { useStepStart } from './useStepStart';

/** Returns what the recipe's main button does, and the handler for its press. */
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
  const mustStop = useAppSelector(selectMustStopAppliance);
  const endsTooSoon = useAppSelector(selectWouldEndCookEarly);

  // The question about skipping a step closes if the appliance advances the recipe or ends its cook in the meantime.
  const kind = useAppSelector(recipeApplianceKindSelector);
  // The first argument changes with the step or with the risk to the cook: going from step 3 to
  // step 4 turns "3 true" into, say, "4 false".
  const confirm = useRecipeConfirmation(`${stepNumber} ${endsTooSoon}`, { kind, deviceId });
  // `from` is the step for which the skip was requested, and `stepNumber` must be that of the
  // latest render. In a callback that kept its first closure, the comparison below would miss an
  // advance.
  const skip = useStableCallback((from: number) => {
    // Ignore a press on the question after the recipe has advanced. The question closes a moment later, and the press
    // would skip the next step.
    if (from !== stepNumber) return;
    if (activeTimer) stopTimer({ timerId: activeTimer.id });
    // `endsTooSoon` only chooses the question. Whether the cook is cancelled depends on `mustStop`
    // alone, even when nothing was asked.
    if (mustStop) cancelCook();
    advanceToNextStep();
  });

  function press() {
    switch (buttonType) {
      case 'back_to_current':
        // Step numbers start at 1 and view indexes at 0, so step 3 is shown at index 2.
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
        // A timer with a cook at risk asks `skipTimerAndCook`, a timer alone `skipTimer`, and a
        // cook alone `skipCooking`. With neither, the step is skipped at once.
        if (activeTimer) confirm(endsTooSoon ? 'skipTimerAndCook' : 'skipTimer', () => skip(stepNumber));
        else if (endsTooSoon) confirm('skipCooking', () => skip(stepNumber));
        else skip(stepNumber);
        return;
      default:
        // Fails type checking if a new button type has no case above.
        buttonType satisfies never;
    }
  }
  return {
    buttonType,
    isDisabled: isLoading,
    isLoading,
    isWaitingForUserAction: useAppSelector(isStartPressAwaitedSelector),
    hasProbeSelected: !!useAppSelector(selectSelectedProbe),
    onPress: press,
  };
}
