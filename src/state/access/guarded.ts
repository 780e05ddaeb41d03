import type { SagaGenerator } from 'typed-redux-saga';
import { type LogChannel, workerLog } from '@/base/log';

/** A worker whose failure is logged after these words and ends nobody else. */
export const guarded = <Args extends unknown[]>(
  message: string,
  worker: (...args: Args) => SagaGenerator<unknown>,
  log: LogChannel = workerLog,
) =>
  function* (...args: Args): SagaGenerator<void> {
    try {
      yield* worker(...args);
    } catch (error) {
      log.error(message, error);
    }
  };
