import { join, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { APP_ERROR, isErrorWithCode } from '@/base/errors';
import { takePayload } from '@/state/access/outcome';
import type { StartCook } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { deletedProcessesSelector } from '@/state/process/selectors';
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

/** The start goes on when nobody waits any more: a cook that began has to be written down. */
function* start(cook: OwnCook): SagaGenerator<unknown> {
  let failure: unknown;
  try {
    yield* startCookSaga(cook);
  } catch (error) {
    failure = error;
  }
  // Its recipe was ended meanwhile.
  if ((yield* select(deletedProcessesSelector)).includes(cook.sessionId)) yield* endLate(cook, failure);
  return failure;
}

/** Starts a recipe's cook. Gives what went wrong; nothing as soon as the appliance has said yes, or tells of the cook. */
export function* startAndWait(cook: OwnCook): SagaGenerator<unknown> {
  const task = yield* spawn(start, cook);
  const { answer, report } = yield* race({
    answer: join(task),
    report: takePayload(
      processActionCreators.updateUniqueProcess,
      ({ sessionId, process }) =>
        String(sessionId) === cook.sessionId && (process.inSession === true || !!process.applianceSession),
    ),
  });
  return report ? undefined : answer;
}
