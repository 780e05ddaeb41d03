import { getApplianceKind } from '@/cooking/documents/status/linkedAppliance';
import { useRecipeConfirmation } from '@/cooking/setup/useEndConfirmation';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import {
  currentDeviceIdSelector,
  isRecipeFinishedSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import { wouldEndCookEarlySelector } from '../engine/steps/stepEffects';
import { getOptionalTimerObj } from './stepTimes';

export const applianceKindSelector = (state: RootState, recipe: { recipeId: string }) =>
  getApplianceKind(modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, recipe) }));

/**
 * Returns a function that calls `onConfirm` to leave a recipe's step. If this would end a running timer or cook, the
 * user has to confirm it first.
 */
export function useStopConfirmation(step: {
  recipeId: string;
  index: number;
  isMagicStackButtonPress?: boolean;
}) {
  const { recipeId, index } = step;
  const endsTooSoon = useAppSelector((state) => wouldEndCookEarlySelector(state, step));
  const kind = useAppSelector((state) => applianceKindSelector(state, { recipeId }));
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, { recipeId }));
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  // The step's timer, unless the appliance counts the time too. In that case the appliance alerts the user by itself.
  const ownTimer = timer?.smart ? undefined : timer;
  const confirm = useRecipeConfirmation(
    `${recipeId} ${index} ${isFinished} ${endsTooSoon} ${isConnected} ${ownTimer?.timerId}`,
    {
      kind,
      deviceId,
    },
  );
  function getQuestion() {
    const isCounting = getOptionalTimerObj({ timer: ownTimer, timestamp: Date.now() }).remainingTime > 0;
    if (!endsTooSoon) return isCounting ? 'skipTimer' : undefined;
    if (!isConnected) return 'skipUnheard';
    return isCounting ? 'skipTimerAndCook' : 'skipCooking';
  }
  return (onConfirm: (options: { isApplianceLeft?: boolean }) => void) => {
    const question = getQuestion();
    if (!question) return onConfirm({});
    confirm(question, () => {
      // Ignore the answer if the recipe has advanced by itself a moment before the question closed.
      if (progressIndexSelector(getStore().getState(), { recipeId }) !== index) return;
      onConfirm(question === 'skipUnheard' ? { isApplianceLeft: true } : {});
    });
  };
}
