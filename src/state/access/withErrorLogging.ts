import type { SagaGenerator } from 'typed-redux-saga';
import { type LogChannel, workerLog } from '@/base/log';

/** Wraps a worker so that its errors are logged with this message and don't stop other workers. */
export const withErrorLogging = <Args extends unknown[]>(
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
