import { delay, join, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, isErrorWithCode } from '@/base/errors';
import { takePayload } from '@/state/access/outcome';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import type { StartCookCommand } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { deletedProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { requestCookIds } from './requestCookIds';
import { startCookSaga } from './startCook';

type OwnCook = StartCookCommand & { sessionId: string };

/**
 * Whether an error means that the appliance has refused. After a timeout it may have accepted the command, and its next
 * report will show that.
 */
export const isRefusal = (error: unknown) =>
  !!error && !(isErrorWithCode(error) && error.code === APP_ERROR.REQUEST_TIMED_OUT);

/**
 * Ends a cook that is no longer wanted, if the appliance has begun it. `error` is the error of the attempt to start it,
 * if there was one.
 */
export function* endUnwantedCook({ deviceId, sessionId }: OwnCook, error: unknown): SagaGenerator<void> {
  if (isRefusal(error)) return;
  const cooks = yield* requestCookIds(deviceId);
  // If the appliance doesn't answer, allow the cook to reappear. Otherwise it could heat unnoticed.
  if (!cooks) yield* put(processActionCreators.undoProcessDeletion(sessionId));
  else if (cooks.includes(sessionId)) yield* put(processActionCreators.endCook({ deviceId, sessionId }));
}

const updateCookRecord = (sessionId: string, process: Pick<CookProcess, 'toldDeviceId' | 'takenAt'>) =>
  put(processActionCreators.updateUniqueProcess({ sessionId, process }));

/** Records which appliance the cook was sent to, so that the recipe knows that it may have begun. */
export const storeSentDeviceId = (sessionId: string, deviceId: string) =>
  updateCookRecord(sessionId, { toldDeviceId: deviceId, takenAt: undefined });

/** Records when the appliance accepted the cook. Reports from before that time are about its previous cook. */
export const storeAcceptedTime = (sessionId: string) =>
  updateCookRecord(sessionId, { toldDeviceId: undefined, takenAt: Date.now() });

const REPORT_LIMIT_MS = 3000;

const takeReport = (cook: OwnCook) =>
  takePayload(
    processActionCreators.updateUniqueProcess,
    ({ sessionId, process }) =>
      String(sessionId) === cook.sessionId && (process.inSession === true || !!process.applianceSession),
  );

function isRecipeOver(state: RootState, sessionId: string): boolean {
  const { isLeftUnheard, guidedId } = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
  return deletedProcessesSelector(state).includes(sessionId) || (!!isLeftUnheard && !guidedId);
}

/**
 * Ends a cook whose recipe was ended before the appliance had reported the cook. The recipe itself couldn't do this,
 * because it didn't know yet that the cook had begun.
 */
function* endIfRecipeOver(cook: OwnCook, failure: unknown): SagaGenerator<void> {
  const isOver = (state: RootState) => isRecipeOver(state, cook.sessionId);
  if (!failure && !(yield* select(isOver))) yield* race([takeReport(cook), delay(REPORT_LIMIT_MS)]);
  if (yield* select(isOver)) yield* endUnwantedCook(cook, failure);
}

/** Starts the cook, even if nobody waits for the result any more: a cook that has begun must be recorded. */
function* start(cook: OwnCook): SagaGenerator<unknown> {
  let failure: unknown;
  try {
    yield* startCookSaga(cook);
  } catch (error) {
    failure = error;
  }
  yield* spawnUntilSignOut(endIfRecipeOver, cook, failure);
  return failure;
}

/**
 * Starts a recipe's cook. Returns the error, or undefined as soon as the appliance has accepted or reported the cook.
 */
export function* startRecipeCook(cook: OwnCook): SagaGenerator<unknown> {
  yield* storeSentDeviceId(cook.sessionId, cook.deviceId);
  const task = yield* spawnUntilSignOut(start, cook);
  const { answer, report } = yield* race({
    answer: join(task),
    report: takeReport(cook),
  });
  const error = report ? undefined : answer;
  if (!error) yield* storeAcceptedTime(cook.sessionId);
  else if (isRefusal(error)) yield* updateCookRecord(cook.sessionId, { toldDeviceId: undefined });
  return error;
}
