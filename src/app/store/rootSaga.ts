import type { Saga } from 'redux-saga';
import { call, fork } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';

function* runFamily(name: string, family: Saga) {
  try {
    yield* call(family);
  } catch (error) {
    sagaLog.error('error exporting all sagas error:', error, { family: name });
    sentryCaptureException({ error, tags: { functionName: 'rootSaga' }, extra: { family: name } });
  }
}

/** Starts the families side by side. A failure ends only the family that it happens in. */
export function* rootSaga(families: Record<string, Saga>) {
  for (const [name, family] of Object.entries(families)) yield* fork(runFamily, name, family);
}
