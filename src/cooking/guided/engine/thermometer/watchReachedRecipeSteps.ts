import { HUB_REPORT_INTERVAL_MS } from '@/base/catalogue/reportIntervals';
import type { AppStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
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
import { findStepAction } from '@/state/guidedCooking/steps';
import {
  hasLastFoodAlertFiredSelector,
  isLastCookingNotificationFinishedSelector,
  processStateNotificationIdSelector,
  reachedStepSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { isLastAlertDoubtful, wasLastAlertForFood } from '@/state/process/hubAlerts';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** Returns the progress of a recipe and the step that its food has reached, as reported by the hub. */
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
    isLastAlertForFood: wasLastAlertForFood(process),
    isInDoubt: isLastAlertDoubtful(process),
    isLastAlertOver:
      isLastCookingNotificationFinishedSelector(state, cook) && hasLastFoodAlertFiredSelector(state, cook),
  };
}
type Step = ReturnType<typeof readStep>;

/** Returns all recipes whose food has reached a later step than the recipe itself, even if their screens are closed. */
const listOvertakenSteps = (state: RootState): Step[] =>
  Object.values(guidedSessionsSelector(state))
    .map(({ recipeId }) => readStep(state, recipeId))
    .filter(({ reached }) => reached !== -1);

/** Whether the step is a resting time. The hub times it as well, so the phone's timer must end with the step. */
const isRest = (state: RootState, step: { recipeId: string; index: number }): boolean =>
  !!findStepAction(
    recipeStepActionsSelector(state, step) ?? [],
    GUIDED_COOKING_THERMOMETER_COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME,
  );

/** Returns a key for the current step of a recipe. It changes if the user goes to another step. */
const toKey = ({ guidedId, index, lastMarkedComplete }: Step) => [guidedId, index, lastMarkedComplete].join();

/**
 * Advances recipes to the step that their food has reached, as reported by the hub. Returns a function that stops
 * watching.
 */
export function watchReachedRecipeSteps(store: AppStore): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  function storeSuccess({ guidedId, isLastAlertOver }: Step) {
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
    for (const step of listOvertakenSteps(store.getState())) {
      const { recipeId, lastMarkedComplete, isInDoubt } = step;
      if (lastMarkedComplete === undefined) continue;
      if (!isInDoubt) storeSuccess(step);
      const key = toKey(step);
      if (timers.has(key)) continue;
      const finish = () => {
        timers.delete(key);
        const now = readStep(store.getState(), recipeId);
        if (toKey(now) !== key) return;
        if (isInDoubt) storeSuccess(now);
        complete(now);
      };
      // If the phone's clock was set back, the difference is negative. Use 0 instead.
      const passedMs = Math.max(0, Date.now() - lastMarkedComplete);
      // Wait a while if the user has just completed a step: the probe may not be in the food yet, and the alert may be
      // for hot air.
      const waitMs = step.isLastAlertForFood ? 0 : TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT - passedMs;
      // If the alert is doubtful, also wait for the hub's next report.
      timers.set(key, setTimeout(finish, Math.max(waitMs, isInDoubt ? HUB_REPORT_INTERVAL_MS : 0)));
    }
  }

  const stop = watchState(
    store,
    (state) =>
      listOvertakenSteps(state)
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
