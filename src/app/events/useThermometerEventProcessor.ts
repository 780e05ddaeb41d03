import { useEffect } from 'react';
import { HUB_REPORT_MS } from '@/base/catalogue/reportPace';
import { type AppStore, getStore } from '@/state/access/store';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  GUIDED_COOKING_THERMOMETER_COMMANDS,
  TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT,
} from '@/state/guidedCooking/model';
import {
  guidedIdSelector,
  guidedSessionsSelector,
  lastMarkedCompleteSelector,
  progressIndexSelector,
  recipeStepActionsSelector,
} from '@/state/guidedCooking/selectors';
import { findAction } from '@/state/guidedCooking/steps';
import {
  isFoodCalledSelector,
  isLastCookingNotificationFinishedSelector,
  processStateNotificationIdSelector,
  reachedStepSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { isCallInDoubt, wasCalledInFood } from '@/state/process/hubCalls';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { watchState } from './watchState';

/** How far the food of a recipe is by what the hub tells of its cook. */
function readStep(state: RootState, recipeId: string) {
  const guidedId = guidedIdSelector(state, { recipeId });
  const cook = { processId: guidedId };
  const process = uniqueProcessSelector(state, cook) ?? {};
  const notificationId = processStateNotificationIdSelector(state, cook);
  return {
    recipeId,
    guidedId,
    index: progressIndexSelector(state, { recipeId }),
    reached: reachedStepSelector(state, { recipeId, ...cook, notificationId }),
    lastMarkedComplete: lastMarkedCompleteSelector(state, { recipeId }),
    isCalledInFood: wasCalledInFood(process),
    isInDoubt: isCallInDoubt(process),
    isLastAlertOver:
      isLastCookingNotificationFinishedSelector(state, cook) && isFoodCalledSelector(state, cook),
  };
}
type Step = ReturnType<typeof readStep>;

/** Of all recipes whose food is further than they are, also while nobody looks at their pages. */
const readLateSteps = (state: RootState): Step[] =>
  Object.values(guidedSessionsSelector(state))
    .map(({ recipeId }) => readStep(state, recipeId))
    .filter(({ reached }) => reached !== -1);

/** The hub has counted a rest's time as well as the phone, and is done with it. */
const isRest = (state: RootState, step: { recipeId: string; index: number }): boolean =>
  !!findAction(
    recipeStepActionsSelector(state, step) ?? [],
    GUIDED_COOKING_THERMOMETER_COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME,
  );

/** Somebody may have gone to another step meanwhile. */
const toKey = ({ guidedId, index, lastMarkedComplete }: Step) => [guidedId, index, lastMarkedComplete].join();

/** Moves recipes on when the hub says that their food has come so far: at once to the step that it has reached. */
export function watchProbeSteps(store: AppStore): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  function noteEnd({ guidedId, isLastAlertOver }: Step) {
    if (!isLastAlertOver) return;
    const process = { finishedSuccessfully: true, terminateOnFailure: false };
    store.dispatch(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
  }

  function complete({ recipeId, index, reached }: Step) {
    for (let passed = index; passed < reached; passed += 1) {
      store.dispatch(
        guidedCookingActions.markAsComplete({
          recipeId,
          index: passed,
          completeOlderSteps: false,
          completeCurrentStep: true,
          voidNewerSteps: false,
          skipTimerProcessing: !isRest(store.getState(), { recipeId, index: passed }),
          snapToNextStepOnSuccess: passed === reached - 1,
          isMagicStackButtonPress: false,
        }),
      );
    }
  }

  function check() {
    for (const step of readLateSteps(store.getState())) {
      const { recipeId, lastMarkedComplete, isInDoubt } = step;
      if (lastMarkedComplete === undefined) continue;
      if (!isInDoubt) noteEnd(step);
      const key = toKey(step);
      if (timers.has(key)) continue;
      const finish = () => {
        timers.delete(key);
        const now = readStep(store.getState(), recipeId);
        if (toKey(now) !== key) return;
        if (isInDoubt) noteEnd(now);
        complete(now);
      };
      // Below 0 when the phone's clock was set back since.
      const passedMs = Math.max(0, Date.now() - lastMarkedComplete);
      // A person who has just gone on may still have the probe in their hand.
      const waitMs = step.isCalledInFood ? 0 : TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT - passedMs;
      timers.set(key, setTimeout(finish, Math.max(waitMs, isInDoubt ? HUB_REPORT_MS : 0)));
    }
  }

  const stop = watchState(
    store,
    (state) =>
      readLateSteps(state)
        .map((step) => `${toKey(step)},${step.isLastAlertOver}`)
        .join(';'),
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
