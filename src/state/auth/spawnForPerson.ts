import { call, race, type SagaGenerator, spawn, take } from 'typed-redux-saga';
import { departures } from './departures';

/** Starts what goes on when nobody waits for it any more, but not when its person has left. */
export const spawnForPerson = <Args extends unknown[], Result>(
  worker: (...args: Args) => SagaGenerator<Result>,
  ...args: Args
) =>
  spawn(function* (): SagaGenerator<Result> {
    const { result } = yield* race({ result: call(worker, ...args), hasLeft: take(departures) });
    return result as Result;
  });
