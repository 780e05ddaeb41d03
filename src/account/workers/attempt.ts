import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';

/** Runs a step and logs its failure, so that the following steps run in any case. */
export function* attempt(name: string, step: () => unknown) {
  try {
    yield* call(step);
  } catch (error) {
    workerLog.error(`${name} failed:`, error);
  }
}
