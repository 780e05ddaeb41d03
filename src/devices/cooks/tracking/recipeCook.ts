import { call, delay, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { hasJustReconnected } from '@/devices/reconnections';
import { logEvent } from '@/platform/analytics';
import { takeOutcome } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestActionFamily';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import { guidedCookingActions, guidedRequests } from '@/state/guidedCooking/actions';
import {
  deleteGuidedSessionLoadingSelector,
  isMagicStackStepSelector,
  isRecipeFinishedSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { CookOutcome, interruptingOutcomes } from '@/state/process/cookOutcome';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookerStageReport } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { getCookerStageReport, getOutcomeExpiry } from './expectedEnd';
import { resolveCookOutcome } from './resolveCookOutcome';

/** An appliance after a report, and before it. */
export interface DeviceChange {
  device: DeviceRecord;
  previous: DeviceRecord;
}

/** Returns the guided recipe that an appliance cooks for. */
export const getLinkedRecipe = ({ device_id: deviceId = '', recipeId, guidedId }: DeviceRecord) => ({
  deviceId,
  recipeId: recipeId === undefined ? '' : String(recipeId),
  guidedId,
});

export const showApplianceAlert = (device: DeviceRecord, request: GlobalErrorRequest) => {
  const target = getLinkedRecipe(device);
  const about = { deviceId: target.deviceId, params: target };
  return put(globalErrorActionCreators.processErrorMessage({ ...about, ...request }));
};

const { BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM, STANDBY } = OPERATING_STATE;
const { PENDING_COOKING, DELAY_START, PREHEATING, PREHEAT_DONE, STOP } = OPERATING_STATE;
const busyStates: readonly (number | undefined)[] = [BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM];
/** States of a cooker in which the food isn't done. */
const cookingStates: readonly (number | undefined)[] = [
  PENDING_COOKING,
  DELAY_START,
  PREHEATING,
  PREHEAT_DONE,
  BUILD_PRESSURE,
  COOKING,
  STOP,
];

const DELETE_ATTEMPTS = 5;
/** How long to wait until a recipe has ended, in ms. Other work waits meanwhile. */
const DELETE_LIMIT_MS = 10_000;

function* endRecipe({ recipeId }: ReturnType<typeof getLinkedRecipe>): SagaGenerator<void> {
  for (let attempt = 0; attempt < DELETE_ATTEMPTS; attempt += 1) {
    if ((yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }))?.succeeded) return;
  }
}

/** Ends a recipe that can't continue because someone has stopped its cooker, and informs the user. */
export function* endStoppedRecipe(device: DeviceRecord, newsUntil: number): SagaGenerator<void> {
  const target = getLinkedRecipe(device);
  yield* race({ end: call(endRecipe, target), timeout: delay(DELETE_LIMIT_MS) });
  if (Date.now() >= newsUntil) return;
  yield* showApplianceAlert(device, { code: 'gc_unlink_error', newsUntil });
  logEvent('gc.error.set', {
    session_id: target.guidedId ?? '',
    recipe_id: target.recipeId,
    error_code: 'gc_unlink_error',
  });
}

/**
 * Outcomes that mean that someone else now uses the cooker or has stopped it. After all other outcomes, the cooker has
 * lost both the recipe and the cook.
 */
const takeoverOutcomes: readonly (CookOutcome | undefined)[] = [CookOutcome.Ended, CookOutcome.Replaced];

/** Returns a cooker's state as its recipe should see it. While the cooker has someone else's cook, that is standby. */
export const getCookerStateForRecipe = (
  { sessionId }: DeviceRecord,
  state: CookerState = {},
): CookerState => {
  const isForeign =
    ![sessionId, state.session_id].includes(undefined) && String(state.session_id) !== String(sessionId);
  return isForeign ? { ...state, operating_state: STANDBY } : state;
};

interface CookEnd {
  outcome?: CookOutcome;
  /** Until when the outcome matters to the user, in ms. */
  newsUntil: number;
}

