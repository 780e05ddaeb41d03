/*
 * Fetches the catalogues of guided actions and their values, and clears stored cooking data that
 * no longer fits together. `served` ties each worker to a request, and `storedDataSaga` registers
 * them all. `fetchData` doesn't fetch by itself: it sends the two smaller requests and waits for
 * both, so their workers have to be registered as well. The clean-up deletes everything or just
 * the mismatches, depending on the stored migration status.
 */
import { all, call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { type RequestActionFamily, sendRequest } from '@/state/access/requestActionFamily';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { findOrphanedGuidedData } from '@/state/guidedCooking/lookups';
import { guidedSessionsSelector } from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { served, serveEvery, serveLatest } from '../serve';
import { storeRecipeAssignment } from './deviceRecord';

/** Returns a list's entries, keyed by one of their fields. A response without data counts as an empty list. */
const keyBy = <Name extends string, Entry extends Record<Name, string>>(entries: Entry[], name: Name) =>
  Object.fromEntries((Array.isArray(entries) ? entries : []).map((entry) => [entry[name], entry]));

const getActions = served(requests.getGuidedCookingActions, function* () {
  const entries = yield* fetchApi({ ...DEVICES_SERVICE, functionName: 'getActions' });
  // If two entries share a command, the later one wins, because `Object.fromEntries` overwrites
  // earlier keys.
  yield* put(actions.setGuidedCookingActions(keyBy(entries, 'command')));
});

const getActionValues = served(requests.getGuidedCookingActionValues, function* () {
  const entries = yield* fetchApi({ ...DEVICES_SERVICE, functionName: 'getActionValues' });
  yield* put(actions.setGuidedCookingActionValues(keyBy(entries, 'code')));
});

const FETCH_LIMIT_MS = 10_000;

/**
 * Sends a request for data, and returns once it has succeeded. After a failure it waits, so that `fetchData` reaches
 * its time limit and fails.
 */
function* load(family: RequestActionFamily): SagaGenerator<void> {
  const outcome = yield* sendRequest(family, undefined);
  // A missing outcome counts as a failure too. This wait starts later than the timer in
  // `fetchData`: after a failure at 2 s it would end at 12 s, so the timer wins the race at 10 s.
  if (!outcome?.succeeded) yield* delay(FETCH_LIMIT_MS);
}

const fetchData = served(requests.fetchData, function* () {
  // `race` leaves the loser's key undefined and cancels it, and `delay` yields true. So `isLate`
  // is set just when ten seconds pass before both requests have succeeded.
  const { isLate } = yield* race({
    loaded: all([call(load, getActions), call(load, getActionValues)]),
    isLate: delay(FETCH_LIMIT_MS),
  });
  if (isLate) {
    throw Errors.RequestTimedOut({
      message: 'Failed to fetch all guided cooking data',
      translationKey: 'errors:guidedCooking.failedToFetchData',
    });
  }
});

/** Deletes all stored cooks, because their format is unknown. */
function* deleteAllData() {
  yield* put(processActionCreators.resetProcesses());
  yield* put(actions.deleteAllSessions());
  yield* put(globalTimerActions.deleteAllTimers());
  yield* put(actions.setMigrationStatus(true));
  const cookingCategory = COOKING_CATEGORY.GUIDED_COOKING;
  yield* put(deviceActionCreators.deregisterAllRecordedDataByCookingCategory({ cookingCategory }));
}

function* deleteMismatches() {
  const processes = yield* select(uniqueProcessesSelector);
  const guidedCookingState = yield* select(({ GuidedCooking }) => GuidedCooking);
  const { guidedIds, processIds, recipeIds } = findOrphanedGuidedData({ guidedCookingState, processes });
  for (const sessionId of processIds) yield* put(processActionCreators.removeProcess({ sessionId }));
  for (const recipeId of recipeIds) yield* put(actions.removeActiveRecipe({ recipeId }));
  for (const guidedId of guidedIds) yield* put(actions.deleteGuidedSessionSet({ guidedId }));

  // Sessions are read after the deletions above, so they show what is left. `processes` is the
  // earlier snapshot, which still tells who owned the removed processes.
  const sessions = yield* select(guidedSessionsSelector);
  const owners = processIds.map((key) => processes[key]?.guidedId ?? '');
  // The set merges ids that come from both lists. A recipe that has lost a process but still has
  // its session keeps its timers and recorded data.
  for (const guidedId of new Set([...guidedIds, ...owners])) {
    if (sessions[guidedId]) continue;
    yield* put(globalTimerActions.deleteTimersByGuidedId({ guidedId }));
    yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: guidedId }));
  }
  // A device can name a recipe without a session even if no process did, so all devices are
  // checked.
  for (const [deviceId, { guidedId }] of Object.entries(yield* select(uniqueDevicesSelector))) {
    if (guidedId && !sessions[guidedId]) yield* storeRecipeAssignment(deviceId);
  }
}

const processGuidedCookingData = served(requests.processGuidedCookingData, function* () {
  const isMigrated = yield* select(({ GuidedCooking }) => GuidedCooking.migrationStatus);
  yield* isMigrated ? deleteMismatches() : deleteAllData();
});

/** Loads and checks what guided recipes need when the app starts. */
export function* storedDataSaga() {
  yield* serveLatest(fetchData);
  yield* serveEvery(getActions);
  yield* serveEvery(getActionValues);
  yield* serveLatest(processGuidedCookingData);
}
