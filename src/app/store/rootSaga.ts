import type { Saga } from 'redux-saga';
import { call, delay, fork } from 'typed-redux-saga';
import { getBackoffDelay } from '@/base/backoff';
import { sagaLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import { monotonicClock } from '@/platform/monotonicClock';

/** If a worker family has run for at least this time before it fails, the failure counts as its first one again. */
const STABLE_AFTER_MS = 60_000;

/**
 * Runs a worker family (a root saga) and restarts it whenever it fails. The first restart follows at once, later ones
 * after growing pauses.
 */
function* runFamily(name: string, family: Saga) {
  for (let failures = 1; ; failures += 1) {
    const startedAt = monotonicClock.now();
    try {
      yield* call(family);
      return;
    } catch (error) {
      if (monotonicClock.now() - startedAt >= STABLE_AFTER_MS) failures = 1;
      sagaLog.error('error exporting all sagas error:', error, { family: name });
      if (failures === 1) {
        sentryCaptureException({ error, tags: { functionName: 'rootSaga' }, extra: { family: name } });
      }
    }
    if (failures > 1) yield* delay(getBackoffDelay({ attempt: failures - 2 }));
  }
}

/** Starts all worker families in parallel. A failure only restarts the family in which it happens. */
export function* rootSaga(families: Record<string, Saga>) {
  for (const [name, family] of Object.entries(families)) yield* fork(runFamily, name, family);
}
