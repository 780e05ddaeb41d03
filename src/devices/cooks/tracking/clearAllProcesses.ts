import { put, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { cancelCookAndWait } from '@/devices/cooks/commands/cancelCookAndWait';
import { hasFullAccess } from '@/devices/cooks/ownership';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';

const ANSWER_LIMIT_MS = 5000;

function* endProcess(key: string, { sessionId = key, deviceId = '' }: CookProcess) {
  if (!(yield* hasFullAccess({ sessionId, deviceId }))) return;
  const error = yield* cancelCookAndWait({ deviceId, sessionId }, ANSWER_LIMIT_MS);
  if (error) throw error;
  yield* put(actions.removeProcess({ sessionId, userIntended: true }));
}

/** Ends every cook that is the user's own, for somebody who leaves the account. */
export function* clearAllProcesses() {
  try {
    for (const [key, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
      const { type, recipeId = '' } = process;
      if (type === COOKING_CATEGORY.GUIDED_COOKING) {
        yield* put(guidedCookingActions.deleteGuidedSession({ recipeId }));
      } else yield* endProcess(key, process);
    }
    yield* put(actions.clearDeletedProcesses());
    yield* put(actions.clearAllProcessesSuccess());
    yield* put(actions.clearSessionDetails());
  } catch (error) {
    workerLog.error('clearAllProcesses saga error: ', error);
    yield* put(actions.clearAllProcessesFailed(getPromiseError(error)));
  }
}
