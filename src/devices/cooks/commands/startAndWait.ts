import { join, race, type SagaGenerator, spawn } from 'typed-redux-saga';
import { takePayload } from '@/state/access/outcome';
import type { StartCook } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { startCookSaga } from './startCook';

/** The start goes on when nobody waits any more: a cook that began has to be written down. */
function* start(cook: StartCook): SagaGenerator<unknown> {
  try {
    yield* startCookSaga(cook);
    return undefined;
  } catch (error) {
    return error;
  }
}

/** Starts a recipe's cook. Gives what went wrong; nothing as soon as the appliance has said yes, or tells of the cook. */
export function* startAndWait(cook: StartCook & { sessionId: string }): SagaGenerator<unknown> {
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
