import { delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { takePayload } from '@/state/access/outcome';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { DOCUMENT_ENGINE, type DocumentCook, isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { listReportedCookIds } from '@/state/process/listReportedCookIds';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';

function* awaitPendingReport(sessionId: string, deviceId: string): SagaGenerator<void> {
  // Wait until the appliance can no longer receive the command to start.
  yield* delay(COMMAND_LIMIT_MS);
  yield* takePayload(
    processActionCreators.notify,
    (report) => report.deviceId === deviceId && listReportedCookIds(report)?.includes(sessionId) === false,
  );
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (process && !process.deviceId) yield* put(processActionCreators.removeProcess({ sessionId }));
}

/**
 * Keeps a record of an appliance that didn't answer before its recipe ended. If the appliance is cooking for the recipe
 * after all, the record makes that cook visible. The record is removed when the appliance reports no such cook.
 */
export function* keepUnconfirmedCook(sessionId: string, targetDeviceId: string): SagaGenerator<void> {
  const process: DocumentCook = {
    engine: DOCUMENT_ENGINE,
    guidedId: undefined,
    recipeId: undefined,
    deviceId: undefined,
    inSession: false,
    terminateOnFailure: false,
    toldDeviceId: targetDeviceId,
    isLeftUnheard: true,
  };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  yield* spawnUntilSignOut(awaitPendingReport, sessionId, targetDeviceId);
}

/**
 * After a restart of the app, waits again for the reports of appliances that didn't answer before their recipe ended.
 */
export function* awaitPendingReports(): SagaGenerator<void> {
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (!isDocumentCook(process) || process.guidedId || process.deviceId || !process.toldDeviceId) continue;
    yield* spawnUntilSignOut(awaitPendingReport, sessionId, process.toldDeviceId);
  }
}
