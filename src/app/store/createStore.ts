import {
  autoBatchEnhancer,
  combineReducers,
  configureStore,
  type Middleware,
  type Reducer,
  type StoreEnhancer,
  Tuple,
} from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { clockMiddleware } from '@/state/access/clock';
import { promiseMiddleware } from '@/state/access/promiseAction';
import { column, type SliceTable } from '@/state/access/sliceTable';
import type { AppStore } from '@/state/access/store';
import { withPeople } from './people';
import { withRestore } from './persistence';
import { createWorkerChannel } from './workerChannel';

type AutoBatchOptions = Parameters<typeof autoBatchEnhancer>[0];

/** Reports come in bursts, and drawing one of them takes as long as drawing them all. */
const untilBurstIsOver: AutoBatchOptions = { type: 'timer', timeout: 100 };

interface Options<State> {
  preloadedState?: State;
  /** Sees every action before the other middleware. */
  observer?: Middleware;
  /** When views hear of reports. */
  gathering?: AutoBatchOptions;
}

/**
 * Stands above the batching of reports, so its listeners hear of each action when that is done with. Beneath it, one that
 * dispatches would end the batch, and every view would be drawn at once.
 */
const addSubscribeToEach: StoreEnhancer<Pick<AppStore, 'subscribeToEach'>> = (next) => (reducer, state) => {
  const store = next(reducer, state);
  const listeners = new Set<() => void>();
  return {
    ...store,
    dispatch(action) {
      const result = store.dispatch(action);
      for (const listener of [...listeners]) listener();
      return result;
    },
    subscribeToEach(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
};

/** The store, `run`, which starts a worker on it, and `hold`, which keeps actions until the workers are there. */
export function createStore<State extends object>(
  table: SliceTable,
  { preloadedState, observer, gathering = untilBurstIsOver }: Options<State> = {},
) {
  const channel = createWorkerChannel();
  const sagaMiddleware = createSagaMiddleware(channel);
  const store = configureStore({
    reducer: withRestore(
      withPeople(combineReducers(column(table, 'reducer')) as unknown as Reducer<State>, table),
    ),
    preloadedState,
    middleware: () =>
      new Tuple(clockMiddleware, ...(observer ? [observer] : []), promiseMiddleware, sagaMiddleware),
    enhancers: (getDefaultEnhancers) =>
      getDefaultEnhancers({ autoBatch: false }).concat(addSubscribeToEach, autoBatchEnhancer(gathering)),
    devTools: __DEV__,
  });
  return { store: store as unknown as AppStore<State>, run: sagaMiddleware.run, hold: channel.hold };
}
