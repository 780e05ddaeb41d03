import type { Store } from '@reduxjs/toolkit';
import type { RootState } from '@/state/slices';
import type { AppDispatch } from './promiseAction';

export type AppStore<State = RootState> = Omit<Store<State>, 'dispatch'> & {
  dispatch: AppDispatch;
  /**
   * Calls back after every action. `subscribe`, on which views live, gathers what appliances report, and calls back
   * when the burst is over.
   */
  subscribeToEach: Store<State>['subscribe'];
};

let provided: AppStore | undefined;

/** Called once by the module that builds the store, which lives above this room. */
export function provideStore(store: AppStore): void {
  provided = store;
}

/** The one store, for code that is neither a view nor a worker. */
export function getStore(): AppStore {
  if (!provided) throw new Error('Store is not initialized');
  return provided;
}