/** Decides what happened to a recipe's cook, according to the cooker's last report about it. */
export function* resolveRecipeCookEnd(
  device: DeviceRecord,
  lastReport: CookerStageReport,
  timestamp?: number,
): SagaGenerator<Required<CookEnd>> {
  const { deviceId, guidedId = '', recipeId } = getLinkedRecipe(device);
  const sessionId = String(device.sessionId ?? guidedId);
  const type = COOKING_CATEGORY.GUIDED_COOKING;
  const { cancelledAt, lastWord: { oldError } = {} } =
    (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  const process = { type, recipeId, deviceId, timestamp, lastWord: { ...lastReport, oldError }, cancelledAt };
  const now = Date.now();
  const outcome = yield* select(resolveCookOutcome, { sessionId, process }, now);
  const isCanceledHere = outcome === CookOutcome.NotBegun && cancelledAt;
  const newsUntil = yield* select(getOutcomeExpiry, process, now);
  return { outcome: isCanceledHere ? CookOutcome.EndedHere : outcome, newsUntil };
}

/**
 * Handles a cooker that is no longer linked to its recipe, because someone else uses it or it had no power. Returns
 * whether the recipe was informed of the end of its cook.
 */
function* processGuidedCookingLinking(
  { device, previous }: DeviceChange,
  { outcome, newsUntil }: CookEnd,
): SagaGenerator<boolean> {
  const { deviceId, recipeId } = getLinkedRecipe(device);
  const { operating_state: before, heardAt } = previous.state ?? {};
  const wasBusy = busyStates.includes(before);
  const isIdle = device.state?.operating_state === STANDBY;
  // Whether the cooker has just come back online, for example after a power failure. If it was idle, the app must have
  // seen it go offline: otherwise, someone may have unlinked it while the app was closed.
  const hasReturned = hasJustReconnected(deviceId, Date.now(), {
    wasSeenDisconnecting: !outcome && !wasBusy,
    lastReportAt: heardAt,
  });
  const isLost = outcome === CookOutcome.Lost || outcome === CookOutcome.Unknown;
  if (isIdle && !takeoverOutcomes.includes(outcome) && (isLost || hasReturned)) {
    const isFinished = yield* select(isRecipeFinishedSelector, { recipeId });
    const isColdNow = isFinished && before === KEEP_WARM;
    const loss = outcome === CookOutcome.Done ? undefined : outcome;
    const lossOutcome = isColdNow ? CookOutcome.Lost : loss;
    yield* put(guidedCookingActions.reportLostCook({ recipeId, deviceId, outcome: lossOutcome, newsUntil }));
    return true;
  }
  // End the recipe if the cooker was busy, or if someone else uses it now. Even a cooker that was only heating up or
  // stopped may contain food.
  const isEnded = wasBusy || takeoverOutcomes.includes(outcome);
  if (isEnded) yield* endStoppedRecipe(device, newsUntil);
  return isEnded;
}

/**
 * Whether a recipe still needs the cook that its cooker has ended. Some steps are complete as soon as the cooker has
 * the cook, even before Start is pressed. Their cook is still needed if it has never begun.
 */
function isStillNeeded(state: RootState, recipe: { recipeId: string }, outcome: CookOutcome): boolean {
  if (outcome !== CookOutcome.NotBegun) return interruptingOutcomes.includes(outcome);
  return isMagicStackStepSelector(state, { ...recipe, index: progressIndexSelector(state, recipe) - 1 });
}

/**
 * Waits for the outcome of a request to end the recipe. If the request fails, for example offline, the recipe
 * continues. Its cook, which this phone has already ended, then counts as lost.
 */
function* handleFailedRecipeEnd(
  { recipeId }: { recipeId: string },
  handleEnd: (lossOutcome: CookOutcome) => SagaGenerator<void>,
) {
  const { success, failed } = guidedRequests.deleteGuidedSession;
  if (!(yield* takeOutcome(success, failed, { recipeId })).succeeded) yield* handleEnd(CookOutcome.EndedHere);
}

/** Handles a cooker that has stopped before the recipe's food is done, or is no longer linked to the recipe. */
export const handleRecipeCookInterruption = withErrorLogging(
  'error processing the cook of a recipe: ',
  function* (change: DeviceChange) {
    const { device, previous } = change;
    const target = getLinkedRecipe(device);
    // Skip appliances without a guided recipe on this phone. If the cooker worked for another phone or for a recipe
    // document (`guidedCookingV2`), there is nothing to end or restart.
    if (!target.recipeId || !previous.state) return;
    const isUnlinked = previous.state.gc_link && !device.state?.gc_link;
    const wasCooking = cookingStates.includes(
      getCookerStateForRecipe(device, previous.state).operating_state,
    );
    const isOver = wasCooking && getCookerStateForRecipe(device, device.state).operating_state === STANDBY;
    if (!isUnlinked && !isOver) return;
    const lastReport = getCookerStageReport(previous.state, Date.now());
    const { outcome, newsUntil } = yield* resolveRecipeCookEnd(device, lastReport, previous.state.heardAt);
    const end: CookEnd = { outcome: wasCooking ? outcome : undefined, newsUntil };
    function* handleEnd(lossOutcome?: CookOutcome) {
      if (isUnlinked && (yield* processGuidedCookingLinking(change, end))) return;
      if (isOver && (outcome === lossOutcome || (yield* select(isStillNeeded, target, outcome)))) {
        yield* put(guidedCookingActions.reportLostCook({ ...target, ...end }));
      }
    }
    // While the user is ending the recipe, nobody needs to know that its cook has ended. Handle that end only if ending
    // the recipe fails.
    if (yield* select(deleteGuidedSessionLoadingSelector, target))
      yield* fork(handleFailedRecipeEnd, target, handleEnd);
    else yield* handleEnd();
  },
);
