import { delay, race, type SagaGenerator, select } from 'typed-redux-saga';
import { takePayload } from '@/state/access/outcome';
import type { SessionId } from '@/state/device/cookReports';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';

const REPORT_LIMIT_MS = 15_000;

/**
 * Waits until an appliance has reported a cook that was just started. Returns the cook's record, or undefined if no
 * report comes in time.
 */
export function* awaitReportedCook(
  sessionId: SessionId,
  limitMs = REPORT_LIMIT_MS,
): SagaGenerator<CookProcess | undefined> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (process) return process;
  const { started } = yield* race({
    started: takePayload(
      actions.startProcessSuccess,
      (payload) => String(payload.sessionId) === String(sessionId),
    ),
    timeout: delay(limitMs),
  });
  return started?.processObj;
}
