/*
 * Compares the custom worker channel with the one from redux-saga. A randomized run plays the same
 * seed through both and expects equal logs, which covers delivery, order and cancellation. The
 * other tests fix single rules: the end of the channel, the replay of held actions and patterns
 * that throw. `createWorkerChannel` returns its options and `hold` in one object, which is passed
 * whole to `createSagaMiddleware`.
 */
import { type Action, configureStore, createAction, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware, { END, type SagaMiddlewareOptions } from 'redux-saga';
import type { ActionPattern } from 'redux-saga/effects';
import {
  actionChannel,
  call,
  cancel,
  cancelled,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  take,
  takeEvery,
  takeLatest,
  takeMaybe,
} from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { createDice } from '@/testing/soak/dice';
import { createWorkerChannel } from './workerChannel';

const creators = ['KNOCK', 'RING', 'CALL'].map((type) => createAction<number>(type));
type Creator = (typeof creators)[number];
type SinglePattern = Exclude<ActionPattern, unknown[]>;
type Pattern = SinglePattern | SinglePattern[];
type TestAction = ReturnType<Creator>;

/**
 * Runs workers that wait, respond, end and cancel each other at random. Returns a log of what each worker received, in
 * order.
 */
async function listen(seed: number, options: SagaMiddlewareOptions) {
  // Both runs of a seed make the same choices only while their workers act in the same order. A
  // difference in delivery can therefore change later draws too, and shows in the log.
  const dice = createDice(seed);
  const log: string[] = [];
  let workers = 0;
  const middleware = createSagaMiddleware(options);
  const store = configureStore({
    reducer: (count = 0) => count + 1,
    middleware: () => new Tuple(middleware),
  });

  // With a `minPayload` of 2, `isMatch` accepts a payload of 2 or more at state 5 (7 % 3 is 1),
  // but nothing at state 4 (6 % 3 is 0).
  const simplePattern = (): SinglePattern => {
    const creator = dice.pick(creators);
    const minPayload = dice.between(0, 4);
    // Whether an action matches. The result also depends on what earlier workers did, as it may in the app.
    const isMatch = (action: Action) =>
      (action as TestAction).payload >= minPayload && (store.getState() + minPayload) % 3 > 0;
    return dice.pick<SinglePattern>([creator, creator, creator.type, '*', creator.match, isMatch]);
  };
  // A list may be empty. Such a pattern matches no action, but the worker still waits.
  const anyPattern = (): Pattern =>
    dice.happens(0.3) ? Array.from({ length: dice.between(0, 3) }, simplePattern) : simplePattern();

  function* answer(name: string, action: Action): SagaGenerator<void> {
    const { type, payload } = action as TestAction;
    log.push(`${name} ${type} ${payload}`);
    // Replies carry a payload one lower, so a chain such as 3, 2, 1, 0 ends by itself. The limit
    // on the log stops workers that multiply.
    if (payload <= 0 || log.length > 400) return;
    const reply = dice.pick(creators)(payload - 1);
    const replyMethod = dice.between(0, 9);
    // A `put` effect and a direct dispatch enter the channel by different routes, and both must
    // keep the order.
    if (replyMethod < 2) yield* put(reply);
    if (replyMethod === 2) yield* call(store.dispatch, reply);
    if (replyMethod === 3) yield* delay(dice.between(0, 3));
    if (replyMethod === 4) yield* fork(work);
    if (replyMethod === 5) yield* work();
  }

  function* work(): SagaGenerator<void> {
    workers += 1;
    const name = `${workers}`;
    const [pattern, other] = [anyPattern(), anyPattern()];
    const handleAction = (action: Action) => answer(name, action);
    try {
      switch (dice.between(0, 7)) {
        case 0:
          return yield* handleAction(yield* take(pattern));
        case 1:
          while (true) yield* handleAction(yield* take(pattern));
        case 2:
          // The library forks the listener, so this worker logs 'done' at once while the listener
          // stays attached and keeps answering.
          return void (yield* takeEvery(pattern, handleAction));
        case 3:
          return void (yield* takeLatest(pattern, handleAction));
        case 4: {
          // Both takes belong to one worker. When one gets an action the other is cancelled, even
          // if the action matches both.
          const first = yield* race([take(pattern), take(other)]);
          return yield* handleAction((first[0] ?? first[1]) as Action);
        }
        case 5: {
          const child = yield* fork(work);
          yield* take(pattern);
          return yield* cancel(child);
        }
        case 6: {
          // The channel buffers actions that arrive while an earlier one is still being answered.
          const channel = yield* actionChannel(pattern);
          while (true) yield* handleAction(yield* take(channel));
        }
        default:
          return yield* handleAction(yield* take([pattern, other].flat()));
      }
    } finally {
      log.push(`${name} ${(yield* cancelled()) ? 'cancelled' : 'done'}`);
    }
  }

  for (let count = 0; count < 12; count += 1) middleware.run(work);
  for (let count = 0; count < 12; count += 1) {
    store.dispatch(dice.pick(creators)(dice.between(0, 5)));
    // Time moves in small steps, so some delayed workers can still be busy when the next action
    // arrives.
    if (dice.happens(0.3)) await vi.advanceTimersByTimeAsync(2);
  }
  await vi.runAllTimersAsync();
  return log;
}

test("workers receive the same actions in the same order as with the library's own channel", async () => {
  vi.useFakeTimers();
  let actionCount = 0;
  for (let seed = 0; seed < 200; seed += 1) {
    const expected = await listen(seed, {});
    expect(await listen(seed, createWorkerChannel()), `seed ${seed}`).toEqual(expected);
    actionCount += expected.length;
  }
  // Guards against runs that end too early to prove anything: the 200 logs need more than 50 lines
  // on average.
  expect(actionCount).toBeGreaterThan(10_000);
});

test.each([
  ['the library’s own', () => ({})],
  ['ours', createWorkerChannel],
])(
  'when %s channel ends, it notifies each waiting worker once, and later workers at once',
  (_name, createOptions) => {
    const log: string[] = [];
    const middleware = createSagaMiddleware(createOptions());
    const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
    function* listener(name: string, pattern: Pattern) {
      // A plain `take` would end the worker on END before it could log.
      log.push(`${name} ${(yield* takeMaybe(pattern)).type}`);
    }
    // This worker waits for three types but must be notified once, and the fourth, whose pattern
    // matches nothing, must be notified as well.
    middleware.run(listener, 'first', creators);
    middleware.run(listener, 'second', '*');
    middleware.run(listener, 'third', 'KNOCK');
    middleware.run(listener, 'fourth', []);
    store.dispatch(END);
    store.dispatch({ type: 'KNOCK' });
    middleware.run(listener, 'late', '*');
    expect(log).toEqual(['first', 'second', 'third', 'fourth', 'late'].map((name) => `${name} ${END.type}`));
  },
);

test('workers that start late receive the earlier actions first, then the new ones', () => {
  const options = createWorkerChannel();
  const middleware = createSagaMiddleware(options);
  const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
  const [knock, ring, callOut] = creators as [Creator, Creator, Creator];
  const receivedTypes: string[] = [];
  const { release } = options.hold();
  store.dispatch(knock(1));
  store.dispatch(ring(2));
  middleware.run(function* () {
    yield* takeEvery(knock, function* () {
      yield* put(callOut(3));
    });
    yield* takeEvery('*', ({ type }: Action) => void receivedTypes.push(type));
  });
  expect(receivedTypes).toEqual([]);
  release();
  store.dispatch(ring(4));
  // CALL answers the held KNOCK and comes before the held RING, because the held actions are
  // passed on one by one, each with the replies it causes.
  expect(receivedTypes).toEqual(['KNOCK', 'CALL', 'RING', 'RING']);
});

test("a worker whose pattern fails for an action doesn't receive it, but all others do", () => {
  const options = createWorkerChannel();
  const middleware = createSagaMiddleware(options);
  const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
  const receivers: string[] = [];
  const listen = (name: string, pattern: (action: { payload?: { id: string } }) => boolean) =>
    middleware.run(function* () {
      yield* takeEvery(pattern as never, () => void receivers.push(name));
    });
  // The first payload has no id, so reading its length throws.
  listen('strict', (action) => action.payload?.id.length === 1);
  listen('other', () => true);
  store.dispatch({ type: 'REPORT', payload: {} });
  store.dispatch({ type: 'REPORT', payload: { id: 'a' } });
  expect(receivers).toEqual(['other', 'strict', 'other']);
});
