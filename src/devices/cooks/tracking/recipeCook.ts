import { call, delay, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { logEvent } from '@/platform/analytics';
import { guarded } from '@/state/access/guarded';
import { takeOutcome } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestFamily';
import type { CookState, DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import { guidedCookingActions, guidedRequests } from '@/state/guidedCooking/actions';
import {
  deleteGuidedSessionLoadingSelector,
  isMagicStackStepSelector,
  isRecipeFinishedSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { CookFate, recipeLosses } from '@/state/process/fate';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookerWord } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { judgeEnd } from './judgeEnd';
import { getNewsEnd, readCookerWord } from './plannedEnd';
import { hasJustReturned } from './returns';

/** An appliance as it is now and as it was before. */
export interface Change {
  device: DeviceRecord;
  previous: DeviceRecord;
}

/** The guided recipe that an appliance cooks for. */
export const targetOf = ({ device_id: deviceId = '', recipeId, guidedId }: DeviceRecord) => ({
  deviceId,
  recipeId: recipeId === undefined ? '' : String(recipeId),
  guidedId,
});

/** Has people told something of an appliance. */
export const raise = (device: DeviceRecord, request: GlobalErrorRequest) => {
  const target = targetOf(device);
  const about = { deviceId: target.deviceId, params: target };
  return put(globalErrorActionCreators.processErrorMessage({ ...about, ...request }));
};

const { BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM, STANDBY } = OPERATING_STATE;
const { PENDING_COOKING, DELAY_START, PREHEATING, PREHEAT_DONE, STOP } = OPERATING_STATE;
const busyStates: readonly (number | undefined)[] = [BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM];
/** The food isn't done. */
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
/** Others wait meanwhile. */
const DELETE_LIMIT_MS = 10_000;

function* endRecipe({ recipeId }: ReturnType<typeof targetOf>): SagaGenerator<void> {
  for (let attempt = 0; attempt < DELETE_ATTEMPTS; attempt += 1) {
    if ((yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }))?.succeeded) return;
  }
}

/** Somebody has stopped the cooker in the middle of its recipe, which can't go on. */
export function* tellOfStop(device: DeviceRecord, newsUntil: number): SagaGenerator<void> {
  const target = targetOf(device);
  yield* race({ end: call(endRecipe, target), timeout: delay(DELETE_LIMIT_MS) });
  if (Date.now() >= newsUntil) return;
  yield* raise(device, { code: 'gc_unlink_error', newsUntil });
  logEvent('gc.error.set', {
    session_id: target.guidedId ?? '',
    recipe_id: target.recipeId,
    error_code: 'gc_unlink_error',
  });
}

/** Somebody has taken the cooker. In all other cases it has forgotten the recipe together with the cook. */
const takings: readonly (CookFate | undefined)[] = [CookFate.Ended, CookFate.Replaced];

/** A cooker's state as its recipe sees it, which has nothing of somebody else's cook. */
export const seeForRecipe = ({ sessionId }: DeviceRecord, state: CookState = {}): CookState => {
  const isForeign =
    ![sessionId, state.session_id].includes(undefined) && String(state.session_id) !== String(sessionId);
  return isForeign ? { ...state, operating_state: STANDBY } : state;
};

interface CookEnd {
  fate?: CookFate;
  /** Until when somebody waits for that food, in ms. */
  newsUntil: number;
}

