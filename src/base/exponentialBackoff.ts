import { call, delay } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';

interface Repetition<Param> {
  /** A worker or an ordinary function, called with `functionParam`. */
  callFunction: (param: Param) => unknown;
  functionParam?: Param;
  retryNumber?: number;
  /** In ms. */
  maximumBackoffTime?: number;
}

/**
 * A worker that repeats a call with growing pauses, whether it fails or not: it runs in a task of its own, and the caller that
 * started that cancels it when the aim is reached.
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
