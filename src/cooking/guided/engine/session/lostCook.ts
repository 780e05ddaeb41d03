import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { outcomeAlerts, showCookOutcome } from '@/devices/cooks/tracking/showCookOutcome';
import { matchReports } from '@/state/access/matchReports';
import { saveStateNow } from '@/state/access/saveStateNow';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { gcLinkSelector, modelNumberSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  guidedSessionSelector,
  isMagicStackStepSelector,
  isRecipeFinishedSelector,
  progressIndexSelector,
  recipeNameSelector,
} from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import { CookOutcome } from '@/state/process/cookOutcome';
import { getCookOwner, getCurrentCookIds } from '@/state/process/cookOwner';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { lastCookStepSelector } from '../steps/stepEffects';

/**
 * Returns the index of the step whose cook was lost. A cooker's step is completed when its cook begins, so its cook may
 * belong to an earlier step. For other appliances this is the current step.
 */
function* findInterruptedStep(recipeId: string, isCooker: boolean): SagaGenerator<number> {
  if (isCooker) return yield* select(lastCookStepSelector, { recipeId });
  return yield* select(progressIndexSelector, { recipeId });
}

/**
 * Reopens the step whose cook was lost if the user only waits during that step, for example while the food is under
 * pressure. The next step isn't due before the food is done.
 */
function* reopenStep(recipeId: string, interruptedStep: number): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, { recipeId });
  const index = yield* select(progressIndexSelector, { recipeId });
  const isUnattended = yield* select(isMagicStackStepSelector, { recipeId, index: interruptedStep });
  if (!session || !isUnattended || index !== interruptedStep + 1) return;
  const { guidedId, sessionId } = session;
  const progress = session.progress.map((isDone, step) => isDone && step !== interruptedStep);
  yield* put(actions.updateGuidedSession({ guidedId, data: { progress } }));
  if (sessionId) {
    const process = { stepNumber: interruptedStep + 1 };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  }
  if ((yield* select(foregroundRecipeIdSelector)) === recipeId) {
    yield* put(
      actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: interruptedStep }),
    );
  }
}

/** Keeps the recipe at its step. Its page then offers to send the lost cook again. */
const handleLostCook = withErrorLogging(
  'error losing a cook: ',
  function* ({ payload }: ReturnType<typeof actions.reportLostCook>) {
    const { recipeId, deviceId, outcome, newsUntil } = payload;
    const { guidedId } = (yield* select(guidedSessionSelector, { recipeId })) ?? {};
    if (!guidedId) return;
    const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
    const isFinished = yield* select(isRecipeFinishedSelector, { recipeId });
    // After the last step, only alert the user. There is no step to send again: the cook kept the food warm, and the
    // user had started it manually.
    if (outcome && isFinished)
      yield* showCookOutcome({ outcome, startedFrom: 'manual', deviceId, newsUntil });
    const interruptedStep = outcome && !isFinished ? yield* findInterruptedStep(recipeId, isCooker) : -1;
    if (outcome && interruptedStep !== -1) {
      yield* put(
        actions.updateGuidedSession({ guidedId, data: { lostStep: interruptedStep, lostBy: outcome } }),
      );
      if (isCooker) yield* reopenStep(recipeId, interruptedStep);
      const index = yield* select(progressIndexSelector, { recipeId });
      const press = {
        recipeId,
        index: interruptedStep,
        bypassStepSnapping: interruptedStep !== index,
        executeOnlyMissedInSectionActions: !isCooker,
      };
      const recipeName = yield* select(recipeNameSelector, { recipeId });
      const params = { recipeId, recipeName, guidedId, deviceId, press };
      const [successor] =
        outcome === CookOutcome.Replaced ? yield* select(getCurrentCookIds, { deviceId }) : [];
      yield* showCookOutcome({ outcome, startedFrom: 'recipe', deviceId, successor, newsUntil, params });
      // Store the state at once. If the app crashed before, it would later take the lost cook for one that the user has
      // ended.
      saveStateNow();
    }
    const isUsedByOthers = (yield* select(getCookOwner, { deviceId, guidedId })) === 'others';
    if (isCooker && !isUsedByOthers && !(yield* select(gcLinkSelector, { deviceId }))) {
      yield* put(actions.linkDevice({ recipeId, guidedId, deviceId }));
    }
  },
);

/**
 * Forgets the lost cook and removes its alert: the appliance cooks for the recipe again, or the recipe no longer needs
 * the cook.
 */
