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
type Heard = ReturnType<Creator>;

/** Runs workers that wait, answer, end and cancel each other at random, and tells what each of them heard, in order. */
async function listen(seed: number, options: SagaMiddlewareOptions) {
  const dice = createDice(seed);
  const log: string[] = [];
  let workers = 0;
  const middleware = createSagaMiddleware(options);
  const store = configureStore({
    reducer: (count = 0) => count + 1,
    middleware: () => new Tuple(middleware),
  });

  const simplePattern = (): SinglePattern => {
    const creator = dice.pick(creators);
    const least = dice.between(0, 4);
    // What a function says may depend on what earlier workers did.
    const isDue = (action: Action) =>
      (action as Heard).payload >= least && (store.getState() + least) % 3 > 0;
    return dice.pick<SinglePattern>([creator, creator, creator.type, '*', creator.match, isDue]);
  };
  const anyPattern = (): Pattern =>
    dice.happens(0.3) ? Array.from({ length: dice.between(0, 3) }, simplePattern) : simplePattern();

  function* answer(name: string, action: Action): SagaGenerator<void> {
    const { type, payload } = action as Heard;
    log.push(`${name} ${type} ${payload}`);
    if (payload <= 0 || log.length > 400) return;
    const reply = dice.pick(creators)(payload - 1);
    const way = dice.between(0, 9);
    if (way < 2) yield* put(reply);
    if (way === 2) yield* call(store.dispatch, reply);
    if (way === 3) yield* delay(dice.between(0, 3));
    if (way === 4) yield* fork(work);
    if (way === 5) yield* work();
  }

  function* work(): SagaGenerator<void> {
    workers += 1;
    const name = `${workers}`;
    const [pattern, other] = [anyPattern(), anyPattern()];
    const hear = (action: Action) => answer(name, action);
    try {
      switch (dice.between(0, 7)) {
        case 0:
          return yield* hear(yield* take(pattern));
        case 1:
          while (true) yield* hear(yield* take(pattern));
        case 2:
          return void (yield* takeEvery(pattern, hear));
        case 3:
          return void (yield* takeLatest(pattern, hear));
        case 4: {
          const first = yield* race([take(pattern), take(other)]);
          return yield* hear((first[0] ?? first[1]) as Action);
        }
        case 5: {
          const child = yield* fork(work);
          yield* take(pattern);
          return yield* cancel(child);
        }
        case 6: {
          const kept = yield* actionChannel(pattern);
          while (true) yield* hear(yield* take(kept));
        }
        default:
          return yield* hear(yield* take([pattern, other].flat()));
      }
    } finally {
      log.push(`${name} ${(yield* cancelled()) ? 'cancelled' : 'done'}`);
    }
  }

  for (let count = 0; count < 12; count += 1) middleware.run(work);
  for (let count = 0; count < 12; count += 1) {
    store.dispatch(dice.pick(creators)(dice.between(0, 5)));
    if (dice.happens(0.3)) await vi.advanceTimersByTimeAsync(2);
  }
  await vi.runAllTimersAsync();
  return log;
}

test('workers hear the same in the same order as by the library’s own channel', async () => {
  vi.useFakeTimers();
  let heard = 0;
  for (let seed = 0; seed < 200; seed += 1) {
    const expected = await listen(seed, {});
    expect(await listen(seed, createWorkerChannel()), `seed ${seed}`).toEqual(expected);
    heard += expected.length;
  }
  expect(heard).toBeGreaterThan(10_000);
});

test.each([
  ['the library’s own', () => ({})],
  ['ours', createWorkerChannel],
])('%s channel tells each worker once that it ends, and later ones at once', (_name, createOptions) => {
  const log: string[] = [];
  const middleware = createSagaMiddleware(createOptions());
  const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
  function* listener(name: string, pattern: Pattern) {
    log.push(`${name} ${(yield* takeMaybe(pattern)).type}`);
  }
  middleware.run(listener, 'first', creators);
  middleware.run(listener, 'second', '*');
  middleware.run(listener, 'third', 'KNOCK');
  middleware.run(listener, 'fourth', []);
  store.dispatch(END);
  store.dispatch({ type: 'KNOCK' });
  middleware.run(listener, 'late', '*');
  expect(log).toEqual(['first', 'second', 'third', 'fourth', 'late'].map((name) => `${name} ${END.type}`));
});

test('workers that come late hear what was said before they came, and then what is said', () => {
  const options = createWorkerChannel();
  const middleware = createSagaMiddleware(options);
  const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
  const [knock, ring, callOut] = creators as [Creator, Creator, Creator];
  const heard: string[] = [];
  const { release } = options.hold();
  store.dispatch(knock(1));
  store.dispatch(ring(2));
  middleware.run(function* () {
    yield* takeEvery(knock, function* () {
      yield* put(callOut(3));
    });
    yield* takeEvery('*', ({ type }: Action) => void heard.push(type));
  });
  expect(heard).toEqual([]);
  release();
  store.dispatch(ring(4));
  expect(heard).toEqual(['KNOCK', 'CALL', 'RING', 'RING']);
});

test('a listener that can’t read an action doesn’t hear it, and no other misses it', () => {
  const options = createWorkerChannel();
  const middleware = createSagaMiddleware(options);
  const store = configureStore({ reducer: () => 0, middleware: () => new Tuple(middleware) });
  const heard: string[] = [];
  const listen = (name: string, pattern: (action: { payload?: { id: string } }) => boolean) =>
    middleware.run(function* () {
      yield* takeEvery(pattern as never, () => void heard.push(name));
    });
  listen('strict', (action) => action.payload?.id.length === 1);
  listen('other', () => true);
  store.dispatch({ type: 'REPORT', payload: {} });
  store.dispatch({ type: 'REPORT', payload: { id: 'a' } });
  expect(heard).toEqual(['other', 'strict', 'other']);
});
