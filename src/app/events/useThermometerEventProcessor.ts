import { useEffect } from 'react';
import { type AppStore, getStore } from '@/state/access/store';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT } from '@/state/guidedCooking/model';
import {
  foregroundRecipeIdSelector,
  guidedIdSelector,
  lastMarkedCompleteSelector,
} from '@/state/guidedCooking/selectors';
import {
  isLastCookingNotificationFinishedSelector,
  nextNotificationIndexToProcessSelector,
  processStateNotificationIdSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import type { RootState } from '@/state/slices';
import { watchState } from './watchState';

/** The step that is over by what the hub tells of a recipe's cook. */
function readStep(state: RootState, recipeId: string) {
  const guidedId = guidedIdSelector(state, { recipeId });
  const cook = { processId: guidedId };
  const notificationId = processStateNotificationIdSelector(state, cook);
  return {
    recipeId,
    guidedId,
    index: nextNotificationIndexToProcessSelector(state, { recipeId, ...cook, notificationId }),
    lastMarkedComplete: lastMarkedCompleteSelector(state, { recipeId }),
    isLastAlertOver: isLastCookingNotificationFinishedSelector(state, cook),
  };
}
const toKey = ({ recipeId, guidedId, index, lastMarkedComplete }: ReturnType<typeof readStep>) =>
  [recipeId, guidedId, index, lastMarkedComplete].join();

/** Completes the steps of the recipe on the screen when the hub says that the food has come so far. */
export function watchProbeSteps(store: AppStore): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  function check() {
    const step = readStep(store.getState(), foregroundRecipeIdSelector(store.getState()));
    const { recipeId, guidedId, index, lastMarkedComplete } = step;
    if (index === -1 || lastMarkedComplete === undefined) return;
    if (step.isLastAlertOver) {
      const process = { finishedSuccessfully: true, terminateOnFailure: false };
      store.dispatch(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
    }
    const key = toKey(step);
    if (timers.has(key)) return;
    // It comes also when the page is left: the cook goes on. But not when somebody has gone to another step.
    const complete = () => {
      timers.delete(key);
      if (toKey(readStep(store.getState(), recipeId)) !== key) return;
      store.dispatch(
        guidedCookingActions.markAsComplete({
          recipeId,
          index,
          completeOlderSteps: false,
          completeCurrentStep: true,
          voidNewerSteps: false,
          skipTimerProcessing: true,
          snapToNextStepOnSuccess: true,
          isMagicStackButtonPress: false,
        }),
      );
    };
    // Below 0 when the phone's clock was set back since.
    const passedMs = Math.max(0, Date.now() - lastMarkedComplete);
    timers.set(key, setTimeout(complete, TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT - passedMs));
  }

  const stop = watchState(
    store,
    (state) => {
      const step = readStep(state, foregroundRecipeIdSelector(state));
      return `${toKey(step)},${step.isLastAlertOver}`;
    },
    check,
  );
  check();
  return () => {
    stop();
    for (const timer of timers.values()) clearTimeout(timer);
  };
}

export function useThermometerEventProcessor(): void {
  useEffect(() => watchProbeSteps(getStore()), []);
}