export function* clearInterruptedCook(guidedId: string, deviceId: string | undefined): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, { guidedId });
  if (session?.lostStep === undefined) return;
  // Older versions of the app stored no `lostBy`.
  const { recipe: code } = outcomeAlerts[session.lostBy ?? CookOutcome.Lost];
  yield* put(actions.updateGuidedSession({ guidedId, data: { lostStep: undefined, lostBy: undefined } }));
  const { recipeId } = session;
  if (code) {
    yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, recipeId, removeFlag: true }));
  }
}

/** Continues the recipe as if the appliance had reported that the food is done. */
const treatFoodAsDone = withErrorLogging(
  'error taking food as done: ',
  function* ({ payload: { recipeId } }: ReturnType<typeof actions.confirmFoodDone>) {
    const session = yield* select(guidedSessionSelector, { recipeId });
    if (!session) return;
    const { guidedId, lostStep, ovenFunctionId: functionId } = session;
    const endedCook = { functionId, ...session.endedCook, fate: CookOutcome.Done };
    yield* put(actions.updateGuidedSession({ guidedId, data: { endedCook } }));
    yield* clearInterruptedCook(guidedId, yield* select(currentDeviceIdSelector, { recipeId }));
    const index = yield* select(progressIndexSelector, { recipeId });
    // Leave the current step open if the lost cook belongs to an earlier step, as searing may.
    if (lostStep !== undefined && lostStep !== index) return;
    yield* put(actions.handleStepActions({ recipeId, index, bypassStepActionsProcessing: true }));
  },
);

type CookEnd = Pick<
  ReturnType<typeof processActionCreators.reportCookEnded>['payload'],
  'sessionId' | 'process' | 'outcome'
>;

/** Stores whether the food was done when its cook ended, because the appliance forgets the cook. */
const storeCookOutcome = withErrorLogging(
  'error noting the end of a cook: ',
  function* ({ sessionId, process: { leftSec }, outcome }: CookEnd) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const { guidedId = '', cancelledAt } = process ?? {};
    const session = yield* select(guidedSessionSelector, { guidedId });
    if (!session) return;
    const { ovenFunctionId: functionId, lastMarkedComplete = 0 } = session;
    // Whether the user has ended the cook by jumping back. The food is then cooked from the start again, so no
    // remaining time is stored.
    const hasJumpedBack = !!cancelledAt && cancelledAt <= lastMarkedComplete;
    // Whether an interrupted cook was restarted, but cancelled before it began. The remaining time then stays the same.
    const { endedCook: before } = session;
    const isAsBefore = outcome === CookOutcome.NotBegun && before?.functionId === functionId;
    const endedCook = {
      functionId,
      fate: cancelledAt && outcome !== CookOutcome.NotBegun ? CookOutcome.EndedHere : outcome,
      leftSec: isAsBefore ? before?.leftSec : (!hasJumpedBack && leftSec) || undefined,
      index: yield* select(progressIndexSelector, session),
    };
    yield* put(actions.updateGuidedSession({ guidedId, data: { endedCook } }));
  },
);

type Report = ReturnType<typeof processActionCreators.updateUniqueProcess>['payload'];

/**
 * Whether the oven has reported a new abort of the cook. The oven repeats the report of an abort for minutes, even if
 * the step has been sent to it again since. Repeated reports have the same remaining time.
 */
function hasNewlyAborted(state: RootState, { sessionId, process }: Report): boolean {
  if (process.applianceSession?.state !== ApplianceSessionState.ERROR) return false;
  const { endedCook } = guidedSessionSelector(state, { guidedId: String(sessionId) }) ?? {};
  return (
    endedCook?.fate !== CookOutcome.StoppedByAppliance || endedCook.leftSec !== (process.leftSec || undefined)
  );
}

/**
 * Stores how the cook of a recipe has ended, and lets the user continue the recipe if the appliance has lost its cook.
 */
export function* lostCookSaga() {
  yield* takeEvery(processActionCreators.reportCookEnded, ({ payload }) => storeCookOutcome(payload));
  yield* takeEvery(
    matchReports(processActionCreators.updateUniqueProcess.match, hasNewlyAborted),
    ({ payload }) => storeCookOutcome({ ...payload, outcome: CookOutcome.StoppedByAppliance }),
  );
  yield* takeEvery(actions.reportLostCook, handleLostCook);
  yield* takeEvery(actions.confirmFoodDone, treatFoodAsDone);
}
