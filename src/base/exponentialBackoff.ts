import { call, delay } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';

interface Repetition<Param> {
  /** Worker or ordinary function to repeat. Receives `functionParam`. */
  callFunction: (param: Param) => unknown;
  functionParam?: Param;
  retryNumber?: number;
  /** In ms. */
  maximumBackoffTime?: number;
}

/**
 * Worker (saga) that repeats a call with exponential backoff, even after a success. Run it as a separate task, and
 * cancel the task when the goal is reached.
 */
export function* exponentialBackoff<Param = Record<string, never>>({
  callFunction,
  functionParam = {} as Param,
  retryNumber = 10,
  maximumBackoffTime = 64_000,
}: Repetition<Param>) {
  for (let attempt = 0; attempt < retryNumber; attempt += 1) {
    const pause = 2 ** attempt * 1000 + Math.floor(Math.random() * 1000);
    yield* delay(Math.min(pause, maximumBackoffTime));
    try {
      yield* call(callFunction, functionParam);
    } catch (error) {
      sagaLog.error(`exponentialBackoff attempt ${attempt} error:`, error);
    }
  }
}
