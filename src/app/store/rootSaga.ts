import type { Saga } from 'redux-saga';
import { call, delay, fork } from 'typed-redux-saga';
import { getBackoffDelay } from '@/base/backoff';
import { sagaLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import { monotonicClock } from '@/platform/monotonicClock';

/** What fails after so long fails for another reason than the last time. */
const SOUND_MS = 60_000;

/** Starts a family again whenever it fails: at once, and after growing pauses where that doesn't help. */
function* runFamily(name: string, family: Saga) {
  for (let failures = 1; ; failures += 1) {
    const begunAt = monotonicClock.now();
    try {
      yield* call(family);
      return;
    } catch (error) {
      if (monotonicClock.now() - begunAt >= SOUND_MS) failures = 1;
      sagaLog.error('error exporting all sagas error:', error, { family: name });
      if (failures === 1) {
        sentryCaptureException({ error, tags: { functionName: 'rootSaga' }, extra: { family: name } });
      }
    }
    if (failures > 1) yield* delay(getBackoffDelay({ attempt: failures - 2 }));
  }
}

/** Starts the families side by side. A failure ends only the family that it happens in, and that not for good. */
export function* rootSaga(families: Record<string, Saga>) {
  for (const [name, family] of Object.entries(families)) yield* fork(runFamily, name, family);
}
