import type { Task } from 'redux-saga';
import { fork, join, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookWish, HubCookChange } from '@/state/device/hubCookChange';
import { deviceNameSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getInternalTemp, parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { cookWishSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import type { CommandFate } from '../judgeCommand';
import { carryOut, type Known, planRemoval } from './changes';
import type { HubCook } from './hubWord';
import { findRemoval } from './removal';

/** What a cook will be like, as people are shown it until the hub has it. */
function* foresee(cook: HubCook, change: HubCookChange): SagaGenerator<CookWish> {
  if (!('targetTemp' in change)) return change;
  const process = yield* select(uniqueProcessSelector, { processId: cook.sessionId });
  const wish = yield* select(cookWishSelector, cook);
  const removal = wish?.removeTemp ?? getInternalTemp(process && findRemoval(process));
  const target = wish?.targetTemp ?? process?.target_temp;
  const removeTemp = yield* planRemoval(cook, { target, removal }, change);
  // The hub may have to give up the rest until it has the next call for the food.
  const { restTime } = parseCookingStateNotifications(process?.cooking_state_notifications);
  const restSec = wish?.restSec ?? restTime;
  return { targetTemp: change.targetTemp, ...omitUnset({ removeTemp, restSec }) };
}

/** Of one cook. */
interface Changes extends Known {
  /** The latest, which waits for those before it. */
  last?: Task<unknown>;
}

/**
 * Changes hubs' running cooks, whatever becomes of the view that asked for it. A cook's changes are carried out one after the other,
 * each by what the hub has by then, and people hear of what it hasn't done.
 */
export function* followChanges() {
  const cooks = new Map<string, Changes>();

  function* runAfter(previous: Task | undefined, cook: HubCook, changes: Changes, change: HubCookChange) {
    if (previous) yield* join(previous);
    try {
      return yield* carryOut(cook, changes, change);
    } catch (error) {
      workerLog.error('changeHubCook error:', error);
      return 'unknown' satisfies CommandFate;
    }
  }

  function* follow({ payload }: ReturnType<typeof deviceActionCreators.changeHubCook>): SagaGenerator<void> {
    const { deviceId, sessionId, requestId, change } = payload;
    const cook = { deviceId, sessionId };
    const own = { deviceId, requestId };
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const changes = cooks.get(sessionId) ?? { target: process?.target_temp };
    cooks.set(sessionId, changes);
    yield* commandRequestPromise({ ...own, loading: true });
    yield* put(processActionCreators.wishCook({ sessionId, wish: yield* foresee(cook, change) }));
    if ('targetTemp' in change) {
      const shown = { target_temp: change.targetTemp };
      yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: shown }));
    }
    const task: Task<CommandFate> = yield* fork(runAfter, changes.last, cook, changes, change);
    changes.last = task;
    const fate = (yield* join(task)) as CommandFate;
    if (changes.last === task) {
      cooks.delete(sessionId);
      yield* put(processActionCreators.wishCook({ sessionId }));
    }
    const error = fate === 'done' ? undefined : Errors.RequestFailed().promiseError;
    yield* commandRequestPromise({ ...own, error, data: {} });
    // Nobody misses the change of a cook that has ended meanwhile.
    if (!error || !(yield* select(uniqueProcessSelector, { processId: sessionId }))) return;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
  }

  yield* takeEvery(deviceActionCreators.changeHubCook, follow);
}
