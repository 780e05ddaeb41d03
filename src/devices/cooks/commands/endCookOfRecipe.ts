import { put, type SagaGenerator } from 'typed-redux-saga';
import { settleEnd } from '@/devices/cooks/tracking/settleEnd';
import type { SessionId } from '@/state/device/cookReports';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { cancelCookAndWait } from './cancelCookAndWait';

/**
 * A recipe of this phone goes on without the cook, and may begin it again. Gives what went wrong. Nobody waits for the answer of an
 * appliance that `isCold` by now: it may never come back.
 */
export function* endCookOfRecipe(
  cancel: Parameters<typeof cancelCookAndWait>[0] & { sessionId: SessionId },
  process: CookProcess,
  isCold: boolean,
): SagaGenerator<unknown> {
  const { sessionId, deviceId } = cancel;
  const { terminateOnFailure } = process;
  const tell = (change: CookProcess) => put(actions.updateUniqueProcess({ sessionId, process: change }));
  function* putAway() {
    yield* tell({ inSession: false });
    // Its appliance's reports are no news after that, and the recipe has to offer the step again.
    if (!isDocumentRecord(process)) return;
    // After a second press it has lost its appliance already.
    yield* settleEnd({ sessionId, process: { ...process, deviceId, cancelledAt: Date.now() } });
  }
  // Else the recipe would end with it.
  yield* tell({ terminateOnFailure: false });
  const error = yield* cancelCookAndWait(cancel, isCold ? putAway : undefined);
  if (isCold) return undefined;
  yield* error ? tell({ terminateOnFailure }) : putAway();
  return error;
}
