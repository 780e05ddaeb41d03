import { delay, join, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, isErrorWithCode } from '@/base/errors';
import { takePayload } from '@/state/access/outcome';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import type { StartCook } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { deletedProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { askForCooks } from './askForCooks';
import { startCookSaga } from './startCook';

type OwnCook = StartCook & { sessionId: string };

/** Silence is no refusal: the appliance may have taken the command, and says so when it is heard of again. */
export const isRefusal = (error: unknown) =>
  !!error && !(isErrorWithCode(error) && error.code === APP_ERROR.REQUEST_TIMED_OUT);

/** Nobody wants the cook any more that the appliance may have begun. `error` is what its start came to. */
export function* endLate({ deviceId, sessionId }: OwnCook, error: unknown): SagaGenerator<void> {
  if (isRefusal(error)) return;
  const cooks = yield* askForCooks(deviceId);
  // One that can't be asked must not heat unseen later.
  if (!cooks) yield* put(processActionCreators.forgetDeletedProcess(sessionId));
  else if (cooks.includes(sessionId)) yield* put(processActionCreators.endCook({ deviceId, sessionId }));
}

const note = (sessionId: string, process: Pick<CookProcess, 'toldDeviceId' | 'takenAt'>) =>
  put(processActionCreators.updateUniqueProcess({ sessionId, process }));

/** The recipe has to know of an appliance that may cook for it without having said so. */
export const noteTold = (sessionId: string, toldDeviceId: string) =>
  note(sessionId, { toldDeviceId, takenAt: undefined });

/** It has agreed to cook. What it still says of its last cook isn't about this one. */
export const noteTaken = (sessionId: string) =>
  note(sessionId, { toldDeviceId: undefined, takenAt: Date.now() });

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

/** Its recipe may end before the appliance has said that it cooks, and then doesn't know what there is to end. */
function* endWhenLeft(cook: OwnCook, failure: unknown): SagaGenerator<void> {
  const isLeft = (state: RootState) => isRecipeOver(state, cook.sessionId);
  if (!failure && !(yield* select(isLeft))) yield* race([takeReport(cook), delay(REPORT_LIMIT_MS)]);
  if (yield* select(isLeft)) yield* endLate(cook, failure);
}

/** The start goes on when nobody waits any more: a cook that began has to be written down. */
function* start(cook: OwnCook): SagaGenerator<unknown> {
  let failure: unknown;
  try {
    yield* startCookSaga(cook);
  } catch (error) {
    failure = error;
  }
  yield* spawnForPerson(endWhenLeft, cook, failure);
  return failure;
}

/** Starts a recipe's cook. Gives what went wrong; nothing as soon as the appliance has said yes, or tells of the cook. */
export function* startAndWait(cook: OwnCook): SagaGenerator<unknown> {
  yield* noteTold(cook.sessionId, cook.deviceId);
  const task = yield* spawnForPerson(start, cook);
  const { answer, report } = yield* race({
    answer: join(task),
    report: takeReport(cook),
  });
  const error = report ? undefined : answer;
  if (!error) yield* noteTaken(cook.sessionId);
  else if (isRefusal(error)) yield* note(cook.sessionId, { toldDeviceId: undefined });
  return error;
}
