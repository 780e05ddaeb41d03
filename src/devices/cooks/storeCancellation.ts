import { put, type SagaGenerator } from 'typed-redux-saga';
import { saveStateNow } from '@/state/access/saveStateNow';
import type { SessionId } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';

/**
 * Records that this phone ends a cook, before the command is sent. If the app is closed meanwhile, it still knows at
 * its next start that nobody else has ended the cook.
 */
export function* storeCancellation(sessionId: SessionId): SagaGenerator<void> {
  const process = { cancelledAt: Date.now() };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  saveStateNow();
}
