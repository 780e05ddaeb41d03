import { cancel, delay, fork, put, type SagaGenerator } from 'typed-redux-saga';
import { QUERY_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { processActionCreators as actions } from '@/state/process/actions';

/**
 * Runs a worker that ends cooks. Meanwhile, all views show that these cooks are ending, and their End buttons are busy.
 * If the worker takes long, the buttons can be pressed again after a while, so that the user can stop a hot appliance.
 */
export function* showAsEnding<Result>(
  sessionIds: readonly string[],
  work: SagaGenerator<Result>,
): SagaGenerator<Result> {
  yield* put(actions.setCooksEnding({ sessionIds, isEnding: true }));
  const expiry = yield* fork(function* () {
    yield* delay(QUERY_LIMIT_MS.v3);
    yield* put(actions.setCooksEnding({ sessionIds, isEnding: false }));
  });
  try {
    return yield* work;
  } finally {
    if (expiry.isRunning()) {
      yield* cancel(expiry);
      yield* put(actions.setCooksEnding({ sessionIds, isEnding: false }));
    }
  }
}