/** What became of a recipe's cook, by what the cooker had said of it before. */
export function* judgeRecipe(
  device: DeviceRecord,
  lastWord: CookerWord,
  timestamp?: number,
): SagaGenerator<Required<CookEnd>> {
  const { deviceId, guidedId = '', recipeId } = targetOf(device);
  const sessionId = String(device.sessionId ?? guidedId);
  const type = COOKING_CATEGORY.GUIDED_COOKING;
  const { cancelledAt, lastWord: { oldError } = {} } =
    (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  const process = { type, recipeId, deviceId, timestamp, lastWord: { ...lastWord, oldError }, cancelledAt };
  const now = Date.now();
  const fate = yield* select(judgeEnd, { sessionId, process }, now);
  const isOwnWish = fate === CookFate.NotBegun && cancelledAt;
  const newsUntil = yield* select(getNewsEnd, process, now);
  return { fate: isOwnWish ? CookFate.EndedHere : fate, newsUntil };
}

/** The cooker is out of its recipe: somebody has taken it, or its power was gone. Gives whether the recipe has heard by that of its cook. */
function* processGuidedCookingLinking(
  { device, previous }: Change,
  { fate, newsUntil }: CookEnd,
): SagaGenerator<boolean> {
  const { deviceId, recipeId } = targetOf(device);
  const { operating_state: before, heardAt } = previous.state ?? {};
  const wasBusy = busyStates.includes(before);
  const isIdle = device.state?.operating_state === STANDBY;
  // An idle cooker may also have been taken out by hand while the app was closed.
  const hasReturned = hasJustReturned(deviceId, Date.now(), {
    wasSeenGoing: !fate && !wasBusy,
    knewAt: heardAt,
  });
  const isLost = fate === CookFate.Lost || fate === CookFate.Unknown;
  if (isIdle && !takings.includes(fate) && (isLost || hasReturned)) {
    const isFinished = yield* select(isRecipeFinishedSelector, { recipeId });
    const isColdNow = isFinished && before === KEEP_WARM;
    const loss = fate === CookFate.Done ? undefined : fate;
    const lostBy = isColdNow ? CookFate.Lost : loss;
    yield* put(guidedCookingActions.loseCook({ recipeId, deviceId, fate: lostBy, newsUntil }));
    return true;
  }
  // Food may lie in a pot that heats up or stands, too.
  const isEnded = wasBusy || takings.includes(fate);
  if (isEnded) yield* tellOfStop(device, newsUntil);
  return isEnded;
}

/**
 * Whether a recipe lacks the cook that its cooker has ended. Some steps are done as soon as the cooker has them, though nobody has
 * pressed its key yet.
 */
function isMissed(state: RootState, recipe: { recipeId: string }, fate: CookFate): boolean {
  if (fate !== CookFate.NotBegun) return recipeLosses.includes(fate);
  return isMagicStackStepSelector(state, { ...recipe, index: progressIndexSelector(state, recipe) - 1 });
}

/** A recipe that somebody ends may stay, as when the phone is offline, and then lacks also what this phone has ended for it. */
function* ifItGoesOn({ recipeId }: { recipeId: string }, settle: (lost: CookFate) => SagaGenerator<void>) {
  const { success, failed } = guidedRequests.deleteGuidedSession;
  if (!(yield* takeOutcome(success, failed, { recipeId })).succeeded) yield* settle(CookFate.EndedHere);
}

/** What a recipe's cooker does for it is over before the food is done, or the cooker has left the recipe. */
export const processRecipeCook = guarded(
  'error processing the cook of a recipe: ',
  function* (change: Change) {
    const { device, previous } = change;
    const target = targetOf(device);
    // It worked for a recipe document, or for somebody else's phone: there is no recipe here to end or to start over.
    if (!target.recipeId || !previous.state) return;
    const isUnlinked = previous.state.gc_link && !device.state?.gc_link;
    const wasCooking = cookingStates.includes(seeForRecipe(device, previous.state).operating_state);
    const isOver = wasCooking && seeForRecipe(device, device.state).operating_state === STANDBY;
    if (!isUnlinked && !isOver) return;
    const lastWord = readCookerWord(previous.state, Date.now());
    const { fate, newsUntil } = yield* judgeRecipe(device, lastWord, previous.state.heardAt);
    const end: CookEnd = { fate: wasCooking ? fate : undefined, newsUntil };
    function* settle(lost?: CookFate) {
      if (isUnlinked && (yield* processGuidedCookingLinking(change, end))) return;
      if (isOver && (fate === lost || (yield* select(isMissed, target, fate)))) {
        yield* put(guidedCookingActions.loseCook({ ...target, ...end }));
      }
    }
    // A person who ends the recipe lets the cooker go, also one that cooks something else by now.
    if (yield* select(deleteGuidedSessionLoadingSelector, target)) yield* fork(ifItGoesOn, target, settle);
    else yield* settle();
  },
);
