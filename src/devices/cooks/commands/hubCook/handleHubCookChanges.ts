import type { Task } from 'redux-saga';
import { fork, join, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubCookChange, PendingCookChange } from '@/state/device/hubCookChange';
import { deviceNameSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getAlertTemperature, parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { pendingCookChangeSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import type { CommandOutcome } from '../awaitCommandOutcome';
import { findReportedTarget, getNewRemovalTemp, type KnownTarget, sendCookChange } from './changes';
import type { HubCook } from './hubQueries';
import { findRemovalAlert } from './removalAlert';

/** Returns the values that the app shows until the hub has the change. */
function* getPendingValues(cook: HubCook, change: HubCookChange): SagaGenerator<PendingCookChange> {
  if (!('targetTemp' in change)) return change;
  const process = yield* select(uniqueProcessSelector, { processId: cook.sessionId });
  const pendingChange = yield* select(pendingCookChangeSelector, cook);
  const removal = pendingChange?.removeTemp ?? getAlertTemperature(process && findRemovalAlert(process));
  const target = pendingChange?.targetTemp ?? process?.target_temp;
  const removeTemp = yield* getNewRemovalTemp(cook, { target, removal }, change);
  // Keep showing the resting time, even if the hub has to drop it until the next alert is set up.
  const { restTime } = parseCookingStateNotifications(process?.cooking_state_notifications);
  const restSec = pendingChange?.restSec ?? restTime;
  return { targetTemp: change.targetTemp, ...omitUnset({ removeTemp, restSec }) };
}

/** Pending changes of one cook. */
interface Changes extends KnownTarget {
  /** The latest change. It waits for the earlier ones. */
  last?: Task<unknown>;
}

/**
 * Changes running cooks of hubs, even after the view has closed. The changes of one cook are sent one after the other,
 * each based on what the hub has by then. Informs the user if a change fails.
 */
export function* handleHubCookChanges() {
  const cooks = new Map<string, Changes>();

  function* runAfter(previous: Task | undefined, cook: HubCook, changes: Changes, change: HubCookChange) {
    if (previous) yield* join(previous);
    try {
      return yield* sendCookChange(cook, changes, change);
    } catch (error) {
      workerLog.error('changeHubCook error:', error);
      return 'unknown' satisfies CommandOutcome;
    }
  }

  function* follow({ payload }: ReturnType<typeof deviceActionCreators.changeHubCook>): SagaGenerator<void> {
    const { deviceId, sessionId, requestId, change } = payload;
    const cook = { deviceId, sessionId };
    const ids = { deviceId, requestId };
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const changes = cooks.get(sessionId) ?? { target: process?.target_temp };
    cooks.set(sessionId, changes);
    yield* commandRequestPromise({ ...ids, loading: true });
    yield* put(
      processActionCreators.updatePendingCookChange({
        sessionId,
        change: yield* getPendingValues(cook, change),
      }),
    );
    if ('targetTemp' in change) {
      const shown = { target_temp: change.targetTemp };
      yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: shown }));
    }
    const task: Task<CommandOutcome> = yield* fork(runAfter, changes.last, cook, changes, change);
    changes.last = task;
    const outcome = (yield* join(task)) as CommandOutcome;
    if (changes.last === task) {
      cooks.delete(sessionId);
      yield* put(processActionCreators.updatePendingCookChange({ sessionId }));
    }
    const error = outcome === 'done' ? undefined : Errors.RequestFailed().promiseError;
    yield* commandRequestPromise({ ...ids, error, data: {} });
    // If the cook has ended meanwhile, the failure doesn't matter.
    if (!error || !(yield* select(uniqueProcessSelector, { processId: sessionId }))) return;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
  }

  /**
   * Stores the target that a hub reports. The phone may have known only an old one when the user made the change, for
   * example because it had just woken up.
   */
  function storeTarget({ payload }: ReturnType<typeof processActionCreators.notify>): void {
    const { deviceId } = payload;
    for (const [sessionId, changes] of cooks)
      changes.target = findReportedTarget({ deviceId, sessionId }, payload) ?? changes.target;
  }

  yield* takeEvery(processActionCreators.notify, storeTarget);
  yield* takeEvery(deviceActionCreators.changeHubCook, follow);
}
