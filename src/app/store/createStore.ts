import {
  combineReducers,
  configureStore,
  type Middleware,
  type Reducer,
  type StoreEnhancer,
  Tuple,
} from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { promiseMiddleware } from '@/state/access/promiseAction';
import type { AppStore } from '@/state/access/store';
import { withRestore } from './persistence';

interface Options<State> {
  preloadedState?: State;
  /** Sees every action before the other middleware. */
  observer?: Middleware;
}

/** Stands beneath the batching of reports, so its listeners hear what `subscribe` gathers for a frame. */
const addSubscribeToEach: StoreEnhancer<Pick<AppStore, 'subscribeToEach'>> = (next) => (reducer, state) => {
  const store = next(reducer, state);
  return { ...store, subscribeToEach: store.subscribe };
};

/** The store, and `run`, which starts a worker on it. */
export function createStore<State extends object>(
  reducers: { [Key in keyof State]: Reducer<State[Key]> },
  { preloadedState, observer }: Options<State> = {},
) {
  const sagaMiddleware = createSagaMiddleware();
  const store = configureStore({
    reducer: withRestore(combineReducers(reducers) as unknown as Reducer<State>),
    preloadedState,
    middleware: () => new Tuple(...(observer ? [observer] : []), promiseMiddleware, sagaMiddleware),
    enhancers: (getDefaultEnhancers) => getDefaultEnhancers().concat(addSubscribeToEach),
    devTools: __DEV__,
  });
  return { store: store as unknown as AppStore<State>, run: sagaMiddleware.run };
}
