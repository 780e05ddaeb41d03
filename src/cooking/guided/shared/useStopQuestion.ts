/*
 * Guards the move away from a recipe's step with a question when that would cut short a timer or a
 * cook. Rendering collects whether the cook would end too soon, whether the appliance is heard and
 * which timer counts. A press then picks the question from these and the current time. Without a
 * question the step is left at once; otherwise the callback waits for the answer and runs only if
 * the recipe is still at the same step.
 */
import { getApplianceKind } from '@/cooking/documents/status/linkedAppliance';
import { useRecipeQuestion } from '@/cooking/setup/useEndQuestion';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import { endsTooSoonSelector } from '../engine/steps/endedCooks';
import { getOptionalTimerObj } from './stepTimes';

/** By the recipe's appliance. */
export const applianceKindSelector = (state: RootState, recipe: { recipeId: string }) =>
  getApplianceKind(modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, recipe) }));

/** Goes on with a recipe's step, and asks before that ends its timer, or what its appliance still cooks. */
export function useStopQuestion(step: {
  recipeId: string;
  index: number;
  isMagicStackButtonPress?: boolean;
}) {
  const { recipeId, index } = step;
  // Takes the whole `step`, so that `isMagicStackButtonPress` reaches the selector too.
  const endsTooSoon = useAppSelector((state) => endsTooSoonSelector(state, step));
  const kind = useAppSelector((state) => applianceKindSelector(state, { recipeId }));
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  // An appliance that counts a time calls people by itself.
  const ownTimer = timer?.smart ? undefined : timer;
  // The key changes with the step, with either condition that selects a question, and with the
  // timer.
  const confirm = useRecipeQuestion(`${recipeId} ${index} ${endsTooSoon} ${isHeard} ${ownTimer?.timerId}`, {
    kind,
    deviceId,
  });
  function getQuestion() {
    // Reads the clock at the press, since the last render may be old. The remaining time is
    // rounded down to whole seconds, so a timer with 0.4 s left gives 0 and no longer counts as
    // running.
    const isCounting = getOptionalTimerObj({ timer: ownTimer, timestamp: Date.now() }).remainingTime > 0;
    if (!endsTooSoon) return isCounting ? 'skipTimer' : undefined;
    // Checked before the timer: if the appliance isn't heard, this question is asked even while a
    // timer is counting.
    if (!isHeard) return 'skipUnheard';
    return isCounting ? 'skipTimerAndCook' : 'skipCooking';
  }
  return (goOn: (how: { isApplianceLeft?: boolean }) => void) => {
    const question = getQuestion();
    if (!question) return goOn({});
    confirm(question, () => {
      // The question closes a moment after the recipe has gone on by itself.
      if (progressIndexSelector(getStore().getState(), { recipeId }) !== index) return;
      // Depends on the question that was asked, not on the connection at the time of the answer.
      goOn(question === 'skipUnheard' ? { isApplianceLeft: true } : {});
    });
  };
}
