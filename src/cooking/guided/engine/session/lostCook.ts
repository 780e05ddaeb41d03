import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { fateAlerts, tellFate } from '@/devices/cooks/tracking/tellFate';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { storeAtOnce } from '@/state/access/storeAtOnce';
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
import { CookFate } from '@/state/process/fate';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { getCurrentCooks, whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { startedStepSelector } from '../steps/endedCooks';

/** A cooker's step is done as soon as it cooks. Others cook for the step at which the recipe is. */
function* findLostStep(recipeId: string, isCooker: boolean): SagaGenerator<number> {
  if (isCooker) return yield* select(startedStepSelector, { recipeId });
  return yield* select(progressIndexSelector, { recipeId });
}

/** While a cooker works alone its stage stands before the next step, which isn't due before the food is done. */
function* goBackTo(recipeId: string, lostStep: number): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, { recipeId });
  const index = yield* select(progressIndexSelector, { recipeId });
  const isAlone = yield* select(isMagicStackStepSelector, { recipeId, index: lostStep });
  if (!session || !isAlone || index !== lostStep + 1) return;
  const { guidedId, sessionId } = session;
  const progress = session.progress.map((isDone, step) => isDone && step !== lostStep);
  yield* put(actions.updateGuidedSession({ guidedId, data: { progress } }));
  if (sessionId) {
    const process = { stepNumber: lostStep + 1 };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  }
  if ((yield* select(foregroundRecipeIdSelector)) === recipeId) {
    yield* put(actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: lostStep }));
  }
}

/** The recipe stays where it is, and its page offers to send again what the appliance has forgotten. */
const loseCook = guarded(
  'error losing a cook: ',
  function* ({ payload }: ReturnType<typeof actions.loseCook>) {
    const { recipeId, deviceId, fate, newsUntil } = payload;
    const { guidedId } = (yield* select(guidedSessionSelector, { recipeId })) ?? {};
    if (!guidedId) return;
    const isCooker = smartCookerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
    const isFinished = yield* select(isRecipeFinishedSelector, { recipeId });
    // No step is left to be sent. The food was kept warm, as somebody had asked for by hand.
    if (fate && isFinished) yield* tellFate({ fate, way: 'byHand', deviceId, newsUntil });
    const lostStep = fate && !isFinished ? yield* findLostStep(recipeId, isCooker) : -1;
    if (fate && lostStep !== -1) {
      yield* put(actions.updateGuidedSession({ guidedId, data: { lostStep, lostBy: fate } }));
      if (isCooker) yield* goBackTo(recipeId, lostStep);
      const index = yield* select(progressIndexSelector, { recipeId });
      const press = {
        recipeId,
        index: lostStep,
        bypassStepSnapping: lostStep !== index,
        executeOnlyMissedInSectionActions: !isCooker,
      };
      const recipeName = yield* select(recipeNameSelector, { recipeId });
      const params = { recipeId, recipeName, guidedId, deviceId, press };
      const [successor] = fate === CookFate.Replaced ? yield* select(getCurrentCooks, { deviceId }) : [];
      yield* tellFate({ fate, way: 'recipe', deviceId, successor, newsUntil, params });
      // A cooker that works for the recipe again looks as if somebody had ended its cook.
      storeAtOnce();
    }
    const isTaken = (yield* select(whoseCook, { deviceId, guidedId })) === 'others';
    if (isCooker && !isTaken && !(yield* select(gcLinkSelector, { deviceId }))) {
      yield* put(actions.linkDevice({ recipeId, guidedId, deviceId }));
    }
  },
);

/** The appliance cooks for the recipe again, or the recipe has no need of that any more. */
export function* takeBackLostCook(guidedId: string, deviceId: string | undefined): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, { guidedId });
  if (session?.lostStep === undefined) return;
  // The app may have stored the step before it knew of fates.
  const { recipe: code } = fateAlerts[session.lostBy ?? CookFate.Lost];
  yield* put(actions.updateGuidedSession({ guidedId, data: { lostStep: undefined, lostBy: undefined } }));
  const { recipeId } = session;
  if (code) {
    yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, recipeId, removeFlag: true }));
  }
}

/** The recipe goes on as if the appliance had said that the food is done. */
const takeAsDone = guarded(
  'error taking food as done: ',
  function* ({ payload: { recipeId } }: ReturnType<typeof actions.takeAsDone>) {
    const session = yield* select(guidedSessionSelector, { recipeId });
    if (!session) return;
    const { guidedId, lostStep, ovenFunctionId: functionId } = session;
    const endedCook = { functionId, ...session.endedCook, fate: CookFate.Done };
    yield* put(actions.updateGuidedSession({ guidedId, data: { endedCook } }));
    yield* takeBackLostCook(guidedId, yield* select(currentDeviceIdSelector, { recipeId }));
    const index = yield* select(progressIndexSelector, { recipeId });
    // A pan that was lost belongs to an earlier step.
    if (lostStep !== undefined && lostStep !== index) return;
    yield* put(actions.handleStepActions({ recipeId, index, bypassStepActionsProcessing: true }));
  },
);

type CookEnd = Pick<
  ReturnType<typeof processActionCreators.cookOver>['payload'],
  'sessionId' | 'process' | 'fate'
>;

/** The appliance forgets a cook that is over, and the recipe needs to know whether its food is done. */
const noteEnd = guarded(
  'error noting the end of a cook: ',
  function* ({ sessionId, process: { leftSec }, fate }: CookEnd) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const { guidedId = '', cancelledAt } = process ?? {};
    const session = yield* select(guidedSessionSelector, { guidedId });
    if (!session) return;
    const { ovenFunctionId: functionId, lastMarkedComplete = 0 } = session;
    // A person who has jumped back by this, to food that was done or in the middle of it, wants it cooked anew.
    const hasLeft = !!cancelledAt && cancelledAt <= lastMarkedComplete;
    // Of food that was interrupted, a start that was taken back leaves as much as there was.
    const { endedCook: before } = session;
    const isAsBefore = fate === CookFate.NotBegun && before?.functionId === functionId;
    const endedCook = {
      functionId,
      fate: cancelledAt && fate !== CookFate.NotBegun ? CookFate.EndedHere : fate,
      leftSec: isAsBefore ? before?.leftSec : (!hasLeft && leftSec) || undefined,
      index: yield* select(progressIndexSelector, session),
    };
    yield* put(actions.updateGuidedSession({ guidedId, data: { endedCook } }));
  },
);

type Report = ReturnType<typeof processActionCreators.updateUniqueProcess>['payload'];

/** An oven shows for minutes that it has broken off its cook, and may get the step again meanwhile. */
function hasGivenUp(state: RootState, { sessionId, process }: Report): boolean {
  if (process.applianceSession?.state !== ApplianceSessionState.ERROR) return false;
  const { endedCook } = guidedSessionSelector(state, { guidedId: String(sessionId) }) ?? {};
  return endedCook?.fate !== CookFate.GivenUp || endedCook.leftSec !== (process.leftSec || undefined);
}

/** Keeps recipes whose appliance loses what it cooked for them. */
export function* lostCookSaga() {
  yield* takeEvery(processActionCreators.cookOver, ({ payload }) => noteEnd(payload));
  yield* takeEvery(concerning(processActionCreators.updateUniqueProcess.match, hasGivenUp), ({ payload }) =>
    noteEnd({ ...payload, fate: CookFate.GivenUp }),
  );
  yield* takeEvery(actions.loseCook, loseCook);
  yield* takeEvery(actions.takeAsDone, takeAsDone);
}
