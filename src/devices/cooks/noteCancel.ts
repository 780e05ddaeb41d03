import { put, type SagaGenerator } from 'typed-redux-saga';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import type { SessionId } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';

/** Notes that this phone ends a cook, before its appliance hears of it: if the phone goes out then, it would blame somebody else. */
export function* noteCancel(sessionId: SessionId): SagaGenerator<void> {
  const process = { cancelledAt: Date.now() };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  storeAtOnce();
}
