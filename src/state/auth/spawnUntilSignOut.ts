import { call, race, type SagaGenerator, spawn, take } from 'typed-redux-saga';
import { signedOutActions } from './signedOutActions';

/** Starts a worker that continues after its caller has ended, but is cancelled when the user signs out. */
export const spawnUntilSignOut = <Args extends unknown[], Result>(
  worker: (...args: Args) => SagaGenerator<Result>,
  ...args: Args
) =>
  spawn(function* (): SagaGenerator<Result> {
    const { result } = yield* race({ result: call(worker, ...args), hasLeft: take(signedOutActions) });
    return result as Result;
  });
