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
import { getSliceColumn, type SliceTable } from '@/state/access/sliceTable';
import type { AppStore } from '@/state/access/store';
import { withRestore } from './persistence';
import { withPerUserState } from './perUserState';
import { createWorkerChannel } from './workerChannel';

type AutoBatchOptions = Parameters<typeof autoBatchEnhancer>[0];

/**
 * Update the views once per 100 ms. Appliances send reports in bursts, and rendering one report takes as long as
 * rendering all of them.
 */
const reportBatching: AutoBatchOptions = { type: 'timer', timeout: 100 };

interface Options<State> {
  preloadedState?: State;
  /** Receives every action before the other middleware. */
  observer?: Middleware;
  /** How long reports are gathered before the views are updated. */
  batching?: AutoBatchOptions;
}

/**
 * Adds `subscribeToEach` to the store. Its listeners run after each action. This must wrap the enhancer that batches
 * reports: inside it, a listener that dispatches would end the batch and update all views immediately.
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

/**
 * Creates the store. Also returns `run`, which starts a worker, and `hold`, which keeps actions until the workers have
 * loaded.
 */
export function createStore<State extends object>(
  table: SliceTable,
  { preloadedState, observer, batching = reportBatching }: Options<State> = {},
) {
  const channel = createWorkerChannel();
  const sagaMiddleware = createSagaMiddleware(channel);
  const store = configureStore({
    reducer: withRestore(
      withPerUserState(combineReducers(getSliceColumn(table, 'reducer')) as unknown as Reducer<State>, table),
    ),
    preloadedState,
    middleware: () =>
      new Tuple(clockMiddleware, ...(observer ? [observer] : []), promiseMiddleware, sagaMiddleware),
    enhancers: (getDefaultEnhancers) =>
      getDefaultEnhancers({ autoBatch: false }).concat(addSubscribeToEach, autoBatchEnhancer(batching)),
    devTools: __DEV__,
  });
  return { store: store as unknown as AppStore<State>, run: sagaMiddleware.run, hold: channel.hold };
}
