import { all, call, put, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { cancelCookAndWait } from '@/devices/cooks/commands/cancelCookAndWait';
import { hasFullAccess } from '@/devices/cooks/ownership';
import { sendRequest } from '@/state/access/requestFamily';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';

const ANSWER_LIMIT_MS = 5000;
const RECIPE_LIMIT_MS = 8000;

function* endProcess(key: string, process: CookProcess) {
  const { sessionId = key, deviceId = '' } = process;
  // Nothing cooks for the recipe.
  if (isDocumentRecord(process) && !deviceId) {
    yield* put(actions.removeProcess({ sessionId, userIntended: true }));
    return;
  }
  if (!(yield* hasFullAccess({ sessionId, deviceId }))) return;
  const error = yield* cancelCookAndWait({ deviceId, sessionId }, ANSWER_LIMIT_MS);
  if (error) throw error;
  yield* put(actions.removeProcess({ sessionId, userIntended: true }));
}

/** Nobody leaves before the recipe has stopped its appliance. */
function* endRecipe({ recipeId = '' }: CookProcess) {
  const limit = { timeoutMs: RECIPE_LIMIT_MS };
  const outcome = yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }, limit);
  if (!outcome?.succeeded) throw outcome?.payload ?? Errors.RequestTimedOut();
}

/** Ends every cook that is the user's own, for somebody who leaves the account. */
export function* clearAllProcesses() {
  try {
    const processes = Object.entries(yield* select(uniqueProcessesSelector));
    const isGuided = ([, process]: (typeof processes)[number]) =>
      process.type === COOKING_CATEGORY.GUIDED_COOKING && !isDocumentRecord(process);
    yield* all(processes.filter(isGuided).map(([, process]) => call(endRecipe, process)));
    for (const [key, process] of processes) if (!isGuided([key, process])) yield* endProcess(key, process);
    yield* put(actions.clearDeletedProcesses());
    yield* put(actions.clearAllProcessesSuccess());
    yield* put(actions.clearSessionDetails());
  } catch (error) {
    workerLog.error('clearAllProcesses saga error: ', error);
    yield* put(actions.clearAllProcessesFailed(getPromiseError(error)));
  }
}
