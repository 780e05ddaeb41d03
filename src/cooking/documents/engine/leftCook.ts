import { delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { takePayload } from '@/state/access/outcome';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import { DOCUMENT_ENGINE, type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { listCooks } from '@/state/process/listCooks';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';

function* awaitWord(sessionId: string, deviceId: string): SagaGenerator<void> {
  // The command may still be on its way.
  yield* delay(ORDER_LIMIT_MS);
  yield* takePayload(
    processActionCreators.notify,
    (report) => report.deviceId === deviceId && listCooks(report)?.includes(sessionId) === false,
  );
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (process && !process.deviceId) yield* put(processActionCreators.removeProcess({ sessionId }));
}

/**
 * An appliance that didn't answer may have begun for a recipe that is over. Its cook comes into sight by this record, which
 * goes when the appliance has none.
 */
export function* leaveUnheard(sessionId: string, toldDeviceId: string): SagaGenerator<void> {
  const process: DocumentRecord = {
    engine: DOCUMENT_ENGINE,
    guidedId: undefined,
    recipeId: undefined,
    deviceId: undefined,
    inSession: false,
    terminateOnFailure: false,
    toldDeviceId,
    isLeftUnheard: true,
  };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  yield* spawnForPerson(awaitWord, sessionId, toldDeviceId);
}

/** The same for recipes that were left before the app was closed. */
export function* awaitWords(): SagaGenerator<void> {
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (!isDocumentRecord(process) || process.guidedId || process.deviceId || !process.toldDeviceId) continue;
    yield* spawnForPerson(awaitWord, sessionId, process.toldDeviceId);
  }
}
