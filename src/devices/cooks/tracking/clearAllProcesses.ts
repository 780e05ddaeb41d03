/*
 * Ends cooks in two passes: first the recipes, side by side, and then, unless only recipes are to
 * end, the remaining cooks one after another. A recipe hands its error back as a value, and the
 * first error found is thrown once the recipes have finished, which skips the second pass.
 * Whatever is thrown leads to the failure action, so the final clean-up and the success action run
 * only if nothing was thrown.
 */
import { all, call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { cancelCookAndWait } from '@/devices/cooks/commands/cancelCookAndWait';
import { hasFullAccess } from '@/devices/cooks/ownership';
import { COMMAND_SEQUENCE_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { sendRequest } from '@/state/access/requestActionFamily';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { pickRecipeCooks } from '@/state/waiting/picks';

function* endProcess(key: string, process: CookProcess) {
  // The record's key stands in for a missing `sessionId`. A missing `deviceId` becomes an empty
  // string, which the next check takes as no appliance.
  const { sessionId = key, deviceId = '' } = process;
  // If no appliance is cooking for the recipe, only remove its record.
  if (isDocumentCook(process) && !deviceId) {
    yield* put(actions.removeProcess({ sessionId, userIntended: true }));
    return;
  }
  // A cook without full access keeps its record, and skipping it doesn't count as a failure.
  if (!(yield* hasFullAccess({ sessionId, deviceId }))) return;
  const error = yield* cancelCookAndWait({ deviceId, sessionId });
  if (error) throw error;
  // Comes after the cancelling, so that a cook that couldn't be cancelled keeps its record.
  yield* put(actions.removeProcess({ sessionId, userIntended: true }));
}

/**
 * Ends a recipe and waits until its appliance has stopped. Returns the error instead of throwing it, so that the other
 * recipes end anyway.
 */
function* endRecipe([key, process]: [string, CookProcess]): SagaGenerator<unknown> {
  try {
    if (isDocumentCook(process)) {
      yield* endProcess(key, process);
      return undefined;
    }
    const limit = { timeoutMs: COMMAND_SEQUENCE_LIMIT_MS };
    const { recipeId = '' } = process;
    const outcome = yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }, limit);
    // If there is no outcome, or a failed one without a payload, the recipe counts as timed out.
    return outcome?.succeeded ? undefined : (outcome?.payload ?? Errors.RequestTimedOut());
  } catch (error) {
    return error;
  }
}

/** Ends the user's recipes. Unless `isOnlyForRecipes` is set, also ends all other cooks that are the user's own. */
export function* clearAllProcesses({ payload }: ReturnType<typeof actions.clearAllProcesses>) {
  try {
    const processes = yield* select(uniqueProcessesSelector);
    const recipes = pickRecipeCooks(processes);
    const failures = yield* all(Object.entries(recipes).map((recipe) => call(endRecipe, recipe)));
    const failure = failures.find((error) => error);
    if (failure) throw failure;
    const isForAll = !payload?.isOnlyForRecipes;
    for (const [key, process] of isForAll ? Object.entries(processes) : []) {
      // `processes` was read before the recipes ended and still contains them, so they are skipped
      // here. An error in one cook leaves the cooks after it untouched.
      if (!(key in recipes)) yield* endProcess(key, process);
    }
    yield* put(actions.clearDeletedProcesses());
    yield* put(actions.clearAllProcessesSuccess());
    if (isForAll) yield* put(actions.clearSessionDetails());
  } catch (error) {
    workerLog.error('clearAllProcesses saga error: ', error);
    yield* put(actions.clearAllProcessesFailed(getPromiseError(error)));
  }
}
