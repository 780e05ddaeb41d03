import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';

/** Runs a step whose failure must not keep anything after it from running. */
export function* attempt(name: string, step: () => unknown) {
  try {
    yield* call(step);
  } catch (error) {
    workerLog.error(`${name} failed:`, error);
  }
}
